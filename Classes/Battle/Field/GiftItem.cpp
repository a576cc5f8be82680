/*
 * Splits an award into pieces and shows each as a touchable picture that flies to the ground in a
 * curve. throwTo() hides the gift until its delay is over, and the shadow appears at the end of
 * the flight; a touch plays a light and, shortly after, calls the owner's handler. Removing the
 * gift is left to that handler.
 */
#include "Classes/Battle/Field/GiftItem.h"

#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/ModuleBase/MSound.h"
#include "engine/Sprite.h"
#include "engine/input/Touch.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"

namespace {

constexpr float GiftSide = 56;
constexpr int MostPieces = 20;

Ref<Sprite> iconOfGift(const Element& element) {
    if (element.type == Element::Coin) return Sprite::create("ui/common/upitem_1.png");
    if (element.type == Element::FarmPoint) return Sprite::create("ui/common/upitem_3.png");
    return element.icon();
}

void fitGift(Node& gift, const Ref<Sprite>& picture) {
    // An empty picture would lead to a division by zero below; such a gift stays without one.
    if (!picture || picture->size().width <= 0 || picture->size().height <= 0) return;
    picture->setScale(GiftSide / picture->size().width, GiftSide / picture->size().height);
    picture->setPosition(gift.size().middle());
    gift.addChild(picture, 2);
}

}  // namespace

std::vector<Element> GiftItem::piecesOf(const JsonValue& award) {
    std::vector<Element> pieces;
    for (const Element& element : Element::elementsOfData(award)) {
        // At least 1, so that an element still gets a piece when 20 are already out.
        const int room = std::max(1, MostPieces - static_cast<int>(pieces.size()));
        const Amount count = std::min<Amount>(element.count, element.id.empty() ? 1 : room);
        for (int i = 0; i < count; ++i) {
            pieces.push_back(element);
            // The last piece carries the rest: 25 of one thing become 19 pieces of 1 and one of 6.
            pieces.back().count = i + 1 < count ? 1 : element.count - i;
        }
    }
    return pieces;
}

GiftItem::GiftItem(Element element, std::function<void(GiftItem&)> picked)
    : m_element(std::move(element)),
      m_picked(std::move(picked)),
      m_shadow(Sprite::create("ui/common/shadow.png")) {
    setSize({GiftSide, GiftSide});
    setAnchor({0.5f, 0.5f});
    fitGift(*this, iconOfGift(m_element));
    if (m_element.type == Element::Card) fitGift(*this, Sprite::create("ui/common/battle_count/kuang.png"));
    m_shadow->setScale(0.7f);
    m_shadow->setPosition(GiftSide / 2, 0);
    // hasLanded() goes by this shadow, so nothing but the landing may show it.
    m_shadow->setVisible(false);
    addChild(m_shadow, 1);

    setTouchPriority(1);
    setSwallowsTouches(true);
    setTouchEnabled(m_picked != nullptr);
}

GiftItem::Counter GiftItem::getCollectType() const {
    if (m_element.type == Element::Card) return Counter::Cards;
    if (m_element.type == Element::Coin) return Counter::Coins;
    return m_element.type == Element::FarmPoint ? Counter::FarmPoints : Counter::Items;
}

void GiftItem::throwTo(Vec2 ground, double delay) {
    const Vec2 from = position();
    const float half = (ground.x - from.x) / 2;
    // From (400, 300) to (600, 260) the peak is (500, 600); the two legs of about 316 and 354 take
    // 1.7 seconds at 400 a second.
    const Vec2 peak{from.x + half, from.y + std::abs(half) + 200};
    const act::Timed curve =
        act::curveTo((from.distance(peak) + peak.distance(ground)) / 400, from, peak, ground);
    curve->ease(ease::in, 3);
    setVisible(false);
    setScale(0.45f);
    run(act::sequence({act::wait(delay), act::show(), act::together({curve, act::scaleTo(0.3, 1)}),
                       act::call([this] { m_shadow->setVisible(true); }), act::jumpBy(0.4, {}, 10, 2)}));
}

bool GiftItem::touchBegan(Touch& touch) {
    constexpr float Reach = 48;
    if (!isVisibleInTree() || worldBox().middle().distance(touch.place()) > Reach) return false;
    // Off at once, or a second touch within the next 0.1 seconds could start this again.
    setTouchEnabled(false);
    // Added to the parent, because the gift itself may be gone before the light ends.
    effects::play(parent(), {effects::FieldFolder, "get.plist", effects::Light},
                  {.place = position(), .scale = 2, .z = z() + 1});
    MSound::playSound("pick.mp3");
    once(0.1, "picked", [this] { m_picked(*this); });
    return true;
}
