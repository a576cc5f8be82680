/*
 * Gathers the shared toasts and dialogs on one page, with texts that include markup and line
 * breaks. Most callbacks end in say, which writes to a single label, so the label tells which
 * answer a dialog has reported. Some dialogs are added to the page, while others come from helpers
 * that take no parent.
 */
#include "Classes/ViewBase/Dialogs/VWConfirmExt.h"
#include "Classes/ViewBase/Dialogs/VWConfirmWarning.h"
#include "Classes/ViewBase/Dialogs/VWPromptDialog.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Prices/Spending.h"
#include "engine/text/Label.h"
#include "tools/gallery/Gallery.h"

namespace {

// A button for each shared dialog; the last answer is shown below.
Ref<Node> makePage() {
    Ref<Node> page = make<Node>();
    Ref<Label> said = make<Label>("-", 28);
    said->setPosition(640, 60);
    page->addChild(said);
    // The handlers own the label through this copy. That makes no cycle, as the label holds
    // nothing that leads back to them.
    const auto say = [said](std::string text) { said->setText(text); };
    const auto heard = [say](bool yes) { say(yes ? "yes" : "no"); };

    const std::string body = "花费</Yel100钻石>强化这件装备吗？\r\n强化后不能还原。";
    const std::vector<GalleryPage::Opener> openers = {
        {"toast", [] { toast("获得</Gre胜利>，奖励已发送到背包"); }},
        {"confirm", [=] { ask({.body = body}, heard); }},
        {"warning",
         [=, page = page.get()] {
             // The page is taken as a plain pointer: it owns the menu, whose buttons own this
             // handler, so a Ref to it here would close a cycle and keep the page alive for good.
             VWConfirmWarning::createFromCCB(
                 heard,
                 {.title = "解散公会", .body = "解散后所有成员都会离开。", .warning = "此操作不能撤销！"})
                 ->addTo(page);
         }},
        {"ext",
         [=, page = page.get()] {
             // Paying and ticking the box each have a callback here, but cancelling has none, so
             // it leaves the label as it was.
             VWConfirmExt::createFromCCB([say] { say("paid"); },
                                         {.body = body,
                                          .cancel = "算了",
                                          .currency = "ui/kit/gem.png",
                                          .amount = "100",
                                          .check = [say](bool on) { say(on ? "checked" : "unchecked"); }})
                 ->addTo(page);
         }},
        {"single",
         [=, page = page.get()] {
             // The same dialog with a body alone: no cancel text, price or check box.
             VWConfirmExt::createFromCCB([say] { say("only"); }, {.body = "只有一个按钮"})->addTo(page);
         }},
        {"prompt", [=] { tell("网络连接失败，请检查网络后重试。", [say] { say("read"); }); }},
        {"title",
         [=] {
             // The callback is set before show, so that no answer can come without it.
             const auto dialog = VWPromptDialog::createFromCCB("公告", "服务器将于今晚维护。");
             dialog->setConfirmCallback([say] { say("noted"); });
             dialog->show();
         }},
        {"rule", [] { VWRule::showRule(0); }},
        {"spending", [=] { confirmSpending("确定要花费50钻石吗？", [say] { say("spent"); }); }},
    };
    // makeOpeners copies each handler into its button, so the local list may end with this
    // function.
    page->addChild(GalleryPage::makeOpeners(openers));
    return page;
}

const GalleryPage page("dialogs", makePage);

}  // namespace
