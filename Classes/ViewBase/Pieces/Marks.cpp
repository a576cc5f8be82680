/*
 * Colours figures, fits pictures and texts to a given room, and runs effects on nodes. takeTurns()
 * restarts its marks and letShine() finds its light again, while stampOn() adds new sprites with
 * each call.
 */
#include "Classes/ViewBase/Pieces/Marks.h"

#include <algorithm>

#include "engine/Node.h"
#include "engine/Sprite.h"
#include "engine/core/Text.h"
#include "engine/text/Label.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"

void showShortage(At label, bool isShort, Color normal) { label.color(isShort ? ShortageColor : normal); }

bool showNeed(At label, long long owned, long long needed, Color normal) {
    showShortage(label.text(std::to_string(owned) + '/' + std::to_string(needed)), owned < needed, normal);
    return owned >= needed;
}

void showFitted(At sprite, std::string_view path, float width) {
    Node* node = sprite.picture(path).node();
    if (node && node->size().width > 0) node->setScale(width / node->size().width);
}

void fitText(At node, std::string_view text, float usualSize) {
    constexpr float Smallest = 20;
    constexpr int MostCharacters = 200;
    Label* label = node.as<Label>();
    if (!label) return;
    const auto runsOver = [label] {
        const Label::Style& style = label->style();  // A box without a height grows with its text.
        return style.box.height > 0 &&
               Font::get(style.font, style.size)->lineHeight() * label->lineCount() > style.box.height;
    };
    // The usual size comes back first, as an earlier text may have shrunk the label. From 24 it
    // goes to 22 and 20 while the text runs over.
    label->setFontSize(usualSize);
    label->setText(text);
    while (runsOver() && label->style().size > Smallest) label->setFontSize(label->style().size - 2);
    // Four characters fewer are kept each time, from at most 200 down, so there are at most 50
    // tries.
    for (int kept = std::min(countCharacters(text), MostCharacters); runsOver() && kept > 0; kept -= 4)
        label->setText(std::string(firstCharacters(text, kept)) + "…");
}

// Old fades are stopped and full opacity is restored first, so that a mark left alone doesn't stay
// half faded. Hidden marks get no turn.
void takeTurns(const std::vector<At>& marks) {
    constexpr double Fade = 0.12;  // Of a turn of one second; a mark can be read for most of it.
    std::vector<Node*> shown;
    for (const At& mark : marks) {
        Node* node = mark.opacity(255).node();
        if (node) node->stopActions();
        if (node && node->isVisible()) shown.push_back(node);
    }
    const int count = static_cast<int>(shown.size());
    // Each mark's round lasts as many seconds as there are marks, which keeps them in step: the
    // second of three waits 1, shows for 1 and waits 1 more.
    const auto rest = [](int seconds) { return seconds > 0 ? act::wait(seconds) : nullptr; };
    for (int turn = 0; count > 1 && turn < count; ++turn) {
        shown[turn]->setOpacity(0);
        shown[turn]->run(act::forever(act::sequence({rest(turn), act::fadeIn(Fade), act::wait(1 - 2 * Fade),
                                                     act::fadeOut(Fade), rest(count - 1 - turn)})));
    }
}

void letShine(At thing) {
    constexpr int LightTag = 7301;
    constexpr Size Beyond{64, 24};
    Node* node = thing.node();
    if (!node) return;
    Ref<Sprite> light = node->childAs<Sprite>(LightTag);
    if (!light) {
        light = Sprite::create("ui/kit/light.png");
        light->setBlend(LightBlend);
        light->run(act::blink(1, 40, 190));
        node->addChild(light, -1, LightTag);
    }
    const Size size = node->size(), drawn = light->size();
    light->setPosition(size.middle());
    // Each axis is scaled by itself: behind a button of 136 × 56 the light measures 200 × 80.
    light->setScale((size.width + Beyond.width) / drawn.width, (size.height + Beyond.height) / drawn.height);
}

void stampOn(Node& holder, std::string_view picture, Vec2 place, int z, bool stay) {
    const auto print = [&](int depth) {
        const Ref<Sprite> words = Sprite::create(picture);
        holder.addChild(words, depth);
        return at(words).place(place);
    };
    // An echo starts hidden, appears when the stamp lands, grows beyond it and is removed.
    const auto echo = [&](int opacity, double seconds, float scale) {
        print(0).opacity(opacity).visible(false).run(
            act::sequence({act::wait(StampFall), act::show(), act::scaleTo(seconds, scale), act::remove()}));
    };
    echo(90, 0.3, 1.6f);
    echo(120, 0.2, 1.4f);
    // From four times its size it lands after 0.25 seconds, swells and settles in another 0.25,
    // and stands for 0.9 before it goes.
    print(z).scale(4).run(
        act::sequence({act::scaleTo(StampFall, 1)->ease(ease::in, 2), act::scaleTo(0.1, 1.2f),
                       act::scaleTo(0.15, 1), act::fadeTo(0.9, 240), stay ? nullptr : act::remove()}));
}
