#pragma once

#include <vector>

#include "Classes/Widgets/Story/StoryLines.h"
#include "engine/core/Ref.h"

class StoryPannel;

// The dialogues that interrupt a guided battle. A talk of "config/battle_guide.json" has its lines under keys
// in their order, {"1": {SPEAKER: {NAME: TEXT, "sound": FILE}}, …}, and under "action_end" what follows them.
// The battle hears who speaks, and that it is over, as BattleEvents.
namespace BattleGuide {

Ref<StoryPannel> createPannel(const JsonValue& talk);
// Each speaker keeps a side; a new one faces whoever spoke last.
std::vector<StoryMsg> linesOf(const JsonValue& talk);

}  // namespace BattleGuide
