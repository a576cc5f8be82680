#pragma once

#include <string>

#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"

// What the player has paid for. VIP levels and sums are texts, as in their table.
class PlayerVip : public Module {
public:
    static void load() { instance()->m_levels.load(); }

    static const JsonValue& get_pay_vip_value() { return instance()->m_levels.rows(); }  // A row a level.
    static int allowed(const char* what) { return instance()->m_levels[vipLevel()][what].toInt(); }
    static int getPayMoney() { return MPlayerData::record()["pay"]["money"].asInt(); }
    static bool isFirstCZ() { return getPayMoney() == 0; }
    static bool isCZOnce(const std::string& pack) { return MPlayerData::record()["pay"][pack].asInt() == 1; }
    static bool isBuy_month_vip();
    static bool isBuy_quarter_vip();
    static int remainedMonthDay();  // After today, but 1 on the last day; 0 without a card.
    // All diamonds ever bought.
    static Amount guildGP() { return MPlayerData::record()["guild_gp"].asAmount(); }
    static int vipLevel();
    static std::string getVipOfPlayer() { return std::to_string(vipLevel()); }
    static std::string getMaxVip();
    static std::string getMaxNumOfVipLevel(const std::string& level);
    static std::string remainMoneyToNextVipLevel();
    static int getVipRewardLevel_min();  // 0: all are taken.
    static bool hasVipReward() { return getVipRewardLevel_min() != 0; }
    static bool hasGetVipRewardByVipLevel(const std::string& level) {
        return MPlayerData::record()["vip"].has(level);
    }
    static bool isAutoFight() {
        return MPlayerData::level() >= GameTerms::getAutoLv() || vipLevel() >= GameTerms::getAutoVipLv();
    }

private:
    static PlayerVip* instance();

    Table m_levels{"json/vip.json"};
};
