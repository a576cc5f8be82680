#pragma once

#include <set>
#include <string>
#include <vector>

#include "Classes/Modules/Heroes/Goblin/Raise/RerollDialog.h"
#include "Classes/Widgets/Spirits/VWGoblinSkill.h"

// Draws a spirit's two random skills anew. Its pool stands in a ring around them, over which lights run
// before they stop at what the server drew. For a higher price the lower tiers stay out.
class VWGoblinMutate : public RerollDialog {
public:
    static constexpr int RingSlots = 18;
    // Spreads a pool evenly from the first slot. Skills that find no room get a slot beyond the ring.
    static int slotOf(int index, int poolSize) {
        return index * std::max(1, RingSlots / std::max(1, poolSize));
    }

    static const ViewBindings<VWGoblinMutate> bindings;

private:
    Element cost() const override;
    void setUp() override;
    void reroll() override;
    void layRing();
    At cellAtIndex(int index) const;
    std::set<int> leftOutBy(int tierFilter) const;
    void updateSkills();
    void updateFilters();
    void onMenuFilter(Node& button);
    void showRoulette();
    void showRand();
    void showResult();
    void light(int index, double delay, double fading, double stay);

    Ref<Node> m_pNodeTable, m_pNodeFilter;
    Ref<VWGoblinSkill> m_pWGoblinSkill1, m_pWGoblinSkill2;
    Ref<Label> m_pLabelName1, m_pLabelName2;
    std::vector<std::string> m_pool;  // As far as the ring has room.
    int m_filter = 0;
    std::set<int> m_lit;  // By the last flash; these and all other sets hold indices of the pool.
};
