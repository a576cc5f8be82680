#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Items/Item/Element.h"

class Sprite;

// The campaign: worlds hold scenes, scenes hold stages, and the server says which stages the player has
// reached. Beside them stand the limited-time scenes and those of the guild. It is also the door to the
// campaign's pages and to the page before every battle. An id that no table knows gives 0, false or "".
class MLevel : public Module, public MUpdateDependency {
public:
    using Id = std::string;
    static MLevel* instance() { return Session::manager<MLevel>(); }

    void onUpdateFinished() override;
    // Not every reply comes here, only those of the login, the battle and the campaign itself: a stage has
    // to stay new until its first battle has told its story.
    void updateData(const JsonValue& data) override;
    using Module::updateData;
    void onLogout() override { m_player = {}; }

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
    static int countOfStage(const Id& scene);  // Of the available ones; of a guild scene, all.
    static Id stageAtIndex(const Id& scene, int index);
    static Id lastScene();
    static Element awardOfScene(const Id& scene);
    static bool isAllStars(const Id& scene);
    static bool canOpenChest(const Id& scene);
    static std::vector<int> limitsOfNatureOfScene(const Id& scene);  // Empty: any hero may fight.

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
    static int getStagePlayerExp(const Id& stage);
    static int getStageTeamExp(const Id& stage);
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
        int cost = 0, level = 0, position = 0, playerExp = 0, teamExp = 0;
        JsonValue drop;
    };
    static Stage stageOfId(const Id& stage);

    // --- Limited-time scenes (LimitedScenes.cpp) as last listed, and the stages of the one last asked for
    struct LimitScene {
        Id id;
        std::string name;
    };
    static bool hasLimitLevel();
    static std::vector<LimitScene> openLimitScenes();
    static bool isLimitSceneOpen(const Id& scene);
    static int frequencyOfLimitScene(const Id& scene);  // Tries left.
    static bool isTimeUsed(const Id& scene) { return frequencyOfLimitScene(scene) > 0; }
    static std::string iconOfLimitScene(const Id& scene);  // The path of its picture.
    static std::string remainTimeOfLimitScene(const Id& scene);
    static bool isDoubleLimitScene(const Id& scene);
    static std::vector<Stage> getLimitStages();
    static Stage limitStageOfId(const Id& stage);
    static std::string nameOfLimitStage(const Id& stage) { return limitStageOfId(stage).name; }
    static std::string getLimitStageMap(const Id& stage);
    static std::string getLimitStageStrategy(const Id& stage);

    // --- Guild scenes (GuildScenes.cpp). Their day begins at 5:00.
    static void loadGuildScene();  // Lists those of today.
    static bool isGuildScene(const Id& scene) { return worldOfScene(scene) == "hd"; }
    static int countOfGuildScene();
    static Id guildSceneAtIndex(int index);
    static int guildLevelOfScene(const Id& scene);
    static int GPOfScene(const Id& scene);
    static bool isGuildSceneOpen(const Id& scene);
    static Ref<Sprite> iconOfGuildScene(const Id& scene);
    static int timesOfGuildScene(const Id& scene);
    static int countOfGuildStage(const Id& scene) { return isGuildScene(scene) ? countOfStage(scene) : 0; }
    static Id guildStageAtIndex(const Id& scene, int index);
    static int levelOfGuildStage(const Id& stage);
    static int BPOfGuildStage(const Id& stage);
    static int remainTimesOfGuildScene(const Id& scene);
    static JsonValue dropOfGuildScene(const Id& scene);  // Of the best stage that the player may enter.
    static bool isGuildSceneRefreshed(long since);
    static int timesOfGuildLevel();  // The player's attempts of today.

    // --- The guide
    static bool shouldTutorial();  // The city points at the campaign.
    static bool isInTutorial() { return false; }
    static bool isEndingTutorial() { return instance()->m_player.isEndingTutorial; }
    static void endingTutorial() { instance()->m_player.isEndingTutorial = true; }
    static void endTutorial() { instance()->m_player.isEndingTutorial = false; }

    // --- Pages and requests (LevelRoutes.cpp)
    // By the launch's "type", see Launch/LaunchTypes.h; without one, the campaign.
    void showView(const JsonValue& launch, View* owner = nullptr) override;
    static void showWorld(const JsonValue& parameters);
    // "push" lays it over the running page. Asked first, the server says which activities run.
    static void showSceneStage(const JsonValue& parameters, bool asksFirst);
    static void showAssistant(const JsonValue& launch);
    static void showAttack(const JsonValue& launch);
    // Goes to the limited-time "scene" if it is open now, and else says when it is.
    static void openLimit(const JsonValue& parameters);
    static void listLimitScenes(ForView<> listed);
    static void openLimitScene(const Id& scene, ForView<> stagesListed);
    static void openChest(const Id& scene, ForView<JsonValue> awarded);

private:
    struct Player {
        JsonValue progress;  // By stage.
        JsonValue chests;    // By scene: taken.
        JsonValue doubleAward, limitDoubleAward;
        JsonValue limitScenes, limitStages;
        JsonValue guildProgress;
        long lastGuildFight = 0;
        int guildFights = 0;
        bool hasLimitLevel = false;
        bool isEndingTutorial = false;
    };
    using Children = std::map<Id, std::vector<Id>, std::less<>>;

    static const JsonValue& sceneRow(const Id& scene) { return instance()->m_scenes[scene]; }
    static const JsonValue& stageRow(const Id& stage) { return instance()->m_stages[stage]; }
    static const std::vector<Id>& allScenesOf(const Id& world);
    static const std::vector<Id>& allStagesOf(const Id& scene);
    static std::vector<Id> scenesOf(const Id& world);
    static std::vector<Id> stagesOf(const Id& scene);
    static const JsonValue& progressOf(const Id& stage);  // Null unless it is available.
    static Stage stageOfRow(Id id, const JsonValue& row);
    static Id idAt(const std::vector<Id>& ids, int index);
    static void request(JsonValue command, std::function<void(const JsonValue& data)> answered);
    static void askLimitScenes(std::function<void()> listed);

    Table m_worlds{"json/guanka_word.json"};
    Table m_scenes{"json/guanka_scene.json"};
    Table m_stages{"json/guanka_stages.json"};
    std::vector<Id> m_worldOrder;
    Children m_scenesOfWorld, m_stagesOfScene;
    std::vector<Id> m_guildScenes;
    Player m_player;
};
