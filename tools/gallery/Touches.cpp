/*
 * Shows widgets that react to touch without being buttons, and pictures made out of another
 * picture. The upper part has a touchable item, a badge that shows a panel while held, an item to
 * slide and a clipped story; the row below has six forms of one head. What the touch and slide
 * items report ends up in the line at the bottom, through the two small lambdas at the top of the
 * constructor.
 */
#include "engine/ClipNode.h"
#include "engine/Sprite.h"
#include "engine/text/Label.h"
#include "libs/UI/UIHold.h"
#include "libs/UI/UISlidableItem.h"
#include "libs/UI/UITool.h"
#include "libs/UI/UITouchableItem.h"
#include "libs/UI/scrolling/UIClippingLayer.h"
#include "tools/gallery/Gallery.h"

namespace {

// What answers a finger without being a button, and what can be made of a picture.
class TouchesPage : public Node {
public:
    TouchesPage() {
        m_said = put(make<Label>("-", 28), {640, 60});
        const auto say = [this](const char* text) { m_said->setText(text); };
        // Turns a text into a handler. The handler takes `auto&`, so that it fits whatever the
        // different widgets pass. It keeps the bare pointer, which is fine for literals, as they
        // last as long as the program.
        const auto tell = [say](const char* text) { return [=](auto&) { say(text); }; };

        put(UITouchableItem::create(Sprite::create("ui/kit/cell_3.png"), Sprite::create("ui/kit/cell_5.png"),
                                    {.began = tell("held"), .tapped = tell("tapped")}),
            {150, 580})
            ->notes()
            .member = "touchable";

        Node* badge = put(Sprite::create("ui/kit/shield.png"), {400, 580});
        Node* panel = put(NineSlice::create("ui/kit/panel.png"), {400, 440});
        // The size is set before the words are placed, since middle() is worked out from it: here
        // {110, 60}.
        panel->setSize({220, 120});
        const Ref<Label> words = make<Label>("守护中", 26);
        words->setPosition(panel->size().middle());
        panel->addChild(words);
        // The panel has to be there already, complete with its words; this call ties its showing
        // to the badge.
        showWhileHeld(badge, panel);
        badge->notes().member = "badge";

        put(UISlidableItem::create(
                Sprite::create("ui/kit/chest.png"),
                {.slideIn = tell("in"), .slideOut = tell("out"), .completed = tell("slid")}),
            {650, 580});

        const Ref<Node> story = make<Node>();
        for (int line = 0; line < 9; ++line) {
            const Ref<Label> text = make<Label>("第" + std::to_string(line + 1) + "章", 28);
            text->setPosition(130, 260 - line * 50.f);
            story->addChild(text);
        }
        put(UIClippingLayer::create(story, {260, 180}, 0, 300), {900, 490});

        const auto hero = [] { return Sprite::create("ui/kit/head_1.png"); };
        // addGray() and addWhite() work on the sprite they are given, so each gets a head of its
        // own.
        const Ref<Sprite> grey = hero(), white = hero(), stencil = Sprite::create("ui/kit/star.png");
        UITool::addGray(grey);
        UITool::addWhite(white);
        // Puts the star over the middle of a head; the head made here serves for its size alone.
        stencil->setPosition(hero()->size().middle());
        const Ref<Node> pieces[] = {hero(),
                                    grey,
                                    white,
                                    UITool::createRhomboidSprite(*hero(), 0.4f, 0.5f, 0, 1, 0.3f),
                                    UITool::createSubSprite(*hero(), 0.1f, 0.8f, 0.1f, 0.8f, 24),
                                    UITool::clippingNode(hero(), stencil)};
        // Six is the number of pieces above; they stand 190 apart, from 150 to 1100.
        for (int i = 0; i < 6; ++i) put(pieces[i], {150 + i * 190.f, 250});
    }

private:
    template <class T>
    T* put(Ref<T> node, Vec2 place) {
        node->setPosition(place);
        addChild(node);
        return node;
    }

    // Made first in the constructor, so that it is there before the handlers that write to it.
    Ref<Label> m_said;
};

const GalleryPage page("touches", [] { return make<TouchesPage>(); });

}  // namespace
