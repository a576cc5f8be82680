/*
 * Builds the grid on the first entry only, and passes a tapped hero to MHero unless the grid dims
 * it.
 */
#include "Classes/Modules/Heroes/Character/Strengthen/VStrenHeroSelection.h"

const ViewBindings<VStrenHeroSelection> VStrenHeroSelection::bindings = {};

void VStrenHeroSelection::onEnter() {
    HeroGrid::onEnter();
    if (isFirstEntry()) showHeroGrid(formOfFighters("选择强化武将"));
}

void VStrenHeroSelection::onMenuSelect(Key key) {
    if (!isDimmed(key)) MHero::instance()->showHeroStrengthOfKey(key);
}
