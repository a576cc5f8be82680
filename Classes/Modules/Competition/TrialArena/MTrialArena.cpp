/*
 * Holds the trial arena's state as the server last told it and sends the player's requests. Every
 * request here goes through ask, which merges the reply by updateData before the caller's callback
 * runs, so callbacks can read the getters at once. A lineup change is worked out on a copy and
 * sent; the stored lineup changes only through the reply. Slots count from 0 in the code and from
 * 1 in the JSON, so the conversion happens wherever the two meet.
 */
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"

MTrialArena* MTrialArena::instance() { return Session::manager<MTrialArena>(); }

// An empty id matches an empty slot, so callers that mean a hero must pass a real id.
bool MTrialArena::isInFormation(std::string_view heroId) {
    for (int slot = 0; slot < 5; ++slot)
        if (heroInFormation(slot) == heroId) return true;
    return false;
}

// Only the first three of the five slots count towards a combination; the heroes in slots 3 and 4
// are left out here and for careers.
CombinationHero MTrialArena::combinationHeroOfFormation() {
    return MSkill::combinationHeroOfFormation({heroInFormation(0), heroInFormation(1), heroInFormation(2)});
}

CombinationCareer MTrialArena::combinationCareerOfFormation() {
    return MSkill::combinationCareerOfFormation({heroInFormation(0), heroInFormation(1), heroInFormation(2)});
}

bool MTrialArena::isCombinationAvailable() {
    return !combinationHeroOfFormation().skill.empty() || !combinationCareerOfFormation().skill.empty();
}

int MTrialArena::countOfHeros() {
    // The projection yields empty() for each slot, and counting the false results gives the
    // occupied ones.
    return static_cast<int>(std::ranges::count(currentLineup().heroes, false, &std::string::empty));
}

std::array<int, 3> MTrialArena::enhancement() {
    const JsonValue& bonus = lineup()["lineup_enhance"];
    return {bonus["hp"].asInt(), bonus["attack"].asInt(), bonus["defense"].asInt()};
}

std::vector<DuelReport> MTrialArena::log() { return reportsOf(DuelLog::Trial, trial()["log"]); }

std::string MTrialArena::boastOf(BossTab tab, Trial id) {
    const JsonValue& record = recordOf(tab, id);
    // The words must follow the numbering of both templates: the player is %1%, the three heroes
    // %2% to %4%, the boss %5% and the number %6%.
    std::vector<TextArgument> words{MPlayerData::name()};
    const char* comma = "";
    for (const char* slot : {"2", "1", "3"}) {
        const std::string_view hero = record["lineup"][slot].textView();
        // An empty slot still adds a word, which keeps the later numbers in place, but does not
        // use up the empty first separator. With slot 2 empty, A in 1 and B in 3, the words are
        // "", "A" and ", B".
        words.push_back(hero.empty() ? "" : std::exchange(comma, ", ") + HeroTypes::nameOfId(hero));
    }
    words.push_back(MMonster::nameOfId(tab == GuardTab ? bossOfGuard(id) : bossOfSP(id)));
    words.push_back(record["num"].asInt64());
    return MLanguage::getString(tab == GuardTab
                                    ? "%1% 在体验馆中使用【%2%%3%%4%】，挑战 %5% 公会BOSS，一举消灭%6%只%5%"
                                    : "%1% 在体验馆中使用【%2%%3%%4%】，挑战 %5% 漂流BOSS，总共造成了%6%伤害",
                                words);
}

void MTrialArena::updateData(const JsonValue& data) {
    mergeMember(m_player.trial, data, "trialarena");
    // Slots that are no longer named are empty.
    if (const JsonValue& sent = data["trialarena"]["lineup"]; sent.has("list"))
        m_player.trial.edit("lineup").set("list", sent["list"]);
    // A reply without this list keeps the rivals already held, while one with an empty list clears
    // them.
    if (!data.has("arena_fight_list")) return;
    m_player.fighters.clear();
    for (const JsonValue& entry : data["arena_fight_list"].items())
        m_player.fighters.emplace_back(Rival::of(entry)).strength = entry["strength"].asInt();
    std::ranges::stable_sort(m_player.fighters, {}, &Rival::rank);
}

// The state is updated before answered is called; the other order would let pages redraw from old
// values.
void MTrialArena::ask(const JsonValue& command, std::function<void(const JsonValue&)> answered) {
    MNetwork::request(MNetwork::Command(command), {.answered = [answered](const JsonValue& reply) {
                          instance()->updateData(reply["data"]);
                          answered(reply["data"]);
                      }});
}

void MTrialArena::enter(std::function<void()> done) {
    ask(JsonValue::list({"TrialArena.enter"}), [done](const JsonValue&) { done(); });
}

void MTrialArena::getFormation(int rank, ForView<std::string, RivalTeam> done) {
    ask(JsonValue::list({"TrialArena.get_team", rank}), [done](const JsonValue& data) {
        done(data["rank_team"]["name"].asText(), RivalTeam::of(data["rank_team"]));
    });
}

void MTrialArena::getFightData(ForView<TrialDuel> done) {
    ask(JsonValue::list({"TrialArena.hurt_count"}), [done](const JsonValue& data) {
        const JsonValue& told = data["hurt"];
        TrialDuel duel;
        // Number 1 is the player and 2 the rival, in the keys as in "win". It is raised only when
        // team is built, so the name and the winner must be read before that. The first hero of
        // the player is thus found under hurt["1"]["1"], with the id at index 0 and the amount at
        // index 1.
        for (int number = 1; TrialDuel::Side & side : duel.sides) {
            side.name = number == 1 ? MPlayerData::name() : told["enemy_name"].asText();
            side.hasWon = told["win"].asInt() == number;
            const std::string team = std::to_string(number++);
            for (int place = 1; TrialDuel::Hero & hero : side.heroes) {
                const std::string pos = std::to_string(place++);
                const JsonValue& hurt = told["hurt"][team][pos];
                hero = {hurt[0].asText(), hurt[1].asInt64(), told["treat"][team][pos][1].asInt64()};
            }
        }
        done(duel);
    });
}

trialRules::Lineup MTrialArena::currentLineup() {
    // A leader sent as 0 becomes -1 here, which is no slot; placed then gives the lead to the
    // first hero it finds.
    trialRules::Lineup current{.leader = leader()};
    for (int slot = 0; std::string & hero : current.heroes) hero = heroInFormation(slot++);
    return current;
}

void MTrialArena::setFormation(int slot, const std::string& heroId, ForView<> done) {
    sendLineup(trialRules::placed(currentLineup(), slot, heroId), done);
}

// Passes the heroes on unchanged, without going through placed, so nothing here checks that the
// slot is occupied.
void MTrialArena::setLeader(int slot, ForView<> done) { sendLineup({currentLineup().heroes, slot}, done); }

void MTrialArena::sendLineup(const trialRules::Lineup& wanted, ForView<> done) {
    JsonValue list;
    // The key comes from the size before the insertion, so the five heroes get "1" to "5". Empty
    // slots are sent as empty texts; skipping them would move later heroes forward.
    for (const std::string& hero : wanted.heroes) list.set(std::to_string(list.size() + 1), hero);
    ask(JsonValue::list({"TrialArena.change_trial_lineup", list, wanted.leader + 1}),
        [done](const JsonValue&) { done(); });
}
