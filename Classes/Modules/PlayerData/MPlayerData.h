/*
 * Gathers in one manager what the game asks about players and answers it mostly through static
 * queries. Server data arrives in updateData, which renews the record and the list of other
 * players; the queries read these at the moment of the call. Prices, limits and prompts come from
 * config rows instead, and points go through a PointPool made for each request. A login runs from
 * init through the arrival of the record and enterGame to the first page. The logout replaces the
 * whole Player at once, while tables and settings stay.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Table.h"
#include "Classes/Modules/GameServer/MUpdate.h"
#include "Classes/Modules/PlayerData/Gates.h"
#include "Classes/Modules/PlayerData/PointPool.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"

// The player as the server knows them, the other players that replies speak of, the general rules of the game
// (levels, gates, prices) and what each player of this device has set. What is missing reads as 0 or empty.
class MPlayerData : public Module, public MUpdateDependency {
public:
    // Comes from the Session. The static queries reach their state through it, so callers need not
    // hold the manager themselves.
    static MPlayerData* instance();

    // --- Levels; -1 for one that the table lacks.
    static int expOfLevel(int level) { return ofLevel(level, "user_exp"); }
    // Read from the same row of the level table as the experience, only from another column.
    static int friendOfLevel(int level) { return ofLevel(level, "friend"); }
    static int leadershipOfLevel(int level) { return ofLevel(level, "cost"); }
    // What the present level has brought, each as "rich text|explanation".
    static std::vector<std::string> getUserLevelInfo();

    // --- Prices and measures
    static const JsonValue& valueOfConfig(std::string_view key);  // {"detail", "des"}
    // Handed out as JSON and not reduced to a number, so the caller picks the entry it needs.
    static const JsonValue& NumsOfBoxes(std::string_view key) { return detail(key); }
    static int costOfBagExpand() { return detail("all_001").asInt(); }
    static int costOfLeagueBattle() { return detail("all_002").asInt(); }
    // Bound to the price of a league battle: a change of "all_002" moves both.
    static int DefendReviveTeamBP() { return costOfLeagueBattle(); }
    static int bagCapsOfBagExpand() { return detail("all_005").asInt(); }
    static int heroCapsOfBagExpand() { return detail("all_006").asInt(); }
    static int equipCapsOfBagExpand() { return detail("all_007").asInt(); }
    static int DefendNextBossBP() { return detail("all_008").asInt(); }
    static int cdOfFreeDiamond() { return detail("gacha_001").asInt(); }
    static int getAutoLv() { return detail("auto_fight_lv").toInt(); }
    static int getAutoVipLv() { return detail("auto_fight_vip").toInt(); }
    static int pay_third() { return detail("pay_third").asInt(); }
    static int costOfGuild() { return detail("gn_guild").asInt(); }
    static int spendOfLj() { return detail("cash").asInt(); }  // The level fund.
    static int getCoinsOfLj() { return detail("cash1").asInt(); }
    // The three tower values stay JSON too; how to read them is left to the caller.
    static const JsonValue& tower_begin() { return detail("tower_begin"); }
    static const JsonValue& tower_end() { return detail("tower_end"); }
    static const JsonValue& timesOfTower_Rob() { return detail("rob_begin"); }

    // --- Gates.h by the names of the features
    static int limitOf888() { return Gates::Event888.level(); }
    static int limitOfArena() { return Gates::Arena.level(); }
    static int limitOfBathhouse() { return Gates::Bathhouse.level(); }
    static int limitOfDrift() { return Gates::Drift.level(); }
    // Asks the SmithyMerge gate, which is a different one from the EquipMerge gate behind
    // limitOfEquipMerge.
    static int limitOfDuanzao() { return Gates::SmithyMerge.level(); }
    static int limitOfEgg() { return Gates::Summoning.level(); }
    static int limitOfEquipMerge() { return Gates::EquipMerge.level(); }
    static int limitOfFarm() { return Gates::Farm.level(); }
    static int limitOfFarmKitchen() { return Gates::Kitchen.level(); }
    static int limitOfField1() { return Gates::FirstField.level(); }
    static int limitOfGoblin() { return Gates::Spirits.level(); }
    static int limitOfGuild() { return Gates::Guild.level(); }
    static int limitOfHouse() { return Gates::House.level(); }
    // The level at which the campaign opens, not a bound on the player's own level.
    static int limitOfLevel() { return Gates::Campaign.level(); }
    static int limitOfLevelLimit() { return Gates::LimitedStages.level(); }
    static int limitOfMenu() { return Gates::Menu.level(); }
    static int limitOfPotential() { return Gates::Potential.level(); }
    static int limitOfStore() { return Gates::Store.level(); }
    static int limitOfTask() { return Gates::GrowthTasks.level(); }
    static int explor_lv() { return Gates::Expeditions.level(); }
    // The same gate as limitOfEquipMerge, so the two cannot drift apart.
    static int gn_equip_lv() { return Gates::EquipMerge.level(); }
    static int title_lv() { return Gates::Titles.level(); }
    static int speedOfBattleControl() { return Gates::BattleSpeed.level(); }
    // Compares the player's level with the gate, the gate's own level included: at a gate of 12,
    // level 11 hides the control and level 12 shows it.
    static bool isShowSpeedControl() { return Gates::BattleSpeed.isOpen(); }
    // Each prompt is the "des" of the config row whose "detail" gives the matching limit, so text
    // and number are kept together in the table.
    static std::string promptOf888() { return Gates::Event888.prompt(); }
    static std::string promptOfArena() { return Gates::Arena.prompt(); }
    static std::string promptOfBathhouse() { return Gates::Bathhouse.prompt(); }
    static std::string promptOfDrift() { return Gates::Drift.prompt(); }
    static std::string promptOfEgg() { return Gates::Summoning.prompt(); }
    static std::string promptOfEquipMerge() { return Gates::EquipMerge.prompt(); }
    static std::string promptOfFarm() { return Gates::Farm.prompt(); }
    static std::string promptOfFarmKitchen() { return Gates::Kitchen.prompt(); }
    static std::string promptOfGoblin() { return Gates::Spirits.prompt(); }
    static std::string promptOfGuild() { return Gates::Guild.prompt(); }
    static std::string promptOfHouse() { return Gates::House.prompt(); }
    static std::string promptOfLevel() { return Gates::Campaign.prompt(); }
    static std::string promptOfLevelLimit() { return Gates::LimitedStages.prompt(); }
    static std::string promptOfMenu() { return Gates::Menu.prompt(); }
    static std::string promptOfPotential() { return Gates::Potential.prompt(); }
    static std::string promptOfStore() { return Gates::Store.prompt(); }
    static std::string promptOfTask() { return Gates::GrowthTasks.prompt(); }
    static std::string explor_openDesc() { return Gates::Expeditions.prompt(); }
    // This one goes by the guild's level, not the player's.
    static int limitOfGuildLevel() { return detail("guild_activity_open").asInt(); }
    // Read straight from the config row and not through a Gate, because Gate::isOpen would weigh
    // the number against the player's level.
    static std::string promptOfGuildLevel() { return valueOfConfig("guild_activity_open")["des"].asText(); }

    // --- The publisher's switches; "1" takes a feature away, but for sharing.
    static std::string vipOfStem() { return stem("vip"); }
    // Like its neighbours it returns the switch's text as it stands; isSwitchedOff makes the
    // decision out of it.
    static std::string first_payOfStem() { return stem("first_pay"); }
    static std::string inviteOfStem() { return stem("invite"); }
    static std::string huodongOfStem() { return stem("huodong"); }
    static std::string ykOfStem() { return stem("yk"); }
    // Expects the text of a switch, as in isSwitchedOff(vipOfStem()), not its name. A number other
    // than 1 leaves the feature in place.
    static bool isSwitchedOff(const std::string& stem) { return leadingInt(stem) == 1; }
    // Compared with the exact text "1", which here grants the feature; any other text leaves
    // sharing off.
    static bool WeChatStem() { return stem("share") == "1"; }

    // What the server's error id says to the player; empty when the table has no word for it.
    static std::string errorOfId(int id);
    // errorOfId has no words before this has run. onUpdateFinished calls it, so the words are
    // those that the update brought.
    static void loadErrorJson();
    // What to read while an update comes: {"hint_01": {"hint": "…"}, …}.
    static JsonValue getHintJson();
    // To be called before getHintJson. onUpdateFinished does not do it, since the hints are wanted
    // while the update is still under way.
    static void loadHintJson();
    void onUpdateFinished() override;

    // --- The player
    // For the managers of other rooms, whose members ride in it too.
    static const JsonValue& record() { return instance()->m_player.record; }
    static std::string UID() { return record()["uid"].toText(); }  // Empty before the login.
    static std::string name() { return record()["name"].asText(); }
    static std::string getPlayerSign() { return record()["sign"].asText(); }
    static std::string getPlayerTitle() { return record()["title"].asText(); }
    static std::string getServerName();
    static long getCreateTime() { return record()["create_time"].asInt64(); }
    // The id of a card, not its name; for the name to show there are the protagonist queries.
    static std::string leader_card() { return record()["leader_card"].asText(); }
    static int leader_card_type();  // 1 to 4.
    // The lineups' leader bears the player's name as long as it is the hero they began with.
    static std::string protagonistName();

    // Stays 0 until the first record has come, and updateData relies on this to tell a login from
    // a rise in level.
    static int level() { return record()["level"].asInt(); }
    static int expInTotal() { return record()["exp"].asInt(); }
    // The record counts experience from the very beginning, so what the present level needed is
    // taken off: 1250 in total at a level that starts at 1200 leaves 50.
    static int exp() { return expInTotal() - expOfLevel(level()); }  // Within the level.
    static int expOfUpgrade();                                       // 0 at the top.
    static float progressOfExp();                                    // Per cent.
    static int leadership();                                         // What a lineup may cost.
    static int maxNumOfFriend();
    static int strength() { return record()["strength"].asInt(); }
    static int smithy() { return record()["smithy"].asInt(); }

    static int gold() { return record()["gold"].asInt(); }  // Diamonds.
    // Tells a player without diamonds from a record that does not name them yet; gold() answers 0
    // for both.
    static bool isGoldNull() { return record()["gold"].isNull(); }
    static int coin() { return record()["coin"].asInt(); }
    static int fetter() { return record()["fetter"].asInt(); }
    static int friendship() { return record()["friendship"].asInt(); }
    static int farmPoint() { return record()["farmpoint"].asInt(); }
    static int guildPoint() { return record()["guild_point"].asInt(); }

    // Empty without a guild. chooseFirstScene tests this before it leads a player to the guild's
    // guard.
    static std::string myGuildId() { return record()["clan"]["clan_id"].asText(); }
    static std::string clan_name() { return record()["clan"]["clan_name"].asText(); }
    static int timeOfGuard() { return record()["clan"]["guard_attack_time"].asInt(); }
    static bool hasApplyGuild(const std::string& guildId);

    static int failingOfTower() { return record()["tower_attacked"].asInt(); }
    // The counters here come ready-made in the record. Nothing in this class counts messages, so a
    // number moves when server data brings a new one.
    static int countOfAward() { return record()["inbox_num"].asInt(); }
    static int countOfSystemMessage() { return record()["inbox_content_num"].asInt(); }
    static int countOfMessage() { return record()["friend_message"].asInt(); }
    static int countOfGifts() { return record()["friend_gift"].asInt(); }
    static int countOfWater() { return record()["friend_water"].asInt(); }
    static int countOfApply() { return record()["friend_request"].asInt(); }
    static int countOfGuildForum() { return record()["clan_message"].asInt(); }
    static int countOfGuildApply() { return record()["clan_request"].asInt(); }

    static std::string getCode() { return record()["code"].asText(); }  // To invite others with.
    static std::string getUseCode() { return record()["use_code"].asText(); }
    static int getuser_code_reward() { return record()["use_code_reward"].asInt(); }
    static int continue_login() { return record()["continue_login"].asInt(); }
    // chooseFirstScene compares this with the count it last stored on the device, and offers the
    // check-in when the two differ.
    static int accumulate_login() { return record()["accumulate_login"].asInt(); }
    static int continue_login_reward() { return record()["continue_login_reward"].asInt(); }
    static int accumulate_login_reward() { return record()["accumulate_login_reward"].asInt(); }
    static long last_sign_time() { return record()["last_sign_time"].asInt64(); }
    static int getBuyCash() { return record()["buy_cash"].asInt(); }
    // Refers into the record itself. Copy whatever has to outlast the next update or the logout.
    static const JsonValue& getCashArray() { return record()["cash"]; }
    static const JsonValue& getPresentArray() { return record()["present"]; }

    // Kept beside the record and not in it: whoever learns the time has to set it, and a logout
    // puts it back to 0.
    static long getFreeCapsule() { return instance()->m_player.freeSummonAt; }
    static void setFreeCapsule(long time) { instance()->m_player.freeSummonAt = time; }
    static int getFreeDiamondCD();  // Seconds until the next free summon.
    // Set by every reply after the first; whoever has told of the level clears it.
    static bool isLevelMarked() { return instance()->m_player.isLevelMarked; }
    // Asking isLevelMarked leaves the mark standing, so whoever announces the level must call this
    // or will announce it again.
    static void clearLevelMarked() { instance()->m_player.isLevelMarked = false; }

    // --- What the player has paid for (PlayerVip.cpp). VIP levels and sums are texts, as in their table.
    static int getPayMoney() { return record()["pay"]["money"].asInt(); }
    // Goes by the sum alone; a record without "pay" reads as 0 and also counts as never having
    // paid.
    static bool isFirstCZ() { return getPayMoney() == 0; }
    // The packs share the "pay" object with the sum "money"; the flag of a pack is 1 once it was
    // bought.
    static bool isCZOnce(const std::string& pack) { return record()["pay"][pack].asInt() == 1; }
    static bool isBuy_month_vip();
    static bool isBuy_quarter_vip();
    static int remainedMonthDay();
    static int guildGP() { return record()["guild_gp"].asInt(); }  // All that was ever spent.
    // Another name for the same total. It does not tell what is left to spend.
    static int getGuildBan() { return guildGP(); }
    static int getGuildgp() { return guildGP(); }
    static int vipLevel();
    static std::string getVipOfPlayer() { return std::to_string(vipLevel()); }
    static std::string getMaxVip();
    static std::string getMaxNumOfVipLevel(const std::string& level);
    static std::string remainMoneyToNextVipLevel();
    static int getVipRewardLevel_min();  // 0: all are taken.
    // Works because 0 stands for no reward left, so no reward may ever be given for VIP level 0.
    static bool hasVipReward() { return getVipRewardLevel_min() != 0; }
    // The mere presence of the level in the record says that its reward was taken; the value
    // beside it is not looked at.
    static bool hasGetVipRewardByVipLevel(const std::string& level) { return record()["vip"].has(level); }
    // Either condition is enough: with limits of level 30 and VIP 2, a player of level 10 with VIP
    // 3 may use it, and so may one of level 30 without VIP.
    static bool isAutoFight() { return level() >= getAutoLv() || vipLevel() >= getAutoVipLv(); }

    // --- Points (PlayerPoints.cpp)
    static PointPool pool(Pool which);
    // The pool is handed out by value at each call, so a page that counts down has to ask again
    // and not keep the old answer.
    static int AP() { return pool(Pool::AP).points(); }
    static int DP() { return pool(Pool::DP).points(); }
    static int SP() { return pool(Pool::SP).points(); }
    // The only one here that takes stored() and not points(); BP likewise has no queries for an
    // interval or a recovery.
    static int BP() { return pool(Pool::BP).stored(); }
    static int jewelEnergy() { return pool(Pool::JewelEnergy).points(); }
    static int APMax() { return pool(Pool::AP).maximum(); }
    static int DPMax() { return pool(Pool::DP).maximum(); }
    static int SPMax() { return pool(Pool::SP).maximum(); }
    static int BPMax() { return pool(Pool::BP).maximum(); }
    static int jewelEnergyMax() { return pool(Pool::JewelEnergy).maximum(); }
    static int intervalOfAPRecover() { return pool(Pool::AP).interval; }
    static int intervalOfDPRecover() { return pool(Pool::DP).interval; }
    static int intervalOfSPRecover() { return pool(Pool::SP).interval; }
    static int intervalOfJewelEnergy() { return pool(Pool::JewelEnergy).interval; }
    static int nextAPRecover() { return pool(Pool::AP).secondsToNext(); }
    static int nextDPRecover() { return pool(Pool::DP).secondsToNext(); }
    static int nextSPRecover() { return pool(Pool::SP).secondsToNext(); }
    static int allAPRecover() { return pool(Pool::AP).secondsToFull(); }
    static int allDPRecover() { return pool(Pool::DP).secondsToFull(); }
    static int allSPRecover() { return pool(Pool::SP).secondsToFull(); }
    static JsonValue APMaxCountdown() { return pool(Pool::AP).maxCountdown(); }
    static JsonValue DPMaxCountdown() { return pool(Pool::DP).maxCountdown(); }
    static JsonValue BPMaxCountdown() { return pool(Pool::BP).maxCountdown(); }
    // Bounds the points held, whereas APMaxMax bounds the maximum itself. The two are set
    // independently, this one in code and the other in the config.
    static int APLimit() { return 500; }  // Points above these are lost.
    static int DPLimit() { return 500; }
    static int APMaxMax() { return detail("all_009").asInt(); }  // No bonus lifts a maximum above these.
    static int DPMaxMax() { return detail("all_010").asInt(); }
    static int BPMaxMax() { return detail("all_011").asInt(); }

    // Today's purchases. What the next one gives and costs is -1 beyond the table, its AP 0.
    static int timesOfAPPurchase() { return record()["game_times_limit"]["energy"].asInt(); }
    // The record calls AP "energy" and DP "piaoliu_energy"; the fields of the bathhouse further
    // down follow the same pair.
    static int timesOfDPPurchase() { return record()["game_times_limit"]["piaoliu_energy"].asInt(); }
    static int timesOfFreeRipen() { return record()["game_times_limit"]["farm_speed"].asInt(); }
    static int remainTimesOfAPPurchase();
    static int remainTimesOfDPPurchase();
    static int remainTimesOfFreeRipen();
    static int APOfPurchase();
    static int DPOfPurchase();
    static int costOfAP();
    static int costOfDP();

    static int water() { return record()["water"]["water_num"].asInt(); }
    static int waterOfGetting();  // Received today.
    static int waterOfSending();  // Still to give today.
    // The three bounds for water are fixed in code, not in the config: 12 to hold, 12 to receive
    // and 20 to give.
    static int maxOfWater() { return 12; }
    static int maxOfWaterOfGetting() { return 12; }
    static int maxOfWaterOfSending() { return 20; }
    static bool canDoWater() { return record()["water"]["do_friend_water"].asInt() == 1; }

    static std::string appKeyOfBathhouse() { return record()["chat_key"].asText(); }
    // 0 when there is no room. chooseFirstScene asks for this before it opens the kitchen or the
    // bathhouse.
    static int roomOfBathhouse() { return record()["chat_id"].asInt(); }
    // A value above 0 brings the player back into the bathhouse at the start, provided that its
    // gate is open and a room is known.
    static long timeOfBathhouse() { return record()["chat_time"].asInt64(); }  // 0: not there.
    static int APOfBathhouse() { return record()["chat_energy_num"].asInt(); }
    static int DPOfBathhouse() { return record()["chat_piaoliu_energy_num"].asInt(); }
    static int energyOfBathhouse();  // The day's allowance.
    // AP and DP draw their maximum from the same allowance, so whatever changes energyOfBathhouse
    // changes both.
    static int APMaxOfBathhhouse() { return energyOfBathhouse(); }
    static int DPMaxOfBathhhouse() { return energyOfBathhouse(); }
    static int intervalOfBathhouseAPRecover();
    // DP recovers at the pace of AP here; a pace of its own would need a separate calculation.
    static int intervalOfBathhouseDPRecover() { return intervalOfBathhouseAPRecover(); }
    static int intervalOfAllAPRecover();
    static int intervalOfAllDPRecover();
    static int timeOfBathhouseRefreshing() { return BathhouseStay::RenewalClock; }
    static JsonValue calcBathhhouseAP();  // {"ap", "bathhouse_ap"}; null without a stay.
    static JsonValue calcBathhhouseDP();  // {"dp", "bathhouse_dp"}

    // --- Other players (OtherPlayers.cpp). Levels and a leader's values are -1 for a stranger.
    using Uid = const std::string&;
    // Looks only among the others. The player's own uid may therefore be unknown to it, and
    // levelOfUID tests for that uid first.
    static bool isUIDExist(Uid uid) { return instance()->m_player.others.has(uid); }
    // These also answer for the player's own uid.
    static int levelOfUID(Uid uid) {
        // The condition covers both tests, as || binds tighter than ?:. The -1 keeps a stranger
        // apart from a known player whose level reads as 0.
        return uid == UID() || isUIDExist(uid) ? anyone(uid)["level"].asInt() : -1;
    }
    // A stranger gives an empty text here, not a special value; a caller who must tell the two
    // apart asks isUIDExist.
    static std::string nameOfUID(Uid uid) { return anyone(uid)["name"].asText(); }
    static std::string codeOfUID(Uid uid) { return anyone(uid)["code"].asText(); }
    static std::string leader_cardOfUID(Uid uid) { return anyone(uid)["leader_card"].asText(); }
    static std::string getPlayerTitleOfuid(Uid uid) { return anyone(uid)["title"].asText(); }
    static std::string leaderOfUID(Uid uid);
    static int leaderLvOfUID(Uid uid);
    static std::string serverIdOfUID(Uid uid);
    // Goes in two steps: first which card leads for that player, then what this card is called for
    // the same uid.
    static std::string leaderNameOfUID(Uid uid) { return playerCardNameOfUID(uid, leaderOfUID(uid)); }
    static std::string playerCardNameOfUID(Uid uid, const std::string& card);
    static std::string protagonistNameOfUID(Uid uid);

    // From here on the plain values are read from the others alone. For the player's own uid they
    // know only what a "userlist" has said, so use strength() and its like for that.
    static int strengthOfUID(Uid uid) { return other(uid)["strength"].asInt(); }
    static int arenaBPOfUID(Uid uid) { return other(uid)["strength_5"].asInt(); }
    static int BPOfUID(Uid uid) { return other(uid)["bp"]["num"].asInt(); }
    static int BPMaxOfUID(Uid uid) { return other(uid)["bp"]["max"].asInt(); }
    static std::string guildOfUID(Uid uid) { return other(uid)["clan"]["clan_id"].asText(); }
    static std::string guildNameOfUID(Uid uid);
    static std::string signatureOfUID(Uid uid);
    static std::string activeTimeOfUID(Uid uid);
    static int leaderMaxLvOfUID(Uid uid) { return ofLeader(uid, "max_lv"); }
    static int awakeLvOfUID(Uid uid) { return ofLeader(uid, "awake_lv"); }
    static int hpOfUID(Uid uid) { return ofLeader(uid, "hp"); }
    static int attackOfUID(Uid uid) { return ofLeader(uid, "attack"); }
    static int defenseOfUID(Uid uid) { return ofLeader(uid, "defense"); }
    static int velocityOfUID(Uid uid) { return ofLeader(uid, "velocity"); }
    static int luckyOfUID(Uid uid) { return ofLeader(uid, "lucky"); }
    // Slots count from 1 to 4.
    static std::string idOfEquipOfUID(Uid uid, int slot);
    // The single values below each look the slot up anew; whoever needs several of them can take
    // this once and read them from it.
    static const JsonValue& equipDataOfUID(Uid uid, int slot);
    static int hpOfEquipOfUID(Uid uid, int slot) { return equipDataOfUID(uid, slot)["hp"].asInt(); }
    static int attOfEquipOfUID(Uid uid, int slot) { return equipDataOfUID(uid, slot)["attack"].asInt(); }
    static int defOfEquipOfUID(Uid uid, int slot) { return equipDataOfUID(uid, slot)["defense"].asInt(); }
    static int speOfEquipOfUID(Uid uid, int slot) { return equipDataOfUID(uid, slot)["velocity"].asInt(); }
    static int luckyOfEquipOfUID(Uid uid, int slot) { return equipDataOfUID(uid, slot)["lucky"].asInt(); }
    static int lvOfEquipOfUID(Uid uid, int slot) { return equipDataOfUID(uid, slot)["level"].asInt(); }
    static int equipAddProp(Uid uid,
                            int kind);  // Of all slots: 0 hp, 1 attack, 2 defense, 3 velocity, 4 lucky.

    // --- Settings of the player, kept in one file for all players of the device (PlayerSettings.cpp)
    static bool getBoolForKey(std::string_view key, bool otherwise = false);
    static int getIntegerForKey(std::string_view key, int otherwise = 0);
    static float getFloatForKey(std::string_view key, float otherwise = 0);
    static std::string getStringForKey(std::string_view key, const std::string& otherwise = {});
    // The setters share setSetting, which writes the file only when the value differs from the
    // stored one, so repeating a call costs no write.
    static void setBoolForKey(std::string_view key, bool value) { setSetting(key, value); }
    static void setIntegerForKey(std::string_view key, int value) { setSetting(key, value); }
    // Widening a float to a double loses nothing, so the stored number still stands for exactly
    // the same float.
    static void setFloatForKey(std::string_view key, float value) { setSetting(key, double{value}); }
    static void setStringForKey(std::string_view key, const std::string& value) { setSetting(key, value); }

    // --- Requests
    // Asks for the player's record; the first page of the game follows.
    void init();
    // The same after an absence. Once at a time.
    void sync();
    static void randomName(ForView<JsonValue> offered);  // With the reply's data.
    // Afterwards the queries about other players know this one's leader.
    static void getLeader(Uid uid, ForView<JsonValue> known);  // Hears the answer's data.
    static void setPlayerSign(const std::string& text, ForView<> done = {});

    // The page that the game begins with: see FirstScene.h.
    static void showCheckInOrVcity();
    // True from the moment the player's record has come until the logout.
    bool isInGame() const { return m_player.isInGame; }
    // Call this only after the record has come, because it stores UID() on the device as the last
    // player.
    void enterGame();

    // Posts "gold" and "level_up" when these have changed.
    void updateData(const JsonValue& data) override;
    using Module::updateData;
    // One assignment clears the record, the other players, the free summon and both marks, so
    // nothing of this player reaches the next. Tables, settings and a running sync are untouched.
    void onLogout() override { m_player = {}; }

private:
    // Whatever belongs to a single login. A new field of that kind goes in here, where the logout
    // resets it without further code.
    struct Player {
        JsonValue record;
        JsonValue others;  // By their uid.
        long freeSummonAt = 0;
        bool isLevelMarked = false;
        bool isInGame = false;
    };

    static int ofLevel(int level, const char* column);
    // Shortcut to the number or list of a config row; the text for the player lies beside it under
    // "des".
    static const JsonValue& detail(std::string_view key) { return valueOfConfig(key)["detail"]; }
    static std::string stem(const char* name);
    static const JsonValue& nextPurchase(int made);
    static const JsonValue& other(Uid uid) { return instance()->m_player.others[uid]; }
    // Chooses the full record for the player's own uid and the "userlist" entry for anyone else,
    // so callers need not know whom they ask about.
    static const JsonValue& anyone(Uid uid) { return uid == UID() ? record() : other(uid); }
    static int ofLeader(Uid uid, const char* value);

    Settings& settings();
    static const JsonValue& setting(std::string_view key);
    // Files the value under the present uid, unlike setting(), which falls back on the last player
    // before a login.
    static void setSetting(std::string_view key, const JsonValue& value);

    void begin(const JsonValue& data);
    void mergeRecord(const JsonValue& changes);

    // The tables hold rules that are the same for everyone, which is why they stand outside Player
    // and outlive a logout.
    Table m_levels{"json/user_exp.json"};
    Table m_config{"json/allcontrol.json"};
    Table m_purchases{"json/reply.json"};
    Table m_switches{"json/stem.json"};
    // Filled by loadErrorJson, as m_hints is by loadHintJson; both are kept across logins.
    JsonValue m_errors;
    JsonValue m_hints;
    Player m_player;
    // True while a sync is on its way. The end of the request clears it, not the logout, since the
    // request may still be running then.
    bool m_isSyncing = false;
    std::optional<Settings> m_settings;  // Read at the first use.
};
