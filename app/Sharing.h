#pragma once

// A phone's shell shares pictures with other apps; at a desk they go to `shared/` among the player's data.
void shareIntoFolder();

// Where the game leaves for another app, or for a program that the desk may lack, a button would seem dead.
void sayWhatAPhoneWouldDo();
