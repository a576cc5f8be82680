/*
 * Answers questions about worlds, scenes and stages by joining three tables with the progress that
 * the server sends. loadStages() reads the tables, orders the worlds and groups children under
 * their parents, so it has to run before the queries. mergeProgress() adds the player's records,
 * and a stage counts as reached once progressOf() finds one. Apart from opened chests, scenes and
 * worlds have no state of their own: whether they are available, new or clear is worked out from
 * their stages at each call. Tables and player data share the one object that known() returns.
 */
#include "Classes/Modules/Campaign/Level/Model/LevelStages.h"

#include <algorithm>
#include <iterator>

#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "engine/Sprite.h"

namespace {

using Id = LevelStages::Id;
using Ids = std::vector<Id>;

// The first two battles are fought before the campaign, and belong to none of its scenes.
const char* const tutorialStages[] = {MTutorial::FirstBattle, MTutorial::SecondBattle};
constexpr int fullStars = 3;

// Children keep the order of the table's rows, and lastOf(), currentScene() and isLastStage() rely
// on that order. A row whose parent column holds no text is listed under no parent.
template <class Children>
Children groupedBy(const Table& table, const char* parentColumn) {
    Children children;
    for (const auto& [id, row] : table.rows().members())
        if (row[parentColumn].isText()) children[row[parentColumn].asText()].emplace_back(id);
    return children;
}

// Gives a reference into the map, or to one shared empty list when the parent is unknown, so that
// no reference to a temporary is returned. It must not be kept across loadStages(), which replaces
// the maps.
template <class Children>
const Ids& childrenOf(const Children& children, const Id& parent) {
    static const Ids none;
    const auto found = children.find(parent);
    return found == children.end() ? none : found->second;
}

Ids those(const Ids& ids, bool (*isWanted)(const Id&)) {
    Ids wanted;
    std::ranges::copy_if(ids, std::back_inserter(wanted), isWanted);
    return wanted;
}

Id lastOf(const Ids& ids) { return ids.empty() ? Id() : ids.back(); }

}  // namespace

LevelStages::Known& LevelStages::known() { return *Session::manager<Known>(); }

void LevelStages::loadStages() {
    known().worlds.load();
    known().scenes.load();
    known().stages.load();
    for (const char* stage : tutorialStages) known().stages.editRows().remove(stage);
    for (const auto& [stage, row] : known().stages.rows().members())
        if (row["close"].asInt() == 1) known().stages.editRows().remove(stage);

    known().worldOrder.clear();
    for (const auto& [world, row] : known().worlds.rows().members()) known().worldOrder.emplace_back(world);
    // Worlds with equal numbers keep the order of the table. The table must be loaded by now, as
    // sortOfWorld() looks each world up in it.
    std::ranges::stable_sort(known().worldOrder, {}, sortOfWorld);
    // Grouping copies the ids out of the tables, so it has to follow the removals: a stage removed
    // later would still be listed under its scene.
    known().scenesOfWorld = groupedBy<Children>(known().scenes, "belong_word");
    known().stagesOfScene = groupedBy<Children>(known().stages, "scene_id");
}

// The tutorial stages are taken out of a copy, as the answer itself is const. An answer without
// "guanka" leaves the progress as it was; chests and double award are merged independently of it.
void LevelStages::mergeProgress(const JsonValue& data) {
    JsonValue progress = data["guanka"];
    for (const char* stage : tutorialStages) progress.remove(stage);
    if (data.has("guanka")) Module::takeOver(known().player.progress, progress);
    Module::mergeMember(known().player.chests, data, "guanka_award");
    Module::mergeMember(known().player.doubleAward, data, "guanka_double_award");
}

const Ids& LevelStages::allScenesOf(const Id& world) { return childrenOf(known().scenesOfWorld, world); }

const Ids& LevelStages::allStagesOf(const Id& scene) { return childrenOf(known().stagesOfScene, scene); }

// Filters anew at each call, so new progress shows at once, but an index from an earlier call may
// then mean another scene.
Ids LevelStages::scenesOf(const Id& world) { return those(allScenesOf(world), isSceneAvailable); }

Ids LevelStages::stagesOf(const Id& scene) {
    return isGuildScene(scene) ? allStagesOf(scene) : those(allStagesOf(scene), isStageAvailable);
}

// A record counts only if the stage's scene lies in a world of the table. Otherwise this is null
// even when the server sent one, and the stage is neither available nor clear.
const JsonValue& LevelStages::progressOf(const Id& stage) {
    const bool hasPlace = known().worlds.has(worldOfScene(sceneOfStage(stage)));
    return hasPlace ? known().player.progress[stage] : Module::JSON_NULL;
}

// The size is signed here, so -1 and an index past the end both give an empty id.
Id LevelStages::idAt(const Ids& ids, int index) {
    return index >= 0 && index < std::ssize(ids) ? ids[index] : Id();
}

int LevelStages::countOfWorld() { return std::ssize(known().worldOrder); }

Id LevelStages::worldAtIndex(int index) { return idAt(known().worldOrder, index); }

std::string LevelStages::nameOfWorld(const Id& world) { return known().worlds[world]["word_name"].asText(); }

int LevelStages::sortOfWorld(const Id& world) { return known().worlds[world]["client_sort"].asInt(); }

// Availability is asked first because all_of is true for an empty list: a world with no scene
// reached would otherwise count as clear. Only reached scenes and stages are looked at, so a clear
// world may still hold locked ones.
bool LevelStages::isWorldClear(const Id& world) {
    return isWorldAvailable(world) && std::ranges::all_of(scenesOf(world), isSceneClear);
}

int LevelStages::countOfScene(const Id& world) { return std::ssize(scenesOf(world)); }

Id LevelStages::sceneAtIndex(const Id& world, int index) { return idAt(scenesOf(world), index); }

// Stops at the first world that is not available. If only the third of four is locked, the answer
// is the second, although the fourth is available. If the first is locked, or there are no worlds,
// the id is empty.
Id LevelStages::lastWorld() {
    const Ids& worlds = known().worldOrder;
    const auto locked = std::ranges::find_if_not(worlds, isWorldAvailable);
    return locked == worlds.begin() ? Id() : *std::prev(locked);
}

Ref<Sprite> LevelStages::selectedSpriteOfWorld(const Id& world) {
    return Sprite::create("download/images/level/" + world + "_a.png");
}

Ref<Sprite> LevelStages::normalSpriteOfWorld(const Id& world) {
    return Sprite::create("download/images/level/" + world + "_b.png");
}

std::string LevelStages::groundOfWorld(const Id& world) {
    const std::string own = "download/images/level/" + world + "_ground.png";
    // Worlds without a ground picture of their own share the campaign's.
    return Files::exists(own) ? own : "ui/grounds/campaign.png";
}

// Walks the worlds in order and remembers the last clear one. The first that is not clear ends the
// walk: it is the answer if currentScene() finds a scene there, else the remembered one is. With
// two worlds clear and the third's first scene above the player's level, the result is the second.
Id LevelStages::currentWorld() {
    Id current;
    for (const Id& world : known().worldOrder) {
        if (isWorldClear(world)) {
            current = world;
            continue;
        }
        return currentScene(world).empty() ? current : world;
    }
    return current;
}

// The level is compared before a scene is taken, so a scene that asks too much leaves the one
// before it as the answer. At level 15, with limits of 1, 10 and 20 and the first two clear, that
// is the second scene.
Id LevelStages::currentScene(const Id& world) {
    Id current;
    for (const Id& scene : scenesOf(world)) {
        if (limitOfScene(scene) > MPlayerData::level()) break;
        current = scene;
        if (!isSceneClear(scene)) break;
    }
    return current;
}

Id LevelStages::worldOfScene(const Id& scene) { return sceneRow(scene)["belong_word"].asText(); }

std::string LevelStages::nameOfScene(const Id& scene) { return sceneRow(scene)["scene_name"].asText(); }

int LevelStages::limitOfScene(const Id& scene) { return sceneRow(scene)["lv"].toInt(); }

bool LevelStages::isSceneAvailable(const Id& scene) {
    return std::ranges::any_of(allStagesOf(scene), isStageAvailable);
}

bool LevelStages::isSceneNew(const Id& scene) {
    const auto isUnfought = [](const Id& stage) { return progressOf(stage)["is_first_attack"].toBool(); };
    // Without the first condition, all_of would call a scene with no reached stages new.
    return isSceneAvailable(scene) && std::ranges::all_of(stagesOf(scene), isUnfought);
}

bool LevelStages::isSceneClear(const Id& scene) {
    return isSceneAvailable(scene) && std::ranges::all_of(stagesOf(scene), isStageClear);
}

int LevelStages::countOfStage(const Id& scene) { return std::ssize(stagesOf(scene)); }

Id LevelStages::stageAtIndex(const Id& scene, int index) { return idAt(stagesOf(scene), index); }

Id LevelStages::lastScene() { return lastOf(scenesOf(lastWorld())); }

Element LevelStages::awardOfScene(const Id& scene) {
    return Element::elementOfData(sceneRow(scene)["star_prize"]);
}

// Looks at unreached stages too, unlike isSceneClear(). If four of five stages are reached and won
// with three stars, the scene is clear, but the fifth still has 0 stars and keeps the chest shut.
bool LevelStages::isAllStars(const Id& scene) {
    return std::ranges::all_of(allStagesOf(scene),
                               [](const Id& stage) { return starOfStage(stage) >= fullStars; });
}

bool LevelStages::canOpenChest(const Id& scene) {
    // A scene without a chest record reads as 0, which means not taken yet.
    return isAllStars(scene) && known().player.chests[scene].asInt() == 0;
}

bool LevelStages::isStageValid(const Id& stage) { return known().stages.has(stage); }

Id LevelStages::sceneOfStage(const Id& stage) { return stageRow(stage)["scene_id"].asText(); }

std::string LevelStages::nameOfStage(const Id& stage) { return stageRow(stage)["dungeon_name"].asText(); }

std::string LevelStages::APOfStage(const Id& stage) { return stageRow(stage)["ap"].toText(); }

int LevelStages::costOfStage(const Id& stage) { return stageRow(stage)["ap"].toInt(); }

std::string LevelStages::battleOfStage(const Id& stage) { return stageRow(stage)["time"].toText(); }

bool LevelStages::isStageAvailable(const Id& stage) { return !progressOf(stage).isNull(); }

bool LevelStages::isStageClear(const Id& stage) { return progressOf(stage)["status"].toBool(); }

// Reads the record directly and not through progressOf(), so a stage whose world is not in the
// table is still judged by what the server sent.
bool LevelStages::isStageNew(const Id& stage) {
    const JsonValue& progress = known().player.progress[stage];
    return progress.isNull() || progress["is_first_attack"].asInt() == 1;
}

int LevelStages::starOfStage(const Id& stage) { return progressOf(stage)["star"].asInt(); }

int LevelStages::getStageSoundVer(const Id& stage) { return stageRow(stage)["sound_ver"].toInt(); }

int LevelStages::positionOfStage(const Id& stage) { return stageOfId(stage).position; }

Id LevelStages::lastStage() { return lastOf(stagesOf(lastScene())); }

bool LevelStages::isLastStage(const Id& stage) {
    const Id scene = sceneOfStage(stage);
    // Validity matters for an empty id: it has no scene, so the last stage found is empty as well
    // and the two would compare equal.
    return isStageValid(stage) && !isGuildScene(scene) && stage == lastOf(allStagesOf(scene));
}

std::string LevelStages::getStageStrategy(const Id& stage) { return stageRow(stage)["strategy"].asText(); }

Amount LevelStages::getStagePlayerExp(const Id& stage) { return stageOfId(stage).playerExp; }

Amount LevelStages::getStageTeamExp(const Id& stage) { return stageOfId(stage).teamExp; }

std::string LevelStages::getStageDesc(const Id& stage) { return stageOfId(stage).desc; }

std::string LevelStages::getStageRecCombat(const Id& stage) { return stageOfId(stage).power; }

std::string LevelStages::getStageMap(const Id& stage) { return stageRow(stage)["map"].asText(); }

JsonValue LevelStages::getStageDrop(const Id& stage) { return stageOfId(stage).drop; }

// LimitedScenes converts its rows here too, so both sources need the same columns. "stage_array"
// counts from 1 and the position from 0: 3 becomes 2, while 0 is first raised to 1 and becomes 0.
LevelStages::Stage LevelStages::stageOfRow(Id id, const JsonValue& row) {
    return {.id = std::move(id),
            .name = row["dungeon_name"].asText(),
            .desc = row["desc"].asText(),
            .power = row["difficulty"].toText(),
            .waves = row["time"].toText(),
            .cost = row["ap"].toInt(),
            .level = row["lv"].toInt(),
            .position = std::max(row["stage_array"].toInt(), 1) - 1,
            .playerExp = row["exp"]["exp"].toAmount(),
            .teamExp = row["exp"]["team_exp"].toAmount(),
            .firstExp = row["first_award"]["exp"].toAmount(),
            .drop = row["drop"]};
}

LevelStages::Stage LevelStages::stageOfId(const Id& stage) { return stageOfRow(stage, stageRow(stage)); }

// Searches all rows and takes the first match; a sequence that no row has gives an empty id.
Id LevelStages::stageIdBySequence(const std::string& sequence) {
    for (const auto& [stage, row] : known().stages.rows().members())
        if (row["sequence"].isText() && row["sequence"].textView() == sequence) return Id(stage);
    return {};
}

Ids LevelStages::getStageList(const std::string& section) {
    Ids stages;
    // A section that is itself a stage's id is listed along with the ones below it.
    for (const auto& [stage, row] : known().stages.rows().members())
        if (stage == section || stage.starts_with(section + "_")) stages.emplace_back(stage);
    return stages;
}

void LevelStages::getStageMonsterIds(const Id& stage, Ids& ids, Ids& models) {
    for (int wave = 0; wave <= 9; ++wave) {
        const Id group = stageRow(stage)["monster_group" + std::to_string(wave)].asText();
        // Waves may have gaps, so an empty column is skipped and does not end the loop. The models
        // go first in this call, unlike in the signature above; both lists have the same type, so
        // the compiler would not notice a swap.
        if (!group.empty()) MMonster::monsterListOfGroup(group, models, ids);
    }
}

// The last match in the order of the progress members wins, as no time is compared. If no stage
// has full stars, the lookup with an empty id gives an empty scene.
Id LevelStages::getRecentFullStarStage() {
    Id recent;
    for (const auto& [stage, progress] : known().player.progress.members())
        if (starOfStage(Id(stage)) == fullStars) recent = stage;
    return sceneOfStage(recent);
}

int LevelStages::doubleTypeOfLevel() {
    const JsonValue& activity = known().player.doubleAward;
    // The activity's type is reported only within its time, and not while the tutorial is forcing
    // the player.
    const bool runs = !activity.empty() && ServerClock::isAvailable(activity) && !MTutorial::isForcing();
    return runs ? activity["double_choice"].toInt() : 0;
}
