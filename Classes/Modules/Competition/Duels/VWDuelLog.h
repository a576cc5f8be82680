#pragma once

#include <string>
#include <vector>

#include "Classes/Modules/Competition/Duels/DuelLog.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/Pieces/SlidingBoard.h"

// The log of either arena or of the tower, a sentence a row.
class VWDuelLog : public SlidingBoard {
public:
    static void showOn(Node* page, const std::vector<DuelReport>& reports);
    static const ViewBindings<VWDuelLog> bindings;

private:
    Ref<Node> m_pNodeList, m_pNodeEmpty;
};
