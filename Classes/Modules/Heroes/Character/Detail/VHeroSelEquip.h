#pragma once

#include "Classes/Widgets/Items/EquipGrid.h"

// The pieces that could go into one slot of a hero: {"sid": the hero's key, "type": the slot}. While
// something is worn there the first cell takes it off. The page leaves when the server has agreed. The forge,
// to which it also leads, is left for the hero's page.
class VHeroSelEquip : public EquipGrid {
public:
    static Ref<VHeroSelEquip> createFromCCB(const WayBack& heroPage = {});

    void onEnter() override;
    static const ViewBindings<VHeroSelEquip> bindings;

private:
    std::string hero() const { return value()["sid"].asText(); }
    int slot() const { return value()["type"].asInt(); }
    std::string worn() const;

    std::vector<std::string> listKeys() override;  // The empty key stands for "take off".
    void fill(At cell, int index) override;
    void tapped(int index) override;
    void held(int index) override;
    void onChoiceChanged() override;
    void onMenuBack() override;

    void wear(const std::string& piece);
    void onMenuGoMerge();
};
