#pragma once

// A phone's shell shares pictures with other apps; at a desk they go to `shared/` among the player's data.
void shareIntoFolder();
