#pragma once

#include "Classes/Modules/Activities/Activity/Hall/ActivityEntry.h"
#include "Classes/Modules/Activities/Activity/Hall/ActivityPanel.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/VWidget.h"
#include "libs/UI/scrolling/UITable.h"

// The events hall. Its first tab lists the time-limited activities, and shows the one that is picked under a
// heading, on the panel of its kind; its second is the forecast. {"forecast": true} opens that one.
class VWActivity : public VWidget {
public:
    static constexpr int Tag = 3031310;

    static Ref<VWActivity> createFromCCB() { return loadView<VWActivity>("city_hd_lj"); }
    static VWActivity* onRunningPage();
    VWActivity() : VWidget(modalDialog()) {}
    static const ViewBindings<VWActivity> bindings;

    ActivityPanel* panel() const { return m_panel; }
    void onEnter() override;

private:
    enum Tab { Short, Long };

    void makeTabs();
    ActivityEntry entryOf(const std::string& key);
    void showTab(int tab);
    void onMenuGoto(const std::string& key);
    void pick(const std::string& key);
    void refresh();
    void relist();
    void showHeading(const Activity& activity);
    std::vector<Activity::Status> statuses() const;

    Ref<Node> m_pNodeTabs, m_pNodeShort, m_pNodeLong, m_pNodeTableLeft, m_pNodePanel, m_pNodeDescription;
    Ref<Sprite> m_pSpriteEmblem;
    Ref<Label> m_pLabelName, m_pLabelSum, m_pLabelTime, m_pLabelPeriod;
    Ref<Tabs> m_tabs;
    Ref<UITable> m_pTableLeft;
    Ref<ActivityPanel> m_panel;
    Ref<Node> m_forecast;
    std::vector<std::string> m_keys;  // Their order holds while the hall is open, unless others come.
    std::string m_picked, m_pickedSeason;
    int m_pickedSteps = 0;
    std::vector<Activity::Status> m_shownStatuses;
};
