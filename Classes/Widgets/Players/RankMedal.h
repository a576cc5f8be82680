#pragma once

#include "Classes/ViewBase/LoadView.h"

// A place in a ranking: a medal for the first three, a figure for the rest. It stands on its middle, and
// needs 110 × 92.
class RankMedal : public Node {
public:
    static Ref<RankMedal> create() { return loadView<RankMedal>("rank_medal"); }
    static const ViewBindings<RankMedal> bindings;

    void setRank(int rank);  // From 1; who has none reads "---".

private:
    Ref<Sprite> m_pSpriteMedal;
    Ref<Label> m_pLabelRank;
};

inline void showRank(At medal, int rank) {
    if (auto* shown = medal.as<RankMedal>()) shown->setRank(rank);
}
