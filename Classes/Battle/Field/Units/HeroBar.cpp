/*
 * Shows a fighter's values on a bar and finds the bar a place over its head. updateNewHero ties it
 * to a fighter and fills everything that stays the same; after that, updateStatus reads the
 * fighter's state anew whenever it is called. The fighter is held weakly, and without one
 * updateStatus does nothing.
 */
#include "Classes/Battle/Field/Units/HeroBar.h"

#include "Classes/Battle/Field/Units/BattleHero.h"
#include "Classes/Battle/Field/Units/BufferIcon.h"
#include "Classes/Battle/Field/Units/Floaters.h"
#include "Classes/Battle/Field/Units/Spiriter.h"
#include "libs/UI/UIBar.h"

const ViewBindings<HeroBar> HeroBar::bindings = {
    {"m_HpSp", &HeroBar::m_HpSp},         {"m_HpLost", &HeroBar::m_HpLost},
    {"m_WuxingSp", &HeroBar::m_WuxingSp}, {"m_TeamPosLabel", &HeroBar::m_TeamPosLabel},
    {"m_BufBar", &HeroBar::m_BufBar},     {"m_spriterNode", &HeroBar::m_spriterNode},
};

HeroBar::HeroBar() = default;
HeroBar::~HeroBar() = default;

std::string HeroBar::pictureOfNature(int style) {
    constexpr std::pair<int, const char*> pictures[] = {{1, "ui/battle/h.png"},
                                                        {2, "ui/battle/s.png"},
                                                        {3, "ui/battle/m.png"},
                                                        {6, "ui/common/shuxing_hikaru.png"},
                                                        {7, "ui/common/shuming_yami.png"}};
    for (const auto& [nature, picture] : pictures)
        if (nature == style) return picture;
    return "ui/battle/neutral.png";
}

void HeroBar::standOver(Vec2 head) {
    constexpr float Gap = 16, DrawnAbove = 32;  // Its scene file draws it so far over its place.
    // Giants stand beside the plate that hangs lowest.
    constexpr float PlateBegins = 480, BesidePlate = 42;
    const float ceiling = floaters::Ceiling + (head.x < PlateBegins ? BesidePlate : 0);
    constexpr Size Body{160, 30};
    // A head at 500 puts the bar at 484. For a giant's head at 600 the limit decides: 540 from x
    // 480 on, 582 to the left of it.
    Vec2 place{head.x, std::min(head.y + Gap - DrawnAbove, ceiling)};
    if (!parent()) return setPosition(place);
    for (const Ref<Node>& other : parent()->children()) {
        const Vec2 gap = other->position() - place;
        // Yields only to siblings with a greater depth, which also rules out the bar itself. One
        // that overlaps lifts it to 30 above its own place, and the siblings after it are compared
        // with the new height.
        if (other->z() > z() && std::abs(gap.x) < Body.width && std::abs(gap.y) < Body.height)
            place.y = other->position().y + Body.height;
    }
    setPosition(place);
}

void HeroBar::updateNewHero(BattleHero& hero) {
    m_hero = &hero;
    at(m_TeamPosLabel).text(hero.getTeamPos());
    at(m_WuxingSp).picture(pictureOfNature(hero.unit().style));
    m_spirit = Spiriter::showIn(m_spriterNode, hero);
    // Both are filled without a time, as a new fighter has lost nothing yet.
    for (Bar* bar : {m_HpSp.get(), m_HpLost.get()}) fillBar(bar, hero.state().hp, hero.state().hpMax);
}

void HeroBar::updateStatus() {
    if (!m_hero) return;
    const rules::UnitState& state = m_hero->state();
    // Both bars go to the same value, the upper in 0.15 seconds and the other in 1; the gap
    // between them is the loss.
    fillBar(m_HpSp, state.hp, state.hpMax, 0.15);
    fillBar(m_HpLost, state.hp, state.hpMax, 1);
    BufferIcon::fillSlots(m_BufBar, *m_hero);
    if (m_spirit) m_spirit->updateStatus(state);
}
