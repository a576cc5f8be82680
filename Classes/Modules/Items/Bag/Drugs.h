#pragma once

#include <string>

#include "Classes/Modules/Player/PlayerData/PointPool.h"

// The purchase of a pool's points for diamonds, as it stands today.
struct PointOffer {
    Amount cost = 0;
    int bought = 0;
    int allowed = 0;

    bool isLeft() const { return bought < allowed && cost >= 0; }
};

// One of the player's pools as drugs see it. Drugs.cpp has a row for each.
struct DrugPool {
    Pool pool;
    int restoringUsage, raisingUsage;
    int (*points)();
    int (*maximum)();
    int (*highestMaximum)();
    int (*restored)(const std::string& id);
    int (*raised)(const std::string& id);
    const char* full;
    const char* wasted;  // Null: it may be filled beyond its maximum.
    const char* raisedTooFar;
    const char* barPicture;

    // Of those that can be bought.
    PointOffer (*offer)() = nullptr;
    int elementType = 0;
    const char* offerText = "";
    const char* soldOut = "";

    static const DrugPool& of(Pool pool);
    static const DrugPool* ofUsage(int usage);  // Null for what is no drug.
};

// What comes of pressing "use" on an item.
struct UseVerdict {
    enum Kind { Use, Summon, AskFirst, PoolIsFull, MaximumIsReached };

    Kind kind = Use;
    std::string text;  // The question, or the refusal.
    bool raisesMaximum = false;
};
UseVerdict judgeUse(const std::string& id);
