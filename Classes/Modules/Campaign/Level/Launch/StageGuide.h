#pragma once

// When the pages between the map and the battle lead the player by the hand.
namespace StageGuide {

bool isFirstVisit();  // The forced tutorial shows the campaign for the first time.
bool isFirstStage();  // At that step or the next.
// Then too, and on the way to the first boss of a drift.
bool isDue();
// The key of what the guide says: at the first stage, while two stages are open, and later.
const char* textKey(const char* first, const char* second, const char* later);

}  // namespace StageGuide
