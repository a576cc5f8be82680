/*
 * Adapts HeroGrid to this choice: it lists the fighters, frames the main card, opens the potential
 * page of the hero selected and goes home to "house" on back.
 */
#pragma once

#include "Classes/ViewBase/Home.h"
#include "Classes/Widgets/Heroes/HeroGrid.h"

// The player picks whose potential to train.
class VHeroPotentialSelection : public HeroGrid {
public:
    static Ref<VHeroPotentialSelection> createFromCCB() {
        return loadView<VHeroPotentialSelection>("potential_hero_selection.ccbi");
    }

    void onEnter() override;
    static const ViewBindings<VHeroPotentialSelection> bindings;

private:
    MHero::Keys listKeys() override { return listFighters(); }
    // Passes on no way back, unlike VWPotential.
    void onMenuSelect(Key key) override { MHero::instance()->showHeroPotentialOfKey(key); }
    Mark markOfHero(Key key) const override { return MHero::isSelMainCard(key) ? Framed : Unmarked; }
    void onMenuBack() override { goHome("house"); }
};
