/*
 * Shows the player's spirits in a grid that opens the page of the one tapped.
 */
#include "Classes/Modules/Heroes/Goblin/Lists/VGoblinBag.h"

#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/ViewBase/Home.h"

const ViewBindings<VGoblinBag> VGoblinBag::bindings = {{"onMenuExchange", &VGoblinBag::onMenuExchange}};

ChoiceGrid::Form VGoblinBag::form() {
    return formOf({"妖器", "goblin_bag_cell", "goblin_bag_filter", "goblin_bag_order"});
}

// Needs no open page: it reads the stored filter and order through the same form() as the grid, so
// both give the same sequence.
std::vector<std::string> VGoblinBag::listedKeys() {
    return MGoblin::myGoblins(ListChoice(form().filter).value(), ListChoice(form().order).value());
}

void VGoblinBag::onEnter() {
    GoblinGrid::onEnter();
    // On a later entry the grid stands already, and only its list is read again.
    isFirstEntry() ? showGrid(form()) : relistFromTop();
}

void VGoblinBag::tapped(int index) { MGoblin::showGoblin(keys()[index]); }
void VGoblinBag::onMenuBack() { goHome("equip"); }
void VGoblinBag::onMenuExchange() { MGoblin::showGoblinExchange(); }
