#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The routes on offer. A tap stores the choice, and `chosen` runs once the dialog has gone.
class VWExploreRoute_Two : public VWidget {
public:
    static Ref<VWExploreRoute_Two> createFromCCB(ForView<> chosen = {});
    static const ViewBindings<VWExploreRoute_Two> bindings;

    VWExploreRoute_Two() : VWidget(modalDialog()) {}
    void onEnter() override;

private:
    void listRoutes();
    void fill(At row, const std::string& area);

    ForView<> m_chosen;
    Ref<Node> m_pNodeRoute;
    Ref<UITable> m_table;
    std::vector<std::string> m_routes;
    Guide m_guide;
};

// Two ways to those routes. No page opens it.
class VWExploreRoute_One : public VWidget {
public:
    static const ViewBindings<VWExploreRoute_One> bindings;

    VWExploreRoute_One() : VWidget(modalDialog()) {}

private:
    void onMenuRoutes() { VWExploreRoute_Two::createFromCCB()->show(); }
};
