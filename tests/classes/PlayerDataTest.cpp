/*
 * Feeds server replies to the player manager and local files to the text tables, then checks what
 * the rest of the game can read back. Replies are partial and merge into one shared MPlayerData,
 * so a test's steps depend on the replies before them. Settings and tables live under the
 * fixture's directory, which is why files are written before the call that loads them.
 */
#include "Classes/Modules/PlayerData/MPlayerData.h"

#include "Classes/Modules/Language/MLanguage.h"
#include "engine/Notifications.h"
#include "tests/support/Managers.h"

namespace {

class PlayerData : public ManagerTest {
protected:
    static void reply(const char* data) { MPlayerData::instance()->updateData(JsonValue::parse(data)); }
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
    // The rows build on one another. Gold 10 arriving again in the third row is no news, while
    // level 9 to 11 is; the first level ever received is not announced. A null player changes
    // nothing.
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
    // Sent once in the first row; later replies without a uid leave it alone.
    EXPECT_EQ(MPlayerData::UID(), "1001");
    EXPECT_EQ(MPlayerData::level(), 11);

    MPlayerData::instance()->enterGame();
    EXPECT_TRUE(MPlayerData::instance()->isInGame());
    MPlayerData::instance()->onLogout();
    EXPECT_FALSE(MPlayerData::instance()->isInGame());
    EXPECT_EQ(MPlayerData::UID(), "");
}

TEST_F(PlayerData, eachPlayerOfTheDeviceKeepsTheirSettings) {
    dir.write("user_default.json", R"({"1002": {"sound_bgm": false, "city": 0.5}})");
    reply(R"({"player": {"uid": "1001"}})");
    MPlayerData::instance()->enterGame();
    MPlayerData::setBoolForKey("sound_bgm", true);
    MPlayerData::setBoolForKey("chess_rule", false);
    reply(R"({"player": {"uid": "1002"}})");
    // The value stored for 1002 beats the default passed in.
    EXPECT_FALSE(MPlayerData::getBoolForKey("sound_bgm", true));
    // The false written a moment ago belongs to 1001, so 1002 gets the default.
    EXPECT_TRUE(MPlayerData::getBoolForKey("chess_rule", true));
    EXPECT_TRUE(MPlayerData::getBoolForKey("city", true)) << "no switch";
    // Both setters have reached the disk without a save call, and 1002's number outlives being
    // read as a switch. Parsing and writing again removes differences of spacing.
    EXPECT_EQ(JsonValue::parse(dir.read("user_default.json")).write(),
              R"({"1001":{"chess_rule":false,"sound_bgm":true},"1002":{"city":0.5,"sound_bgm":false}})");

    MPlayerData::instance()->onLogout();
    // False can come only from 1001, the player who entered the game: 1002 has no chess_rule and
    // would yield the default true.
    EXPECT_FALSE(MPlayerData::getBoolForKey("chess_rule", true)) << "until the next login the last player's";
}

TEST_F(PlayerData, tablesGiveTheWordsForErrorsAndHints) {
    dir.write("download/json/error.json", R"({"100179": {"word": "次数不足"}})");
    MPlayerData::loadErrorJson();
    MPlayerData::loadHintJson();
    EXPECT_EQ(MPlayerData::errorOfId(100179), "次数不足");
    EXPECT_EQ(MPlayerData::errorOfId(1), "");
    // No hint table was written to the directory, so this one comes from the package.
    EXPECT_FALSE(MPlayerData::getHintJson()["hint_01"]["hint"].asText().empty()) << "the packaged table";
}

TEST_F(PlayerData, textsComeFromTheTableOrStayAsWritten) {
    EXPECT_EQ(MLanguage::getString("取消"), "取消");
    // Covers usable and unusable entries: a list gives its first text, a number gives an empty
    // string, and a key that is absent gives itself.
    dir.write("language.json",
              R"({"取消": "Cancel", "确定": ["OK", "x"], "无": 5, "%1%天前": "%1% days ago"})");
    dir.write("download/json/language.json", R"({"bf_001": {"name": "Stone", "remarks1": "Hard"}})");
    dir.write("download/json/guide_newbie.json", R"({"step_1": {"name": "Tap here"}})");
    MLanguage::loadLanguageJson();
    MLanguage::instance()->onUpdateFinished();
    EXPECT_EQ(MLanguage::getString("取消"), "Cancel");
    EXPECT_EQ(MLanguage::getString("确定"), "OK");
    EXPECT_EQ(MLanguage::getString("无"), "");
    EXPECT_EQ(MLanguage::getString("重试"), "重试");
    EXPECT_EQ(MLanguage::getString("%1%天前", {3}), "3 days ago");
    // Placeholders go by number, not by position: %2% takes 7 and %1% takes "a".
    EXPECT_EQ(MLanguage::getString("%2%/%1%", {"a", 7}), "7/a");
    EXPECT_EQ(MLanguage::getStringServer("bf_001"), "Stone");
    EXPECT_EQ(MLanguage::getStringServer("bf_001", "remarks1"), "Hard");
    EXPECT_EQ(MLanguage::getStringTutorial("step_1"), "Tap here");
}

}  // namespace
