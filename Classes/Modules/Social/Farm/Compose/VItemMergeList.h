#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The farm's recipes, and whether each can be made. No page leads here.
class VItemMergeList : public VScene {
public:
    static Ref<VItemMergeList> createFromCCB() { return loadView<VItemMergeList>("farmMergeList.ccbi"); }
    static const ViewBindings<VItemMergeList> bindings;

    void onEnter() override;
    std::string music() const override { return Music::City; }

private:
    void onMenuBack();

    Ref<Node> m_pNodeList, m_pNodeEmpty;
};
