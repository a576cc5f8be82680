#pragma once

// `battle KIND {json}` starts a battle of the kind 0 to 14 as its room would; the json changes the launch.
// `fight won|lost 600` waits, at most so many seconds, until a wave has ended that way.
// `ready 2 60` waits until the hero at that position may cast its ultimate, `ready team 60` for the team
// skill.
void addBattleSteps();
