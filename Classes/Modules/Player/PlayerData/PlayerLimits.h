/*
 * Each limit is one column of the VIP table, read through PlayerVip::allowed in the row of the
 * player's present level, so nothing is kept here and a higher level tells at the next call.
 */
#pragma once

#include "Classes/Modules/Player/PlayerData/PlayerVip.h"

// What the player's VIP level allows in a day, or adds to a limit.
struct PlayerLimits {
    static int maxTimesOfAPPurchase() { return PlayerVip::allowed("energy"); }
    static int maxTimesOfDPPurchase() { return PlayerVip::allowed("piaoliu_energy"); }
    static int moneyTreeTime() { return PlayerVip::allowed("moneytree"); }
    static int extraLeadership() { return PlayerVip::allowed("cost"); }
    static int extraFriends() { return PlayerVip::allowed("friend"); }
    // The whole day's allowance, with the times already used still in it.
    static int timesOfFreeRipen() { return PlayerVip::allowed("farm_speed"); }
    // 100 is 1 %.
    static float promoteOfSeed() { return static_cast<float>(PlayerVip::allowed("farm_promote")); }
    static int timesOfArenaPlayer() { return PlayerVip::allowed("playertimes"); }
    static int timesOfArenaKing() { return PlayerVip::allowed("kingtimes"); }
};
