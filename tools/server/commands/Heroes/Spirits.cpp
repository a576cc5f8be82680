// Spirits: how they are made, worn, fed and rerolled, and what their values are.
#include "tools/server/commands/Heroes/Spirits.h"

#include <algorithm>

#include "Classes/Modules/Heroes/Goblin/Model/GoblinRules.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/commands/Items/Items.h"
#include "tools/server/commands/Player/Player.h"

namespace standin {

namespace {

using namespace goblinRules;

// Keeps spirits as records in the turn's state and derives their values from type, level, growth
// and temper. The commands check, take payment and change only the basic fields; completed then
// fills gaps and works out the rest, both for new spirits and when settleSpirits goes over the
// whole list. Chance enters through the draws for growth, temper and skills, which stay in the
// record, so settling again doesn't change them. Feeding is split between eat, which uses up the
// materials and adds up their worth, and feed, which applies it.
constexpr int SpiritFood = 11, EquipMaterial = 6;  // Types of items.
constexpr int WildTemper = 6;
constexpr int PercentOfLevel = 8, MostAtOnce = 999;

// One row drives three things: how a value is worked out, how much it adds to strength, and
// whether a growth reroll reports its range.
struct Value {
    const char* name;
    bool grows;       // With level and growth.
    int temper;       // That adds a tenth to it, as a wild one does to all.
    double strength;  // Of one point.
};
// Random tempers run from 1 to 6, so none of them but the wild one raises "lucky", whose temper is
// 0.
constexpr Value values[] = {{"hp", true, 3, 0.2},      {"attack", true, 1, 2}, {"defense", true, 2, 3},
                            {"velocity", false, 4, 1}, {"lucky", false, 0, 2}, {"evasion", false, 5, 2}};

const JsonValue& levelsOf(const Turn& turn) { return turn.table("json/spirit_exp.json"); }
const JsonValue& typeOf(const Turn& turn, const JsonValue& spirit) {
    return turn.row("json/spirit.json", spirit["sid"].textView());
}

// Returns a value of its own, so callers can go on using it after the stored record is edited or
// removed.
JsonValue spiritOf(const Turn& turn, std::string_view key) {
    turn.require(turn.state["spirit"]["list"].has(key), "妖器不存在");
    return turn.state["spirit"]["list"][key];
}

// Growth counts from 60 % of the type's values at 0 points to all of them at 100.
int valueOf(const JsonValue& type, const JsonValue& spirit, const Value& value, int growth) {
    // In 64 bits, since the three factors multiplied can outgrow an int before the division.
    std::int64_t amount = type[value.name].asInt();
    // Level adds 8 % of the base for each step above the first. A base of 500 at level 11 with
    // growth 50 gives 500 * 180 * 800 / 100000 = 720. Dividing once at the end keeps the fractions
    // until then.
    if (value.grows)
        amount =
            amount * (100 + PercentOfLevel * (spirit["level"].asInt() - 1)) * (600 + 4 * growth) / 100000;
    const int temper = spirit["nature"].asInt();
    // The added tenth is rounded up: 720 becomes 792, and 721 becomes 794 rather than 793.
    return static_cast<int>(temper == value.temper || temper == WildTemper ? (amount * 11 + 9) / 10 : amount);
}

// Draws the skills of slots 3 and 4 anew, both at level 1. Slots 1 and 2 aren't touched.
void drawSkills(Turn& turn, JsonValue& spirit, int tierFilter) {
    JsonValue weights;
    for (const PoolSkill& skill : goblinRules::poolOf(typeOf(turn, spirit)))
        if (!skill.isLeftOutBy(tierFilter)) weights.set(skill.id, skill.weight);
    // Two skills are needed because the first one drawn is taken out of the pool before the second
    // draw; so the slots never hold the same skill.
    turn.require(weights.size() >= 2, "剩下的技能不够灵变");
    for (const char* slot : {"3", "4"}) {
        const std::string id = turn.draw(weights);
        weights.remove(id);
        spirit.edit("skills").set(slot, JsonValue::object({{"name", id}, {"level", 1}}));
    }
}

// Half of them have their type's temper.
void drawWhatIsMissing(Turn& turn, JsonValue& spirit) {
    // Only absent fields are drawn, which lets completed run over a finished spirit without
    // rerolling it. A new spirit reaches at most 70 of the 100 points; a reroll can go higher.
    if (!spirit.has("score")) spirit.set("score", turn.random(LowestGrowth, HighestGrowth * 7 / 10));
    // The random half can hit the type's own temper too, so where that is one of the six it turns
    // up in about 58 of 100 spirits.
    if (!spirit.has("nature"))
        spirit.set("nature",
                   turn.chance(50) ? typeOf(turn, spirit)["nature_1"].asInt() : turn.random(1, WildTemper));
    for (const char* slot : {"1", "2"})
        if (!spirit["skills"].has(slot)) spirit.edit("skills").edit(slot).set("level", 1);
    // Slot 3 stands for both, as drawSkills sets the two together.
    if (!spirit["skills"].has("3")) drawSkills(turn, spirit, 0);
}

// Turns anything from a bare "sid" to a full record into a consistent one. The type's level limit
// must be at least 1, or the clamp has no valid range.
JsonValue completed(Turn& turn, JsonValue spirit) {
    const JsonValue& type = typeOf(turn, spirit);
    const int level = std::clamp(spirit["level"].asInt(), 1, type["level_limit"].asInt());
    spirit.set("level", level);
    // Lifts exp to what the level requires: a spirit prepared with only a level would otherwise
    // fall back when feed works out its level from exp.
    spirit.set("exp", std::max(Turn::bounded(spirit["exp"]),
                               expOfLevel(levelsOf(turn), level, type["star"].asInt())));
    spirit.set("equip", spirit["equip"].asText());
    spirit.set("power", type["power"]);
    // Has to precede the steps below, which read the skills, growth and temper it may draw.
    drawWhatIsMissing(turn, spirit);
    for (const auto& [slot, skill] : spirit["skills"].members())
        spirit.edit("skills").edit(slot).set("level", Turn::bounded(skill["level"], HighestSkillLevel));
    // A fraction, because a point of hp is worth 0.2. It is cut only after summing: 723 hp and 50
    // attack give 144.6 + 100, stored as 244.
    double strength = 0;
    for (const Value& value : values) {
        spirit.set(value.name, valueOf(type, spirit, value, Turn::bounded(spirit["score"], HighestGrowth)));
        strength += value.strength * spirit[value.name].asInt();
    }
    spirit.set("strength", static_cast<int>(strength));
    return spirit;
}

void giveSpirits(Turn& turn, const JsonValue& counts) {
    for (const auto& [sid, count] : counts.members())
        for (int given = 0; given < Turn::bounded(count, MostAtOnce); ++given) {
            // Completed anew for each one, so two spirits from the same award have their own
            // growth, temper and skills.
            const JsonValue spirit = completed(turn, JsonValue::object({{"sid", sid}}));
            turn.edit({"spirit", "list", "spirit_" + std::to_string(100000 + turn.newSerial())}) = spirit;
        }
}

void exchange(Turn& turn) {
    requireGate(turn, "spirit");
    const JsonValue& type = turn.row("json/spirit.json", turn.text(1));
    payItem(turn, type["compose_id"].textView(), type["compose_num"].toInt());
    // Goes the way of any award and so ends in giveSpirits.
    turn.give("spirit", JsonValue::object({{turn.text(1), 1}}));
    if (turn.number(2) == 1) finishGuide(turn, "spirit_exchange");
}

void wear(Turn& turn) {
    const std::string hero = turn.text(1), key = turn.text(2);
    requireGate(turn, "spirit");
    turn.require(heroTypeOf(turn, hero)["off"].toInt() == 0, "这位武将不能佩戴妖器");
    // Called only for its refusal when the spirit doesn't exist.
    spiritOf(turn, key);
    // Frees whatever the hero wore, so that one spirit is left per hero. It must run before the
    // next assignment, or it would take the new spirit off again. A former wearer of that spirit
    // loses it simply by being overwritten.
    for (const auto& [other, spirit] : turn.state["spirit"]["list"].members())
        if (spirit["equip"].textView() == hero) turn.edit({"spirit", "list", other, "equip"}) = "";
    turn.edit({"spirit", "list", key, "equip"}) = hero;
    if (turn.number(3) == 1) finishGuide(turn, "spirit_equip");
}

// The spirit must be worn by just this hero; naming another one is refused.
void takeOff(Turn& turn) {
    heroOf(turn, turn.text(1));
    turn.require(spiritOf(turn, turn.text(2))["equip"] == turn.argument(1), "这位武将没有佩戴它");
    turn.edit({"spirit", "list", turn.text(2), "equip"}) = "";
}

// What one feeding is worth: exp from all materials, and skill levels from eaten spirits of the
// eater's own "sid".
struct Meal {
    std::int64_t exp = 0;
    int skillLevels = 0;
};

Meal eat(Turn& turn, const std::string& eater, const JsonValue& menu) {
    const JsonValue& foods = turn.table("json/spirit_material.json");
    // Counts entries, not pieces: fifty of one item fill a single slot.
    const int slots = menu["item"].size() + menu["equip"].size() + menu["spirit"].size();
    turn.require(slots >= 1 && slots <= MaterialSlots, "请选择喂养材料");
    Meal meal;
    if (!menu["item"].empty()) Turn::counts(menu["item"]);
    for (const auto& [id, count] : menu["item"].members()) {
        const JsonValue& item = itemRow(turn, id);
        const int type = item["type"].asInt();
        turn.require(type == SpiritFood || type == EquipMaterial, "妖器不吃这个");
        payItem(turn, id, count.asInt());
        meal.exp += expOfItems(foods, type == SpiritFood, item["quality"].asInt(), count.asInt());
    }
    for (const JsonValue& key : menu["equip"].items()) {
        // Read before removePiece, since quality and level decide the exp.
        const JsonValue piece = pieceOf(turn, key.asText());
        const int stars = equipRow(turn, piece)["quality"].asInt();
        meal.exp += expOfEquip(foods, stars, piece["level"].asInt());
        removePiece(turn, key.asText());
    }
    for (const JsonValue& key : menu["spirit"].items()) {
        const JsonValue spirit = spiritOf(turn, key.textView());
        // A spirit can't eat itself or one that a hero wears.
        turn.require(key.textView() != eater && spirit["equip"].textView().empty(), "该妖器正在使用中");
        meal.exp += expOfSpirit(foods, typeOf(turn, spirit)["star"].asInt(), spirit["exp"].asInt());
        if (spirit["sid"] == spiritOf(turn, eater)["sid"]) meal.skillLevels += skillLevelsOf(spirit);
        // Removed inside the loop, so a key listed twice is refused by spiritOf the second time.
        turn.remove({"spirit", "list", key.textView()});
    }
    return meal;
}

// One of the fixed skills that can still rise, by chance.
void raiseSkill(Turn& turn, JsonValue& spirit) {
    // Equal weights for the fixed skills below the highest level. With both at the top the rise is
    // lost without a refusal.
    JsonValue open;
    for (const char* slot : {"1", "2"})
        if (spirit["skills"][slot]["level"].asInt() < HighestSkillLevel) open.set(slot, 1);
    if (open.empty()) return;
    JsonValue& level = spirit.edit("skills").edit(turn.draw(open)).edit("level");
    level = level.asInt() + 1;
}

// What goes beyond the last level is lost.
void feed(Turn& turn) {
    // Changes exp, level and skills only; the values that depend on them are left to
    // settleSpirits.
    const std::string key = turn.text(1);
    const JsonValue before = spiritOf(turn, key);
    const JsonValue& type = typeOf(turn, before);
    const Meal meal = eat(turn, key, turn.argument(2));
    // The exp at which the type's last level begins is also the most a spirit can hold.
    const int mostExp = expOfLevel(levelsOf(turn), type["level_limit"].asInt(), type["star"].asInt());
    JsonValue spirit = before;
    spirit.set("exp", std::min<std::int64_t>(before["exp"].asInt() + meal.exp, mostExp));
    spirit.set("level", levelOfExp(levelsOf(turn), type, spirit["exp"].asInt()));
    for (int i = 0; i < meal.skillLevels; ++i) raiseSkill(turn, spirit);
    // Compares the whole record, so a spirit at its last level may still eat when a skill rises.
    // Only a meal without any effect is refused.
    turn.require(spirit != before, "妖器等级已满");
    turn.edit({"spirit", "list", key}) = spirit;
}

void rerollGrowth(Turn& turn) {
    const JsonValue spirit = spiritOf(turn, turn.text(1));
    const JsonValue& type = typeOf(turn, spirit);
    payItem(turn, GrowthItem, configOf(turn, "spirit_growreset_" + type["star"].toText()).toInt());
    // Draws over the full range, so the result can be worse than before.
    turn.edit({"spirit", "list", turn.text(1), "score"}) = turn.random(LowestGrowth, HighestGrowth);
    // Tells what lowest and highest growth would give at the present level and temper, to set the
    // new result against. Values that don't grow have no range.
    for (const Value& value : values) {
        if (!value.grows) continue;
        const JsonValue range = JsonValue::list(
            {valueOf(type, spirit, value, LowestGrowth), valueOf(type, spirit, value, HighestGrowth)});
        turn.told.edit("spirit").edit("spirit_huanhua").set(value.name, range);
    }
}

void rerollSkills(Turn& turn) {
    JsonValue spirit = spiritOf(turn, turn.text(1));
    const int tierFilter = turn.number(2);
    // Before the price is looked up, as the number becomes part of the setting's name.
    turn.require(tierFilter >= 0 && tierFilter <= TierFilters, "数据不存在");
    payItem(turn, SkillItem, configOf(turn, "spirit_rndskillcost_" + std::to_string(tierFilter)).toInt());
    drawSkills(turn, spirit, tierFilter);
    turn.edit({"spirit", "list", turn.text(1)}) = spirit;
}

const Goods spirits("spirit", giveSpirits);

const Commands commands = {
    {"Spirit.exchange", exchange}, {"Spirit.equip_spirit", wear},    {"Spirit.remove_spirit", takeOff},
    {"Spirit.feed", feed},         {"Spirit.huanhua", rerollGrowth}, {"Spirit.linbian", rerollSkills},
};

}  // namespace

void settleSpirits(Turn& turn) {
    for (const auto& [key, record] : turn.state["spirit"]["list"].members()) {
        const JsonValue spirit = completed(turn, record);
        turn.edit({"spirit", "list", key}) = spirit;
        // Marks the type as once owned. Nothing here takes the mark back, so it outlasts a spirit
        // that is eaten.
        turn.edit({"spirit", "history_list", spirit["sid"].textView()}) = 1;
    }
}

}  // namespace standin
