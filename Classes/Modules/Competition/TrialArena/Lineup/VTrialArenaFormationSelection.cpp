/*
 * Lets the player pick a hero for one slot of the trial lineup. The grid takes its cells from
 * list, which fills m_heroes; fill, tapped and held then index that same vector, so its order must
 * match the cells shown. An empty id in front stands for clearing the slot. A tap sends the
 * changed lineup and goes back to the formation page once that is answered.
 */
#include "Classes/Modules/Competition/TrialArena/Lineup/VTrialArenaFormationSelection.h"

#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Collection/MCollection.h"
#include "Classes/Widgets/Heroes/HeroFacts.h"
#include "Classes/Widgets/Heroes/VWHero.h"

namespace {

// The lineup's heroes first; then by grade, cost, hit points, attack and defense, each both ways.
const std::vector<int> TrialOrders{7, 8, 9, 14, 15, 16, 17, 18, 19, 20, 21};

}  // namespace

const ViewBindings<VTrialArenaFormationSelection> VTrialArenaFormationSelection::bindings = {};

void VTrialArenaFormationSelection::onEnter() {
    ChoiceGrid::onEnter();
    if (!isFirstEntry()) return;
    showGrid(
        {.title = "选择武将",
         .ground = "heroes",
         .emptyPicture = "heroes",
         .emptyText = "还没有收集到这样的武将",
         .cellFile = "trial_arena_formation_selection_cell",
         .filter = {.key = "trial_arena_formation_filter",
                    .names = namesOf(MHero::FilterCount, MHero::nameOfFilter)},
         .order = {.key = "trial_arena_formation_order", .names = namesOf(TrialOrders, MHero::nameOfOrder)},
         .canHold = true,
         .music = Music::Guild});
}

int VTrialArenaFormationSelection::list() {
    // order() is an index into TrialOrders, the vector that also supplies the names for the menu:
    // index 3 sorts by code 14. An index past the eleven entries makes at throw.
    m_heroes = MCollection::collectedHerosForTrialOrder(filter(), TrialOrders.at(order()));
    // The last hero stays.
    if (!value()["hero"].textView().empty() && MTrialArena::countOfHeros() >= 2)
        m_heroes.emplace(m_heroes.begin());
    // With the clearing cell in front the count is one higher and the first hero sits at index 1.
    return static_cast<int>(m_heroes.size());
}

void VTrialArenaFormationSelection::fill(At cell, int index) {
    enum { Hero, Removal };
    enum { Icon, InLineup, Shade };
    const std::string& id = m_heroes[index];
    cell.onlyChild(id.empty() ? Removal : Hero);
    if (id.empty()) return;
    if (auto* icon = cell.child(Hero, Icon).as<VWHero>()) icon->setHero(id, HeroFacts::ofType(id).level, 0);
    cell.child(Hero, InLineup).visible(MTrialArena::isInFormation(id));
    cell.child(Hero, Shade).visible(id == value()["hero"].textView());
}

void VTrialArenaFormationSelection::tapped(int index) {
    // Choosing the hero who already stands in the slot would change nothing, so no request is
    // sent.
    if (m_heroes[index] == value()["hero"].textView()) return;
    MTrialArena::setFormation(value()["index"].asInt(), m_heroes[index],
                              {this, [](VTrialArenaFormationSelection& page) { page.onMenuBack(); }});
}

void VTrialArenaFormationSelection::held(int index) {
    if (!m_heroes[index].empty()) MHero::instance()->showHeroDetailOfId(m_heroes[index]);
}

void VTrialArenaFormationSelection::onMenuBack() {
    MTrialArena::showFormation(value()["index"].asInt(), wayBack());
}
