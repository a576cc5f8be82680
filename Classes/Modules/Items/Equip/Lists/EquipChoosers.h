#pragma once

#include "Classes/Modules/Items/Item/Gem.h"
#include "Classes/Widgets/Items/EquipGrid.h"

// The pages on which the player picks what is to be worked on. Each hands the way back that it was given on
// with the choice.

// The piece to strengthen.
class VStrenEquipSelection : public EquipGrid {
public:
    static Ref<VStrenEquipSelection> createFromCCB() {
        return loadView<VStrenEquipSelection>("equipmentSelection");
    }

    void onEnter() override;

    static const ViewBindings<VStrenEquipSelection> bindings;

private:
    std::vector<std::string> listKeys() override;
    void tapped(int index) override;
    void onMenuBack() override;
};

// The piece to set gems into.
class VMosaicEquipSelection : public EquipGrid {
public:
    static Ref<VMosaicEquipSelection> createFromCCB() {
        return loadView<VMosaicEquipSelection>("mosaicSelection");
    }

    void onEnter() override;

    static const ViewBindings<VMosaicEquipSelection> bindings;

private:
    std::vector<std::string> listKeys() override;
    void tapped(int index) override;
    void onMenuBack() override;
};

// The gem for {"hole": n} of that piece. While one is picked for it already, the first card puts that back.
class VGemSelection : public ChoiceGrid {
public:
    static Ref<VGemSelection> createFromCCB() { return loadView<VGemSelection>("gemSelection"); }

    void onEnter() override;

    static const ViewBindings<VGemSelection> bindings;

private:
    int hole() const { return value()["hole"].asInt(); }
    int list() override;
    void fill(At cell, int index) override;
    void tapped(int index) override;
    void onMenuBack() override;

    Gems m_gems;
};
