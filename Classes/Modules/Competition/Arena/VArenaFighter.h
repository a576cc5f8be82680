#pragma once

#include "Classes/Modules/Competition/Duels/Rival.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/Pieces/SlidingBoard.h"

// The lineup of somebody on the arena's ladder. One who is on offer can be challenged here.
class VArenaFighter : public SlidingBoard {
public:
    enum SourceType { Offer, Ladder };

    static void showFighterDetail(const Rival& rival, SourceType source);
    static const ViewBindings<VArenaFighter> bindings;

    void onEnter() override;

private:
    void onSlidIn() override;
    void onMenuChallenge();

    Ref<Label> m_pPlayerName, m_pLabelStanding;
    Ref<Node> m_pNodeTeam, m_pMenuItemChallenge;
    Rival m_rival;
    Guide m_guide;
};
