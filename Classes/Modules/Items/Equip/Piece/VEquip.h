#pragma once

#include <string>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// What both pages of details have: the stand, and the facts of what stands on it.
class EquipDetails : public VScene {
protected:
    EquipDetails() = default;
    static const ViewBindings<EquipDetails> bindings;

    void showFacts(const std::string& id, const std::string& level, int value);

    Ref<Node> m_Equip_Pic;

private:
    Ref<Label> m_Equip_Lv, m_Equip_Type, m_Equip_PropValue, m_Equip_desc;
    Ref<Node> m_career_Back;
};

// One of the player's pieces: {"equip": key, "equips": the keys to turn through}. With "showLast" it was
// opened from the equipment bag, leads back there, and offers all that can be done to it.
class VEquip : public EquipDetails {
public:
    static Ref<VEquip> createFromCCB() { return loadView<VEquip>("equipment_9"); }

    void onEnter() override;

    static const ViewBindings<VEquip> bindings;

private:
    bool isFromBag() const { return value()["showLast"].asBool(); }
    void loadEquData();
    void loadGemData();
    void onMenuBack();
    void onMenuStren();
    void onMenuMosic();
    void onMenuQiyue();

    Ref<Node> m_Equip_HeroBack, m_gem_Back;
    Ref<UIMenuItemImage> m_pMenuItemMosic, m_pMenuItemStren, m_pMenuItemQiyue;
    std::string m_key;
};

// A kind of equipment in the handbook, at its highest level: {"equip": id, "equips": ids}.
class VEquipBaseInfo : public EquipDetails {
public:
    static Ref<VEquipBaseInfo> createFromCCB() { return loadView<VEquipBaseInfo>("equipment_tj1"); }

    void onEnter() override;

    static const ViewBindings<VEquipBaseInfo> bindings;

private:
    void loadEquData(const std::string& id);

    Ref<Label> m_Equip_Tip;
};
