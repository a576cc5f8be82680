#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

struct RivalTeam;
struct TrialDuel;

// An opponent's trial lineup, and the challenge.
class VWTrialArenaFighter : public VWidget {
public:
    static void showFighter(int rank, const std::string& name, const RivalTeam& team);
    VWTrialArenaFighter() : VWidget(modalDialog()) {}
    static const ViewBindings<VWTrialArenaFighter> bindings;

private:
    void onMenuChallenge();

    Ref<Node> m_pNodeFormation;
    Ref<Label> m_pLabelName;
    int m_rank = 0;
};

// The damage and the healing of each hero in the last duel.
class VWTrialArenaData : public VWidget {
public:
    static void showDuel(const TrialDuel& duel);
    VWTrialArenaData()
        : VWidget({.swallow = true,
                   .show = Animation::Scale,
                   .hide = Animation::Scale,
                   .modal = true,
                   .shadeOpacity = 255}) {}
    static const ViewBindings<VWTrialArenaData> bindings;

private:
    Ref<Node> m_pNodeData, m_pNodeEmpty;
    Ref<Label> m_pLabelHurt, m_pLabelTreat;
};

// Two lineups that do well in a guard trial.
class VWTrialArenaRecommend : public VWidget {
public:
    static void showRecommend(const std::string& trial);
    VWTrialArenaRecommend() : VWidget(modalDialog()) {}
    static const ViewBindings<VWTrialArenaRecommend> bindings;

private:
    Ref<Node> m_pNodeCommon, m_pNodeAdvanced;
};
