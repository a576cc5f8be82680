#pragma once

#include "Classes/Modules/Campaign/Level/Model/LevelStages.h"

// The second part of MLevel: the scenes that the server opens for a while, as last listed, and the stages of
// the one last asked for.
class LimitedScenes : public LevelStages {
public:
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
    // Of any scene. Empty: any hero may fight.
    static std::vector<int> limitsOfNatureOfScene(const Id& scene);

    static std::vector<Stage> getLimitStages();
    static Stage limitStageOfId(const Id& stage);
    static std::string nameOfLimitStage(const Id& stage) { return limitStageOfId(stage).name; }
    static std::string getLimitStageMap(const Id& stage);
    static std::string getLimitStageStrategy(const Id& stage);

protected:
    void setLimitScenes(const JsonValue& scenes) { limited().scenes = scenes; }
    void setLimitStages(const JsonValue& stages) { limited().stages = stages; }
    void mergeLimited(const JsonValue& data);
    void forgetLimited() { limited() = {}; }

private:
    struct Limited {
        JsonValue scenes, stages;
        JsonValue doubleAward;
        bool hasAny = false;
    };

    struct Keeper : Module {
        Limited known;
    };

    static Limited& limited();
};
