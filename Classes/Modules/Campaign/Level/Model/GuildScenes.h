#pragma once

#include "Classes/Modules/Campaign/Level/Model/LimitedScenes.h"

// The third part of MLevel: the scenes that a guild opens on certain weekdays. Their day begins at 5:00.
class GuildScenes : public LimitedScenes {
public:
    static void loadGuildScene();  // Lists those of today.
    static int countOfGuildScene();
    static Id guildSceneAtIndex(int index);
    static int guildLevelOfScene(const Id& scene);
    static Amount GPOfScene(const Id& scene);
    static bool isGuildSceneOpen(const Id& scene);
    static Ref<Sprite> iconOfGuildScene(const Id& scene);
    static int timesOfGuildScene(const Id& scene);
    static int remainTimesOfGuildScene(const Id& scene);
    static JsonValue dropOfGuildScene(const Id& scene);  // Of the best stage that the player may enter.
    static bool isGuildSceneRefreshed(long since);

    static int countOfGuildStage(const Id& scene) { return isGuildScene(scene) ? countOfStage(scene) : 0; }
    static Id guildStageAtIndex(const Id& scene, int index);
    static int levelOfGuildStage(const Id& stage);
    static int BPOfGuildStage(const Id& stage);
    static int timesOfGuildLevel();  // The player's attempts of today.

    // Any answer may bring them: some servers count an attempt as it begins, or one that was lost.
    static void mergeGuildProgress(const JsonValue& data);

protected:
    void forgetGuildProgress() { kept().attempts = {}; }

private:
    struct Attempts {
        JsonValue byStage;
        long last = 0;
        int count = 0;
    };

    struct Keeper : Module {
        std::vector<Id> today;
        Attempts attempts;
    };

    static Keeper& kept();
};
