/*
 * Shows the topics in a table that onLoaded() hangs into m_pNodeList, and lays the page viewer
 * over it as a child.
 */
#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The topics of the guide book.
class VRaiders : public VScene {
public:
    static Ref<VRaiders> createFromCCB() { return loadView<VRaiders>("raiders.ccbi"); }
    static const ViewBindings<VRaiders> bindings;

    void onLoaded();

private:
    void fill(At cell, int topic);
    void openTopic(int topic);
    void onMenuBackCity();

    Ref<Node> m_pNodeList;
};
