#include "Classes/Modules/Tasks/InviteCode/MInviteCode.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/core/Text.h"

namespace {

enum TierType { TierIsDue = 1, TierWasClaimed };

JsonValue countOfTier(const JsonValue& counts, int level) {
    for (const auto& [key, count] : counts.members())
        if (count["lv"].toInt() == level) return count;
    return {};
}

}  // namespace

MInviteCode* MInviteCode::instance() { return Session::manager<MInviteCode>(); }

std::vector<MInviteCode::Tier> MInviteCode::getInviteArray() {
    const JsonValue counts = MGameServer::get_code_num();
    std::vector<Tier> tiers;
    for (const auto& [key, row] : instance()->m_tiers.rows().members()) {
        const JsonValue count = countOfTier(counts, row["lv"].toInt());
        const int needed = row["people"].toInt();
        tiers.push_back({.level = row["lv"].toText(),
                         .needed = needed,
                         .reached = std::min(count["num"].toInt(), needed),
                         .isClaimed = count["type"].toInt() == TierWasClaimed,
                         .reward = row["reward"]});
    }
    // By their names level 100 would stand before level 20.
    std::ranges::stable_sort(tiers, {}, [](const Tier& tier) { return leadingInt(tier.level); });
    return tiers;
}

bool MInviteCode::hasUseCode() { return !MPlayerData::getUseCode().empty(); }

bool MInviteCode::hasNewReward() {
    if (hasUseCode() && MPlayerData::getuser_code_reward() == 0) return true;
    for (const auto& [key, count] : MGameServer::get_code_num().members())
        if (count["type"].asInt() == TierIsDue) return true;
    return false;
}

void MInviteCode::useCode(const std::string& code) { MNetwork::request({"callcode.use_sn", code}); }

void MInviteCode::getAwardByCode(ForView<> claimed) {
    MNetwork::requestFor(claimed, {"callcode.get_usecode_reward"});
}

void MInviteCode::getAwardByLevel(const std::string& level, ForView<> claimed) {
    MNetwork::request({"callcode.get_reward", level}, {.answered = [=](const JsonValue&) {
                          MGameServer::instance()->updateInviteCode(
                              JsonValue::object({{level, JsonValue::object({{"type", TierWasClaimed}})}}));
                          claimed();
                      }});
}
