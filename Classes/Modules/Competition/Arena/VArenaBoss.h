#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/Pieces/SlidingBoard.h"

struct ArenaBoss;

// The arena's boss: their front row, and what a challenge yields. The boss sees what the seat earns instead.
class VArenaBoss : public SlidingBoard {
public:
    static Ref<VArenaBoss> createFromCCB() { return loadView<VArenaBoss>("bettle_arena_tzwz"); }
    static const ViewBindings<VArenaBoss> bindings;

    void onEnter() override;

private:
    void loadBossUIData(const ArenaBoss& boss);
    void onMenuChallenge();

    Ref<Node> m_pNodeEmpty, m_pNodeContent, m_pBossTeamBack, m_pContentOther, m_pContentBoss,
        m_pMenuItemChallenge;
    Ref<Label> m_pBossName, m_pBossDesc, m_pLeftNum, m_pLabelHitNum, m_pLabelHitTxt;
    Ref<Label> m_pLabelPurse, m_pLabelGold, m_pLabelFarm, m_pLabelScore, m_pLabelStone;
};
