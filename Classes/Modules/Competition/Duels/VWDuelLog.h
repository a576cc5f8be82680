#pragma once

#include <string>
#include <vector>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/Pieces/SlidingBoard.h"

// The log of either arena or of the tower, a sentence a row.
class VWDuelLog : public SlidingBoard {
public:
    static void showOn(Node* page, std::vector<std::string> sentences);
    static const ViewBindings<VWDuelLog> bindings;

private:
    Ref<Node> m_pNodeList, m_pNodeEmpty;
};
