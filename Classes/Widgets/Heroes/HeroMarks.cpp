/*
 * Draws a hero's grade and awakening as rows of small sprites and sets each node's size to what it
 * shows, so that its anchor places the whole row. The stars are kept and reused from one grade to
 * the next, while the awakening marks are thrown away and built anew by each show(). That one
 * chooses between pips and a written count by the cap alone. rise() starts from such a fresh row
 * and then animates it.
 */
#include "Classes/Widgets/Heroes/HeroMarks.h"

#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "engine/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "engine/time/Actions.h"

namespace {

constexpr float StarStep = 36, MarkHeight = 40;
constexpr int PipCount = 4;  // The lit ones bear the tags from 0.
constexpr float PipStep = 42;

Ref<Sprite> addMark(Node& parent, const char* picture, float x, int tag = Node::NoTag) {
    const Ref<Sprite> sprite = Sprite::create(picture);
    sprite->setPosition(x, MarkHeight / 2);
    parent.addChild(sprite, 0, tag);
    return sprite;
}

Ref<Node> awakeNumber(const std::string& text) { return make<BitmapLabel>(text, "ui/atlaslabel/jx.fnt"); }

}  // namespace

void showStars(At stars, int grade) {
    if (auto* row = stars.as<HeroStars>()) row->setGrade(grade);
}

void HeroStars::setGrade(int grade) {
    grade = std::clamp(grade, 0, HeroTypes::GRADE_COUNT);
    // Stars are only added, with their index as tag, and surplus ones are hidden below. Going from
    // grade 5 to 3 leaves five children, of which those tagged 3 and 4 are invisible.
    for (int star = childCount(); star < grade; ++star)
        addMark(*this, "ui/char/star.png", (star + 0.5f) * StarStep, star);
    for (const Ref<Node>& star : children()) star->setVisible(star->tag() < grade);
    setSize({static_cast<float>(grade) * StarStep, MarkHeight});
}

void AwakeMarks::show(int level, int cap, int coming) {
    // A rise that still waits would otherwise put its own level over the one shown now.
    stopTimers();
    removeAllChildren();
    cap <= PipCount ? showPips(level, cap, coming) : showCount(level, cap, coming);
}

void AwakeMarks::showPips(int level, int cap, int coming) {
    for (int pip = 0; pip < PipCount; ++pip) {
        const float x = (pip + 0.5f) * PipStep;
        // Places beyond the cap stay as faint sockets, so the row is equally wide for every cap up
        // to four.
        addMark(*this, "ui/char/jxc.png", x)->setOpacity(pip < cap ? 255 : 70);
        const Ref<Sprite> lit = addMark(*this, "ui/char/jxx.png", x, pip);
        // With level 2 and one coming, pips 0 and 1 are lit steadily, pip 2 blinks and pip 3 stays
        // hidden.
        lit->setVisible(pip < level + coming);
        if (pip >= level && lit->isVisible()) lit->run(act::blink(0.5, 0));
    }
    setSize({PipCount * PipStep, MarkHeight});
}

void AwakeMarks::showCount(int level, int cap, int coming) {
    addMark(*this, "ui/char/jx_2.png", PipStep / 2);
    addMark(*this, "ui/char/jx_1.png", PipStep / 2)->run(act::blink(0.5, 0));
    // Where the next piece begins. Each is anchored at its left edge and moves this on by its
    // width, so the final value is the width of the whole.
    float end = PipStep;
    const auto append = [&](Ref<Node> node) {
        node->setAnchor({0, 0.5f});
        node->setPosition(end, MarkHeight / 2);
        end += node->size().width;
        addChild(node);
        return node;
    };
    append(awakeNumber(std::to_string(level)));
    if (coming > 0) {
        append(Sprite::create("ui/common/jiant.png"));
        append(awakeNumber(std::to_string(level + coming)))->run(act::blink(0.5, 0));
    }
    append(awakeNumber("/" + std::to_string(cap)));
    setSize({end, MarkHeight});
}

double AwakeMarks::rise(int from, int to, int cap, double delay) {
    show(from, cap);
    if (cap > PipCount) {
        once(delay, "rise", [=, this] { show(to, cap); });
        return delay;
    }
    // The lit pips of the new levels are hidden by show() and found by their tags. Each swells and
    // shrinks in 0.4 seconds, just when the next begins: from 1 to 3 after 1 second, pip 1 starts
    // at 1.0 and pip 2 at 1.4, and 1.8 is returned.
    for (int pip = std::max(0, from); pip < std::min(to, PipCount); ++pip, delay += 0.4)
        child(pip)->run(
            act::sequence({act::wait(delay), act::show(), act::scaleTo(0.2, 2), act::scaleTo(0.2, 1)}));
    return delay;
}
