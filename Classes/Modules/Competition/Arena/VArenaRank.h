/*
 * Declares the ladder's page, whose two tabs take turns filling the same list and table.
 */
#pragma once

#include "Classes/Modules/Competition/Duels/Rival.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The arena's ladder: its top, and the ranks around the player.
class VArenaRank : public VScene {
public:
    static Ref<VArenaRank> createFromCCB() { return loadView<VArenaRank>("bettle_arena_qzb"); }
    static const ViewBindings<VArenaRank> bindings;

    void onEnter() override;

private:
    void onMenuSel(int tab);
    void loadRankData(std::vector<Rival> ranks, bool seeksOwn = false);

    Ref<Node> m_pMenuBase, m_pNodeList, m_pNodeEmpty;
    Ref<UITable> m_table;
    // The table reads this directly by index, so every change must be followed by a revalidate.
    std::vector<Rival> m_ranks;
    // Compared with the tab an answer was asked for.
    int m_tab = 0;
};
