#pragma once

#include "Classes/Modules/Activities/Activity/Hall/ActivityPanel.h"
#include "libs/UI/scrolling/UITable.h"

// The hall's panel of the custom exchange: a row for each offer, whose button opens its dialog.
class VWActivity_personal : public ActivityPanel {
public:
    static Ref<VWActivity_personal> createFromCCB() {
        return loadView<VWActivity_personal>("city_hd_personal");
    }
    static const ViewBindings<VWActivity_personal> bindings;

    void openDuihuan();  // Of the offer that was pressed last.

private:
    void refresh() override;
    void fill(At cell, int step);

    Ref<Node> m_pNodeList;
    Ref<UITable> m_table;
    Weak<Node> m_dialog;
    int m_step = 0;
};
