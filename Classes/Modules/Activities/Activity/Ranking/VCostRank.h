#pragma once

#include <optional>

#include "Classes/Modules/Activities/Activity/Hall/ActivityPanel.h"

// The hall's panel of the spend ranking: thresholds to claim, the ranking, and what each rank will bring.
class VCostRank : public ActivityPanel {
public:
    static Ref<VCostRank> createFromCCB() { return loadView<VCostRank>("cost_rank1"); }
    static const ViewBindings<VCostRank> bindings;

private:
    void refresh() override;
    void showEvent();
    void showList();

    Ref<Node> m_pNodeList, m_pNodeEmpty, m_pMenuBase, m_pScoreTap;
    Ref<Label> m_pLabelRank, m_pLabelScore, m_pLabelScoreTxt, m_pLabelEventTime;
    std::optional<Amount> m_askedAt;  // What the player had spent when the ranking was last asked for.
};
