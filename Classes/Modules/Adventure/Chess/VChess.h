#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Adventure/Music.h"

// The boards of this period. "chess", or else the one that was opened last, is lit.
class VChess : public VScene {
public:
    static Ref<VChess> createFromCCB() { return loadView<VChess>("chess.ccbi"); }
    static const ViewBindings<VChess> bindings;

    void onEnter() override;
    void onEnterFinished() override;

private:
    std::string music() const override { return Music::Drift; }
    void fill(At row, int index);
    void onMenuSelect(const std::string& board);
    void onMenuExchange();
    void onMenuRule();
    void onMenuBack();

    Ref<Node> m_pNodeTable, m_pNodeEmpty;
    Ref<Label> m_pLabelDate, m_pLabelDouble, m_pLabelLight;
    Ref<UITable> m_table;
    std::vector<std::string> m_boards;
    std::string m_selected;
};
