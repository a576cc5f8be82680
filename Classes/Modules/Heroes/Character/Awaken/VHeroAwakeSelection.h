/*
 * Declares a hero grid with two modes, chosen by the factory: an empty m_heroKey means picking a
 * hero to awaken, a set one means picking its material. Both share the grid's hooks for listing,
 * dimming and marking.
 */
#pragma once

#include "Classes/Widgets/Heroes/HeroGrid.h"

// The player picks whom to awaken; or, over the awakening, what to spend on that hero.
class VHeroAwakeSelection : public HeroGrid {
public:
    static Ref<VHeroAwakeSelection> createFromCCB() {
        return loadView<VHeroAwakeSelection>("hero_awake_selection.ccbi");
    }
    static Ref<VHeroAwakeSelection> createForMaterials(Key hero, ForView<std::string> picked);

    void onEnter() override;
    static const ViewBindings<VHeroAwakeSelection> bindings;

private:
    // The mode is derived from the key, so there is no separate flag to keep in step.
    bool listsMaterials() const { return !m_heroKey.empty(); }

    MHero::Keys listKeys() override;
    void onMenuSelect(Key key) override;
    bool isDimmed(Key key) const override { return listsMaterials() && MHero::isCardUsing(key); }
    // The frame goes to the hero whose key the page's value holds under "awake".
    Mark markOfHero(Key key) const override { return value()["awake"].textView() == key ? Framed : Unmarked; }
    void onMenuBack() override;

    std::string m_heroKey;
    ForView<std::string> m_picked;
};
