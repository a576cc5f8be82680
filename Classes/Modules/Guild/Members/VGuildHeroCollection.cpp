/*
 * Shows the heroes that the player has collected in a grid to filter and sort, and when choosing
 * lets a tap set the guild's portrait. onEnter() describes the grid once, and the ChoiceGrid
 * overrides supply its contents. list() gathers the ids into m_heroes and the others look a hero
 * up there by index, so an index holds only for the latest list().
 */
#include "Classes/Modules/Guild/Members/VGuildHeroCollection.h"

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Collection/MCollection.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/ListChoice.h"
#include "Classes/Widgets/Heroes/VWHero.h"

namespace {

// The setting holds a place in these.
const std::vector<int> PortraitOrders = {
    MHero::GradeAsc, MHero::GradeDesc, MHero::CostAsc,    MHero::CostDesc,   MHero::HpAsc,
    MHero::HpDesc,   MHero::AttackAsc, MHero::AttackDesc, MHero::DefenseAsc, MHero::DefenseDesc};

}  // namespace

const ViewBindings<VGuildHeroCollection> VGuildHeroCollection::bindings = {};

void VGuildHeroCollection::onEnter() {
    ChoiceGrid::onEnter();
    // Entering again must not set the grid up a second time.
    if (!isFirstEntry()) return;
    showGrid(
        {.title = "公会形象",
         .ground = "guild",
         .emptyPicture = "heroes",
         .emptyText = "图鉴里还没有这样的武将",
         .cellFile = "guild_heroCollection_cell",
         .filter = {.key = "guildHeroCollection_filter",
                    .names = namesOf(MHero::FilterCount, MHero::nameOfFilter)},
         .order = {.key = "guildHeroCollection_order", .names = namesOf(PortraitOrders, MHero::nameOfOrder)},
         .area = {105, 40, 1070, 575},
         .canHold = true,
         .music = Music::Guild});
}

bool VGuildHeroCollection::isChoosing() const { return value()["chooses"].asBool(); }

int VGuildHeroCollection::list() {
    // order() is a place in PortraitOrders, not an order of MHero: 3 stands for CostDesc. Moving
    // the entries would change what a stored setting means.
    m_heroes = MCollection::collectedHerosOrder(filter(), PortraitOrders[order()]);
    return static_cast<int>(m_heroes.size());
}

void VGuildHeroCollection::fill(At cell, int index) {
    if (auto* icon = cell.child(0).as<VWHero>()) {
        icon->setHero(m_heroes[index], 1, 0);
        icon->setLevelVisible(false);
    }
}

ChoiceGrid::Mark VGuildHeroCollection::markOf(int index) const {
    return m_heroes[index] == MGuild::manager() ? Framed : Unmarked;
}

void VGuildHeroCollection::tapped(int index) {
    // When nothing is to be chosen, a tap does the same as a hold.
    if (!isChoosing()) return held(index);
    // The page leaves from the callback and not right after the call, by the same way as the back
    // button.
    MGuild::setManager(m_heroes[index], {this, [](VGuildHeroCollection& page) { page.onMenuBack(); }});
}

void VGuildHeroCollection::held(int index) { MHero::instance()->showHeroDetailOfId(m_heroes[index]); }

void VGuildHeroCollection::onMenuBack() {
    isChoosing() ? MGuild::showGuild({.refresh = false}) : goHome("house");
}
