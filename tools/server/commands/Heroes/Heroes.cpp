// The roster: how heroes come and go, and what their values are.
#include "tools/server/commands/Heroes/Heroes.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "Classes/Modules/Heroes/Character/Model/HeroRules.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Heroes/Spirits.h"
#include "tools/server/commands/Items/Items.h"
#include "tools/server/commands/Tasks/Progress.h"

namespace standin {

namespace {

using heroRules::growingValues;

const char* const typesFile = "json/samurai_list.json";
const char* const leaderKey = "hero_leader";
constexpr int MostAtOnce = 999;

struct Worth {
    const char* value;
    double strength;  // Of one point of it.
};
constexpr Worth worths[] = {{"hp", 0.2},     {"attack", 2}, {"defense", 3},
                            {"velocity", 1}, {"lucky", 2},  {"evasion", 2}};

// What one hero has on.
struct Outfit {
    // All four slots are present even when empty, so the client finds each of them.
    JsonValue slots = JsonValue::object({{"1", ""}, {"2", ""}, {"3", ""}, {"4", ""}});
    // The keys are views and don't own their text, so only names that outlive the outfit may be
    // used, such as the literals in `worths`.
    std::map<std::string_view, int> bonuses;
};

// The total experience at which a level begins, not the step from the one before. Types with any
// curve but "B" or "C" use the first column.
int expOfLevel(const Turn& turn, const JsonValue& type, int level) {
    const std::string_view curve = type["exp_type"].textView();
    const char* column = curve == "B" ? "exp_b" : curve == "C" ? "exp_c" : "exp_a";
    return turn.table("json/character_exp.json")[std::to_string(level)][column].toInt();
}

// A slot whose condition isn't met gets its name but no level, which raiseSkill() takes as closed.
void learnSkills(JsonValue& hero, const JsonValue& type) {
    for (const std::string slot : {"skill", "talent_one", "talent_two"}) {
        if (type[slot].textView().empty()) continue;
        const JsonValue& needs = type[slot + "_condition"];
        const bool isOpen = hero["level"].asInt() >= needs["lv"].asInt() &&
                            hero["awake_lv"].asInt() >= needs["awake_lv"].asInt();
        JsonValue& skill = hero.edit("skill").edit(slot);
        skill.set("name", type[slot]);
        // Set only where missing, so that a skill the player has raised isn't put back to 1.
        if (isOpen && !skill.has("level")) skill.set("level", 1);
    }
}

// Takes the outfit by value because it adds the hero's own growth to the bonuses.
void sumValues(JsonValue& hero, const JsonValue& type, Outfit outfit) {
    for (const heroRules::Growing& value : growingValues) {
        // Each awakening adds what its page promised, rounded as it was there.
        if (!hero["awake_gain"].has(value.name)) {
            const int gain = heroRules::awakeningGain(type, value, hero["awake_lv"].asInt());
            hero.edit("awake_gain").set(value.name, gain);
        }
        // Level 1 has no growth yet: at 12 a level, level 11 adds 120.
        outfit.bonuses[value.name] += type[value.growth].asInt() * (hero["level"].asInt() - 1) +
                                      Turn::bounded(hero["awake_gain"][value.name]) +
                                      hero[value.potential].asInt();
    }
    for (const Worth& worth : worths)
        hero.set(worth.value, type[worth.value].asInt() + outfit.bonuses[worth.value]);
    // Must follow the loop above, as it is summed from the finished values.
    hero.set("strength", strengthOfValues(hero));
    hero.set("equip", outfit.slots);
}

// Makes a full hero from a record that may hold little more than "sid". The order counts: the
// awakening sets the top level, that limits the level, and the level decides the least experience,
// the open skills and the values. Since everything is derived anew, it can be run again on a
// finished hero.
JsonValue completed(const Turn& turn, JsonValue hero, const Outfit& outfit = {}) {
    const JsonValue& type = turn.table(typesFile)[hero["sid"].textView()];
    for (const char* name : {"lock", "search", "extra_hp", "extra_attack", "extra_defense"})
        hero.set(name, Turn::bounded(hero[name]));
    hero.set("add_time", Turn::timeOf(hero["add_time"]));
    const int awakeLevel = Turn::bounded(hero["awake_lv"], type["awake_max_lv"].asInt());
    // At least 1, because std::clamp needs an upper bound no lower than the 1 below it.
    const int cap = std::max(1, type["max_lv"].asInt() + awakeLevel * heroRules::LevelsOfAwakening);
    const int level = std::clamp(hero["level"].asInt(), 1, cap);
    hero.set("awake_lv", awakeLevel);
    hero.set("max_lv", cap);
    hero.set("level", level);
    // A hero made at a higher level gets the experience of that level. Otherwise its next gain
    // would start from far too little.
    hero.set("exp", std::max(Turn::bounded(hero["exp"]), expOfLevel(turn, type, level)));
    learnSkills(hero, type);
    sumValues(hero, type, outfit);
    return hero;
}

bool hasHero(const Turn& turn, std::string_view key) { return turn.state["samurai"]["samurai"].has(key); }

// Collects what each hero wears, by the hero's key. Pieces whose wearer has left the roster are
// taken off here, so takeHero() needn't see to them.
void addEquipment(Turn& turn, std::map<std::string, Outfit>& outfits) {
    for (const auto& [key, piece] : turn.state["equip"]["equip_list"].members()) {
        const std::string wearer = piece["status"].asText();
        if (wearer.empty()) continue;
        if (!hasHero(turn, wearer)) {
            turn.edit({"equip", "equip_list", key, "status"}) = "";
            continue;
        }
        // The piece's type is also the number of its slot.
        outfits[wearer].slots.set(equipRow(turn, piece)["type"].toText(), key);
        for (const Worth& worth : worths) outfits[wearer].bonuses[worth.value] += piece[worth.value].asInt();
    }
}

// Like addEquipment(), but for spirits, which fill no slot and give no evasion.
void addSpirits(Turn& turn, std::map<std::string, Outfit>& outfits) {
    settleSpirits(turn);
    for (const auto& [key, spirit] : turn.state["spirit"]["list"].members()) {
        const std::string wearer = spirit["equip"].asText();
        if (wearer.empty()) continue;
        if (!hasHero(turn, wearer)) {
            turn.edit({"spirit", "list", key, "equip"}) = "";
            continue;
        }
        const int nature = turn.table("json/spirit.json")[spirit["sid"].textView()]["stype"].asInt();
        // Spirits count natures one lower than heroes do: a hero of nature 3 matches a spirit of
        // 2.
        const bool isSameNature = nature == heroTypeOf(turn, wearer)["stype"].asInt() - 1;
        for (const char* value : {"hp", "attack", "defense", "velocity", "lucky"})
            outfits[wearer].bonuses[value] += heroRules::spiritBonus(spirit[value].asInt(), isSameNature);
    }
}

// Runs after commands and brings all heroes up to date, so commands change only levels, gains or
// wearers and leave the values to it. Outfits are gathered first, since each hero's values depend
// on them.
void settleHeroes(Turn& turn) {
    std::map<std::string, Outfit> outfits;
    addEquipment(turn, outfits);
    addSpirits(turn, outfits);
    // Built apart and put in place at the end, so the roster isn't changed while it is being
    // walked through.
    JsonValue roster = JsonValue::object();
    for (const auto& [key, record] : turn.state["samurai"]["samurai"].members()) {
        Outfit& outfit = outfits[std::string(key)];
        // The title's bonus goes to every hero, whether in a lineup or not.
        for (const char* value : {"hp", "attack", "defense"})
            outfit.bonuses[value] += bonusOfTitle(turn)[value].asInt();
        JsonValue hero = completed(turn, record, outfit);
        hero.set("status", isHeroInUse(turn, key) ? 0 : 1);
        roster.set(key, hero);
        // Stays when the hero is gone, so the list tells which types the player has ever had.
        turn.edit({"samurai", "history_list", hero["sid"].textView()}) = 1;
    }
    turn.edit({"samurai", "used_num"}) = roster.size();
    turn.edit({"samurai", "samurai"}) = roster;
    settleLineups(turn);
}

// Why the player can't part with this hero; null when they can.
const char* hindranceOf(const Turn& turn, std::string_view key, const JsonValue& hero) {
    if (isHeroInUse(turn, key)) return "该武将在使用中!";
    if (hero["search"].asInt() == 1) return "该武将正在探索中";
    if (key == leaderKey) return "主角不能被消耗";
    return hero["lock"].asInt() == 1 ? "该武将已锁定!" : nullptr;
}

// An entry is either a bare number or an object with "num" beside the level and awakening.
int countOf(const JsonValue& entry) {
    return Turn::bounded(entry.isObject() ? entry["num"] : entry, MostAtOnce);
}

void giveCards(Turn& turn, const JsonValue& cards) {
    // An entry without a level asks for level 0, which completed() raises to 1.
    for (const auto& [sid, entry] : cards.members())
        for (int given = 0; given < countOf(entry); ++given)
            giveHero(turn, std::string(sid), entry["level"].asInt(), entry["awake"].asInt());
}

void takeCards(Turn& turn, const JsonValue& cards) {
    for (const auto& [sid, entry] : cards.members()) {
        // Allows several heroes of equal strength. Collecting them first also keeps the roster
        // unchanged while it is read.
        std::multimap<int, std::string> spare;  // The least raised first.
        for (const auto& [key, hero] : turn.state["samurai"]["samurai"].members())
            if (hero["sid"].textView() == sid && !hindranceOf(turn, key, hero))
                spare.emplace(hero["strength"].asInt(), key);
        // Heroes in use, exploring or locked don't count, nor does the leader. The check comes
        // before any hero of this type is taken.
        turn.require(std::ssize(spare) >= countOf(entry), "武将不足");
        std::for_each_n(spare.begin(), countOf(entry),
                        [&](const auto& hero) { takeHero(turn, hero.second); });
    }
}

// The prepared players leave open which leader it is.
void chooseLeader(Turn& turn) {
    const JsonValue leader = turn.state["player"]["leader_card"];
    // Only the type is set here; settleHeroes() fills in the rest.
    turn.edit({"samurai", "samurai", leaderKey, "sid"}) = leader;
}

const Goods cards{"card", giveCards, takeCards};

const Routine routines[] = {{Routine::Creation, chooseLeader}, {Routine::Finally, settleHeroes}};

}  // namespace

// Gives a reference into the state, so callers that mean to change the hero take a copy first. An
// unknown key is refused, which spares them a check of their own.
const JsonValue& heroOf(const Turn& turn, const std::string& key) {
    turn.require(hasHero(turn, key), "武将不存在");
    return turn.state["samurai"]["samurai"][key];
}

const JsonValue& heroTypeOf(const Turn& turn, const std::string& key) {
    return turn.table(typesFile)[heroOf(turn, key)["sid"].textView()];
}

// Only builds the hero; giveHero() is what puts one into the roster.
JsonValue makeHero(const Turn& turn, const std::string& sid, int level, int awakeLevel) {
    turn.require(turn.table(typesFile).has(sid), "武将不存在");
    return completed(turn, JsonValue::object({{"sid", sid}, {"level", level}, {"awake_lv", awakeLevel}}));
}

// For a hero whose equipment comes along with it instead of from the player's list. The pieces add
// to the values and are passed on whole, while the slots under "equip" stay empty.
JsonValue makeHero(const Turn& turn, const JsonValue& record, const JsonValue& pieces) {
    Outfit outfit;
    for (const auto& [slot, piece] : pieces.members())
        for (const Worth& worth : worths) outfit.bonuses[worth.value] += piece[worth.value].asInt();
    JsonValue hero = completed(turn, record, outfit);
    hero.set("pieces", pieces);
    return hero;
}

// With 1000 hp, 100 attack and 50 defense and nothing else this is 200 + 200 + 150 = 550. The
// fraction is cut once, after summing.
int strengthOfValues(const JsonValue& values) {
    double strength = 0;
    for (const Worth& worth : worths) strength += worth.strength * Turn::bounded(values[worth.value]);
    return static_cast<int>(strength);
}

std::string giveHero(Turn& turn, const std::string& sid, int level, int awakeLevel) {
    JsonValue hero = makeHero(turn, sid, level, awakeLevel);
    hero.set("add_time", Turn::now());
    // The serial keeps keys apart: serial 7 gives "hero_100007".
    const std::string key = "hero_" + std::to_string(100000 + turn.newSerial());
    turn.edit({"samurai", "samurai", key}) = hero;
    turn.add({"samurai", "used_num"}, 1);
    return key;
}

// May raise several levels at once but never lowers one. The values still are those of the old
// level until settleHeroes() runs.
void giveHeroExp(Turn& turn, const std::string& key, int exp) {
    JsonValue hero = heroOf(turn, key);
    const JsonValue& type = heroTypeOf(turn, key);
    const int cap = hero["max_lv"].asInt();
    // Experience stops at what the top level needs, and the rest is lost. The sum is made in 64
    // bits so that it can't overflow before it is cut.
    const auto total = std::min<std::int64_t>(hero["exp"].asInt64() + exp, expOfLevel(turn, type, cap));
    int level = hero["level"].asInt();
    while (level < cap && total >= expOfLevel(turn, type, level + 1)) ++level;
    hero.set("exp", total);
    hero.set("level", level);
    turn.edit({"samurai", "samurai", key}) = hero;
}

// Refuses both unknown heroes and those that hindranceOf() names a reason to keep.
void takeHero(Turn& turn, const std::string& key) {
    if (const char* hindrance = hindranceOf(turn, key, heroOf(turn, key))) turn.refuse(hindrance);
    turn.remove({"samurai", "samurai", key});
}

bool mayWear(const Turn& turn, const std::string& heroKey, const JsonValue& piece) {
    return suits(equipRow(turn, piece), heroTypeOf(turn, heroKey));
}

void wearEquip(Turn& turn, const std::string& heroKey, const std::string& equipKey) {
    // The list is copied because the loop below changes pieces in the original.
    const JsonValue wanted = pieceOf(turn, equipKey), pieces = turn.state["equip"]["equip_list"];
    turn.require(mayWear(turn, heroKey, wanted), "职业不符");
    // A hero wears one piece of each type, so the one worn so far comes off.
    for (const auto& [key, piece] : pieces.members())
        if (piece["status"].textView() == heroKey &&
            equipRow(turn, piece)["type"] == equipRow(turn, wanted)["type"])
            turn.edit({"equip", "equip_list", key, "status"}) = "";
    // Must follow the loop, which would otherwise take the new piece off again. Whoever wore it
    // before loses it, as a piece names just one wearer.
    turn.edit({"equip", "equip_list", equipKey, "status"}) = heroKey;
}

}  // namespace standin
