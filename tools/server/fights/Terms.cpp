/*
 * Gathers what the kinds of fight share: their terms, the strength of monsters, the form of a
 * single wave, and the telling of victory and defeat. A defeat comes with scores that show where
 * the lineup is weak. For these marksOf rates each hero in percent, scoresOfCorps averages the
 * marks over the lineup, and putFirstThingsFirst lifts the finer ones when places are empty or
 * levels low.
 */
#include "tools/server/fights/Terms.h"

#include <algorithm>

#include "Classes/Modules/Heroes/Character/Model/HeroRules.h"
#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/commands/Items/Items.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/fights/Fighters.h"
#include "tools/server/world/Deeds.h"

namespace standin {

namespace {

constexpr int mostStars = 6, mostGemStars = 5, mostSkillLevel = 10, equipSlots = 4;

// Rounds down, so 2 of 3 is 66. The product is 64 bits wide, lest a large part overflow. The
// result may exceed 100; scoresOfCorps caps it.
int markOf(int part, int whole) { return whole <= 0 ? 0 : static_cast<int>(100LL * part / whole); }

// Each value is divided by what one point of it is worth, so that values of different scale can be
// summed.
int markOfPotential(const JsonValue& type, const JsonValue& hero) {
    int trained = 0, most = 0;
    for (const heroRules::Growing& value : heroRules::growingValues) {
        trained += Turn::bounded(hero[value.potential]) / value.ofPoint;
        most += heroRules::potentialCap(type, hero, value) / value.ofPoint;
    }
    return markOf(trained, most);
}

JsonValue marksOf(const Turn& turn, const JsonValue& unit) {
    const JsonValue& hero = turn.state["samurai"]["samurai"][unit["id"].textView()];
    const JsonValue& type = turn.table("json/samurai_list.json")[unit["sid"].textView()];
    int worn = 0, stars = 0, holes = 0, gemStars = 0;
    for (const auto& [slot, key] : hero["equip"].members()) {
        const JsonValue& piece = turn.state["equip"]["equip_list"][key.textView()];
        // A slot whose key finds no piece counts as empty.
        if (piece.isNull()) continue;
        ++worn;
        stars += equipRow(turn, piece)["quality"].toInt();
        // All holes count towards what could be reached: two holes with one gem of quality 5
        // between them give 5 of 10, a mark of 50.
        holes += piece["hole"].size();
        for (const auto& [hole, content] : piece["hole"].members())
            gemStars += turn.table("json/item.json")[gemIdOf(turn, content.asText())]["quality"].toInt();
    }
    return JsonValue::object({
        {"samurai_strength", markOf(unit["level"].asInt(), unit["max_lv"].asInt())},
        {"samurai_star", markOf(type["star"].toInt(), mostStars)},
        {"total_qianli", markOfPotential(type, hero)},
        {"skill_score", markOf(Turn::bounded(hero["skill"]["skill"]["level"]), mostSkillLevel)},
        {"equip_score", markOf(worn, equipSlots)},
        {"equip_star", markOf(stars, equipSlots * mostStars)},
        // Who has no hole needs no gem.
        {"gem_star", holes == 0 ? 100 : markOf(gemStars, holes * mostGemStars)},
        {"spirit_score", unit.has("spirit") ? 100 : 0},
    });
}

bool isFarBelowPlayer(const Turn& turn, const JsonValue& corps) {
    int levels = 0;
    for (const auto& [key, unit] : corps["samurai"].members()) levels += unit["level"].asInt();
    // True when the average level is below three quarters of the player's, written without a
    // division that would round. Six heroes beside a player of level 40 need 180 levels together,
    // an average of 30.
    return 4 * levels < 3 * corps["samurai"].size() * levelOf(turn);
}

// The client names the lowest score first. Nothing finer makes up for an empty place or for low levels, so
// until they are mended all else counts as nearly done, in its own order.
void putFirstThingsFirst(JsonValue& scores) {
    // A copy, because the loop changes `scores` while it goes through the names.
    const JsonValue all = scores;
    for (const auto& [name, score] : all.members())
        if (name != "lineup_strength" && name != "samurai_strength" && name != "samurai_star")
            scores.set(name, 90 + score.asInt() / 10);
}

}  // namespace

const JsonValue& termsOf(const Turn& turn, std::string_view fight) {
    return turn.row("json/fights.json", fight);
}

int percentOfMonsters(const Turn& turn, const JsonValue& terms) {
    // A fixed strength wins over "growth". Otherwise level 1 meets 100 percent, and with a growth
    // of 5 level 11 meets 150.
    if (terms.has("strength")) return terms["strength"].asInt();
    return 100 + terms["growth"].asInt() * (levelOf(turn) - 1);
}

JsonValue waveOf(const JsonValue& terms, const JsonValue& corps, const JsonValue& enemy) {
    return JsonValue::object({{"corps", corps},
                              {"enemy", enemy},
                              {"max_round", terms["max_round"]},
                              {"this_time", 1},
                              {"fight_times", 1}});
}

JsonValue corpsNamedAt(Turn& turn, int place) { return corpsOf(turn, turn.count(place, TeamCount)); }

void raiseFor(Turn& turn, Battle_Pattern kind, std::string_view deed, int times) {
    deeds::raise(turn, deed, times, std::to_string(static_cast<int>(kind)));
}

void tellVictory(Turn& turn, const JsonValue& award) {
    turn.give(award);
    turn.tell("award", award);
    turn.tell("win", 1);
}

JsonValue scoresOfCorps(const Turn& turn, const JsonValue& corps) {
    const int heroes = corps["samurai"].size();
    JsonValue sums;
    for (const auto& [key, unit] : corps["samurai"].members())
        for (const auto& [name, mark] : marksOf(turn, unit).members())
            sums.set(name, sums[name].asInt() + std::min(mark.asInt(), 100));
    JsonValue scores = JsonValue::object({{"lineup_strength", 100 * heroes / SlotCount}});
    // An empty lineup has no sums, so this never divides by zero.
    for (const auto& [name, sum] : sums.members()) scores.set(name, sum.asInt() / heroes);
    if (heroes < SlotCount || isFarBelowPlayer(turn, corps)) putFirstThingsFirst(scores);
    return scores;
}

void tellDefeat(Turn& turn, const JsonValue& corps) {
    for (const auto& [name, score] : scoresOfCorps(turn, corps).members()) turn.tell(name, score);
    turn.tell("win", 2);
}

}  // namespace standin
