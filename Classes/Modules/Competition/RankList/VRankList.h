#pragma once

#include "Classes/Modules/Competition/RankList/MRankList.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The six rankings. A row of the heroes' leads to that hero in full.
class VRankList : public VScene {
public:
    static Ref<VRankList> createFromCCB() { return loadView<VRankList>("top_1"); }
    static const ViewBindings<VRankList> bindings;

    void onEnter() override;

private:
    void choose(MRankList::Kind kind, MRankList::Group group);
    void loadRankCell();
    void fill(At cell, const RankRow& row);
    void onMenuHeroInfo(const RankRow& row);
    void onMenuBack();

    Ref<Node> m_pNodeKinds, m_pNodeGroups, m_pNodeList, m_pNodeEmpty;
};
