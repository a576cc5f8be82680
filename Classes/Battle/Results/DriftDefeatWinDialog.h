#pragma once

#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// A drift's boss was beaten: all that it left, and the way to the reveal of a hero among it. Its parameters
// are an Outcome.
class DriftDefeatWinDialog : public VWidget {
public:
    static Ref<DriftDefeatWinDialog> createDialog() {
        return loadView<DriftDefeatWinDialog>("piaoliu_taofa_succes.ccbi");
    }

    void onEnter() override;

    DriftDefeatWinDialog() : VWidget({.swallow = true, .modal = true}) {}
    static const ViewBindings<DriftDefeatWinDialog> bindings;

private:
    void listPrizes();
    void showHeroCard();
    void onMenuGoOn();

    Ref<Node> m_HeroInfoNode, m_DriftNode, m_pNodeList;
    std::vector<Element> m_prizes;
};
