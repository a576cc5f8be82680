/*
 * Shows the grid once, on the first entry, with the form for fighters.
 */
#include "Classes/Modules/Heroes/Character/Potential/VHeroPotentialSelection.h"

const ViewBindings<VHeroPotentialSelection> VHeroPotentialSelection::bindings = {};

void VHeroPotentialSelection::onEnter() {
    HeroGrid::onEnter();
    if (isFirstEntry()) showHeroGrid(formOfFighters("选择潜力武将"));
}
