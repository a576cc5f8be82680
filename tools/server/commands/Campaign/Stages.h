#pragma once

#include <string>
#include <vector>

#include "tools/server/Turn.h"

namespace standin {

// What the fights ask of the campaign. A stage is one of the campaign, of limited time, or one of the two
// first battles.

constexpr int fullStars = 3;

// The two that come before the campaign.
bool isFirstBattle(std::string_view stage);

// Refuses unless the player may fight there now; else takes the stamina, and a try where they are counted.
void beginStage(Turn& turn, const std::string& stage);

// The monster group of each wave.
std::vector<std::string> wavesOfStage(const Turn& turn, const std::string& stage);

// What a victory or a sweep will give. Drawn when the battle begins, so that its monsters can drop it.
JsonValue drawStageAward(Turn& turn, const std::string& stage);

struct Victory {
    std::string stage;
    JsonValue award;
    std::vector<std::string> heroKeys;  // They share the heroes' experience.
    int deaths = 0;                     // Each costs a star, down to one.
    std::string assistant;              // The uid, or empty.
};
// Sets the stars, opens the next stage, gives the prizes, and tells "award" and "guanka".
void finishStage(Turn& turn, const Victory& victory);

// Who helps under this uid: {"fid", "friend_info": {"name", "level", "atime", "sign", "isFriend"},
// "samurai": a hero's record}. Null for an empty uid; an unknown one is refused.
JsonValue assistantOf(const Turn& turn, const std::string& uid);
// The friendship points that their help brings. Without a uid 0.
int friendshipBy(const Turn& turn, const std::string& uid);

}  // namespace standin
