/*
 * Puts up three kinds of message: a prompt, a titled dialog in front of the page, and a scrolling
 * page of rules. The prompt and the rules leave by VWidget::exit(), so their animation runs before
 * they are removed, and the prompt's `done` follows the removal. The titled dialog has its own
 * way: show() adds it straight to the scene, and its OK handler calls back first and then takes it
 * off at once. A rules page only remembers its index when created and builds its contents on
 * entering the stage.
 */
#include "Classes/ViewBase/VWPrompt.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ViewBase/DialogParts.h"
#include "engine/At.h"
#include "engine/Director.h"
#include "libs/UI/UIMenu.h"
#include "libs/UI/UIScroll.h"
#include "libs/richtext/RichText.h"

namespace {

using Animation = VWidget::Animation;
// Lower priorities get the touches first: -9000 comes before the usual -128, but after the -10000
// of a widget that is leaving.
constexpr VWidget::Manner Telling{
    .swallow = true, .show = Animation::Scale, .hide = Animation::Scale, .modal = true, .priority = -9000};
constexpr VWidget::Manner Rules{
    .swallow = true, .show = Animation::Scale, .hide = Animation::Scale, .modal = true, .priority = -130};
constexpr float BodyWidth = 480;
constexpr const char* Opening = "dialogue.mp3";

// Title and text of the rules, by feature.
struct RulePage {
    const char* title;
    const char* text;
};
// The position in this table is the index that showRule() takes. Add new pages at the end, since
// one put in between shifts the meaning of all later indices.
constexpr RulePage RulePages[] = {
    {"text/yq_gz.png", "text/yq_gz_tex.png"},          // Spirits
    {"text/ts_gztxt.png", "text/ts_gz.png"},           // Expeditions
    {"text/llw_gz.png", "text/llw_gztxt.png"},         // Kitchen
    {"text/rule_zbt.png", "text/rule_zb.png"},         // Forging
    {"text/t_rulet.png", "text/t_rule.png"},           // Tower
    {"text/drift_cyly_gz.png", "text/cyly_rule.png"},  // Dice board
    {"text/farm_rule_js_txt.png", "text/farm_rule_js.png"},
    {"text/tw_gzz.png", "text/tw_gz.png"},           // Kitchen's entry
    {"text/tree_gz1.png", "text/tree_gz2.png"},      // Money tree
    {"text/jjc_ty_gz1.png", "text/jjc_ty_gz2.png"},  // Trial arena
    {"text/guild_by_rulez.png", "text/guild_by_rule.png"},
};
// Stands in for any index outside the table. Its empty title means that no title picture is added.
constexpr RulePage OtherRules{"", "text/cyzp_gz.png"};

}  // namespace

// --- VWPrompt

const ViewBindings<VWPrompt> VWPrompt::bindings = {
    {"m_pLabelBody", &VWPrompt::m_pLabelBody},
    {"m_pNodeOK", &VWPrompt::m_pNodeOK},
    {"m_pMenuItemOK", &VWPrompt::m_pMenuItemOK},
    {"onMenuOK", &VWPrompt::onMenuOK},
};

VWPrompt::VWPrompt() : VWidget(Telling) {}

Ref<VWPrompt> VWPrompt::createFromCCB(std::function<void()> done, const Texts& texts) {
    Ref<VWPrompt> prompt = loadView<VWPrompt>("prompt.ccbi");
    if (!prompt) return nullptr;
    // The label and the rich text exclude each other: the label gets the body in both cases, but
    // is hidden when makeBody() draws it.
    at(prompt->m_pLabelBody).text(texts.body).visible(!texts.richText);
    if (texts.richText) prompt->addChild(makeBody(texts.body, BodyWidth, {640, 412}));
    setCaption(prompt->m_pNodeOK, captionOr(texts.ok, "确定"));
    // An empty `done` will do, because onGone() tests the function before calling it.
    prompt->tellWhenLeft(std::move(done));
    return prompt;
}

void VWPrompt::onEnter() {
    VWidget::onEnter();
    MSound::playSound(Opening);
    liftMenus();
}

// --- VWPromptDialog

const ViewBindings<VWPromptDialog> VWPromptDialog::bindings = {
    {"m_pLabelTitle", &VWPromptDialog::m_pLabelTitle}, {"m_pLabelBody", &VWPromptDialog::m_pLabelBody},
    {"m_pNodeOK", &VWPromptDialog::m_pNodeOK},         {"m_pMenuItemOK", &VWPromptDialog::m_pMenuItemOK},
    {"onMenuOK", &VWPromptDialog::onMenuOK, silent},
};

VWPromptDialog::VWPromptDialog() : VWidget({.swallow = true, .modal = true}) {}

Ref<VWPromptDialog> VWPromptDialog::createFromCCB(const std::string& title, const std::string& body,
                                                  const std::string& ok) {
    Ref<VWPromptDialog> dialog = loadView<VWPromptDialog>("prompt_dialog.ccbi");
    if (!dialog) return nullptr;
    at(dialog->m_pLabelTitle).text(title);
    at(dialog->m_pLabelBody).text(body);
    setCaption(dialog->m_pNodeOK, ok.empty() ? "确定" : ok);
    return dialog;
}

void VWPromptDialog::show() {
    constexpr int Front = 100001;
    // Front serves as depth and as tag. As addTo() is not used, the shade is laid by
    // VWidget::onEnter(), one step below at 100000. Without a running scene the dialog is not
    // added.
    if (Node* scene = Director::instance().runningScene()) scene->addChild(this, Front, Front);
}

void VWPromptDialog::onMenuOK() {
    // The callback or the removal may drop the last other reference; this one keeps the object
    // alive until the function ends.
    const Ref<Node> keep(this);
    if (m_confirmed) m_confirmed();
    removeShade();
    removeFromParent();
}

// --- VWRule

const ViewBindings<VWRule> VWRule::bindings = {
    {"m_pNodeRule", &VWRule::m_pNodeRule},
    {"m_pNodeTitle", &VWRule::m_pNodeTitle},
    {"m_pMenuItemClose", &VWRule::m_pMenuItemClose},
    {"onMenuClose", &VWRule::onMenuClose, silent},
};

VWRule::VWRule() : VWidget(Rules) {}

// On a parent the page gets the default depth of 100, on the scene 101. A missing scene does no
// harm, as addTo() ignores a null parent.
void VWRule::showRule(int index, Node* parent) {
    const Ref<VWRule> page = createFromCCB(index);
    if (!page) return;
    if (parent)
        page->addTo(parent);
    else
        page->addTo(Director::instance().runningScene(), View::JSON_NULL, {.zOrder = 101});
}

Ref<VWRule> VWRule::createFromCCB(int index) {
    Ref<VWRule> page = loadView<VWRule>("rule.ccbi");
    if (page) page->m_index = index;
    return page;
}

void VWRule::onEnter() {
    VWidget::onEnter();
    MSound::playSound(Opening);
    liftMenus();
    // The contents stay on the page when it leaves the stage and returns, so a second round would
    // add another title and another scroller.
    if (!isFirstEntry() || !m_pNodeRule) return;
    // The table has 11 pages: index 10 is the last one known, while 11 and -1 both lead to
    // OtherRules.
    const bool known = m_index >= 0 && m_index < static_cast<int>(std::size(RulePages));
    const RulePage& page = known ? RulePages[m_index] : OtherRules;
    if (*page.title && m_pNodeTitle) m_pNodeTitle->addChild(Sprite::create(page.title));

    constexpr Size Window{731, 540};
    Ref<Sprite> text = Sprite::create(page.text);
    text->setAnchor({0, 0});
    Ref<UIScroll> scroll = UIScroll::create();
    scroll->enableScrollX(false);
    scroll->setAnchor({0, 0});
    scroll->setSize(Window);
    // The container is as tall as the picture: one of 900 in the window of 540 leaves 360 to
    // scroll.
    scroll->setContainerSize({Window.width, text->size().height});
    scroll->addNode(text);
    scroll->setScrollProgressY(0);
    // Read here and not taken from Rules, because VWidget::onEnter() may have moved the priority
    // to get before a covered dialog.
    scroll->setTouchPriority(touchPriority());
    m_pNodeRule->addChild(scroll);
}
