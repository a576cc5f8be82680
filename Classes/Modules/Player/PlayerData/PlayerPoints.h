#pragma once

#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/PointPool.h"

// The player's points that grow back, and what buying more of them costs today.
class PlayerPoints : public Module {
public:
    static void load() { instance()->m_purchases.load(); }

    static PointPool pool(Pool which);
    // Some servers say no more of a pool than how many points it has now: the rest of what is known of it
    // stays.
    static JsonValue withWholePools(JsonValue news);
    static int AP() { return pool(Pool::AP).points(); }
    static int DP() { return pool(Pool::DP).points(); }
    static int SP() { return pool(Pool::SP).points(); }
    static int BP() { return pool(Pool::BP).stored(); }
    static int jewelEnergy() { return pool(Pool::JewelEnergy).points(); }
    static int APMax() { return pool(Pool::AP).maximum(); }
    static int DPMax() { return pool(Pool::DP).maximum(); }
    static int SPMax() { return pool(Pool::SP).maximum(); }
    static int BPMax() { return pool(Pool::BP).maximum(); }
    static int jewelEnergyMax() { return pool(Pool::JewelEnergy).maximum(); }
    static int intervalOfAPRecover() { return pool(Pool::AP).interval; }
    static int intervalOfDPRecover() { return pool(Pool::DP).interval; }
    static int nextDPRecover() { return pool(Pool::DP).secondsToNext(); }
    static int allDPRecover() { return pool(Pool::DP).secondsToFull(); }
    static int APLimit() { return 500; }  // Points above these are lost.
    static int DPLimit() { return 500; }
    // No bonus lifts a maximum above these.
    static int APMaxMax() { return GameTerms::detail("all_009").asInt(); }
    static int DPMaxMax() { return GameTerms::detail("all_010").asInt(); }
    static int BPMaxMax() { return GameTerms::detail("all_011").asInt(); }

    // Today's purchases. What the next one costs is -1 beyond the table.
    static int timesOfAPPurchase() { return MPlayerData::record()["game_times_limit"]["energy"].asInt(); }
    static int timesOfDPPurchase() {
        return MPlayerData::record()["game_times_limit"]["piaoliu_energy"].asInt();
    }
    static int timesOfFreeRipen() { return MPlayerData::record()["game_times_limit"]["farm_speed"].asInt(); }
    static int remainTimesOfFreeRipen();
    static Amount costOfAP();
    static Amount costOfDP();

private:
    static PlayerPoints* instance();
    static const JsonValue& nextPurchase(int made);

    Table m_purchases{"json/reply.json"};
};
