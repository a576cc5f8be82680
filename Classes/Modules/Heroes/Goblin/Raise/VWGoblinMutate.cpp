/*
 * Draws two skills anew from a spirit's pool and shows the draw as a roulette on a ring of cells.
 * setUp() fixes the pool, and from then on skills are handled by their index in it: cellAtIndex()
 * finds the cell, leftOutBy() gives the indices that a filter excludes, and m_lit holds those lit
 * last. The chosen filter changes the cost, the dimming and the request. Once the answer is there,
 * showRoulette() flashes pairs at random, and showResult() lights what was really drawn.
 */
#include "Classes/Modules/Heroes/Goblin/Raise/VWGoblinMutate.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Heroes/Goblin/Model/GoblinRules.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "Classes/ViewBase/Dialogs/VWPopup.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/time/Actions.h"

namespace {

enum RingCellTag { RingSkill, RingLight };
// When each pair flashes, in seconds. The gaps grow from 0.2 to 0.8, so the roulette seems to slow
// down; the last pair is dark again at 5.7, before the result at 6.2.
constexpr double FlashTimes[] = {0, 0.2, 0.4, 0.6, 0.8, 1, 1.2, 1.4, 1.6, 2, 2.4, 3, 3.6, 4.4, 5.2};
constexpr double RouletteTime = 6.2, RouletteResultTime = 1.2;

// Clockwise around three rows of eight, from the upper left.
Vec2 placeOfRingSlot(int slot) {
    constexpr Size cell{100, 115};
    const int row = slot < 8 ? 0 : slot == 8 || slot == 17 ? 1 : 2;
    // Slots 0 to 7 fill the top row, 8 is the right end of the middle one, 9 to 16 run back along
    // the bottom and 17 is the left end of the middle. The clamp serves slots 8, 9 and 17: slot 9
    // gives column 7 in row 2, so its middle is at (750, 57.5).
    const int column = slot < 8 ? slot : std::clamp(16 - slot, 0, 7);
    return {cell.width * (static_cast<float>(column) + 0.5f), cell.height * (2.5f - static_cast<float>(row))};
}

void showDrawnSkill(VWGoblinSkill* icon, Label* name, const std::string& id) {
    if (icon) icon->setSkillId(id);
    at(name).text(MSkill::nameOfId(id)).color(MSkill::fontColorOfId(id));
}

}  // namespace

const ViewBindings<VWGoblinMutate> VWGoblinMutate::bindings = {
    RerollDialog::bindings,
    {{"m_pNodeTable", &VWGoblinMutate::m_pNodeTable},
     {"m_pWGoblinSkill1", &VWGoblinMutate::m_pWGoblinSkill1},
     {"m_pWGoblinSkill2", &VWGoblinMutate::m_pWGoblinSkill2},
     {"m_pLabelName1", &VWGoblinMutate::m_pLabelName1},
     {"m_pLabelName2", &VWGoblinMutate::m_pLabelName2},
     {"m_pNodeFilter", &VWGoblinMutate::m_pNodeFilter},
     {"m_pMenuItemMutate", &VWGoblinMutate::m_pMenuItemReroll},
     {"onMenuMutate", &VWGoblinMutate::onMenuReroll},
     {"onMenuFilter1", &VWGoblinMutate::onMenuFilter},
     {"onMenuFilter2", &VWGoblinMutate::onMenuFilter},
     {"onMenuFilter3", &VWGoblinMutate::onMenuFilter}}};

Element VWGoblinMutate::cost() const { return MGoblin::costOfMutate(m_filter); }

void VWGoblinMutate::setUp() {
    m_pool = MGoblin::mutableSkillsOfKey(key());
    // Skills beyond the ring have no cell, so they are dropped before anything counts or places
    // them.
    if (m_pool.size() > RingSlots) m_pool.resize(RingSlots);
    for (int tier = 1; tier <= goblinRules::TierFilters; ++tier)
        at(m_pNodeFilter, tier, 0).text(MLanguage::getString("%1%个", {leftOutBy(tier).size()}));
    layRing();
    updateSkills();
}

void VWGoblinMutate::layRing() {
    for (int slot = 0; slot < RingSlots && m_pNodeTable; ++slot) {
        // The slot is also the tag, by which at() finds the cell again.
        m_pNodeTable->addChild(SceneFile::load("goblin_mutate_cell"), 0, slot);
        at(m_pNodeTable, slot).place(placeOfRingSlot(slot));
    }
    for (int index = 0; index < std::ssize(m_pool); ++index)
        if (auto* skill = cellAtIndex(index).child(RingSkill).as<VWGoblinSkill>())
            skill->setSkillId(m_pool[index]);
}

At VWGoblinMutate::cellAtIndex(int index) const {
    // Cells are tagged by slot and not by index, as the pool may be smaller than the ring. Reach a
    // skill's cell through here.
    return at(m_pNodeTable, slotOf(index, static_cast<int>(m_pool.size())));
}

std::set<int> VWGoblinMutate::leftOutBy(int tierFilter) const {
    const MGoblin::Keys skills = MGoblin::filterSkillsOfId(MGoblin::idOfKey(key()), tierFilter);
    std::set<int> indices;
    // Skills of the filter that are not in the pool drop out: for a pool of a, b, c and a filter
    // of c, x the result is {2}.
    for (int index = 0; index < std::ssize(m_pool); ++index)
        if (std::ranges::count(skills, m_pool[index]) > 0) indices.insert(index);
    return indices;
}

void VWGoblinMutate::updateSkills() {
    showDrawnSkill(m_pWGoblinSkill1, m_pLabelName1, MGoblin::mutableSkill1OfKey(key()));
    showDrawnSkill(m_pWGoblinSkill2, m_pLabelName2, MGoblin::mutableSkill2OfKey(key()));
}

void VWGoblinMutate::updateFilters() {
    for (int tier = 1; tier <= goblinRules::TierFilters; ++tier)
        at(m_pNodeFilter, tier).picture(tier == m_filter ? "ui/yaoq/yq_qcjnl.png" : "ui/yaoq/yq_qcjn.png");
    const std::set<int> leftOut = leftOutBy(m_filter);
    for (int index = 0; index < std::ssize(m_pool); ++index)
        if (auto* skill = cellAtIndex(index).child(RingSkill).as<VWGoblinSkill>())
            skill->setDimmed(leftOut.contains(index));
}

void VWGoblinMutate::onMenuFilter(Node& button) {
    // A second press on the chosen filter clears it: with 2 chosen, 2 gives 0 and 3 gives 3.
    m_filter = button.tag() == m_filter ? 0 : button.tag();
    updateCost();
    updateFilters();
}

void VWGoblinMutate::reroll() {
    MGoblin::mutate(key(), m_filter, {this, std::mem_fn(&VWGoblinMutate::showRoulette)});
}

void VWGoblinMutate::showRoulette() {
    setRolling(true);
    blockTouchesFor(*this, RouletteTime + RouletteResultTime);
    MSound::playSound("skill_yq.mp3");
    for (const double time : FlashTimes)
        run(act::sequence({act::wait(time), act::call([this] { showRand(); })}));
    once(RouletteTime, "result", [this] { showResult(); });
}

// Never the same skill twice running, and none that was left out.
void VWGoblinMutate::showRand() {
    std::set<int> excluded = leftOutBy(m_filter);
    // With 3 left out and 1 and 4 lit last, the new pair avoids 1, 3 and 4. merge() takes elements
    // out of m_lit, which does not matter as the next line replaces it.
    excluded.merge(m_lit);
    m_lit = MTool::sampling(static_cast<int>(m_pool.size()), 2, excluded);
    double delay = 0;
    // exchange() returns the old delay, so the first light starts at 0 and the second at 0.1.
    for (const int index : m_lit) light(index, std::exchange(delay, delay + 0.1), 0.1, 0.2);
}

void VWGoblinMutate::showResult() {
    // The model already holds the new skills, while the icons and names keep the old ones until
    // updateSkills() below.
    const std::array drawn{MGoblin::mutableSkill1OfKey(key()), MGoblin::mutableSkill2OfKey(key())};
    m_lit.clear();
    for (int index = 0; index < std::ssize(m_pool); ++index)
        if (std::ranges::count(drawn, m_pool[index]) > 0) light(index, 0, 0.2, 1);
    once(RouletteResultTime, "rest", [this] {
        setRolling(false);
        updateSkills();
    });
    VWPopup::showPopup(
        MLanguage::getString("获得技能:%1%, %2%", {MSkill::nameOfId(drawn[0]), MSkill::nameOfId(drawn[1])}),
        {}, 1, 1.5);
}

void VWGoblinMutate::light(int index, double delay, double fading, double stay) {
    Node* glow = cellAtIndex(index).child(RingLight).opacity(0).node();
    if (!glow) return;
    // A skill may be chosen again while it still glows: a light of the first flash lasts until
    // 0.5, and the third flash comes at 0.4. Without this both sequences would set the opacity.
    glow->stopActions();
    glow->run(act::sequence({act::wait(delay), act::fadeIn(fading), act::wait(stay), act::fadeOut(fading)}));
}
