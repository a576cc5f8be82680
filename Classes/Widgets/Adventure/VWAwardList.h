#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "Classes/Widgets/Awards/AwardTabs.h"

// A dialog that only shows what there is to win: in a drift area, from the boss of a board.
class VWAwardList : public VWidget {
public:
    static void showOver(Node* page, const char* title, std::vector<AwardTabs::Page> lists);
    static const ViewBindings<VWAwardList> bindings;
    VWAwardList() : VWidget(heard(modalDialog())) {}

private:
    Ref<Label> m_pLabelTitle;
    Ref<AwardTabs> m_pAwards;
};
