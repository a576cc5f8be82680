#pragma once

#include "Classes/Modules/Activities/Activity/Contest.h"

class Node;

// One of a contest's three lists, as its tabs count them.
struct ContestList {
    enum Tab { Steps = 1, Ranking, RankAwards };

    int tab = Steps;
    std::string unit;  // What is counted: "积分".
    std::function<void(int stepIndex)> claim;
};

// In place of all that the holder had; it is 900 wide. The same list keeps its place.
void showContestList(Node& holder, const Contest& contest, const ContestList& list);
