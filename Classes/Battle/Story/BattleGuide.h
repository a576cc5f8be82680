#pragma once

#include <vector>

#include "Classes/Widgets/Story/StoryLines.h"
#include "engine/core/Ref.h"

class BattleScene;
class StoryPannel;

// The dialogues that interrupt a guided battle. A talk of "config/battle_guide.json" has its lines under keys
// in their order, {"1": {SPEAKER: {NAME: TEXT, "sound": FILE}}, …}, and under "action_end" what follows them.
// Of the fighters only the speaker stays lit.
namespace BattleGuide {

Ref<StoryPannel> createPannel(const JsonValue& talk, const BattleScene& scene);
// Each speaker keeps a side; a new one faces whoever spoke last.
std::vector<StoryMsg> linesOf(const JsonValue& talk);

}  // namespace BattleGuide
