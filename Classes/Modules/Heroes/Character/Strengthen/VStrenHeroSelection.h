#pragma once

#include "Classes/ViewBase/Home.h"
#include "Classes/Widgets/Heroes/HeroGrid.h"

// The player picks whom to strengthen: any hero that fights, but none that lies ready as a material.
class VStrenHeroSelection : public HeroGrid {
public:
    static Ref<VStrenHeroSelection> createFromCCB() {
        return loadView<VStrenHeroSelection>("stren_hero_selection.ccbi");
    }

    void onEnter() override;
    static const ViewBindings<VStrenHeroSelection> bindings;

private:
    MHero::Keys listKeys() override { return listFighters(); }
    void onMenuSelect(Key key) override;
    bool isDimmed(Key key) const override { return MHero::isInSelCard(key) && !MHero::isSelMainCard(key); }
    Mark markOfHero(Key key) const override { return MHero::isSelMainCard(key) ? Framed : Unmarked; }
    void onMenuBack() override { goHome("house"); }
};
