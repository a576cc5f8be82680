/*
 * Shows the player's spirits in a grid, where a tap opens the tapped one.
 */
#include "Classes/Modules/Goblin/Lists/VGoblinBag.h"

#include "Classes/Modules/City/MCity.h"
#include "Classes/Modules/Goblin/MGoblin.h"

const ViewBindings<VGoblinBag> VGoblinBag::bindings = {{"onMenuExchange", &VGoblinBag::onMenuExchange}};

// Reads filter and order afresh from form(), not from the grid's present choices.
std::vector<std::string> VGoblinBag::listedKeys() {
    return MGoblin::myGoblins(ListChoice(form().filter).value(), ListChoice(form().order).value());
}

void VGoblinBag::onEnter() {
    GoblinGrid::onEnter();
    // Later entries only list again, from the top.
    isFirstEntry() ? showGrid(form()) : relistFromTop();
}

void VGoblinBag::tapped(int index) { MGoblin::showGoblin(keys()[index]); }
void VGoblinBag::onMenuBack() { MCity::show("equip"); }
void VGoblinBag::onMenuExchange() { MGoblin::showGoblinExchange(); }
