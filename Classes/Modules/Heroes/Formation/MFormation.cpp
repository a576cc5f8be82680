/*
 * Keeps the lineups that the server sends and answers what the pages ask about them: who stands
 * where, what a team costs, and whether a hero may join. Requests go out with teams and slots
 * counted from 1, and nothing is changed here when they are sent. The new state arrives through
 * updateData, which also refreshes the hero keys by slot that most questions read.
 */
#include "Classes/Modules/Heroes/Formation/MFormation.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

// Team 0 is "1" for the server; records are looked up by the same text.
std::string onTheWire(int index) { return std::to_string(index + 1); }

// An empty slot still adds its entry, so the list has three places.
std::vector<std::string> mainTypesOf(int team) {
    std::vector<std::string> ids;
    for (int slot = 0; slot < MFormation::MainSlotCount; ++slot)
        ids.push_back(MHero::idOfKey(MFormation::heroInFormation(team, slot)));
    return ids;
}

// An answer without a lineup means that no team could be formed: the player is told, and `done` is
// left out.
void sendAutoLineup(const MNetwork::Command& command, ForView<> done) {
    MNetwork::request(command, {.answered = [done](const JsonValue& reply) {
                          if (reply["data"]["samurai"]["lineup"].isNull())
                              return toast("您拥有的武将不满足阵容规则所需");
                          done();
                      }});
}

}  // namespace

MFormation* MFormation::instance() { return Session::manager<MFormation>(); }

void MFormation::updateData(const JsonValue& data) {
    const JsonValue& changes = data["samurai"];
    if (changes.has("lineup")) {
        takeOver(m_player.lineups, changes["lineup"]);
        // The table copies the keys out of `lineups`, so it is refilled for each team whenever
        // those change. Team 0, slot 2 is read from "1", "list", "3".
        for (int team = 0; team < TeamCount; ++team)
            for (int slot = 0; slot < SlotCount; ++slot)
                m_player.heroes[team][slot] =
                    ofTeam(m_player.lineups, team)["list"][onTheWire(slot)].asText();
    }
    // The server's 1 is team 0.
    if (changes.has("default_lineup")) m_player.defaultTeam = changes["default_lineup"].asInt() - 1;
    mergeMember(m_player.enhancements, changes, "lineup_enhance");
    // A team wears one title: the new one's bonuses take the place of all of the old one's.
    if (isWholeRecord()) m_player.titles = {};
    for (const auto& [team, bonuses] : changes["lineup_title"].members()) m_player.titles.set(team, bonuses);
}

const JsonValue& MFormation::ofTeam(const JsonValue& byTeam, int team) { return byTeam[onTheWire(team)]; }

// NoTeam and TrialTeam get five empty slots, so callers needn't check the team before they look up
// a hero.
const MFormation::Team& MFormation::heroesOf(int team) {
    static const Team nobody;
    return team >= 0 && team < TeamCount ? instance()->m_player.heroes[team] : nobody;
}

// The result refers into the player's record, which the next update rewrites. Copy the key if it
// has to outlast a request.
const std::string& MFormation::heroInFormation(int team, int slot) {
    if (slot < 0 || slot >= SlotCount) return STRING_NULL;
    const std::string& key = heroesOf(team)[slot];
    return MHero::idOfKey(key).empty() ? STRING_NULL : key;  // A hero who has gone leaves an empty seat.
}

std::string MFormation::leader() {
    return heroInFormation(defaultFormation(), leaderOfTeam(defaultFormation()));
}

// The arena, guild and tower teams count too; without lineups the result is 0.
int MFormation::getMaxStrengthofFormation() {
    int strongest = 0;
    for (int team = 0; team < TeamCount; ++team) strongest = std::max(strongest, strengthOfFormation(team));
    return strongest;
}

// Supporters cost as much as main heroes. The sum is bounded at each step, not just at the end.
int MFormation::costOfFormation(int team) {
    int cost = 0;
    for (const std::string& key : heroesOf(team)) cost = bounded(cost + MHero::costOfKey(key));
    return cost;
}

int MFormation::countOfHerosInTeam(int team) {
    return SlotCount - static_cast<int>(std::ranges::count(heroesOf(team), STRING_NULL));
}

// The empty key has to be ruled out, or it would be found in the first empty slot.
int MFormation::slotOfKey(int team, Key key) {
    const Team& heroes = heroesOf(team);
    const auto found = std::ranges::find(heroes, key);
    return key.empty() || found == heroes.end() ? -1 : static_cast<int>(found - heroes.begin());
}

// Compares the type of hero and not the single one: another copy with the same id counts as
// present.
bool MFormation::isInTeamOfId(int team, std::string_view id) {
    return std::ranges::any_of(heroesOf(team),
                               [&](Key key) { return !key.empty() && MHero::idOfKey(key) == id; });
}

bool MFormation::isInFormation(Key key) { return MHero::statusOfKey(key) == MHero::InLineup; }

// The hero who leaves the slot gives his cost back. With a leadership of 50, a team of 45 and 10
// in the slot, the others cost 35, so a newcomer of 15 fits and one of 16 doesn't.
bool MFormation::canTakeCost(int team, int slot, Key key) {
    const int others = costOfFormation(team) - MHero::costOfKey(heroInFormation(team, slot));
    return others + MHero::costOfKey(key) <= MPlayerData::leadership();
}

// A type may stand in a team once. If it is there, the hero is either in this slot, in another
// slot, or a second copy of one in another slot. A copy of the very hero in this slot may replace
// him, and then the cost decides as for a newcomer.
MFormation::Placement MFormation::canTakePlace(int team, int slot, Key key) {
    const std::string id = MHero::idOfKey(key);
    if (isInTeamOfId(team, id)) {
        const std::string& present = heroInFormation(team, slot);
        if (present == key) return InThisSlot;
        if (MHero::idOfKey(present) != id) return isInTeamOfKey(team, key) ? InOtherSlot : SameTypeInTeam;
    } else if (MHero::isOutExploring(key)) {
        return Exploring;
    }
    return canTakeCost(team, slot, key) ? MayTake : TooCostly;
}

bool MFormation::shouldTutorialFormationBack() {
    const int team = defaultFormation();
    // Slots 3 and 4 are the supporters'.
    const bool hasRoom = heroInFormation(team, 3).empty() || heroInFormation(team, 4).empty();
    return MTutorial::isPending("formation_back") && hasRoom && canJoinMore(team);
}

bool MFormation::canJoinMore(int team) {
    if (countOfHerosInTeam(team) == SlotCount) return false;
    // With a leadership of 60 and a team of 52, a hero of 8 can still join and one of 9 can't.
    const int spare = MPlayerData::leadership() - costOfFormation(team);
    return std::ranges::any_of(MHero::myHeros(), [&](Key key) {
        return MHero::offOfKey(key) == MHero::Ordinary && MHero::searchTypeOfKey(key) == 0 &&
               MHero::costOfKey(key) <= spare && !isInTeamOfId(team, MHero::idOfKey(key));
    });
}

CombinationHero MFormation::combinationHeroOfFormation(int team) {
    return MSkill::combinationHeroOfFormation(mainTypesOf(team));
}

CombinationCareer MFormation::combinationCareerOfFormation(int team) {
    return MSkill::combinationCareerOfFormation(mainTypesOf(team));
}

bool MFormation::isCombinationAvailable(int team) {
    // Either kind is enough.
    return !combinationHeroOfFormation(team).skill.empty() ||
           !combinationCareerOfFormation(team).skill.empty();
}

void MFormation::setDefault(int team, ForView<> done) {
    // Here the team goes as a number, while the other requests send it as text.
    MNetwork::requestFor(done, {"Zerizur.set_default_lineup", team + 1});
}

void MFormation::setLeader(int team, int slot, ForView<> done) {
    MNetwork::requestFor(done, {"Zerizur.set_lineup_leader", onTheWire(team), slot + 1});
}

void MFormation::autoLineup(int team, int nature, const std::string& scene, ForView<> done) {
    // No nature, -1, goes out as 0.
    sendAutoLineup({"Zerizur.auto_lineup", onTheWire(team), nature + 1, scene}, done);
}

void MFormation::autoLineupTower(int team, const std::string& rule, ForView<> done) {
    sendAutoLineup({"Zerizur.auto_lineup_tower", onTheWire(team), rule}, done);
}

void MFormation::autoEquip(int team, ForView<> done) {
    MNetwork::requestFor(done, {"Zerizur.auto_equip", onTheWire(team)});
}

void MFormation::didSelectHero(int team, int slot, Key key, ForView<> done) {
    // Both commands begin with team and slot; the hero's key follows when a slot is filled.
    MNetwork::Command command{key.empty() ? "Zerizur.remove_from_lineup" : "Zerizur.change_lineup",
                              onTheWire(team), onTheWire(slot)};
    if (!key.empty()) {
        command.list.append(key);
        if (MTutorial::step() == MTutorial::LineupStep) command.list.append(1);  // The server watches for it.
    }
    MNetwork::requestFor(done, command);
}
