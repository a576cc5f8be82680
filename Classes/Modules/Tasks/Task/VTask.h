#pragma once

#include <vector>

#include "Classes/Modules/Tasks/Task/Task.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class ActivityBar;
class Tabs;
class VWMenu;

// The daily tasks under the day's activity, and the tasks of growth. A row claims its reward or leads to
// where its task is done. The list follows the clock too: gifts come and go, and at 5:00 all begin anew.
class VTask : public VScene {
public:
    static Ref<VTask> createFromCCB() { return loadView<VTask>("mission_huoyue.ccbi"); }
    static const ViewBindings<VTask> bindings;
    VTask();
    ~VTask() override;

    void onLoaded();
    void onEnter() override;
    void onChildExit(View* child, const JsonValue& value) override;
    std::string music() const override { return Music::City; }

private:
    enum Tab { Daily, Growth };

    void showTab();
    void listTasks();
    void fill(At row, const Task& task);
    void showButton(At row, const Task& task);
    void claim(const Task& task);
    void teachClaim();
    void onMenuBack();

    Ref<Node> m_pNodeTabs, m_pNodeActivity, m_pNodeGrowth, m_pNodeList, m_pNodeEmpty;
    Ref<VWMenu> m_pWMenu;
    Ref<Tabs> m_tabs;
    Ref<ActivityBar> m_activity;
    Ref<UITable> m_table;
    std::vector<Task> m_tasks;  // As shown.
    Guide m_guide;
};
