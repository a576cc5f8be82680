#pragma once

// Steps in which the phone around the game acts: `shell`, `answer`, `reminder` and `setting` of
// docs/driver.md.
void addShellSteps();
