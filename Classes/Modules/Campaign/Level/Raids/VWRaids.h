#pragma once

#include "Classes/ModuleBase/WayBack.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// Plays out a sweep: a bar that fills, then what heroes and player gained, and buttons to sweep again.
// Its parameters are what MRaids hands over. The view below is asked for a fresh look after every sweep.
class VWRaids : public VWidget {
public:
    static Ref<VWRaids> createFromCCB(const WayBack& back = {}) {
        return loadView<VWRaids>("level_stage_sd.ccbi", back);
    }

    void onEnter() override;

    explicit VWRaids(WayBack back = {}) : VWidget(modalDialog()), m_back(std::move(back)) {}
    static const ViewBindings<VWRaids> bindings;

private:
    void play();
    void showProgress(int times, double seconds);
    void showResult();
    void showHeroes(At places, Amount exp);
    void showCurrencies(At entries, const JsonValue& award);
    void showItems();
    void showStamp();
    void allowButtons(bool allowed);
    void sweepAgain(int times);
    void replay(const JsonValue& sweep);
    void onMenuAgainOne() { sweepAgain(1); }
    void onMenuAgainTen() { sweepAgain(10); }
    void onMenuClose();

    Ref<Node> m_pNodeProgress, m_pNodeResult, m_pNodeItems, m_pNodeStamp;
    Ref<Bar> m_pBarProgress;
    Ref<Label> m_pLabelSweeping, m_pLabelBattleTime, m_pLabelNoGet;
    Ref<MenuItem> m_pMenuItemClose, m_pMenuItemAgainOne, m_pMenuItemAgainTen;
    Weak<UITable> m_table;
    WayBack m_back;
    JsonValue m_sweep;
    std::vector<Element> m_items;
};
