/*
 * Builds numbers, words and critical marks, finds each a place near the fighter's head, and gives
 * it a flight that ends with its removal. Places go through over, which lowers them for giants,
 * and within, which keeps them between the layer's sides. The layer's children are the shared
 * state: numbers look there for others to avoid, and words for an equal one to join. Words also
 * take their turn from the fighter's own queue.
 */
#include "Classes/Battle/Field/Units/Floaters.h"

#include <algorithm>

#include "Classes/Battle/Field/StrokeLabel.h"
#include "Classes/Battle/Field/Units/BattleHero.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "engine/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"

namespace floaters {

namespace {

// Besides the drawing order, NumberZ is how freePlace tells numbers from the layer's other
// children.
enum FloaterDepth { CriticalZ = 5, NumberZ = 10, WordZ = 20 };

const std::string WordFolder = "download/images/text/hint/";

constexpr std::pair<std::string_view, const char*> wordPictures[] = {
    {"无敌", "debuff_wd"}, {"封技", "debuff_fj"}, {"反弹", "debuff_ft"}, {"闪避", "shanb"},
    {"麻痹", "debuff_mb"}, {"嗜血", "debuff_sx"}, {"意志", "debuff_yz"}, {"中毒", "debuff_zd"},
    {"破甲", "debuff_pj"}, {"冰冻", "debuff_bd"}, {"灼烧", "debuff_zs"}, {"清除不良状态", "debuff_qs"},
};

// Fades as one, whatever it is made of.
class Group : public Node {
public:
    void setOpacity(int opacity) override {
        Node::setOpacity(opacity);
        for (const Ref<Node>& part : children()) part->setOpacity(opacity);
    }
};

// Holds a flying word over those whom it is about. Neighbours who get the same long word at one moment share
// it, or it would be written across itself.
class Word : public Node {
public:
    Word(std::string word, Vec2 place, double start)
        : m_word(std::move(word)), m_start(start), m_left(place), m_right(place) {
        setPosition(place);
    }

    bool takeOn(const Word& other, float width) {
        constexpr double SameMoment = 0.5;
        constexpr float SameHeight = 90;
        const Vec2 place = other.position();
        // The reach grows with those taken on: a word 200 wide at x 300 takes one at 450, stands
        // at 375 between them, and from then on reaches as far as 650.
        if (other.m_word != m_word || std::abs(other.m_start - m_start) > SameMoment ||
            std::abs(place.y - position().y) > SameHeight || place.x < m_left.x - width ||
            place.x > m_right.x + width)
            return false;
        if (place.x < m_left.x) m_left = place;
        if (place.x > m_right.x) m_right = place;
        setPosition((m_left + m_right) * 0.5f);
        return true;
    }

private:
    std::string m_word;
    double m_start;
    Vec2 m_left, m_right;
};

Ref<Sprite> pictureOfWord(std::string_view word) {
    for (const auto& [known, picture] : wordPictures)
        if (known == word) return Sprite::find(WordFolder + picture + ".png");
    return nullptr;
}

// What rose from a giant's head would rise under the top panel.
Vec2 over(const BattleHero& hero, float gap) {
    const Vec2 head = hero.top();
    // Heads above 540 are treated as if at 470: with a gap of -76, a head at 600 gives 394, while
    // one at 500 gives 424.
    return {head.x, (head.y > Ceiling ? Ceiling - 70 : head.y) + gap};
}

// Beside the fighters at the edges there isn't room for everything.
Vec2 within(const Node& layer, Vec2 place, float width) {
    constexpr float Margin = 12;
    const float half = width / 2 + Margin;
    // A label 200 wide in a layer of 1000 stays between 112 and 888. The inner max keeps the upper
    // bound from falling below the lower one, for which clamp is undefined.
    return {std::clamp(place.x, half, std::max(half, layer.size().width - half)), place.y};
}

// Lower, until it covers no number that is still there. In a crowd it gives up, and stays on its fighter.
Vec2 freePlace(const Node& layer, Vec2 place, Size size) {
    constexpr int MostRows = 3;
    constexpr float Row = 46;
    const auto isCovered = [&](const Ref<Node>& other) {
        const Vec2 gap = other->position() - place;
        return other->z() == NumberZ && std::abs(gap.x) < (other->size().width + size.width) / 2 &&
               std::abs(gap.y - 10) < Row;
    };
    // The place is tested anew after each step down, and ends at most 138 lower. A number covers
    // it when their widths overlap and it lies less than 36 below or 56 above.
    for (int row = 0; row < MostRows && std::ranges::any_of(layer.children(), isCovered); ++row)
        place.y -= Row;
    return place;
}

// The steps by which a word goes up, as far as there is sky.
class Rise {
public:
    explicit Rise(float room) : m_room(std::max(0.f, room)) {}
    act::Step by(double seconds, float way) {
        // Each step takes its share of what room is left: with 50, steps of 40, 64 and 30 rise by
        // 40, 10 and 0.
        const float left = std::min(way, m_room);
        m_room -= left;
        return act::moveBy(seconds, {0, left});
    }

private:
    float m_room;
};

act::Step springTo(double seconds, float scale) {
    const act::Timed spring = act::scaleTo(seconds, scale);
    spring->ease(ease::backOut);
    return spring;
}

}  // namespace

Ref<Node> makeNumber(const UnitDisplay::Number& number) {
    const Ref<Node> group = make<Group>();
    const auto append = [&](const std::string& text, const std::string& font) {
        const Ref<BitmapLabel> label = make<BitmapLabel>(text, "ui/atlaslabel/" + font + ".fnt");
        const Size before = group->size(), added = label->size();
        // The first part sets the height of the group, and later parts are centred on it.
        const float height = before.width > 0 ? before.height : added.height;
        label->setPosition(before.width + added.width / 2, height / 2);
        group->addChild(label);
        group->setSize({before.width + added.width, height});
    };
    // Sickness can turn a cure into harm.
    const bool isGain = number.isHeal && number.value >= 0;
    // A cure of -30 reads "-30" in the font for harm. Widening to 64 bits lets abs take the lowest
    // int, whose positive value doesn't fit an int.
    append((isGain ? "+" : "-") + std::to_string(std::abs(std::int64_t{number.value})), isGain ? "cg" : "cr");
    if (number.rate > 0) append(formatPrintf("*%g", {double{number.rate}}), number.rate >= 1 ? "xx" : "yx");
    group->setAnchor({0.5f, 0.5f});
    return group;
}

void showNumber(Node& layer, const BattleHero& hero, const UnitDisplay::Number& number) {
    const Ref<Node> label = makeNumber(number);
    // The place is sought before the label joins the layer, or it would find itself in its own
    // way.
    label->setPosition(freePlace(layer, within(layer, over(hero, -76), label->size().width), label->size()));
    label->setScale(0.5f);
    layer.addChild(label, NumberZ);
    label->run(act::sequence(
        {act::together({springTo(0.2, 1), act::jumpBy(0.2, {0, 20}, 18, 1)}), act::moveBy(0.9, {0, 24}),
         act::together({act::fadeOut(0.35), act::moveBy(0.35, {0, 20})}), act::remove()}));
}

void showWord(Node& layer, BattleHero& hero, const std::string& word, float size) {
    Ref<Node> tip = pictureOfWord(word);
    const bool isPicture = tip;
    if (!isPicture) {
        tip = StrokeLabel::createLabel(MLanguage::getString(word), {.size = size});
        tip->setScale(1.45f);
    }
    // The box counts the scale of 1.45 that a text gets, so the margins fit what is drawn.
    const float width = tip->box().width;
    const Vec2 place = within(layer, over(hero, hero.isOwn() ? -36 : 0), width);
    // Over a giant's head there is only its bar, and over all of them the top panel with the stage's name.
    constexpr float TopPanel = 580;
    const float highest = hero.top().y > Ceiling ? Ceiling : TopPanel;
    // Room for the tip's middle: with a height of 40, a place at 500 and a limit of 580, it is 60,
    // and a text rises by 40, 20 and then 0.
    Rise rise(highest - tip->size().height / 2 - place.y);
    // Braced lists are worked out from left to right, so the room is spent in the order of the
    // flight. Plain function arguments would not promise that.
    const act::Step flight =
        isPicture ? act::sequence({act::together({rise.by(0.1, 60), act::scaleTo(0.05, 1.2f)}),
                                   act::wait(0.6), act::together({act::fadeTo(0.2, 80), rise.by(0.2, 40)})})
                  : act::sequence({rise.by(0.05, 40), act::scaleTo(0.1, 1.1f), rise.by(1.5, 64),
                                   act::together({act::fadeTo(0.45, 30), rise.by(0.45, 30)})});
    const double wait = hero.queueWord();
    const Ref<Word> holder = make<Word>(word, place, layer.ownTime() + wait);
    // When an earlier word takes this one on, the new holder is dropped unseen and the earlier one
    // moves. The tip flies inside its holder, so that shift doesn't disturb a flight under way.
    for (const Ref<Node>& other : layer.children())
        if (Word* earlier = dynamic_cast<Word*>(other.get()); earlier && earlier->takeOn(*holder, width))
            return;
    holder->addChild(tip);
    layer.addChild(holder, WordZ);
    // Hidden while it waits its turn; the step act::show then brings it out.
    tip->setVisible(wait <= 0);
    tip->run(act::sequence({wait > 0 ? act::wait(wait) : nullptr, act::show(), flight,
                            act::callWith([](Node& flown) { flown.parent()->removeFromParent(); })}));
}

void showCritical(Node& layer, const BattleHero& hero) {
    const Ref<Sprite> mark = Sprite::find(WordFolder + "gj.png");
    if (!mark) return;
    // An enemy's bar and number take the place over its head.
    const Vec2 place = over(hero, 10) + Vec2{hero.isOwn() ? 40.f : -110.f, 20};
    // Measured at 1.2, the largest scale that the mark reaches.
    mark->setPosition(within(layer, place, mark->size().width * 1.2f));
    mark->setScale(0.2f);
    layer.addChild(mark, CriticalZ);
    mark->run(act::sequence({act::scaleTo(0.2, 1.2f), act::wait(0.2), act::scaleTo(0.1, 1), act::wait(0.5),
                             act::fadeOut(0.3), act::remove()}));
}

}  // namespace floaters
