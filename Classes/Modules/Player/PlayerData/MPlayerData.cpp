/*
 * Keeps the player's record and derives limits, experience and waiting times from it and the level
 * table. Server data enters through updateData(), which lets mergeRecord() take it over and then
 * compares the level before and after. Changes of gold and level go out as notifications, and
 * gains are reported to the tracker. onLogout() empties the state, so that the next player's first
 * record counts as new.
 */
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"

#include <algorithm>

#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/PlayerRecord.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/PlayerLimits.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "engine/Notifications.h"

namespace {

// The city announces each of these once, and takes the setting back.
constexpr struct {
    Gate gate;
    const char* setting;
} Announcements[] = {
    {Gates::EquipMerge, "EquipMergeOpen"}, {Gates::Drift, "DriftOpen"},         {Gates::Farm, "FarmOpen"},
    {Gates::Kitchen, "FarmKitchenOpen"},   {Gates::Bathhouse, "BathhouseOpen"}, {Gates::Guild, "GuildOpen"},
    {Gates::Arena, "ArenaOpen"},           {Gates::SmithyMerge, "DUANZAOOpen"},
};

// The charge flag is used up by the first gain reported after it was set; later gains count as
// earned in play until it is set again.
void reportDiamonds(int gained) {
    const bool wereBought = std::exchange(MVantorix::_bCharge, false);
    MVantorix::trackObtainCoin("鑽石", gained, "鑽石", wereBought ? "充值獲得" : "遊戲獲得");
}

void tellOfLevel(int oldLevel) {
    // Tests for crossing, not equality, so a jump over several levels misses no gate: from 9 to
    // 14, a gate at 12 is flagged, while one at 8 was open before and is not.
    for (const auto& [gate, setting] : Announcements)
        if (oldLevel < gate.level() && gate.isOpen()) PlayerSettings::setBoolForKey(setting, true);
    // The tracker hears only of rises, whereas the notification below goes out for a fall as well.
    if (MPlayerData::level() > oldLevel) MVantorix::trackLevelUp(MPlayerData::level());
    Notifications::post("level_up");
}

}  // namespace

MPlayerData* MPlayerData::instance() { return Session::manager<MPlayerData>(); }

void MPlayerData::onUpdateFinished() {
    m_levels.load();
    GameTerms::load();
    PlayerPoints::load();
    PlayerVip::load();
}

Amount MPlayerData::ofLevel(int level, const char* column) {
    // Who has risen beyond the rows that we have keeps the last one's limits.
    const Table& levels = instance()->m_levels;
    // Relies on rows numbered from 1 without gaps: with 100 rows, level 120 reads row 100.
    const JsonValue& row = levels[std::min(level, static_cast<int>(levels.rows().size()))];
    return row.isNull() ? -1 : row[column].toAmount();
}

std::vector<std::string> MPlayerData::getUserLevelInfo() {
    std::vector<std::string> tips;
    const auto add = [&](const std::string& news, const char* explanation) {
        if (!news.empty()) tips.push_back(news + "|" + MLanguage::getStringServer(explanation));
    };
    // Compares the table's limits of two neighbouring levels, but prints the limit passed in,
    // which includes extras. If "cost" goes from 20 to 22 and the extras are 5, the tip says 27.
    // Level 1 has no level before it and gives nothing.
    const auto ifRaised = [](const char* column, const char* words, int limit) {
        if (level() <= 1 || ofLevel(level() - 1, column) >= ofLevel(level(), column)) return std::string();
        return MLanguage::getString(words) + " </Yel" + std::to_string(limit) + ">";
    };
    // Read without the fallback to the last row that ofLevel() has, so levels beyond the table
    // don't repeat its news.
    const JsonValue& row = instance()->m_levels[level()];
    add(ifRaised("cost", "阵容COST上限升至", leadership()), "jiesuan_01");
    add(ifRaised("friend", "可拥有好友数量升至", maxNumOfFriend()), "jiesuan_02");
    add(row["farm"].asText(), "jiesuan_03");
    add(row["anvil"].asText(), "jiesuan_04");
    return tips;
}

// "card_4102" to "card_4104" give 2 to 4; every other card, or none, counts as 1.
int MPlayerData::leader_card_type() {
    for (int type = 2; type <= 4; ++type)
        if (leader_card() == "card_410" + std::to_string(type)) return type;
    return 1;
}

// The table holds totals: 100 at this level and 250 at the next make 150. Beyond the last row both
// lookups read the same row, hence 0.
Amount MPlayerData::expOfUpgrade() {
    return std::max<Amount>(0, expOfLevel(level() + 1) - expOfLevel(level()));
}

float MPlayerData::progressOfExp() {
    const Amount needed = expOfUpgrade();
    // Without a next level the bar is full, which also avoids a division by zero.
    return needed == 0 ? 100 : 100.f * static_cast<float>(exp()) / static_cast<float>(needed);
}

bool MPlayerData::hasApplyGuild(const std::string& guildId) {
    return std::ranges::any_of(record()["clan"]["request"].items(),
                               [&](const JsonValue& applied) { return applied.textView() == guildId; });
}

int MPlayerData::getFreeDiamondCD() {
    // No time recorded means no wait. Otherwise a time of 1000 and a wait of 3600 leave 600
    // seconds at 4000, and a moment already past gives 0.
    if (getFreeCapsule() == 0) return 0;
    return static_cast<int>(
        std::max(0L, ServerClock::durationBefore(getFreeCapsule() + GameTerms::cdOfFreeDiamond())));
}

void MPlayerData::updateData(const JsonValue& data) {
    if (data["samurai"].has("free_capsule")) setFreeCapsule(data["samurai"]["free_capsule"].asTime());
    // Must be read before mergeRecord() overwrites the record.
    const int oldLevel = level();
    if (data["player"].isObject()) mergeRecord(data["player"]);
    // The first record is no rise.
    if (oldLevel != 0 && level() != oldLevel) tellOfLevel(oldLevel);
}

void MPlayerData::mergeRecord(const JsonValue& changes) {
    const Amount oldGold = gold();
    // Tells gold not yet known from a balance of 0, so that the balance a player logs in with
    // isn't reported as a gain.
    const bool wasGoldKnown = !isGoldNull();
    takeOver(m_player.record, PlayerPoints::withWholePools(changes));
    // Comes after the takeover because UID() reads the record, and before tellOfLevel(), which
    // writes flags to this player's settings.
    PlayerSettings::setOwner(UID());
    if (wasGoldKnown && gold() > oldGold) reportDiamonds(bounded(gold() - oldGold));
    // Spending and the first known balance are announced too, unlike in the report above.
    if (gold() != oldGold) Notifications::post("gold");
}

void MPlayerData::onLogout() {
    // Replaces the record, the free summon time and the in-game flag together; the level then
    // reads 0, which updateData() takes as the sign of a first record.
    m_player = {};
    PlayerSettings::setOwner({});
}

void MPlayerData::enterGame() {
    m_player.isInGame = true;
    Settings::device().keep("uid", UID());
}

void MPlayerData::sync() { PlayerRecord::instance()->reload(); }

void MPlayerData::randomName(ForView<JsonValue> offered) {
    MNetwork::request({"game.get_random_name"},
                      {.answered = [offered](const JsonValue& reply) { offered(reply["data"]); }});
}

void MPlayerData::setPlayerSign(const std::string& text, ForView<> done) {
    MNetwork::requestFor(done, {"Player.sign", text});
}

int MPlayerData::leadership() { return leadershipOfLevel(level()) + PlayerLimits::extraLeadership(); }

int MPlayerData::maxNumOfFriend() { return friendOfLevel(level()) + PlayerLimits::extraFriends(); }
