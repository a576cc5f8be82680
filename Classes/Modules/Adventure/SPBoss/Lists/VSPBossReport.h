#pragma once

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The super bosses that the player has found or fought, and those for which the guild or anybody calls for
// help, twenty to a page. A row leads to its boss, or to the award of a killed one.
class VSPBossReport : public VScene {
public:
    static Ref<VSPBossReport> createFromCCB() { return loadView<VSPBossReport>("spboss_report.ccbi"); }
    static const ViewBindings<VSPBossReport> bindings;

    void onEnter() override;

private:
    static constexpr int RowsOfPage = 20;

    std::string music() const override { return Music::City; }
    void select(int tab);
    long firstEscapeAfter(long time) const;  // 0 when none will.
    void list(bool keepsPlace = false);
    void turnTo(int page, bool keepsPlace = false);
    int countOfRows() const;
    void fill(At row, const SuperBoss& boss);
    void open(const std::string& boss);
    void onMenuFilter();
    void onMenuPrevious() { turnTo(m_page - 1); }
    void onMenuNext() { turnTo(m_page + 1); }
    void onMenuBack();

    Ref<Node> m_pNodeTabs, m_pNodeTable, m_pLabelNull;
    Ref<Label> m_pLabelRank, m_pLabelSpecialPoint, m_pLabelFilter, m_pLabelPages;
    Ref<UIMenuItemImage> m_pMenuItemFilter, m_pMenuItemPrevious, m_pMenuItemNext;
    Ref<UITable> m_table;
    std::vector<std::string> m_bosses;
    int m_tab = MSPBoss::OwnReports;
    int m_page = 0;
    bool m_showsKilledOnly = false;
};
