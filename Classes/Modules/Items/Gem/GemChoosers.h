#pragma once

#include "Classes/ViewBase/VWidget.h"
#include "Classes/Widgets/Items/ItemGrid.h"

// The three ways into a contract.

// All gems of the player, in the bag and in equipment.
class VGemBag : public ItemGrid {
public:
    static Ref<VGemBag> createFromCCB() { return loadView<VGemBag>("gemBag"); }

    void onEnter() override;

    static const ViewBindings<VGemBag> bindings;

private:
    int list() override;
    int count() const override { return static_cast<int>(m_gems.size()); }
    ItemStack stackAt(int index) const override { return {m_gems[index].id, m_gems[index].count}; }
    std::string keyAt(int index) const override {
        return m_gems[index].id + m_gems[index].key + m_gems[index].equipKey;
    }
    std::string descAt(int index) const override;
    void fill(At cell, int index) override;
    void showSelected() override;

    void onMenuBack() override;
    void onMenuUse();   // To the contract.
    void onMenuSell();  // To the inlay.

    Ref<Node> m_pNodeBelong;
    Ref<UIMenuItemImage> m_pMenuItemUse;
    Gems m_gems;
};

// Up to three kinds of material to charge with.
class VGemMaterialSelect : public ItemGrid {
public:
    static Ref<VGemMaterialSelect> createFromCCB() {
        return loadView<VGemMaterialSelect>("gemMaterialSelect");
    }

    void onEnter() override;

    static const ViewBindings<VGemMaterialSelect> bindings;

private:
    int list() override;
    int count() const override { return static_cast<int>(m_materials.size()); }
    ItemStack stackAt(int index) const override { return m_materials[index]; }
    void onModelChanged() override;
    void tapped(int index) override;
    Mark markOf(int index) const override;
    void showSelected() override;

    void onMenuBack() override;
    void onMenuExpand();  // Confirms the choice.
    void onMenuSell();    // To the inlay.

    Ref<Node> m_pNodeTip;
    Ref<UIMenuItemImage> m_pMenuItemExpand;
    ItemStacks m_materials, m_picked;
};

// One of the two gems of a piece of equipment.
class VWGemOnEquipSelect : public VWidget {
public:
    static Ref<VWGemOnEquipSelect> createFromCCB(const Gems& gems);

    VWGemOnEquipSelect() : VWidget(modalDialog()) {}
    static const ViewBindings<VWGemOnEquipSelect> bindings;

private:
    void showGems();
    void onMenuGem(Node& sender);
    void onMenuQiyue();

    Ref<UIMenuItemImage> m_spKuang1, m_spKuang2;
    Ref<Sprite> m_spSelect1, m_spSelect2;
    Ref<Label> m_labelName1, m_labelName2, m_labelValue1, m_labelValue2;
    Gems m_gems;
    int m_selected = -1;
};
