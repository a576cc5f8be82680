#include "Classes/Modules/Campaign/Level/MLevel.h"

#include <algorithm>
#include <iterator>

#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "engine/Sprite.h"

namespace {

using Id = MLevel::Id;
using Ids = std::vector<Id>;

// The first two battles are fought before the campaign, and belong to none of its scenes.
const char* const tutorialStages[] = {MTutorial::FirstBattle, MTutorial::SecondBattle};
constexpr int fullStars = 3;

template <class Children>
Children groupedBy(const Table& table, const char* parentColumn) {
    Children children;
    for (const auto& [id, row] : table.rows().members())
        if (row[parentColumn].isText()) children[row[parentColumn].asText()].emplace_back(id);
    return children;
}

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

Ref<Sprite> worldSprite(const Id& world, const std::string& ending) {
    const Ref<Sprite> own = world.empty() ? nullptr : Sprite::find("download/images/level/" + world + ending);
    return own ? own : Sprite::create("download/images/level/word_1" + ending);
}

}  // namespace

void MLevel::onUpdateFinished() {
    m_worlds.load();
    m_scenes.load();
    m_stages.load();
    for (const char* stage : tutorialStages) m_stages.editRows().remove(stage);
    for (const auto& [stage, row] : m_stages.rows().members())
        if (row["close"].asInt() == 1) m_stages.editRows().remove(stage);

    m_worldOrder.clear();
    for (const auto& [world, row] : m_worlds.rows().members()) m_worldOrder.emplace_back(world);
    std::ranges::stable_sort(m_worldOrder, {}, sortOfWorld);
    m_scenesOfWorld = groupedBy<Children>(m_scenes, "belong_word");
    m_stagesOfScene = groupedBy<Children>(m_stages, "scene_id");
    loadGuildScene();
}

void MLevel::updateData(const JsonValue& data) {
    JsonValue progress = data["guanka"];
    for (const char* stage : tutorialStages) progress.remove(stage);
    if (data.has("guanka")) updateData(m_player.progress, progress);

    const std::pair<const char*, JsonValue*> merged[] = {
        {"guanka_award", &m_player.chests},
        {"guanka_double_award", &m_player.doubleAward},
        {"activity_guanka_double_award", &m_player.limitDoubleAward},
        {"clan_frequency_guanka", &m_player.guildProgress}};
    for (const auto& [key, known] : merged)
        if (data.has(key)) updateData(*known, data[key]);

    if (data.has("check_status")) m_player.hasLimitLevel = data["check_status"].toBool();
    if (data.has("clan_fight_time")) m_player.lastGuildFight = data["clan_fight_time"].asTime();
    if (data.has("clan_total_times")) m_player.guildFights = data["clan_total_times"].asInt();
}

const Ids& MLevel::allScenesOf(const Id& world) { return childrenOf(instance()->m_scenesOfWorld, world); }

const Ids& MLevel::allStagesOf(const Id& scene) { return childrenOf(instance()->m_stagesOfScene, scene); }

Ids MLevel::scenesOf(const Id& world) { return those(allScenesOf(world), isSceneAvailable); }

Ids MLevel::stagesOf(const Id& scene) {
    return isGuildScene(scene) ? allStagesOf(scene) : those(allStagesOf(scene), isStageAvailable);
}

const JsonValue& MLevel::progressOf(const Id& stage) {
    const bool hasPlace = instance()->m_worlds.has(worldOfScene(sceneOfStage(stage)));
    return hasPlace ? instance()->m_player.progress[stage] : JSON_NULL;
}

Id MLevel::idAt(const Ids& ids, int index) {
    return index >= 0 && index < std::ssize(ids) ? ids[index] : Id();
}

int MLevel::countOfWorld() { return std::ssize(instance()->m_worldOrder); }

Id MLevel::worldAtIndex(int index) { return idAt(instance()->m_worldOrder, index); }

std::string MLevel::nameOfWorld(const Id& world) { return instance()->m_worlds[world]["word_name"].asText(); }

int MLevel::sortOfWorld(const Id& world) { return instance()->m_worlds[world]["client_sort"].asInt(); }

bool MLevel::isWorldClear(const Id& world) {
    return isWorldAvailable(world) && std::ranges::all_of(scenesOf(world), isSceneClear);
}

int MLevel::countOfScene(const Id& world) { return std::ssize(scenesOf(world)); }

Id MLevel::sceneAtIndex(const Id& world, int index) { return idAt(scenesOf(world), index); }

Id MLevel::lastWorld() {
    const Ids& worlds = instance()->m_worldOrder;
    const auto locked = std::ranges::find_if_not(worlds, isWorldAvailable);
    return locked == worlds.begin() ? Id() : *std::prev(locked);
}

Ref<Sprite> MLevel::selectedSpriteOfWorld(const Id& world) { return worldSprite(world, "_a.png"); }

Ref<Sprite> MLevel::normalSpriteOfWorld(const Id& world) { return worldSprite(world, "_b.png"); }

Id MLevel::currentWorld() {
    Id current;
    for (const Id& world : instance()->m_worldOrder) {
        if (isWorldClear(world)) {
            current = world;
            continue;
        }
        return currentScene(world).empty() ? current : world;
    }
    return current;
}

Id MLevel::currentScene(const Id& world) {
    Id current;
    for (const Id& scene : scenesOf(world)) {
        if (limitOfScene(scene) > MPlayerData::level()) break;
        current = scene;
        if (!isSceneClear(scene)) break;
    }
    return current;
}

Id MLevel::worldOfScene(const Id& scene) { return sceneRow(scene)["belong_word"].asText(); }

std::string MLevel::nameOfScene(const Id& scene) { return sceneRow(scene)["scene_name"].asText(); }

int MLevel::limitOfScene(const Id& scene) { return sceneRow(scene)["lv"].toInt(); }

bool MLevel::isSceneAvailable(const Id& scene) {
    return std::ranges::any_of(allStagesOf(scene), isStageAvailable);
}

bool MLevel::isSceneNew(const Id& scene) {
    const auto isUnfought = [](const Id& stage) { return progressOf(stage)["is_first_attack"].toBool(); };
    return isSceneAvailable(scene) && std::ranges::all_of(stagesOf(scene), isUnfought);
}

bool MLevel::isSceneClear(const Id& scene) {
    return isSceneAvailable(scene) && std::ranges::all_of(stagesOf(scene), isStageClear);
}

int MLevel::countOfStage(const Id& scene) { return std::ssize(stagesOf(scene)); }

Id MLevel::stageAtIndex(const Id& scene, int index) { return idAt(stagesOf(scene), index); }

Id MLevel::lastScene() { return lastOf(scenesOf(lastWorld())); }

Element MLevel::awardOfScene(const Id& scene) {
    return Element::elementOfData(sceneRow(scene)["star_prize"]);
}

bool MLevel::isAllStars(const Id& scene) {
    return std::ranges::all_of(allStagesOf(scene),
                               [](const Id& stage) { return starOfStage(stage) >= fullStars; });
}

bool MLevel::canOpenChest(const Id& scene) {
    return isAllStars(scene) && instance()->m_player.chests[scene].asInt() == 0;
}

std::vector<int> MLevel::limitsOfNatureOfScene(const Id& scene) {
    const JsonValue& own = sceneRow(scene)["stype_limit"];
    const JsonValue& limit = own.isText() ? own : instance()->m_player.limitScenes[scene]["stype_limit"];
    std::vector<int> natures;
    for (const std::string& number : split(limit.textView(), ","))
        if (leadingInt(number) >= 1) natures.push_back(leadingInt(number) - 1);
    return natures;
}

bool MLevel::isStageValid(const Id& stage) { return instance()->m_stages.has(stage); }

Id MLevel::sceneOfStage(const Id& stage) { return stageRow(stage)["scene_id"].asText(); }

std::string MLevel::nameOfStage(const Id& stage) { return stageRow(stage)["dungeon_name"].asText(); }

std::string MLevel::APOfStage(const Id& stage) { return stageRow(stage)["ap"].toText(); }

int MLevel::costOfStage(const Id& stage) { return stageRow(stage)["ap"].toInt(); }

std::string MLevel::battleOfStage(const Id& stage) { return stageRow(stage)["time"].toText(); }

bool MLevel::isStageAvailable(const Id& stage) { return !progressOf(stage).isNull(); }

bool MLevel::isStageClear(const Id& stage) { return progressOf(stage)["status"].toBool(); }

bool MLevel::isStageNew(const Id& stage) {
    const JsonValue& progress = instance()->m_player.progress[stage];
    return progress.isNull() || progress["is_first_attack"].asInt() == 1;
}

int MLevel::starOfStage(const Id& stage) { return progressOf(stage)["star"].asInt(); }

int MLevel::getStageSoundVer(const Id& stage) { return stageRow(stage)["sound_ver"].toInt(); }

int MLevel::positionOfStage(const Id& stage) { return stageOfId(stage).position; }

Id MLevel::lastStage() { return lastOf(stagesOf(lastScene())); }

bool MLevel::isLastStage(const Id& stage) {
    const Id scene = sceneOfStage(stage);
    return isStageValid(stage) && !isGuildScene(scene) && stage == lastOf(allStagesOf(scene));
}

std::string MLevel::getStageStrategy(const Id& stage) { return stageRow(stage)["strategy"].asText(); }

int MLevel::getStagePlayerExp(const Id& stage) { return stageOfId(stage).playerExp; }

int MLevel::getStageTeamExp(const Id& stage) { return stageOfId(stage).teamExp; }

std::string MLevel::getStageDesc(const Id& stage) { return stageOfId(stage).desc; }

std::string MLevel::getStageRecCombat(const Id& stage) { return stageOfId(stage).power; }

std::string MLevel::getStageMap(const Id& stage) { return stageRow(stage)["map"].asText(); }

JsonValue MLevel::getStageDrop(const Id& stage) { return stageOfId(stage).drop; }

MLevel::Stage MLevel::stageOfRow(Id id, const JsonValue& row) {
    return {.id = std::move(id),
            .name = row["dungeon_name"].asText(),
            .desc = row["desc"].asText(),
            .power = row["difficulty"].toText(),
            .waves = row["time"].toText(),
            .cost = row["ap"].toInt(),
            .level = row["lv"].toInt(),
            .position = std::max(row["stage_array"].toInt(), 1) - 1,
            .playerExp = row["exp"]["exp"].toInt(),
            .teamExp = row["exp"]["team_exp"].toInt(),
            .drop = row["drop"]};
}

MLevel::Stage MLevel::stageOfId(const Id& stage) { return stageOfRow(stage, stageRow(stage)); }

Id MLevel::stageIdBySequence(const std::string& sequence) {
    for (const auto& [stage, row] : instance()->m_stages.rows().members())
        if (row["sequence"].isText() && row["sequence"].textView() == sequence) return Id(stage);
    return {};
}

Ids MLevel::getStageList(const std::string& section) {
    Ids stages;
    for (const auto& [stage, row] : instance()->m_stages.rows().members())
        if (stage == section || stage.starts_with(section + "_")) stages.emplace_back(stage);
    return stages;
}

void MLevel::getStageMonsterIds(const Id& stage, Ids& ids, Ids& models) {
    for (int wave = 0; wave <= 9; ++wave) {
        const Id group = stageRow(stage)["monster_group" + std::to_string(wave)].asText();
        if (!group.empty()) MMonster::monsterListOfGroup(group, models, ids);
    }
}

Id MLevel::getRecentFullStarStage() {
    Id recent;
    for (const auto& [stage, progress] : instance()->m_player.progress.members())
        if (starOfStage(Id(stage)) == fullStars) recent = stage;
    return sceneOfStage(recent);
}

int MLevel::doubleTypeOfLevel() {
    const JsonValue& activity = instance()->m_player.doubleAward;
    const bool runs = !activity.empty() && ServerClock::isAvailable(activity) && !MTutorial::isForcing();
    return runs ? activity["double_choice"].toInt() : 0;
}

bool MLevel::shouldTutorial() {
    const JsonValue levels = GameTerms::valueOfConfig("gn_task_arrows")["detail"];
    const int level = MPlayerData::level();
    return levels.isList() && levels.size() >= 2 && levels[0].toInt() <= level && level <= levels[1].toInt();
}
