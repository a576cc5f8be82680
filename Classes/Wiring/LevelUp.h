#pragma once

// What the stage shows when the player has gained a level. A battle is not disturbed: its results tell of it.
void celebrateLevel();
