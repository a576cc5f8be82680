/*
 * Declares a modal dialog that hands the tapped face to the callback given at its creation.
 */
#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// Faces made of characters, to pick one.
class VWBathhouseFace : public VWidget {
public:
    // `picked` gets the face itself as text.
    static Ref<VWBathhouseFace> createFromCCB(ForView<std::string> picked);
    static const ViewBindings<VWBathhouseFace> bindings;

    VWBathhouseFace() : VWidget(modalDialog(-130)) {}

private:
    Ref<Node> m_pNodeTable;
};
