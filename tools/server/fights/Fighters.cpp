/*
 * Builds both sides of a fight as JSON from the player's state, the tables and the wishes of
 * scripts in `kept`. A lineup of heroes has "lineup", from slot to key, and "samurai", from key to
 * unit; a group of monsters has its units directly in "lineup". Heroes pass through heroUnit,
 * which adds skills and a spirit, and are then placed. The leader is appointed only when all
 * stand, because the leader's skill and the team skill depend on who stands where. rearrange and
 * restore change a lineup between waves.
 */
#include "tools/server/fights/Fighters.h"

#include <algorithm>
#include <set>

#include "Classes/Modules/Heroes/Character/Model/HeroRules.h"
#include "Classes/Modules/Heroes/Skill/Combinations.h"
#include "engine/core/Text.h"
#include "tools/server/commands/Campaign/Stages.h"
#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/commands/Items/Items.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/commands/Social/Social.h"

namespace standin {

namespace {

const char* const heroesFile = "json/samurai_list.json";
const char* const skillsFile = "json/skill_list.json";

constexpr int fullEnergy = 100, ultimateStage = 99, mostSkillLevel = 99;
constexpr int mostPercent = 100'000, mostValue = 999'999'999;
constexpr const char* statNames[] = {"hp", "attack", "defense", "velocity", "lucky", "evasion"};

// A unit carries the whole row of each skill, for the formula script knows none by name.
void teach(const Turn& turn, JsonValue& unit, const std::string& id, int level = 1) {
    // Empty cells of the tables and skills not yet learnt end here, so callers needn't check them.
    if (id.empty() || level < 1) return;
    JsonValue skill = turn.row(skillsFile, id);
    skill.set("level", std::min(level, mostSkillLevel));
    // Skills are filed by stage and then by id, so teaching one again replaces it, level included.
    unit.edit("skills").edit(skill["stage"].toText()).set(id, skill);
    // A script may have a spirit cast it in the unit's place: "summons" in `kept` names one for each such
    // skill.
    if (const JsonValue& spirit = turn.kept["summons"][id]; spirit.isText())
        unit.edit("skills").edit("2").edit(id).set("monster_spirit", spirit);
}

// `type` is the row of the hero table, `values` whatever has the stats and the level.
JsonValue unitOf(const std::string& id, const std::string& sid, const JsonValue& type,
                 const JsonValue& values) {
    // `type` gives only nature and occupation. The full hit points are those of `values`, so a new
    // unit is unhurt, and its level is at least 1.
    JsonValue unit = JsonValue::object({{"id", id},
                                        {"sid", sid},
                                        {"stype", type["stype"].toInt()},
                                        {"occupation", type["occupation"].toInt()},
                                        {"level", std::max(values["level"].toInt(), 1)},
                                        {"hp_max", values["hp"].toInt()},
                                        {"energy", 0},
                                        {"skill_size", fullEnergy}});
    for (const char* name : statNames) unit.set(name, values[name].toInt());
    for (const char* name : {"exp", "max_lv", "status"}) unit.set(name, values[name].toInt());
    return unit;
}

// A script may make every foe of the player stronger or weaker: "foes" in `kept` is a percent.
void strengthen(const Turn& turn, JsonValue& unit, int percent) {
    const std::int64_t byScript = turn.kept.has("foes") ? Turn::bounded(turn.kept["foes"], mostPercent) : 100;
    // Both percents multiply: 2000 hit points with 150 from the script and 120 from the caller
    // become 2000 * 150 * 120 / 10000 = 3600. The value is bounded before the 64-bit product and
    // clamped after it, so the result stays between 1 and mostValue. "hp_max" must grow with "hp",
    // or the unit would seem wounded or overfull.
    for (const char* name : {"hp", "hp_max", "attack"})
        unit.set(name,
                 std::clamp<std::int64_t>(
                     Turn::bounded(unit[name], mostValue / 10) * byScript * percent / 10000, 1, mostValue));
}

JsonValue spiritOf(const Turn& turn, const std::string& heroKey) {
    for (const auto& [key, owned] : turn.state["spirit"]["list"].members()) {
        // The first spirit that names this hero is taken. A hero whom none names gets null, and
        // heroUnit then leaves "spirit" out.
        if (owned["equip"].textView() != heroKey) continue;
        const JsonValue& type = turn.row("json/spirit.json", owned["sid"].textView());
        JsonValue spirit = unitOf(std::string(key), owned["sid"].asText(), type, owned);
        spirit.set("stype", type["stype"].toInt() + 1);  // That table counts natures from 0.
        spirit.set("nature", owned["nature"].toInt());
        spirit.set("power", owned["power"].toInt());
        for (const auto& [slot, skill] : owned["skills"].members()) {
            // A skill named in the spirit's own record goes before the one that its type has for
            // the slot. The level comes from the record either way.
            const JsonValue& id = skill.has("name") ? skill["name"] : type["skill_" + std::string(slot)];
            teach(turn, spirit, id.asText(), skill["level"].toInt());
        }
        // A spirit's ultimate stands where a hero's turn skills do.
        if (const JsonValue ultimate = spirit["skills"][std::to_string(ultimateStage)]; !ultimate.isNull()) {
            // This replaces whatever the spirit had in stage 1. `ultimate` is held by value, so it
            // outlives the removal below.
            spirit.edit("skills").set("1", ultimate);
            spirit.edit("skills").remove(std::to_string(ultimateStage));
        }
        return spirit;
    }
    return {};
}

// `values` is a record of the roster.
JsonValue heroUnit(const Turn& turn, const std::string& key, const JsonValue& values) {
    const std::string sid = values["sid"].asText();
    JsonValue hero = unitOf(key, sid, turn.row(heroesFile, sid), values);
    // Skills of gems are taught at level 1, and before the hero's own. If both bring the same
    // skill, the hero's own level stands.
    for (const auto& [slot, piece] : values["equip"].members())
        for (const std::string& skill : gemSkillsOf(turn, piece.asText())) teach(turn, hero, skill);
    for (const auto& [slot, skill] : values["skill"].members())
        teach(turn, hero, skill["name"].asText(), skill["level"].toInt());
    if (JsonValue spirit = spiritOf(turn, key); !spirit.isNull()) hero.set("spirit", spirit);
    return hero;
}

// The slot holds only the hero's id, and the unit is filed under that id. Both must be set
// together, as keyAt leads from one to the other.
void place(JsonValue& corps, std::string_view slot, const JsonValue& hero) {
    corps.edit("lineup").set(slot, hero["id"]);
    corps.edit("samurai").set(hero["id"].textView(), hero);
}

std::string keyAt(const JsonValue& corps, int pos) { return corps["lineup"][std::to_string(pos)].asText(); }

// Needs a hero in each of the main slots. The combination of their types goes first, and that of
// their careers is asked only if the types earn nothing.
std::string earnedTeamSkill(const Turn& turn, const JsonValue& corps) {
    std::vector<std::string> types;
    std::vector<int> careers;
    for (int pos = 1; pos <= MainSlotCount; ++pos) {
        const JsonValue& hero = corps["samurai"][keyAt(corps, pos)];
        if (hero.isNull()) return {};
        types.push_back(hero["sid"].asText());
        careers.push_back(hero["occupation"].asInt());
    }
    const Combinations combinations(turn.table(skillsFile));
    const std::string skill = combinations.earnedBy(types).skill;
    return skill.empty() ? combinations.earnedBy(careers).skill : skill;
}

// The script is told only a team skill's name. It finds the row among the skills of the first hero.
void chooseTeamSkill(const Turn& turn, JsonValue& corps) {
    // The count of casts is carried over, since rearrange chooses again between waves. The rest of
    // the old team skill is dropped, so nothing of it remains when the new front row earns none.
    const int casted = corps["beskill"]["casted"].asInt();
    const std::string id = earnedTeamSkill(turn, corps);
    corps.set("beskill", JsonValue::object({{"casted", casted}}));
    if (id.empty()) return;
    // Slot 1 surely has a hero here: earnedTeamSkill names a skill only if the whole front row is
    // filled.
    teach(turn, corps.edit("samurai").edit(keyAt(corps, 1)), id);
    corps.edit("beskill").set("id", id);
    for (const char* name : {"before_condition_type", "before_condition", "order", "range"})
        if (const JsonValue& value = turn.row(skillsFile, id)[name]; !value.isNull())
            corps.edit("beskill").set(name, value);
}

void appointLeader(const Turn& turn, JsonValue& corps, int pos) {
    corps.set("leader", pos);
    // An empty leader's slot is allowed. The lineup then has no leader's skill but may still earn
    // a team skill.
    if (const std::string key = keyAt(corps, pos); !key.empty()) {
        JsonValue& leader = corps.edit("samurai").edit(key);
        teach(turn, leader, turn.row(heroesFile, leader["sid"].textView())["leader_skill"].asText());
    }
    chooseTeamSkill(turn, corps);
}

std::int64_t frontRowSum(const JsonValue& corps, const char* stat) {
    std::int64_t sum = 0;
    for (int pos = 1; pos <= MainSlotCount; ++pos) sum += corps["samurai"][keyAt(corps, pos)][stat].asInt();
    return sum;
}

// A multiset ignores the slots but counts repeated keys, so a lineup that names one hero twice
// doesn't equal one that names two heroes.
std::multiset<std::string> keysOf(const JsonValue& lineup) {
    std::multiset<std::string> keys;
    for (const auto& [slot, key] : lineup.members()) keys.insert(key.asText());
    return keys;
}

}  // namespace

JsonValue corpsOf(Turn& turn, int team) {
    // While a script has guests, they replace the player's lineup whatever team was asked for, at
    // the player's level.
    if (turn.kept.has("guests")) return guestsOf(turn, turn.kept["guests"], levelOf(turn));
    JsonValue corps;
    int pos = 0;
    for (const std::string& key : lineupOf(turn, team)) {
        // Empty slots are counted too, so each hero keeps the slot of the lineup: with slot 2
        // empty, the third key still stands in "3".
        ++pos;
        if (key.empty()) continue;
        JsonValue values = heroOf(turn, key);
        // Only the front row gets the bonus of the lineup. It is added before withDish, which
        // therefore works on the raised values.
        if (pos <= MainSlotCount)
            for (const auto& [stat, bonus] : lineupBonusOf(turn, team).members())
                values.set(stat, values[stat].asInt() + bonus.asInt());
        place(corps, std::to_string(pos), heroUnit(turn, key, withDish(turn, values)));
    }
    // Heroes in the back row alone don't fill a lineup: the sum covers the main slots only.
    Turn::require(frontRowSum(corps, "hp") > 0, "请先上阵武将");
    appointLeader(turn, corps, leaderSlotOf(turn, team));
    return corps;
}

JsonValue guestsOf(Turn& turn, const JsonValue& guests, int level) {
    JsonValue corps;
    // Slot 1 leads unless the player's own type is among the guests. If it stands there more than
    // once, the last one leads.
    int leader = 1;
    for (int pos = 1; pos <= guests.size(); ++pos) {
        const JsonValue& guest = guests[pos - 1];
        const bool isPlayer = guest["sid"].textView() == "leader";
        const std::string sid = (isPlayer ? turn.state["player"]["leader_card"] : guest["sid"]).asText();
        JsonValue hero = heroUnit(turn, "guest_" + std::to_string(pos), makeHero(turn, sid, level));
        hero.set("energy", Turn::bounded(guest["energy"]));
        // Only "hp" is replaced, not "hp_max", so a script can let a guest enter wounded.
        if (guest.has("hp")) hero.set("hp", Turn::bounded(guest["hp"]));
        place(corps, std::to_string(pos), hero);
        if (isPlayer) leader = pos;
    }
    appointLeader(turn, corps, leader);
    return corps;
}

JsonValue corpsOfHeroes(Turn& turn, const JsonValue& heroes, int leader) {
    JsonValue corps;
    // A null takes up its position without being placed, so those after it keep their slots.
    for (int pos = 1; pos <= heroes.size(); ++pos)
        if (const JsonValue& hero = heroes[pos - 1]; !hero.isNull())
            place(corps, std::to_string(pos), heroUnit(turn, "rival_" + std::to_string(pos), hero));
    appointLeader(turn, corps, leader);
    return corps;
}

JsonValue withSupport(JsonValue heroes) {
    const JsonValue alone = heroes;
    for (int main = 0; main < MainSlotCount; ++main)
        for (int supporter = MainSlotCount; supporter < alone.size(); ++supporter)
            for (const auto& value : heroRules::growingValues)
                Turn::addTo(heroes.editItem(main).edit(value.name),
                            alone[supporter][value.name].asInt() * SupportPercent / 100);
    return heroes;
}

JsonValue corpsOfOther(Turn& turn, const Other& other) {
    return corpsOfHeroes(turn, withSupport(others::lineupOf(turn, other)));
}

JsonValue asFoes(Turn& turn, JsonValue rival, const JsonValue& corps) {
    // As the player's own back row, theirs supports the front and doesn't fight.
    for (int pos = MainSlotCount + 1; pos <= SlotCount; ++pos)
        rival.edit("lineup").remove(std::to_string(pos));
    // Rivals from a script replace the whole side, at the level of the leader of `corps`. They
    // come after the cut above, so it doesn't shorten their list.
    if (turn.kept.has("rivals"))
        rival = guestsOf(turn, turn.kept["rivals"],
                         corps["samurai"][keyAt(corps, corps["leader"].asInt())]["level"].asInt());
    // 100 leaves the values to the script's percent alone. Without "foes" they change only where
    // the bounds of strengthen apply.
    for (const auto& [key, hero] : rival["samurai"].members())
        strengthen(turn, rival.edit("samurai").edit(key), 100);
    return rival;
}

int strengthOfCorps(const JsonValue& corps) {
    int strength = 0;
    // Counts each unit under "samurai", whether or not it still has a slot in "lineup".
    for (const auto& [key, hero] : corps["samurai"].members()) strength += strengthOfValues(hero);
    return strength;
}

JsonValue monstersOf(Turn& turn, const std::string& group, int percent) {
    JsonValue enemy = JsonValue::object({{"leader", 1}});
    for (int pos = 1; pos <= 9; ++pos) {
        const std::string slot = std::to_string(pos);
        // A group may leave places empty. The others keep their numbers, so a lone monster in
        // place 5 stands in slot "5" as "enemy_5".
        const std::string sid = turn.row("json/monster_group.json", group)["monster" + slot].asText();
        if (sid.empty()) continue;
        const JsonValue& row = turn.row("json/monster_list.json", sid);
        // Occupation comes from the hero that serves as the model, stats and level from the
        // monster's own row. The nature is then replaced by the monster's.
        JsonValue monster = unitOf("enemy_" + slot, sid, turn.row(heroesFile, row["model"].textView()), row);
        monster.set("stype", row["stype"].toInt());
        for (const char* skill : {"skill1", "skill2", "skill3", "talent_one", "talent_two", "talent_three"})
            teach(turn, monster, row[skill].asText());
        // The percent also raises "hp_max", so a caller that keeps a boss's wounds must take them
        // from the raised hit points.
        strengthen(turn, monster, percent);
        enemy.edit("lineup").set(slot, monster);
    }
    return enemy;
}

JsonValue friendOf(Turn& turn, const std::string& uid) {
    JsonValue helper = assistantOf(turn, uid);
    if (helper.isNull()) return {};
    helper.set("samurai", heroUnit(turn, "friend_" + uid, helper["samurai"]));
    // Only a friend goes so far as to cast the ultimate.
    const bool isFriend = helper["friend_info"]["isFriend"].toBool();
    helper.set("round", JsonValue::object(
                            {{"1", "normal"}, {"3", isFriend ? "skill_attack" : "normal"}, {"5", "normal"}}));
    return helper;
}

void rearrange(Turn& turn, JsonValue& corps, const JsonValue& lineup) {
    // The leader's key must be read while the old lineup stands. Afterwards the old slot may hold
    // somebody else.
    const std::string leaderKey = keyAt(corps, corps["leader"].asInt());
    JsonValue filled;
    for (const char* slot : {"1", "2", "3", "4", "5"}) {
        if (lineup[slot].textView().empty()) continue;
        filled.set(slot, lineup[slot]);
        // The leadership follows the hero: if the leader moves from slot 1 to slot 2, "leader"
        // becomes 2.
        if (lineup[slot].textView() == leaderKey) corps.set("leader", leadingInt(slot));
    }
    // The player may only change places: a hero left out, added or repeated is refused. Empty
    // slots were skipped above, so they don't disturb the comparison.
    Turn::require(keysOf(filled) == keysOf(corps["lineup"]), "战斗阵容异常");
    corps.set("lineup", filled);
    // Other heroes may stand in front now, so the team skill is chosen again.
    chooseTeamSkill(turn, corps);
}

void restore(JsonValue& corps) {
    for (const auto& [key, hero] : corps["samurai"].members()) {
        JsonValue& restored = corps.edit("samurai").edit(key);
        restored.set("hp", hero["hp_max"]);
        restored.set("fight_times", 0);
    }
}

}  // namespace standin
