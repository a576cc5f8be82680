#pragma once

// When the pages between the map and the battle lead the player by the hand.
namespace StageGuide {

// The step of the forced tutorial at which the player sees the campaign for the first time.
constexpr int FirstVisit = 4;

bool isFirstStage();  // At that step or the next.
// Then too, and on the way to the first boss of a drift.
bool isDue();
// The key of what the guide says: at the first stage, while two stages are open, and later.
const char* textKey(const char* first, const char* second, const char* later);

}  // namespace StageGuide
