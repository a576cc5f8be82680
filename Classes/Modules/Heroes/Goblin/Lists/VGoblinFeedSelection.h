#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/Modules/Heroes/Goblin/Model/GoblinMaterial.h"
#include "Classes/ViewBase/Pieces/ChoiceGrid.h"

// Picks what a spirit is to eat, two things at most, and tells what they would bring. It is pushed; going
// back drops every change.
class VGoblinFeedSelection : public ChoiceGrid {
public:
    static Ref<VGoblinFeedSelection> createFromCCB(const std::string& key, GoblinMaterials chosen,
                                                   ForView<GoblinMaterials> didSelectMaterials);

    void onEnter() override;

    static const ViewBindings<VGoblinFeedSelection> bindings;

private:
    void onModelChanged() override;
    int list() override;
    void fill(At cell, int index) override;
    Mark markOf(int index) const override { return isChosen(m_candidates[index]) ? Ticked : Unmarked; }
    void tapped(int index) override;
    void onMenuBack() override { popScene(); }
    bool isChosen(const GoblinMaterial& material) const;
    bool isFed(const GoblinMaterial& material) const;
    bool isFull() const;
    void showSelection();
    void onMenuSwitch();
    void onMenuReset();
    void onMenuOK();

    Ref<Node> m_pNodeSelection;
    Ref<UIMenuItemImage> m_pNodeSwitch;
    Ref<Label> m_pLabelCount, m_pLabelExp, m_pLabelFrom, m_pLabelTo;

    std::string m_key;
    GoblinMaterials m_candidates, m_chosen;
    ForView<GoblinMaterials> m_didSelectMaterials;
    ListChoice m_caption;  // Of equipment: an MEquip::Caption.
};
