/*
 * Puts the small widgets that take input or move by themselves on one page. Text boxes and
 * marquees first go through onGround for a backdrop, the check boxes share one callback that
 * reports to a label, and the counter and the chest each run an action. What is made here belongs
 * to the page, so each opening starts afresh.
 */
#include "engine/Sprite.h"
#include "libs/UI/CCLabelCountTo.h"
#include "libs/UI/CCShake.h"
#include "libs/UI/UICheckBoxExt.h"
#include "libs/UI/UIMarquee.h"
#include "libs/UI/UITextBox.h"
#include "tools/gallery/Gallery.h"

namespace {

// Returns the backdrop, not the node, so the caller places both as one. The backdrop takes its
// size from the node at this moment, so the node must have its final size by then.
Ref<Node> onGround(Ref<Node> node, Vec2 place) {
    Ref<NineSlice> ground = NineSlice::create("ui/kit/row.png");
    ground->setSize(node->size());
    ground->setPosition(place);
    // Makes the position refer to the node's anchor; a node that is placed by its corner would
    // otherwise start at the middle and stick out.
    node->setPlacedByAnchor(true);
    node->setPosition(node->size().middle());
    ground->addChild(node);
    return ground;
}

// Text boxes, strips of passing texts, check boxes and labels that act.
Ref<Node> makePage() {
    Ref<Node> page = make<Node>();

    Ref<UITextBox> name =
        UITextBox::textFieldWithPlaceHolder("请输入角色昵称", {.size = 30, .box = {390, 45}});
    name->setMaxLenth(8);
    // Gives the box a member name by hand, so that a script can look it up as "name".
    name->notes().member = "name";
    page->addChild(onGround(name, {340, 600}));
    Ref<UITextBox> filled =
        UITextBox::textFieldWithPlaceHolder("", {.size = 30, .box = {390, 45}, .alignX = AlignX::Left});
    filled->setString("勇者 Brave");
    page->addChild(onGround(filled, {900, 600}));

    page->addChild(onGround(
        UIMarquee::create({500, 44}, "公会宣言：欢迎每一位新朋友加入我们！", {.size = 28}, {255, 237, 187}),
        {340, 480}));
    // Makes a new label at each call. Indices start at 0, so the four that count announces read
    // "Notice 1" to "Notice 4".
    const auto notice = [](int index) -> Ref<Node> {
        return make<Label>("Notice " + std::to_string(index + 1), 28);
    };
    page->addChild(onGround(
        UIMarquee::createWithDelegate({500, 44}, {.count = [] { return 4; }, .item = notice}), {900, 480}));

    Ref<Label> said = make<Label>("-", 28);
    said->setPosition(900, 340);
    page->addChild(said);
    // A plain pointer will do: the label and both check boxes are children of the same page.
    const auto say = [label = said.get()](UICheckBoxExt&, bool checked) {
        label->setText(checked ? "yes" : "no");
    };
    Ref<UICheckBoxExt> plain = UICheckBoxExt::createFromCCB(say, {.text = "不再提示"});
    Ref<Sprite> box = Sprite::create("ui/kit/star_off.png"), mark = Sprite::create("ui/kit/star.png");
    // The order in the braces matters: first the text, then the box, then the mark that goes with
    // it.
    Ref<UICheckBoxExt> starred = UICheckBoxExt::createFromCCB(say, {"自动战斗", box, mark});
    starred->isShowCheck(true);
    plain->setPosition(160, 320);
    starred->setPosition(460, 320);
    page->addChild(plain);
    page->addChild(starred);

    Ref<Label> count = make<Label>("100", 40);
    count->setPosition(340, 180);
    // This action and the shake below are started once, while the page is built, so the page has
    // to be opened again to see them from the start.
    count->run(CCLabelCountTo::create(2, 88888));
    page->addChild(count);
    Ref<Sprite> shaken = Sprite::create("ui/kit/chest.png");
    shaken->setPosition(900, 180);
    shaken->run(CCShake::create(3, 12));
    page->addChild(shaken);
    return page;
}

const GalleryPage page("fields", makePage);

}  // namespace
