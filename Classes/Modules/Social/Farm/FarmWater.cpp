#include "Classes/Modules/Social/Farm/FarmWater.h"

#include "Classes/ModuleBase/Time/ServerClock.h"

namespace {

bool isWaterOfToday() {
    return ServerClock::nowTime() < MPlayerData::record()["water"]["next_update"].asTime();
}

}  // namespace

int FarmWater::waterOfGetting() {
    return isWaterOfToday() ? MPlayerData::record()["water"]["fwater_num"].asInt() : 0;
}

int FarmWater::waterOfSending() {
    return isWaterOfToday() ? MPlayerData::record()["water"]["send_water_times"].asInt()
                            : maxOfWaterOfSending();
}
