// Strengthening, awakening, potential, skills, equipment and sales of the player's heroes.
#include <algorithm>

#include "Classes/Modules/Heroes/Character/Model/HeroRules.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/commands/Items/Items.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/world/Deeds.h"

namespace standin {

namespace {

using namespace heroRules;

constexpr int MostMaterials = 5, MostUses = 10, TopSkillLevel = 10;
constexpr int AwakeCard = 4, AnyNatureCode = 5;  // A type's "off" and "stype".
constexpr int PointsOfReturnedPotion = 15;       // About half of what they took.

// The way to write to a stored hero. Callers change a copy and assign it whole, so no half-changed
// hero is seen in between.
JsonValue& editHero(Turn& turn, const std::string& key) { return turn.edit({"samurai", "samurai", key}); }

// Needs the material to be still in the roster, so it must be called before takeHero(). Whether
// both heroes share a nature goes into the sum as well.
int expOfMaterial(const Turn& turn, const std::string& material, const std::string& main) {
    turn.require(material != main, "不能消耗武将自己");
    const JsonValue& type = heroTypeOf(turn, material);
    return providedExp(type, heroOf(turn, material)["exp"].asInt(),
                       type["stype"] == heroTypeOf(turn, main)["stype"]);
}

// Uses up the materials one by one but gives their experience in one go, so each fee is reckoned
// from the level at the start. A material named twice is refused the second time, as it has left
// the roster by then.
void strengthen(Turn& turn) {
    const std::string key = turn.text(1);
    const JsonValue& materials = turn.argument(2);
    const int level = heroOf(turn, key)["level"].asInt();
    turn.require(materials.isList() && !materials.empty() && materials.size() <= MostMaterials,
                 "请先放入强化素材");
    turn.require(level < heroOf(turn, key)["max_lv"].asInt(), "已经强化到顶级");
    int exp = 0;
    for (const JsonValue& entry : materials.items()) {
        const std::string material = entry.asText();
        exp += expOfMaterial(turn, material, key);
        turn.pay("coin", strengthenFee(heroOf(turn, material)["level"].asInt(), level));
        takeHero(turn, material);
    }
    // The second chance is rolled only when the first one fails. Fractions are cut: 333 points at
    // 1.5 give 499.
    const double luck = turn.chance(5) ? 2 : turn.chance(15) ? 1.5 : 1;
    giveHeroExp(turn, key, static_cast<int>(exp * luck));
    // Counts the levels gained, which may be several or none.
    deeds::raise(turn, "hero_levels", heroOf(turn, key)["level"].asInt() - level);
    turn.tell("double", luck);
    if (turn.number(3) == 1) finishGuide(turn, "hero_strength");
}

// A universal card replaces a second copy of the hero. It serves only types whose "awake_switch"
// is 0, and must have the same stars and either the same nature or the code for any.
bool isUniversalFor(const JsonValue& material, const JsonValue& type) {
    return type["awake_switch"].asInt() == 0 && material["off"].toInt() == AwakeCard &&
           material["star"] == type["star"] &&
           (material["stype"] == type["stype"] || material["stype"].asInt() == AnyNatureCode);
}

void awaken(Turn& turn) {
    const std::string key = turn.text(1), material = turn.text(2);
    const JsonValue& type = heroTypeOf(turn, key);
    const bool isUniversal = isUniversalFor(heroTypeOf(turn, material), type);
    // Reckoned first, while both heroes are unchanged.
    const int levels = awakeLevelsGained(type, heroOf(turn, key), heroOf(turn, material));
    turn.require(levels > 0, "当前武将觉醒已满");
    turn.require(isUniversal || heroOf(turn, material)["sid"] == heroOf(turn, key)["sid"], "觉醒素材不符");

    // The material's experience counts too, but only up to the present top level: "max_lv" isn't
    // raised here, but when settleHeroes() runs at the end.
    giveHeroExp(turn, key, expOfMaterial(turn, material, key));
    turn.add({"samurai", "samurai", key, "awake_lv"}, levels);
    // The gain is stored beside the level because sumValues() uses a stored gain as it is and
    // derives one only where none exists.
    for (const Growing& value : growingValues)
        turn.add({"samurai", "samurai", key, "awake_gain", value.name}, awakeningGain(type, value, levels));
    takeHero(turn, material);
    if (turn.number(3) == 1) finishGuide(turn, "ending");
}

void trainPotential(Turn& turn) {
    requireGate(turn, "gn_miyao");
    JsonValue hero = heroOf(turn, turn.text(1));
    const JsonValue& type = heroTypeOf(turn, turn.text(1));
    const int uses = turn.count(2, MostUses);
    turn.require(!isPotentialFull(type, hero), "武将潜力已满");
    // Potions are paid for all uses, including any whose points are cut off by the cap below.
    payItem(turn, Potion, uses * potionsOfOneUse(hero));
    for (const Growing& value : growingValues) {
        int potential = hero[value.potential].asInt();
        // Each use rolls 1 to 4 points for each value: rolls of 1, 4 and 2 at 5 a point add 35.
        for (int use = 0; use < uses; ++use) potential += turn.random(1, 4) * value.ofPoint;
        hero.set(value.potential, std::min(potential, potentialCap(type, hero, value)));
    }
    editHero(turn, turn.text(1)) = hero;
}

void erasePotential(Turn& turn) {
    JsonValue hero = heroOf(turn, turn.text(1));
    turn.require(beadsToEraseAll(hero) > 0, "这个武将现在还没有潜力哦~");
    // Limited to the beads that erase everything, so none are wasted.
    const int beads = turn.count(2, beadsToEraseAll(hero));
    payItem(turn, BloodBead, beads);
    int points = 0;
    for (const Growing& value : growingValues) {
        // Takes no more than the hero has, so a potential never falls below zero.
        const int erased = std::min(hero[value.potential].asInt(), beads * PointsOfBead * value.ofPoint);
        hero.set(value.potential, hero[value.potential].asInt() - erased);
        // Turned back from values into points, so that all kinds count alike towards the returned
        // potions.
        points += erased / value.ofPoint;
    }
    editHero(turn, turn.text(1)) = hero;
    // Whole potions only: 40 points return 2, and fewer than 15 return none, which the client is
    // told as 0.
    const int potions = points / PointsOfReturnedPotion;
    if (potions > 0) giveItem(turn, Potion, potions);
    turn.tell("add_num", potions);
}

void raiseSkill(Turn& turn) {
    const std::string key = turn.text(1), slot = turn.text(2);
    const JsonValue& type = heroTypeOf(turn, key);
    // Zero for a slot that the hero lacks or whose condition isn't met yet, since learnSkills()
    // sets a level only on opening it.
    const int level = Turn::bounded(heroOf(turn, key)["skill"][slot]["level"]);
    turn.require(level > 0, "技能尚未开启");
    turn.require(level < TopSkillLevel && type[slot + "_off"].textView() != "1", "技能已达到最高等级");
    // The cost grows with the present level: going from 3 to 4 takes three times the configured
    // number of stones.
    payItem(turn, SkillStone, level * configOf(turn, "skill_cost_" + type["star"].toText()).asInt());
    turn.add({"samurai", "samurai", key, "skill", slot, "level"}, 1);
}

void sell(Turn& turn) {
    turn.require(turn.argument(1).isList() && !turn.argument(1).empty(), "请选择要出售的武将");
    for (const JsonValue& entry : turn.argument(1).items()) {
        const std::string key = entry.asText();
        // Price and stones must be read before the hero is taken away.
        turn.give("coin", sellPrice(heroTypeOf(turn, key), heroOf(turn, key)));
        turn.give("fetter", sellStones(heroTypeOf(turn, key), heroOf(turn, key)));
        takeHero(turn, key);
    }
}

void takeOff(Turn& turn) {
    const JsonValue& wearer = turn.state["equip"]["equip_list"][turn.text(2)]["status"];
    // Without the first test an empty hero key would match a piece that nobody wears.
    turn.require(!turn.text(1).empty() && wearer.textView() == turn.text(1), "该武将没有穿着这件装备");
    turn.edit({"equip", "equip_list", turn.text(2), "status"}) = "";
}

void lock(Turn& turn) {
    JsonValue hero = heroOf(turn, turn.text(1));
    // Anything but 1 unlocks.
    hero.set("lock", turn.number(2) == 1 ? 1 : 0);
    editHero(turn, turn.text(1)) = hero;
}

// The lesson on potential has the player use ten potions.
void giveLessonPotions(Turn& turn) {
    // Runs before every command, hence the early return for all but this step of the guide.
    if (turn.text(0) != "Guide.update_state" || turn.text(1) != "samurai_wash") return;
    // The step is still 0 when it is reported for the first time, so the potions are given once.
    // Run after the command, this would find the step already noted.
    if (turn.state["player"]["guide"]["pemoki_step"]["samurai_wash"].asInt() == 0)
        giveItem(turn, Potion, MostUses);
}

const Routine lesson{Routine::BeforeCommand, giveLessonPotions};

const Commands commands = {
    {"Zerizur.strengthen", strengthen},
    {"Zerizur.awake", awaken},
    {"Zerizur.wash", trainPotential},
    {"Zerizur.forget", erasePotential},
    {"Zerizur.upgrade_skill", raiseSkill},
    {"Zerizur.sell", sell},
    {"Zerizur.equip", [](Turn& turn) { wearEquip(turn, turn.text(1), turn.text(2)); }},
    {"Zerizur.unload_equip", takeOff},
    {"samurai.lock", lock},
};

}  // namespace

}  // namespace standin
