#pragma once

#include <functional>

#include "Classes/Modules/Competition/Duels/Rival.h"
#include "engine/At.h"
#include "libs/UI/scrolling/UITable.h"

struct PlayerLine;

// What the pages of this district show alike.

// The opponents on offer, side by side. `note` is a line below a card's strength.
struct RivalStrip {
    std::function<const std::vector<Rival>&()> rivals;
    std::function<std::string(const Rival&)> note;
    std::function<void(const Rival&)> chosen;
    bool offersOwn = false;   // The player's own card has a button too.
    bool showsLevels = true;  // Of the leaders; not where all fight at the highest.
};
Ref<UITable> listRivals(Node* holder, RivalStrip strip);
Node* buttonOfRival(const UITable& strip, int index);  // Null while it is out of sight.

// Fills a row with the first heroes of a lineup. With the owner's uid, their own leader bears their name.
void showRivalTeam(Node* row, const RivalTeam& team, const std::string& uid = {}, int count = 5);

// What every row of a ranking begins with: its plate, lit for the player's own, the rank, and who holds it.
// The row's other things have the tags from this one on.
constexpr int FirstRankRowTag = 3;
void showRankRow(At row, int rank, const PlayerLine& player);

// The holder's first children, so many, are heads; those without a hero are hidden.
void showHeads(At holder, const std::vector<std::string>& heroes, int places);
