/*
 * Shows the counters at the foot of a page and moves the icons that feed them. Tallies keeps the
 * last currency and experience it was told, to see whether a figure shrinks or a level was gained.
 * The free functions fly() and popUp() put a passing icon on the page that removes itself at the
 * end; a caller can use Flight::landed to change a counter just as its icon arrives.
 */
#include "Classes/Widgets/Adventure/Tallies.h"

#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/CCLabelCountTo.h"

namespace {

constexpr int AboveThePage = 20;

// In per cent: 30 points of 120 give 25. At the top level ofUpgrade is 0, which gives a full bar
// and avoids a division by zero.
float shareOf(const Tallies::Experience& exp) {
    return exp.ofUpgrade > 0 ? 100.f * static_cast<float>(exp.points) / static_cast<float>(exp.ofUpgrade)
                             : 100;
}

// Gives the scale at which it has the size of an icon.
float addUnseen(Node& page, const Ref<Sprite>& icon) {
    icon->setPosition(View::SCREEN_CENTER());
    icon->setScale(0);
    page.addChild(icon, AboveThePage);
    // A picture 240 wide gets 0.5, one 80 wide stays at 1, as icons are never enlarged. The inner
    // max keeps a width of 0 from dividing.
    return std::min(1.f, 120 / std::max(icon->size().width, 1.f));
}

}  // namespace

const ViewBindings<Tallies> Tallies::bindings = {
    {"m_pNodeCurrency", &Tallies::m_pNodeCurrency},   {"m_pSpriteCurrency", &Tallies::m_pSpriteCurrency},
    {"m_pLabelCurrency", &Tallies::m_pLabelCurrency}, {"m_pLabelCoin", &Tallies::m_pLabelCoin},
    {"m_pLabelExp", &Tallies::m_pLabelExp},           {"m_pLabelExpUpgrade", &Tallies::m_pLabelExpUpgrade},
    {"m_pSpriteExp", &Tallies::m_pSpriteExp},
};

Tallies::Experience Tallies::Experience::ofPlayer() {
    return {MPlayerData::exp(), MPlayerData::expOfUpgrade(), MPlayerData::level()};
}

void Tallies::setCurrency(int elementType) {
    at(m_pNodeCurrency).visible(true);
    showFitted(at(m_pSpriteCurrency), Element::pathOfType(elementType), 50);
}

void Tallies::showCurrency(Amount amount, double seconds) {
    // The exchange stores the new amount and yields the old one for the comparison. Going from 500
    // to 300 in one second counts in red; with no seconds the colour is normal at once.
    const bool shrinks = amount < std::exchange(m_currency, amount) && seconds > 0;
    countTo(m_pLabelCurrency, amount, seconds);
    // The coin label lends the normal colour, so it must be bound before this is called.
    at(m_pLabelCurrency).color(shrinks ? ShortageColor : m_pLabelCoin->color());
    if (shrinks) once(seconds, "colour", [this] { at(m_pLabelCurrency).color(m_pLabelCoin->color()); });
}

void Tallies::showCoin(Amount amount, double seconds) { countTo(m_pLabelCoin, amount, seconds); }

void Tallies::showExp(const Experience& exp, double seconds) {
    const Experience before = std::exchange(m_exp, exp);
    // Read from the bar itself and not from the old points, so that a bar still on its way goes on
    // from where it stands.
    const float from = m_pSpriteExp->percent(), to = shareOf(exp);
    // Otherwise an earlier run would keep moving the bar against the new one.
    at(m_pSpriteExp).stop();
    if (exp.ofUpgrade == 0) {
        at(m_pLabelExp).stop().text("-");
        at(m_pLabelExpUpgrade).text("-");
        at(m_pSpriteExp).percent(to);
        return;
    }
    at(m_pLabelExpUpgrade).text(exp.ofUpgrade);
    // Without a gain in level, one straight run is enough; without time, the bar is simply set.
    if (exp.level <= before.level || seconds <= 0) {
        countTo(m_pLabelExp, exp.points, seconds);
        seconds > 0 ? at(m_pSpriteExp).run(act::percent(seconds, from, to)) : at(m_pSpriteExp).percent(to);
        return;
    }
    // To the end of the level that was left, and on from 0.
    const double first = seconds * (100 - from) / std::max(100 - from + to, 1.f), rest = seconds - first;
    // The time is split by distance, for an even speed: from 80 to 30 of the next level in 1
    // second takes 0.4 and then 0.6 seconds. Several levels gained at once still pass the end only
    // once.
    at(m_pSpriteExp).run(act::sequence({act::percent(first, from, 100), act::percent(rest, 0, to)}));
    // The figure takes the same two spans as the bar: up to the old level's full sum, to 0, then
    // up to the new points.
    at(m_pLabelExp)
        .stop()
        .run(act::sequence({CCLabelCountTo::create(first, before.ofUpgrade),
                            act::call([this] { at(m_pLabelExp).text(0); }),
                            CCLabelCountTo::create(rest, exp.points)}));
}

// Growing and standing come out of the time before `leaves`: at 0.7 the icon waits 0.5 seconds,
// grows for 0.1 and stands for 0.1. A value below 0.2 leaves no wait, and the flight starts at
// 0.2.
void fly(Node& page, const Flight& flight) {
    constexpr double Grows = 0.1, Stands = 0.1;
    const Ref<Sprite> icon = Sprite::create(flight.picture);
    const float scale = addUnseen(page, icon);
    const Vec2 above = icon->position() + Vec2{0, 50};
    // The flight is copied, as this runs long after fly() has returned; the page is only referred
    // to.
    const auto land = [&page, flight] {
        playEffect(&page, lightAt(std::string("download/animates/") + flight.flash, flight.to, AboveThePage));
        if (flight.landed) flight.landed();
    };
    icon->run(act::sequence(
        {act::wait(std::max(0.0, flight.leaves - Grows - Stands)), act::scaleTo(Grows, scale),
         act::wait(Stands),
         act::together(
             {act::curveTo(flight.seconds, above, {flight.to.x, above.y}, flight.to)->ease(ease::in, 2),
              act::scaleTo(flight.seconds, scale * 0.4f)}),
         act::call(land), act::remove()}));
}

void popUp(Node& page, const std::string& picture, double delay) {
    const Ref<Sprite> icon = Sprite::create(picture);
    const float scale = addUnseen(page, icon);
    // One layer below the flying icons, which therefore pass in front of it.
    icon->setZ(AboveThePage - 1);
    icon->run(act::sequence({act::wait(delay), act::scaleTo(0.1, scale * 1.3f), act::wait(0.3),
                             act::fadeOut(0.4), act::remove()}));
}
