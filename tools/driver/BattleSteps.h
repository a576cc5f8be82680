#pragma once

// `battle KIND {json}` starts a battle of the kind 0 to 14 as its room would; the json changes the launch.
// `fight won|lost 600` waits, at most so many seconds, until a wave has ended that way.
void addBattleSteps();
