/*
 * Checks the player's own data and what is derived from it: news of changes, opened gates, VIP and
 * level values, other players, per-player settings and translated texts. Data comes in two ways,
 * as JSON tables written to a temporary directory and as server replies merged into the managers.
 * Tables must be written before the call that loads them, and a loaded table stays in use until
 * the next load. Several tests run their replies in sequence on one player, so each result also
 * depends on the state that the reply before it left behind.
 */
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/Modules/Player/PlayerData/PlayerVip.h"
#include "engine/Director.h"
#include "engine/Notifications.h"
#include "tests/support/Managers.h"
#include "tests/support/Tables.h"

namespace {

class PlayerData : public ManagerTest {
protected:
    static void reply(const char* data) { ManagerLists::merge(JsonValue::parse(data)); }

    Director director;  // A logout also ends a battle.
};

TEST_F(PlayerData, tellsOfGoldAndLevels) {
    std::string news;
    const Ref<Object> observer = make<Object>();
    for (const char* name : {"gold", "level_up"})
        Notifications::observe(observer, name,
                               [&news, name](const std::string&) { news += std::string(name) + " "; });
    struct Case {
        const char* data;
        const char* news;
    };
    // The rows share one player and build on each other. The first level to arrive is no rise, so
    // only gold is told; the third row repeats gold 10 and tells only of the level; a fall to 3 is
    // news as well. A null player changes nothing, which is why the uid and level 11 are still
    // there afterwards.
    for (const auto& [data, expected] :
         {Case{R"({"player": {"uid": "1001", "gold": 10, "level": 9}})", "gold "},
          {R"({"player": {"coin": 5}, "userlist": {"7": {"name": "A"}}})", ""},
          {R"({"player": {"gold": 10, "level": 11}})", "level_up "},
          {R"({"player": {"gold": 3}})", "gold "},
          {R"({"player": null, "task": {}})", ""}}) {
        news.clear();
        reply(data);
        EXPECT_EQ(news, expected) << data;
    }
    EXPECT_EQ(MPlayerData::UID(), "1001");
    EXPECT_EQ(MPlayerData::level(), 11);

    MPlayerData::instance()->enterGame();
    EXPECT_TRUE(MPlayerData::instance()->isInGame());
    MPlayerData::instance()->onLogout();
    EXPECT_FALSE(MPlayerData::instance()->isInGame());
    EXPECT_EQ(MPlayerData::UID(), "");
}

TEST_F(PlayerData, aGateThatIsPassedIsAnnouncedOnce) {
    dir.write("download/json/allcontrol.json",
              R"({"gn_drift": {"detail": 10}, "gn_farm": {"detail": 9}, "gn_arena": {"detail": 12}})");
    loadAllTables();
    // Reads the flags that one reply has set and clears them at once, so that the next call
    // reports only what its own reply brings.
    const auto announced = [](const char* data) {
        reply(data);
        std::string names;
        for (const char* name : {"DriftOpen", "FarmOpen", "ArenaOpen", "GuildOpen"}) {
            if (PlayerSettings::getBoolForKey(name)) names += name;
            PlayerSettings::setBoolForKey(name, false);
        }
        return names;
    };
    // The farm's gate at 9 is met by the first level that arrives, and that isn't announced. Going
    // from 9 to 11 passes 10 and opens the drift; reaching 12 exactly opens the arena.
    EXPECT_EQ(announced(R"({"player": {"uid": "1", "level": 9}})"), "");
    EXPECT_EQ(announced(R"({"player": {"level": 11}})"), "DriftOpen");
    EXPECT_EQ(announced(R"({"player": {"level": 12}})"), "ArenaOpen");
}

TEST_F(PlayerData, levelsAndVipGiveWhatTheirTablesSay) {
    dir.write("download/json/user_exp.json", R"({"1": {"user_exp": 0, "cost": "10", "friend": 5},
        "2": {"user_exp": 100, "cost": "12", "friend": 5, "anvil": "Anvil"}})");
    dir.write("download/json/vip.json",
              R"([{"vip_lv": "0"}, {"vip_lv": "1", "gold_cost": 100, "cost": 3, "energy": 2},
        {"vip_lv": "2", "gold_cost": 500}])");
    dir.write("download/json/reply.json", R"({"1": {"gold": {"gold": 20}, "reply_energy": {"energy": 60}}})");
    dir.write("download/json/language.json", R"({"jiesuan_01": {"name": "More"}})");
    loadAllTables();
    reply(R"({"player": {"level": 1, "exp": 25, "guild_gp": 499}})");
    EXPECT_EQ(MPlayerData::progressOfExp(), 25);
    // Three texts joined: VIP level 1, 1 left of the 500 for the next level after 499, and 2 as
    // the highest level.
    EXPECT_EQ(PlayerVip::getVipOfPlayer() + PlayerVip::remainMoneyToNextVipLevel() + PlayerVip::getMaxVip(),
              "112");
    EXPECT_EQ(PlayerVip::getVipRewardLevel_min(), 1);
    EXPECT_EQ(PlayerPoints::costOfAP(), 20);

    reply(R"({"player": {"level": 2, "exp": 100, "vip": {"1": 1}, "game_times_limit": {"energy": 1}}})");
    // Level 2 is the last in the table, so there is no next threshold to measure against and
    // progress counts as full.
    EXPECT_EQ(MPlayerData::progressOfExp(), 100) << "the top";
    EXPECT_FALSE(PlayerVip::hasVipReward());
    // Only what changes from level 1 to 2 gets an entry: cost does, friend stays at 5 and is left
    // out. The 15 shown is the level's 12 plus the 3 that VIP level 1 adds. The part after the bar
    // comes from the language table, and is empty for the anvil.
    EXPECT_EQ(MPlayerData::getUserLevelInfo(),
              (std::vector<std::string>{"阵容COST上限升至 </Yel15>|More", "Anvil|"}));
    // One recovery has been used, and the reply table has a price only for the first.
    EXPECT_EQ(PlayerPoints::costOfAP(), -1);
}

TEST_F(PlayerData, theMonthlyCardRunsUntilFiveAfterItsLastDay) {
    EXPECT_FALSE(PlayerVip::isBuy_month_vip());
    reply(R"({"player": {"month_vip": {"expired": "20240101"}}})");
    for (const auto& [now, days] :
         {std::pair{"2023-12-31 04:59:59", 2}, {"2024-1-2 04:59:59", 1}, {"2024-1-2 05:00:00", 0}}) {
        // A card that expires on 20240101 runs until five in the morning of January 2. One second
        // earlier still counts as a day, and at five sharp none is left.
        setNow(now);
        EXPECT_EQ(PlayerVip::remainedMonthDay(), days) << now;
    }
}

TEST_F(PlayerData, othersAreKnownUntilTheLogout) {
    loadAllTables();
    reply(
        R"({"player": {"uid": "1", "level": 3, "strength": 80, "sign": "Hello"},
        "userlist": {"7": {"name": "A", "level": 9, "leader_card": "card_4101",
        "leader": {"sid": "card_4101"}, "equip": {"1": {"hp": 5}, "4": {"hp": 6}}}}})");
    // The player's own uid is answered from the player's data, another's from the user list, and
    // an unknown one with -1.
    EXPECT_EQ(std::tuple(OtherPlayers::levelOfUID("1"), OtherPlayers::levelOfUID("7"),
                         OtherPlayers::levelOfUID("8")),
              std::tuple(3, 9, -1));
    EXPECT_EQ(OtherPlayers::strengthOfUID("1"), 80) << "of whom the list needn't speak";
    EXPECT_EQ(OtherPlayers::signatureOfUID("1"), "Hello");
    // Sums the property over the pieces worn: hp 5 in slot 1 and hp 6 in slot 4 make 11. No piece
    // has the property of index 5, which gives 0.
    EXPECT_EQ(OtherPlayers::equipAddProp("7", 0), 11);
    EXPECT_EQ(OtherPlayers::equipAddProp("7", 5), 0);
    EXPECT_EQ(OtherPlayers::leaderNameOfUID("7"), "A");
    reply(R"({"userlist": {"7": {"leader": {"sid": "card_5012"}}}})");
    // With card_4101 as leader the name was the player's own, "A"; with card_5012 it is the name
    // of the card.
    EXPECT_EQ(OtherPlayers::protagonistNameOfUID("7"), "小九");
    ManagerLists::logOut();
    EXPECT_FALSE(OtherPlayers::isUIDExist("7"));
}

TEST_F(PlayerData, whatIsSetBeforeTheLoginIsReadBack) {
    // No reply has named a player yet, so the device's settings are the only place that knows a
    // uid.
    Settings::device().set("uid", "1001");
    PlayerSettings::setFloatForKey("city", 0.25f);
    EXPECT_EQ(PlayerSettings::getFloatForKey("city", 0.5f), 0.25f);
    // The value stored under "city" is a fraction. Asking for an integer doesn't convert it but
    // gives the default.
    EXPECT_EQ(PlayerSettings::getIntegerForKey("city", 7), 7) << "another kind";
}

TEST_F(PlayerData, theServersMessagesAreFilledIn) {
    dir.write("download/json/language.json", R"({"lent": {"name": "%1% lent %2% at %3%%%"}})");
    loadAllTables();
    // A message is a key and a list of arguments. An object with t 1 stands for a card and becomes
    // its name; the nested list, the object with t 2 and the missing third argument leave their
    // places blank. Without a list the text keeps its placeholders, and with something other than
    // a list the result is empty. The doubled percent sign prints as one.
    for (const auto& [message, text] :
         {std::pair{R"(["lent", ["A", {"t": 1, "v": "card_5012"}, 5]])", "A lent 小九 at 5%"},
          {R"(["lent", [[1], {"t": 2, "v": "x"}]])", " lent  at %"},
          {R"(["lent"])", "%1% lent %2% at %3%%%"},
          {R"(["lent", 5])", ""},
          {"[]", ""}})
        EXPECT_EQ(MLanguage::getStringServer(JsonValue::parse(message)), text) << message;
    // Days count modulo 7 from Sunday as 0, also below zero: -6 is the same day as 1, Monday.
    EXPECT_EQ(MLanguage::weekDay(-6) + MLanguage::weekDay(0) + MLanguage::weekDay(14), "周一周日周日");
}

TEST_F(PlayerData, eachPlayerOfTheDeviceKeepsTheirSettings) {
    dir.write("user_default.json", R"({"1002": {"sound_bgm": false, "city": 0.5}})");
    reply(R"({"player": {"uid": "1001"}})");
    MPlayerData::instance()->enterGame();
    PlayerSettings::setBoolForKey("sound_bgm", true);
    PlayerSettings::setBoolForKey("chess_rule", false);
    // The new uid alone switches the settings, without enterGame. Player 1002 has no chess_rule
    // and gets the default instead of 1001's value, and a number under "city" isn't accepted as a
    // switch.
    reply(R"({"player": {"uid": "1002"}})");
    EXPECT_FALSE(PlayerSettings::getBoolForKey("sound_bgm", true));
    EXPECT_TRUE(PlayerSettings::getBoolForKey("chess_rule", true));
    EXPECT_TRUE(PlayerSettings::getBoolForKey("city", true)) << "no switch";
    // Parsed and written again so that the layout of the file doesn't matter. Both players must be
    // in it, each under their own uid.
    EXPECT_EQ(JsonValue::parse(dir.read("user_default.json")).write(),
              R"({"1001":{"chess_rule":false,"sound_bgm":true},"1002":{"city":0.5,"sound_bgm":false}})");

    MPlayerData::instance()->onLogout();
    // The stored false can only be 1001's, as 1002 has no such entry. It was 1001 who entered the
    // game; 1002 was only named by a reply.
    EXPECT_FALSE(PlayerSettings::getBoolForKey("chess_rule", true))
        << "until the next login the last player's";
}

TEST_F(PlayerData, tablesGiveTheWordsForErrorsAndHints) {
    dir.write("download/json/error.json", R"({"100179": {"word": "次数不足"}})");
    GameTerms::loadErrorJson();
    GameTerms::loadHintJson();
    EXPECT_EQ(GameTerms::errorOfId(100179), "次数不足");
    EXPECT_EQ(GameTerms::errorOfId(1), "");
    // No hint table was written to the directory, so this one has to come with the game.
    EXPECT_FALSE(GameTerms::getHintJson()["hint_01"]["hint"].asText().empty()) << "the packaged table";
}

TEST_F(PlayerData, textsComeFromTheTableOrStayAsWritten) {
    // Before a table is loaded, a text serves as its own translation.
    EXPECT_EQ(MLanguage::getString("取消"), "取消");
    dir.write("language.json",
              R"({"取消": "Cancel", "确定": ["OK", "x"], "无": 5, "%1%天前": "%1% days ago"})");
    dir.write("download/json/language.json", R"({"bf_001": {"name": "Stone", "remarks1": "Hard"}})");
    dir.write("download/json/guide_newbie.json", R"({"step_1": {"name": "Tap here"}})");
    MLanguage::loadLanguageJson();
    MLanguage::instance()->onUpdateFinished();
    // The kind of entry decides: a text is used as it is, a list gives its first element, and a
    // number gives an empty text. A text without an entry comes back unchanged.
    EXPECT_EQ(MLanguage::getString("取消"), "Cancel");
    EXPECT_EQ(MLanguage::getString("确定"), "OK");
    EXPECT_EQ(MLanguage::getString("无"), "");
    EXPECT_EQ(MLanguage::getString("重试"), "重试");
    EXPECT_EQ(MLanguage::getString("%1%天前", {3}), "3 days ago");
    // The numbers in the placeholders choose the arguments, so a translation may change their
    // order. Filling in also works for a text without an entry.
    EXPECT_EQ(MLanguage::getString("%2%/%1%", {"a", 7}), "7/a");
    // Server texts come from the table under download/json and not from the language.json above
    // it. The field is "name" unless another is given.
    EXPECT_EQ(MLanguage::getStringServer("bf_001"), "Stone");
    EXPECT_EQ(MLanguage::getStringServer("bf_001", "remarks1"), "Hard");
    EXPECT_EQ(MLanguage::getStringTutorial("step_1"), "Tap here");
}

}  // namespace
