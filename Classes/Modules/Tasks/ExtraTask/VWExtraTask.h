#pragma once

#include <vector>

#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class Tabs;

// The welfare hub: a column of tabs, and beside it the page of one. Each page follows the model by itself;
// the hub only takes it away when it is no longer listed. Parameters: the "page" to begin with, the "day" of
// the goals.
class VWExtraTask : public VWidget {
public:
    static Ref<VWExtraTask> createFromCCB() { return loadView<VWExtraTask>("city_xdhd.ccbi"); }
    static const ViewBindings<VWExtraTask> bindings;
    VWExtraTask();
    ~VWExtraTask() override;

    void leaveForTopUp();

    void onEnter() override;

private:
    void updateAll();
    void listTabs();
    void showPage(MExtraTask::Type type);
    Ref<Node> makePage() const;

    Ref<Node> m_pButtonBack, m_pContentBack;
    Ref<Tabs> m_tabs;
    std::vector<MExtraTask::Type> m_listed;
    MExtraTask::Type m_shown = MExtraTask::CheckIn;
};
