#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// Advice on how to become stronger, each piece with its score and the way to the page that helps. It asks
// anew whenever the player comes back to it.
class VBeStrong : public VWidget {
public:
    static Ref<VBeStrong> createFromCCB() { return loadView<VBeStrong>("bstrong.ccbi"); }
    static const ViewBindings<VBeStrong> bindings;
    VBeStrong() : VWidget(modalDialog()) {}

    void onEnter() override;

private:
    void showAdvice();

    Ref<Node> m_layerTable, m_pNodeEmpty;
    Ref<UITable> m_table;
};
