#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class Walker;

// Walks the rest of a sub-area at once, for the energy of all its steps. When it has gone `done` hears what
// was gained, which may be nothing.
class VWDriftQuick : public VWidget {
public:
    static Ref<VWDriftQuick> createFromCCB(const std::string& area, const std::string& subArea,
                                           ForView<JsonValue> done);
    static const ViewBindings<VWDriftQuick> bindings;
    VWDriftQuick() : VWidget(heard(modalDialog())) {}

private:
    void layPath();
    void onMenuGo();
    void walkToFlag(const JsonValue& award);

    Ref<Node> m_pNodePath, m_pNodeGoing;
    Ref<Label> m_pLabelProgress, m_pLabelCost;
    Weak<Walker> m_walker;
    std::string m_area, m_subArea;
    JsonValue m_award;
};
