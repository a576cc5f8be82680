#pragma once

// Steps in which the phone's shell speaks: `shell NAME [ARGUMENTS]` calls the game, `answer CLASS METHOD
// VALUE` says what the shell answers from now on. Arguments are a JSON list, a value is any JSON.
void addShellSteps();
