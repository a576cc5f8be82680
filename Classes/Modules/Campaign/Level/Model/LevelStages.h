#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Items/Item/Element.h"

class Sprite;

// The first part of MLevel: worlds hold scenes, scenes hold stages, and the server says which stages the
// player has reached. An id that no table knows gives 0, false or "".
class LevelStages {
public:
    using Id = std::string;

    // --- Worlds. One is available once a stage of it was reached; so is a scene.
    static int countOfWorld();
    static Id worldAtIndex(int index);
    static std::string nameOfWorld(const Id& world);
    static int sortOfWorld(const Id& world);
    static bool isWorldAvailable(const Id& world) { return countOfScene(world) > 0; }
    static bool isWorldClear(const Id& world);
    static int countOfScene(const Id& world);  // Of the available ones.
    static Id sceneAtIndex(const Id& world, int index);
    static Id lastWorld();  // The farthest that the player has come; likewise lastScene(), lastStage().
    static Ref<Sprite> selectedSpriteOfWorld(const Id& world);
    static Ref<Sprite> normalSpriteOfWorld(const Id& world);
    static std::string groundOfWorld(const Id& world);  // Where its map lies.
    // Where the player would want to go on: the first that is not cleared, unless the player's level is too
    // low for it.
    static Id currentWorld();
    static Id currentScene(const Id& world);

    // --- Scenes. One is new, or clear, when all of its stages that were reached are.
    static Id worldOfScene(const Id& scene);
    static std::string nameOfScene(const Id& scene);
    static int limitOfScene(const Id& scene);  // The player's level that it asks for.
    static bool isSceneAvailable(const Id& scene);
    static bool isSceneNew(const Id& scene);
    static bool isSceneClear(const Id& scene);
    static bool isGuildScene(const Id& scene) { return worldOfScene(scene) == "hd"; }
    static int countOfStage(const Id& scene);  // Of the available ones; of a guild scene, all.
    static Id stageAtIndex(const Id& scene, int index);
    static Id lastScene();
    static Element awardOfScene(const Id& scene);
    static bool isAllStars(const Id& scene);
    static bool canOpenChest(const Id& scene);

    // --- Stages
    static bool isStageValid(const Id& stage);
    static Id sceneOfStage(const Id& stage);
    static std::string nameOfStage(const Id& stage);
    static std::string APOfStage(const Id& stage);
    static int costOfStage(const Id& stage);
    static std::string battleOfStage(const Id& stage);  // How many waves.
    static bool isStageAvailable(const Id& stage);
    static bool isStageClear(const Id& stage);
    static bool isStageNew(const Id& stage);  // Never fought, or not even reached.
    static int starOfStage(const Id& stage);
    static int getStageSoundVer(const Id& stage);
    static int positionOfStage(const Id& stage);  // On its scene's map, from 0.
    static Id lastStage();
    static bool isLastStage(const Id& stage);  // Of its scene, reached or not.
    static std::string getStageStrategy(const Id& stage);
    static Amount getStagePlayerExp(const Id& stage);
    static Amount getStageTeamExp(const Id& stage);
    static std::string getStageDesc(const Id& stage);
    static std::string getStageRecCombat(const Id& stage);
    static std::string getStageMap(const Id& stage);
    static JsonValue getStageDrop(const Id& stage);
    static Id stageIdBySequence(const std::string& sequence);
    // Of "dungeon_1_1": "dungeon_1_1_1" and so on, but not "dungeon_1_10_1".
    static std::vector<Id> getStageList(const std::string& section);
    // Adds those that the lists lack.
    static void getStageMonsterIds(const Id& stage, std::vector<Id>& ids, std::vector<Id>& models);
    static Id getRecentFullStarStage();  // The scene of that stage.
    // What double-award activity runs: 1 coins, 2 experience, 3 both, 0 none.
    static int doubleTypeOfLevel();

    // What the campaign's pages show of a stage, whether it is one of the tables or of limited time.
    struct Stage {
        Id id;
        std::string name, desc, power, waves;
        int cost = 0, level = 0, position = 0;
        Amount playerExp = 0, teamExp = 0;
        Amount firstExp = 0;  // The player's, besides, for the first victory.
        JsonValue drop;
    };
    static Stage stageOfId(const Id& stage);

protected:
    static const JsonValue& sceneRow(const Id& scene) { return known().scenes[scene]; }
    static const JsonValue& stageRow(const Id& stage) { return known().stages[stage]; }
    static const std::vector<Id>& allScenesOf(const Id& world);
    static const std::vector<Id>& allStagesOf(const Id& scene);
    static Stage stageOfRow(Id id, const JsonValue& row);
    static Id idAt(const std::vector<Id>& ids, int index);

    void loadStages();
    void mergeProgress(const JsonValue& data);
    void forgetProgress() { known().player = {}; }

private:
    struct Player {
        JsonValue progress;  // By stage.
        JsonValue chests;    // By scene: taken.
        JsonValue doubleAward;
    };
    using Children = std::map<Id, std::vector<Id>, std::less<>>;

    struct Known : Module {
        Table worlds{"json/guanka_word.json"};
        Table scenes{"json/guanka_scene.json"};
        Table stages{"json/guanka_stages.json"};
        std::vector<Id> worldOrder;
        Children scenesOfWorld, stagesOfScene;
        Player player;
    };

    static Known& known();
    static std::vector<Id> scenesOf(const Id& world);
    static std::vector<Id> stagesOf(const Id& scene);
    static const JsonValue& progressOf(const Id& stage);  // Null unless it is available.
};
