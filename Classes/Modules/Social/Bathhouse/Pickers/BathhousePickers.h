#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/Widgets/Heroes/HeroGrid.h"
#include "Classes/Widgets/Items/EquipGrid.h"
#include "Classes/Widgets/Items/ItemGrid.h"

// Pages that are pushed over the chat to pick what the player wants to show. Each tells the id of its kind,
// and shares filter and order with its bag.

class VBathhouseHero : public HeroGrid {
public:
    static Ref<VBathhouseHero> createFromCCB() { return loadView<VBathhouseHero>("bathhouse_hero.ccbi"); }
    static const ViewBindings<VBathhouseHero> bindings;

    void onEnter() override;

    ForView<std::string> picked;

private:
    MHero::Keys listKeys() override { return MHero::myHeros(filter(), order()); }
    void onMenuSelect(Key key) override;
    void onMenuBack() override { popScene(); }
};

class VBathhouseEquip : public EquipGrid {
public:
    static Ref<VBathhouseEquip> createFromCCB() { return loadView<VBathhouseEquip>("bathhouse_equip.ccbi"); }
    static const ViewBindings<VBathhouseEquip> bindings;

    void onEnter() override;

    ForView<std::string> picked;

private:
    std::vector<std::string> listKeys() override;
    void tapped(int index) override;
    void onMenuBack() override { popScene(); }
};

class VBathhouseItem : public ChoiceGrid {
public:
    static Ref<VBathhouseItem> createFromCCB() { return loadView<VBathhouseItem>("bathhouse_item.ccbi"); }
    static const ViewBindings<VBathhouseItem> bindings;

    void onEnter() override;

    ForView<std::string> picked;

private:
    int list() override;
    void fill(At cell, int index) override;
    void tapped(int index) override;
    void onMenuBack() override { popScene(); }
};
