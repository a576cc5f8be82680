/*
 * Shows a spirit's four figures, sends the reroll and plays the answer as a swing from the old
 * figures to the new. m_before keeps what was last shown at rest; showRoll() starts from it and
 * reads the new figures from the model. The roll ends in rest(), by itself or by the skip button,
 * and rest() takes the new figures over as the next m_before.
 */
#include "Classes/Modules/Heroes/Goblin/Raise/VWGoblinBaptize.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Heroes/Goblin/Model/GoblinRules.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"

namespace {

constexpr const char* RollSound = "baptize.mp3";
// The sum of the phases in Swing::at(), 2 + 5 + 2 seconds. Change both together, or the figures
// stop short of the new value or run past it.
constexpr float SwingSeconds = 9;
// The row of the growth in Values, in both Labels and in the ranges of showRoll(), which must all
// keep the same order.
constexpr int GrowthRow = 3;

// Up to the top, then five times across the range, and at last to the new value.
struct Swing {
    int from = 0;
    MGoblin::Range range;
    int to = 0;

    double at(float seconds) const {
        if (seconds < 2) return std::lerp(from, range.highest, ease::in(seconds / 2, 3));
        if (seconds >= 7) return std::lerp(range.lowest, to, ease::out((seconds - 7) / 2, 3));
        // Counts crossings of the range: 0 to 2 while speeding up, then 2 to 5 while slowing down.
        const float crossings =
            seconds < 4 ? 2 * ease::in((seconds - 2) / 2, 1.5f) : 2 + 3 * ease::out((seconds - 4) / 3, 1.5f);
        // Folds the count into a way back and forth: 0 gives 1, the top; 1 gives 0, the bottom; 2
        // is the top again. The fifth crossing ends at the bottom, just where the last phase sets
        // out.
        return std::lerp(range.lowest, range.highest, std::abs(std::fmod(crossings, 2.f) - 1));
    }
};

}  // namespace

const ViewBindings<VWGoblinBaptize> VWGoblinBaptize::bindings = {
    RerollDialog::bindings,
    {{"m_pSpriteGoblin", &VWGoblinBaptize::m_pSpriteGoblin},
     {"m_pSpritePos", &VWGoblinBaptize::m_pSpritePos},
     {"m_pLabelHpFrom", &VWGoblinBaptize::m_pLabelHpFrom},
     {"m_pLabelHpTo", &VWGoblinBaptize::m_pLabelHpTo},
     {"m_pLabelAttackFrom", &VWGoblinBaptize::m_pLabelAttackFrom},
     {"m_pLabelAttackTo", &VWGoblinBaptize::m_pLabelAttackTo},
     {"m_pLabelDefenseFrom", &VWGoblinBaptize::m_pLabelDefenseFrom},
     {"m_pLabelDefenseTo", &VWGoblinBaptize::m_pLabelDefenseTo},
     {"m_pLabelGrowthFrom", &VWGoblinBaptize::m_pLabelGrowthFrom},
     {"m_pLabelGrowthTo", &VWGoblinBaptize::m_pLabelGrowthTo},
     {"m_pMenuItemBaptize", &VWGoblinBaptize::m_pMenuItemReroll},
     {"m_pSpriteProgress", &VWGoblinBaptize::m_pSpriteProgress},
     {"m_pMenuItemSkip", &VWGoblinBaptize::m_pMenuItemSkip},
     {"onMenuBaptize", &VWGoblinBaptize::onMenuReroll},
     {"onMenuSkip", &VWGoblinBaptize::rest}}};

void VWGoblinBaptize::onExit() {
    // The dialog can close in the middle of a roll, and the sound would play on.
    MSound::stopSound(RollSound);
    RerollDialog::onExit();
}

Element VWGoblinBaptize::cost() const { return MGoblin::costOfBaptize(key()); }

void VWGoblinBaptize::setUp() {
    at(m_pSpriteGoblin).picture(MGoblin::pathImageOfId(MGoblin::idOfKey(key())));
    updateGrowth();
}

void VWGoblinBaptize::reroll() { MGoblin::baptize(key(), {this, std::mem_fn(&VWGoblinBaptize::showRoll)}); }

VWGoblinBaptize::Values VWGoblinBaptize::values() const {
    return {MGoblin::hpOfKey(key()), MGoblin::attackOfKey(key()), MGoblin::defenseOfKey(key()),
            MGoblin::growthPointOfKey(key())};
}

VWGoblinBaptize::Labels VWGoblinBaptize::labelsBefore() const {
    return {m_pLabelHpFrom, m_pLabelAttackFrom, m_pLabelDefenseFrom, m_pLabelGrowthFrom};
}

VWGoblinBaptize::Labels VWGoblinBaptize::labelsAfter() const {
    return {m_pLabelHpTo, m_pLabelAttackTo, m_pLabelDefenseTo, m_pLabelGrowthTo};
}

void VWGoblinBaptize::updateGrowth() {
    // Taken here alone, so the old figures are still at hand when the answer has already changed
    // the model.
    m_before = values();
    for (int row = 0; row < std::ssize(m_before); ++row) {
        at(labelsBefore()[row]).text(m_before[row]);
        at(labelsAfter()[row]).text("?");
    }
    at(m_pSpriteProgress).percent(m_before[GrowthRow], goblinRules::HighestGrowth);
    showMarker(m_before[GrowthRow]);
}

void VWGoblinBaptize::showMarker(double growth) {
    if (!m_pSpritePos || !m_pSpriteProgress) return;
    // A growth of a quarter of the highest, on a bar 400 wide, puts the marker at x = 100.
    const float x = m_pSpriteProgress->size().width * static_cast<float>(growth / goblinRules::HighestGrowth);
    m_pSpritePos->setPosition(x, m_pSpritePos->position().y);
}

void VWGoblinBaptize::showRoll() {
    // The marker and the bar carry the animation. Without them its end would never come, so the
    // new figures are shown at once.
    if (!m_pSpritePos || !m_pSpriteProgress) return rest();
    setRolling(true);
    at(m_pMenuItemSkip).visible(true);
    MSound::playSound(RollSound);

    const Values after = values();
    const MGoblin::Range ranges[] = {MGoblin::hpRange(),
                                     MGoblin::attackRange(),
                                     MGoblin::defenseRange(),
                                     {goblinRules::LowestGrowth, goblinRules::HighestGrowth}};
    std::array<Swing, std::size(ranges)> swings;
    for (std::size_t row = 0; row < swings.size(); ++row)
        swings[row] = {m_before[row], ranges[row], after[row]};
    // The swings are captured by value, since this runs frame by frame after showRoll() has
    // returned. t goes from 0 to 1.
    const auto swing = [this, swings](Node&, float t) {
        for (int row = 0; row < std::ssize(swings); ++row)
            at(labelsAfter()[row]).text(std::lround(swings[row].at(t * SwingSeconds)));
        showMarker(swings[GrowthRow].at(t * SwingSeconds));
    };
    // One action on the marker drives all four figures and, 1.2 seconds after they settle, ends
    // the roll.
    m_pSpritePos->run(
        act::sequence({act::custom(SwingSeconds, swing), act::wait(1.2), act::call([this] { rest(); })}));
    // The bar waits at the old growth until the swing is over, then takes one second: done at 10,
    // before rest() comes at 10.2.
    m_pSpriteProgress->run(
        act::sequence({act::wait(SwingSeconds), act::percent(1, static_cast<float>(m_before[GrowthRow]),
                                                             static_cast<float>(after[GrowthRow]))}));
}

void VWGoblinBaptize::rest() {
    MSound::stopSound(RollSound);
    // This also drops the call of rest() still waiting in the sequence, so that a skipped roll
    // does not end twice.
    at(m_pSpritePos).stop();
    at(m_pSpriteProgress).stop();
    at(m_pMenuItemSkip).visible(false);
    setRolling(false);
    updateGrowth();
}
