/*
 * Declares the page for making a single farm item. It keeps no copy of the recipe or the amounts:
 * its members are the nodes to fill, and everything else is read anew at each refresh.
 */
#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class VWElement;

// Makes the item of the parameter "id" out of its materials and farm points.
class VItemMerge : public VScene {
public:
    static Ref<VItemMerge> createFromCCB() { return loadView<VItemMerge>("farmMerge.ccbi"); }
    static const ViewBindings<VItemMerge> bindings;

    VItemMerge();
    ~VItemMerge() override;
    void onEnter() override;
    std::string music() const override { return Music::City; }

private:
    // Read from the page's parameters at each use, so the page must be opened with "id" set.
    std::string id() const { return value()["id"].asText(); }
    void loadItemInfo();
    void afterMerge();
    void onMenuMerge();
    void onMenuBack();

    Ref<VWElement> m_Item_Pic;
    Ref<Node> m_Material_Back, m_pMenuItemMerge;
    Ref<Label> m_Item_name, m_Item_desc, m_Cur_FarmPoint, m_Con_FarmPoint;
};
