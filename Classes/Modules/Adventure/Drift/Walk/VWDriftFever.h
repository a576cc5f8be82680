#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The fever is full: does the player want its award now?
class VWDriftFever : public VWidget {
public:
    static void askOver(Node* page, ForView<bool> answer);
    static const ViewBindings<VWDriftFever> bindings;
    VWDriftFever() : VWidget(heard(modalDialog())) {}

private:
    void onMenuOK();

    bool m_isWanted = false;
};
