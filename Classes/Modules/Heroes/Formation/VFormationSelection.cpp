/*
 * Lets the player pick a hero for one slot of a team, or empty that slot. The grid takes its
 * heroes from listKeys and draws them through fillHero; an empty key stands for the removal cell
 * throughout. Drawing and picking both go by placementOf and the Verdicts table, so a cell's look
 * and the refusal agree. An accepted pick goes to MFormation, whose answer closes the page. During
 * a lesson the list is rearranged first and one cell is then pointed at, so the grid has to be
 * filled before the guide starts.
 */
#include "Classes/Modules/Heroes/Formation/VFormationSelection.h"

#include <algorithm>

#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/time/Actions.h"

namespace {

// A cell holds both faces, and fillHero shows just one of them.
enum PickerTag { PickerHero, PickerRemove };
enum PickerHeroTag { PickerIcon, PickerShade, PickerSpirit, PickerInTeam, PickerAway, PickerCost };

// By MFormation::Placement.
struct Verdict {
    bool isDimmed = false;
    // Null means that the hero may be picked.
    const char* refusal = nullptr;
};
// Indexed by the enum's value, so a new Placement needs its row at the same position, or the
// lookup reads a wrong row or past the end. The last row refuses without dimming; such a hero
// carries the PickerAway mark instead.
constexpr Verdict Verdicts[] = {{},
                                {},
                                {true, "该武将已在阵型中"},
                                {true, "同类武将已在阵型中"},
                                {true, "超过当前COST上限，可通过等级提升增加"},
                                {false, "该武将正在探索中"}};

void showCostWarning(At label, bool isShown) {
    // A refilled cell may be caught in mid-fade, so opacity and actions are reset before anything
    // else. One round then takes 5.5 seconds: 0.5 in full, 1 fading, 3 gone, 1 returning.
    Node* const warning = label.visible(isShown).opacity(255).node();
    if (!warning) return;
    warning->stopActions();
    if (isShown)
        warning->run(
            act::forever(act::sequence({act::wait(0.5), act::fadeOut(1), act::wait(3), act::fadeIn(1)})));
}

}  // namespace

const ViewBindings<VFormationSelection> VFormationSelection::bindings = {};

void VFormationSelection::onEnter() {
    HeroGrid::onEnter();
    if (!isFirstEntry()) return;
    // Settled before the grid is shown, because listKeys asks for it while gathering the heroes.
    m_teachesSupport = !MTutorial::isForcing() && Lessons::Support.isDue() && MFormation::canJoinMore(team());
    Form form = formOf("选择武将", "formation", orders(), 0);
    form.cellFile = "formation_selection_cell";
    form.music.clear();  // The lineup's goes on.
    showHeroGrid(std::move(form));

    // A stored filter could hide whom the guide points at.
    if (m_teachesSupport || MTutorial::step() == MTutorial::LineupStep) chooseForNow(MHero::AllHeroes, 0);
    teachLineup();
    // The place is searched for, not assumed: the team's own heroes stand in front, and a removal
    // cell would shift the rest by one.
    if (m_teachesSupport && !m_offered.empty())
        pointAt(std::ranges::find(keys(), m_offered) - keys().begin(), "yd_hzwj_3");
}

// order() is an index into this list, so the same number can mean another sorting for another
// team. Teams below TowerTeam get one of their own in front, TeamFirst plus the team's number,
// which makes it the opening choice; the others do without.
std::vector<int> VFormationSelection::orders() const {
    std::vector<int> offered = OrdersWithoutAwakening;
    std::erase(offered, MHero::ByDefault);
    if (team() >= 0 && team() < MFormation::TowerTeam)
        offered.insert(offered.begin(), MHero::TeamFirst + team());
    return offered;
}

MHero::Keys VFormationSelection::listKeys() {
    MHero::Keys heroes = MHero::myHeros(filter(), orders()[order()]);
    // This comes before the removal entry is added, so the search meets only real heroes.
    if (m_teachesSupport) offerSupporter(heroes);
    // Removal is offered only for a filled slot and while another hero remains, so a team can't be
    // emptied from here.
    if (!MFormation::heroInFormation(team(), slot()).empty() && MFormation::countOfHerosInTeam(team()) > 1)
        heroes.insert(heroes.begin(), "");
    return heroes;
}

// Right behind the team's own heroes stands the strongest who may take the slot.
void VFormationSelection::offerSupporter(MHero::Keys& heroes) {
    const auto place =
        std::ranges::find_if(heroes, [this](Key key) { return placementOf(key) != MFormation::InOtherSlot; });
    // Those who may not take the slot, or aren't Ordinary, count as -1 and so lose to anyone with
    // a real strength.
    const auto strengthHere = [this](Key key) {
        const bool mayFight =
            placementOf(key) == MFormation::MayTake && MHero::offOfKey(key) == MHero::Ordinary;
        return mayFight ? MHero::strengthOfKey(key) : -1;
    };
    const auto best = std::ranges::max_element(place, heroes.end(), {}, strengthHere);
    // The end means that nobody stands behind the team's own, and a negative best that none of
    // them fits. Either way m_offered is empty and onEnter starts no guide.
    m_offered = best == heroes.end() || strengthHere(*best) < 0 ? "" : *best;
    // A swap, not a shift: behind the team's own, an exploring hero, one of 120 and one of 200
    // become 200, 120, exploring.
    if (!m_offered.empty()) std::iter_swap(place, best);
}

void VFormationSelection::teachLineup() {
    // The third is the first who isn't in the lineup yet.
    if (MTutorial::step() == MTutorial::LineupStep) pointAt(2, "yd_sz_6");
}

// Without such a cell in sight the player is left to choose freely.
void VFormationSelection::pointAt(int index, const char* text) {
    constexpr int LastColumn = 4, Columns = 5;
    Node* const cell = buttonAt(index);
    if (!cell) return;
    // Scrolling would carry the cell away from its light. onMenuSelect turns it on again.
    setScrolling(false);
    // The seat depends on the column: index 2 lies in column 2 and gets 6, while index 9 lies in
    // column 4, the last, and gets 1.
    m_guide.start({{.lit = cell,
                    .clickable = true,
                    .pointer = GuideStep::Right,
                    .seat = index % Columns == LastColumn ? 1 : 6,
                    .delay = 0.5,  // The cells have come to rest.
                    .speech = guideSays(text, {.text = {800, 340}})}});
}

void VFormationSelection::fillHero(At cell, Key key) {
    cell.onlyChild(key.empty() ? PickerRemove : PickerHero);
    // The removal cell has no hero to look up, so nothing below may run for it.
    if (key.empty()) return;
    const At hero = cell.child(PickerHero);
    const MFormation::Placement placement = placementOf(key);
    showIcon(hero.child(PickerIcon), key);
    hero.child(PickerShade).visible(Verdicts[placement].isDimmed);
    hero.child(PickerSpirit).visible(!MHero::goblinOfKey(key).empty());
    hero.child(PickerInTeam)
        .visible(placement == MFormation::InOtherSlot || placement == MFormation::InThisSlot);
    hero.child(PickerAway).visible(placement == MFormation::Exploring);
    // Called for affordable heroes too, as that is what stops the blinking in a reused cell.
    showCostWarning(hero.child(PickerCost), placement == MFormation::TooCostly);
}

void VFormationSelection::onMenuSelect(Key key) {
    // Guide and scroll lock go before the verdict, so that a refused player can look for someone
    // else.
    m_guide.stop();
    setScrolling(true);
    // The empty key skips the table and goes on to MFormation as a removal.
    if (const char* refusal = key.empty() ? nullptr : Verdicts[placementOf(key)].refusal)
        return toast(refusal);
    const auto changed = [](VFormationSelection& page) {
        // Set before the page closes, so that the lineup finds the lesson in its ending when it is
        // entered again.
        if (page.m_teachesSupport) Lessons::Support.setPhase(Lessons::Ending);
        page.fadeAndPop();
    };
    MFormation::instance()->didSelectHero(team(), slot(), key, {this, changed});
    // Who was refused isn't locked in here again: the lineup leads on.
    ifStillHere(*this, [this] {
        if (MTutorial::step() == MTutorial::LineupStep) fadeAndPop();
    });
}

// Holding the removal cell does nothing, as there is no hero behind it.
void VFormationSelection::held(int index) {
    if (!keys()[index].empty()) HeroGrid::held(index);
}
