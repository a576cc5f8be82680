/*
 * Declares the dialog that offers the player's seeds and tells its opener which one was picked.
 */
#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The player's seeds, to pick one.
class VWFarmSeed : public VWidget {
public:
    static Ref<VWFarmSeed> createFromCCB(ForView<std::string> picked);
    static const ViewBindings<VWFarmSeed> bindings;

    VWFarmSeed() : VWidget(modalDialog()) {}
    void onEnter() override;

private:
    void fill(At cell, const std::string& seed);

    // Called with the seed's id after the dialog has left; not called if it is closed without a
    // choice.
    ForView<std::string> m_picked;
    Ref<Node> m_pNodeTable;
    Guide m_guide;
};
