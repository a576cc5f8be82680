// The campaign: what a stage costs and gives, sweeps, chests and the limited-time scenes.
#include "tools/server/commands/Campaign/Stages.h"

#include <algorithm>

#include "Classes/ModuleBase/Module.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Activities/Timetable.h"
#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/world/Deeds.h"

namespace standin {

namespace {

// Serves the campaign map and carries a stage through its battle. For a fight, beginStage checks
// and charges, drawStageAward fixes the prize beforehand, and finishStage pays it and settles the
// stars; a sweep does its own checks and goes from payment to prize without a battle. Campaign
// progress lives in the "guanka" state, where a stage's record both opens it and holds its best
// stars. Limited stages have tables of their own and count tries by scene and day, and their stars
// are told but not stored.
const char* const stagesFile = "json/guanka_stages.json";
const char* const scenesFile = "json/guanka_scene.json";
const char* const limitStagesFile = "json/guanka_activity_stages.json";
const char* const limitScenesFile = "json/guanka_activity_scene.json";

constexpr int sweepLevel = 5;
// Of the forced tutorial: the first visit to the map ends when a battle begins, the next step when one is
// won.
constexpr int firstVisitStep = 4, firstStageStep = 5;
// Per cent with which each thing of a stage's "drop" falls. Limited stages give all of theirs.
constexpr std::pair<const char*, int> dropChances[] = {{"item", 60}, {"card", 20}, {"equip", 10}};

bool isLimited(const Turn& turn, std::string_view stage) { return turn.table(limitStagesFile).has(stage); }

// The limited table is asked first, so an id that stood in both tables would count as limited
// throughout.
const JsonValue& rowOf(const Turn& turn, std::string_view stage) {
    return turn.row(isLimited(turn, stage) ? limitStagesFile : stagesFile, stage);
}

// --- Limited-time scenes

int triesLeft(const Turn& turn, std::string_view scene) {
    return turn.row(limitScenesFile, scene)["times"].asInt() - usedToday(turn, scene);
}

bool isSealed(const Turn& turn, std::string_view scene) { return turn.kept["sealed_scenes"][scene].toBool(); }

// Both checks stand before useToday, so a refused attempt uses up no try.
void takeTry(Turn& turn, const std::string& scene) {
    Turn::require(!isSealed(turn, scene), "尚未开启!");
    Turn::require(triesLeft(turn, scene) > 0, "您的次数已用完!");
    useToday(turn, scene);
}

void listLimitScenes(Turn& turn) {
    // A copy, since the tries left and the seal differ from player to player and must not end up
    // in the table.
    JsonValue scenes = turn.table(limitScenesFile);
    for (const auto& [id, row] : scenes.members()) {
        scenes.edit(id).set("residue_degree", std::to_string(triesLeft(turn, id)));
        scenes.edit(id).set("unseal", isSealed(turn, id) ? "0" : "1");
    }
    turn.tell("activity_scene", scenes);
}

void listLimitStages(Turn& turn) {
    JsonValue stages = JsonValue::object();
    for (const auto& [id, row] : turn.table(limitStagesFile).members())
        if (row["scene_id"].asText() == turn.text(1)) stages.set(id, row);
    turn.tell("activity_stages", stages);
}

// --- Prizes

JsonValue drawDrop(Turn& turn, const JsonValue& possible) {
    // Starting from the whole drop keeps the kinds that dropChances doesn't name, such as coins.
    // The named kinds are taken out and rebuilt from `possible`, with a roll for each id: of two
    // items at 60 per cent both, one or none may fall, each with its full count. A kind of which
    // nothing falls stays absent.
    JsonValue drop = possible;
    for (const auto& [kind, percent] : dropChances) {
        drop.remove(kind);
        for (const auto& [id, count] : possible[kind].members())
            if (turn.chance(percent)) drop.edit(kind).set(id, count);
    }
    return drop;
}

void grant(Turn& turn, JsonValue award, const std::vector<std::string>& heroKeys, int heroExp) {
    turn.give(award);
    const int heroes = std::ssize(heroKeys);
    // The share is rounded up, so nobody loses to the division: 100 for three heroes is (100 + 2)
    // / 3 = 34 each. Without heroes the loop doesn't run, and so nothing is divided by zero.
    for (const std::string& key : heroKeys) giveHeroExp(turn, key, (heroExp + heroes - 1) / heroes);
    // Added only after the giving, because it is there for the client to show: the total, not one
    // hero's share.
    award.set("samurai_exp", heroExp);
    turn.tell("award", award);
}

// --- Progress

std::string stageAfter(const Turn& turn, const std::string& stage) {
    // Stages follow each other by "sequence", not by their place in the table. After the last one
    // the result is empty, and recordVictory then opens nothing.
    const int next = rowOf(turn, stage)["sequence"].toInt() + 1;
    for (const auto& [id, row] : turn.table(stagesFile).members())
        if (row["sequence"].toInt() == next) return std::string(id);
    return {};
}

void recordVictory(Turn& turn, const std::string& stage, int stars) {
    // A worse replay never lowers the stars: 1 after an earlier 3 stays 3.
    const int best = std::max(stars, turn.state["guanka"][stage]["star"].asInt());
    turn.edit({"guanka", stage}) = JsonValue::object({{"is_first_attack", 0}, {"status", 1}, {"star", best}});
    turn.tellWhole({"guanka", stage});
    const std::string next = stageAfter(turn, stage);
    // A next stage that already has a record is left alone; writing the fresh one over it would
    // wipe its stars and its victory.
    if (next.empty() || turn.state["guanka"].has(next)) return;
    turn.edit({"guanka", next}) = JsonValue::object({{"is_first_attack", 1}, {"status", 0}, {"star", 0}});
}

// Whether its first victory's prize is still to be had; from now on it isn't.
bool claimFirstVictory(Turn& turn, const std::string& stage) {
    // For a campaign stage this only reads "status", which recordVictory sets to 1, so finishStage
    // has to ask before it records. The first battles get no such record and are remembered in
    // `kept` instead.
    if (!isFirstBattle(stage)) return !turn.state["guanka"][stage]["status"].toBool();
    const bool isFirst = !turn.kept["first_battles"].has(stage);
    turn.kept.edit("first_battles").set(stage, true);
    return isFirst;
}

void sweep(Turn& turn) {
    const std::string stage = turn.text(1);
    const int times = turn.count(2, 10);
    const JsonValue& row = turn.row(stagesFile, stage);
    Turn::require(levelOf(turn) >= sweepLevel, "等级不足，无法扫荡");
    Turn::require(turn.state["guanka"][stage]["star"].asInt() == fullStars, "三星通关后才能扫荡");
    turn.pay("energy", times * row["ap"].toInt());
    JsonValue award;
    // Each sweep draws for itself, so ten sweeps are ten separate chances and not one draw times
    // ten.
    for (int i = 0; i < times; ++i) Module::mergeData(award, drawStageAward(turn, stage));
    deeds::raise(turn, "stage_won", times, stage);
    deeds::raise(turn, "stage_swept", times);
    grant(turn, award, heroesOfDefaultLineup(turn), times * row["exp"]["team_exp"].asInt());
}

void openChest(Turn& turn) {
    const std::string scene = turn.text(1);
    const JsonValue& prize = turn.row(scenesFile, scene)["star_prize"];
    Turn::require(!turn.state["guanka_award"][scene].toBool(), "宝箱已经领取过了");
    // The first battles are left out because their stars are never stored; counted in, they would
    // keep the chest shut for good.
    for (const auto& [stage, row] : turn.table(stagesFile).members())
        if (row["scene_id"].textView() == scene && !isFirstBattle(stage))
            Turn::require(turn.state["guanka"][stage]["star"].asInt() == fullStars, "全部三星通关后才能领取");
    turn.edit({"guanka_award", scene}) = 1;
    turn.give(prize);
    turn.tell("award", prize);
}

// The evenings' activity with its hours, unless a script has set its own. The map shows by itself when they
// begin.
JsonValue doublingOf(const Turn& turn) {
    const char* const name = "guanka_double_award";
    // A value in the state wins over the timetable, even when the timetable has a record too. With
    // neither the result is null.
    if (turn.state.has(name)) return turn.state[name];
    for (const auto& [id, record] : activities::all(turn).members())
        if (record["tid"].textView() == name) return record;
    return {};
}

// The map asks this whenever it opens, and so learns of battles that were lost or left too.
void tellCampaign(Turn& turn) {
    for (const char* part : {"guanka", "guanka_award", "check_status"})
        if (turn.state.has(part)) turn.tellWhole({part});
    turn.tell("guanka_double_award", doublingOf(turn));
}

const Commands commands = {
    {"Guanka.get_guanka_activity", tellCampaign},
    {"Guanka.get_activity_scene", listLimitScenes},
    {"Guanka.get_activity_stages", listLimitStages},
    {"Guanka.get_dungeon_award", openChest},
    {"Guanka.sweep", sweep},
};

}  // namespace

bool isFirstBattle(std::string_view stage) { return stage.starts_with("dungeon_0_"); }

void beginStage(Turn& turn, const std::string& stage) {
    const JsonValue& row = rowOf(turn, stage);
    // The first battles cost no stamina and ask for no level, gate or earlier stage.
    if (isFirstBattle(stage)) return;
    const std::string scene = row["scene_id"].asText();
    if (isLimited(turn, stage)) {
        requireGate(turn, "activity_stage");
        Turn::require(levelOf(turn) >= row["lv"].toInt(), "您的等级不足!");
        takeTry(turn, scene);
    } else {
        // The record is there once recordVictory has opened the stage, so its mere presence means
        // that the way is free.
        Turn::require(turn.state["guanka"].has(stage), "请先通关前面的关卡");
        // Here the level comes from the scene, while a limited stage names its own in its row.
        Turn::require(levelOf(turn) >= turn.row(scenesFile, scene)["lv"].asInt(), "您的等级不足!");
        // Cleared when the battle begins, so a lost or abandoned one also ends the first attack.
        turn.edit({"guanka", stage, "is_first_attack"}) = 0;
        finishGuideStep(turn, firstVisitStep);
    }
    turn.pay("energy", row["ap"].toInt());
}

std::vector<std::string> wavesOfStage(const Turn& turn, const std::string& stage) {
    const JsonValue& row = rowOf(turn, stage);
    std::vector<std::string> groups;
    // The columns count from 1: with a "time" of 3 they are monster_group1 to monster_group3.
    for (int wave = 1; wave <= row["time"].toInt(); ++wave)
        groups.push_back(row["monster_group" + std::to_string(wave)].asText());
    return groups;
}

JsonValue drawStageAward(Turn& turn, const std::string& stage) {
    const JsonValue& row = rowOf(turn, stage);
    const bool limited = isLimited(turn, stage);
    JsonValue award = limited ? row["drop"] : drawDrop(turn, row["drop"]);
    award.set("exp", row["exp"]["exp"]);

    const JsonValue doubling = doublingOf(turn);
    // Bit 1 doubles the coins and bit 2 the player's experience, so 3 doubles both and 100 coins
    // become 200. Items, cards and equipment stay as drawn, and limited stages are never doubled.
    // The first victory's prize is merged in later, by finishStage, and so isn't doubled either.
    const int doubled = !limited && calendar::isOpen(doubling) ? doubling["double_choice"].toInt() : 0;
    if (doubled & 1) award.set("coin", 2 * award["coin"].asAmount());
    if (doubled & 2) award.set("exp", 2 * award["exp"].asAmount());
    return award;
}

void finishStage(Turn& turn, const Victory& victory) {
    const std::string& stage = victory.stage;
    const JsonValue& row = rowOf(turn, stage);
    // No deaths give 3 stars, one gives 2, and two or more give 1: five would make -2, which the
    // clamp lifts to 1.
    const int stars = std::clamp(fullStars - victory.deaths, 1, fullStars);
    const bool limited = isLimited(turn, stage);

    JsonValue award = victory.award;
    // The test for a limited stage comes first, so that claimFirstVictory, which may leave a mark,
    // isn't called for one. It must also run before recordVictory below.
    if (!limited && claimFirstVictory(turn, stage)) Module::mergeData(award, row["first_award"]);
    if (const int friendship = friendshipBy(turn, victory.assistant)) award.set("friendship", friendship);
    grant(turn, award, victory.heroKeys, row["exp"]["team_exp"].asInt());
    if (!isFirstBattle(stage)) deeds::raise(turn, limited ? "limited_stage_won" : "stage_won", 1, stage);
    if (!victory.assistant.empty()) deeds::raise(turn, "assisted");
    turn.tellWhole({"player", "exp"});
    finishGuideStep(turn, stage == "dungeon_0_0_0" ? 0 : stage == "dungeon_0_0_1" ? 1 : firstStageStep);

    if (limited || isFirstBattle(stage))
        turn.tell("guanka", JsonValue::object({{stage, JsonValue::object({{"star", stars}})}}));
    else
        recordVictory(turn, stage, stars);
}

}  // namespace standin
