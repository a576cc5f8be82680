#pragma once

#include <vector>

#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// What a task gives, large and by name. Its parameters are the task's row.
class VWTaskReward : public VWidget {
public:
    static Ref<VWTaskReward> createFromCCB() { return loadView<VWTaskReward>("mission_award.ccbi"); }
    static const ViewBindings<VWTaskReward> bindings;
    VWTaskReward() : VWidget(modalDialog()) {}

    // As a task shows its reward: of several things of one kind only the last.
    static std::vector<Element> oneOfEachKind(const JsonValue& reward);

    void onEnter() override;

private:
    void listAwards(const std::vector<Element>& rewards);

    Ref<Node> m_pNodeAwards;
};
