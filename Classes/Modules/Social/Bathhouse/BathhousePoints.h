#pragma once

#include <cstdint>
#include <string>

#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/PointPool.h"

// The player's stay in the bathhouse, and the points that it brings beside those that grow back.
class BathhousePoints {
public:
    static std::string appKeyOfBathhouse() { return MPlayerData::record()["chat_key"].asText(); }
    static std::int64_t roomOfBathhouse() { return MPlayerData::record()["chat_id"].asInt64(); }
    static long timeOfBathhouse() { return MPlayerData::record()["chat_time"].asTime(); }  // 0: not there.
    static void setTimeOfBathhouse(long began);
    static int APOfBathhouse() { return MPlayerData::record()["chat_energy_num"].asInt(); }
    static int DPOfBathhouse() { return MPlayerData::record()["chat_piaoliu_energy_num"].asInt(); }
    static int energyOfBathhouse();  // The day's allowance.
    static int intervalOfBathhouseAPRecover();
    static int intervalOfBathhouseDPRecover() { return intervalOfBathhouseAPRecover(); }
    static int intervalOfAllAPRecover();
    static int intervalOfAllDPRecover();
    static JsonValue calcBathhhouseAP();  // {"ap", "bathhouse_ap"}; null without a stay.
    static JsonValue calcBathhhouseDP();  // {"dp", "bathhouse_dp"}
};
