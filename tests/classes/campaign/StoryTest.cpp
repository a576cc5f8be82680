/*
 * Checks the words and numbers that the client shows around a battle: story lines, the speakers of
 * a battle guide, and the pages after a defeat or a prize. Small tables and replies go straight
 * into the functions that turn them into lines or lists, and the results are compared as plain
 * values. The player's name and leader card come from the shared player data, which is set before
 * each test; lines spoken by the player depend on it.
 */
#include "Classes/Battle/Results/Outcome.h"
#include "Classes/Battle/Results/VBattleFail.h"
#include "Classes/Battle/Story/BattleGuide.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Tasks/BeStrong/MBeStrong.h"
#include "Classes/Widgets/Reveal/HeroShow.h"
#include "Classes/Widgets/Story/StoryLines.h"
#include "tests/support/Managers.h"
#include "tests/support/Tables.h"

namespace {

using StoryLines::Moment;

class Story : public ManagerTest {
protected:
    Story() {
        loadAllTables();
        // The name replaces the word "player" in what is told, and the leader card decides whose
        // picture the player's lines carry. The expected texts below rest on both.
        MPlayerData::instance()->updateData(
            JsonValue::parse(R"({"player": {"name": "阿明", "leader_card": "card_4103"}})"));
    }

    // Puts all lines into one text, each as side, name, colon, words and a space. "2小九:走 " is a
    // line of 小九 on side 2, and a line with no name and no words still shows as "2: ".
    static std::string told(const std::vector<StoryMsg>& lines) {
        std::string all;
        for (const StoryMsg& line : lines)
            all += std::to_string(line.side) + line.name + ":" + line.text + " ";
        return all;
    }
};

TEST_F(Story, linesRunToTheFirstGapInThePlayersOwnWords) {
    // Row 03 is missing, so 04 isn't told although it is there. The key d_1_10_01 begins with the
    // same letters as the story asked for, but belongs to another one.
    const JsonValue table = JsonValue::parse(R"({
        "d_1_1_01": {"name": "小九", "direction": "2", "speak": "player，player！", "speak2": 0},
        "d_1_1_02": {"name": "player", "chara_id_1": "x", "direction": "1", "speak": "一", "speak2": "二", "speak3": "三"},
        "d_1_1_04": {"speak": "跳过"},
        "d_1_10_01": {"speak": "别处"}})");
    const std::vector<StoryMsg> lines = StoryLines::ofStory(table, "d_1_1", Moment::Ending);
    // In the first row one "player" becomes the name and the second stays as it is. Of the three
    // texts in row 02 the ending tells the third.
    EXPECT_EQ(told(lines), "2小九:阿明，player！ 1阿明:三 ");
    EXPECT_EQ(lines[1].character, "card_4103");
    // The voice is found by the key of the row that the line came from.
    EXPECT_EQ(lines[1].voice, "serif2_d_1_1_02.mp3");
    EXPECT_EQ(StoryLines::ofSection(table, "d_1_1", Moment::Beginning).size(), 3u);
}

TEST_F(Story, lineStaysUntilItIsReadAndSpoken) {
    const std::string tenCharacters = "一二三四五六七八九十";
    EXPECT_DOUBLE_EQ(StoryLines::readingTime(tenCharacters, 0), 3.1);
    // A voice of 5 gives 6 and not 3.1 + 5: the line is read while it is spoken, so the two times
    // aren't added.
    EXPECT_DOUBLE_EQ(StoryLines::readingTime(tenCharacters, 5), 6);
}

TEST_F(Story, speakersOfAGuideKeepTheirSides) {
    // The player's lines go to side 2 and the others' to side 1, even when a new speaker comes in.
    // Of the player's three texts in step 2 the one under player3 is told, while step 3 has just
    // the plain one and gives an empty line in its place. The sound and the closing action_end
    // aren't told.
    EXPECT_EQ(told(BattleGuide::linesOf(JsonValue::parse(R"({
        "1": {"card_5012": {"小九": "player！", "sound": "a.mp3"}},
        "2": {"player": {"player": "一", "player3": "三", "player4": "四"}},
        "3": {"player": {"player": "只有他"}},
        "4": {"card_3002": {"了尘": "善"}},
        "5": {"card_5012": {"小九": "走"}},
        "action_end": {"type": "end"}})"))),
              "1小九:阿明！ 2阿明:三 2: 1了尘:善 1小九:走 ");
}

TEST_F(Story, everySpeakerOfOurStoryHasAPicture) {
    // The row goes through the same reading as in the story, so a speaker with no picture is found
    // here and named by its key.
    for (const char* file : {"json/serif.json", "json/serif2.json"})
        for (const auto& [key, row] : JsonValue::parse(*Files::read(file)).members())
            EXPECT_TRUE(Files::exists(MHero::pathImgOfId(StoryLines::ofRow(row).character))) << key;
}

using Results = Story;

TEST_F(Results, reviveIsFreeWhileFreeOnesAreLeft) {
    struct Case {
        const char* data;
        int free, cost;
    };
    // A free revive makes the cost 0 whatever price the reply gives; the 50 counts once none is
    // left. Numbers may come as text, and null or a missing price counts as 0.
    for (const auto [data, free, cost] : {Case{R"({"free_num": 2, "cost": 50})", 2, 0},
                                          {R"({"free_num": "1", "cost": 50})", 1, 0},
                                          {R"({"free_num": 0, "cost": "50"})", 0, 50},
                                          {R"({"free_num": null})", 0, 0}}) {
        const Outcome lost(
            Outcome::parametersOf({.reply = JsonValue::object({{"data", JsonValue::parse(data)}})}));
        EXPECT_EQ(lost.freeRevives(), free) << data;
        EXPECT_EQ(lost.reviveCost(), cost) << data;
    }
}

TEST_F(Results, summaryNamesTheLowestRating) {
    struct Case {
        std::array<int, 3> ratings;
        std::string key;
    };
    // The place of the lowest number decides: third gives bf_001, second bf_002, first bf_003. The
    // order of the other two doesn't matter. When two share the lowest, there is no summary.
    for (const auto& [ratings, key] : {Case{{80, 60, 20}, "bf_001"},
                                       {{60, 80, 20}, "bf_001"},
                                       {{60, 20, 80}, "bf_002"},
                                       {{80, 20, 60}, "bf_002"},
                                       {{20, 60, 80}, "bf_003"},
                                       {{20, 20, 80}, ""},
                                       {{20, 80, 20}, ""}}) {
        const char* summary = VBattleFail::summaryOf(ratings);
        // No summary comes as a null pointer, which can't be compared with a string and is turned
        // into an empty one first.
        EXPECT_EQ(summary ? summary : "", key) << ratings[0] << ' ' << ratings[1] << ' ' << ratings[2];
    }
}

TEST_F(Results, adviceBeginsWithTheLowestScoreAndLeadsNowhereThatIsShut) {
    // The level is set before the reply is handed over, because it decides which advice is open.
    // The reply is the same for both levels.
    const auto adviceAtLevel = [](int level) {
        MPlayerData::instance()->updateData(
            JsonValue::object({{"player", JsonValue::object({{"level", level}})}}));
        MBeStrong::getNeedDo(
            JsonValue::parse(R"({"win": 2, "lineup_strength": 80, "samurai_star": 59, "gem_star": 130,
                                              "equip_star": 0, "skill_score": null})"),
            0);
        std::string listed;
        for (int i = 0; i < MBeStrong::getCanDoNum(); ++i)
            listed += MBeStrong::getTitleByIdx(i) + std::to_string(MBeStrong::getScoreByIdx(i)) +
                      MBeStrong::getScoreDescByIdx(i) + " ";
        return listed;
    };
    // The advice comes in rising order of score. The gems' 130 is shown as 100, and the skills,
    // whose score is null, don't appear.
    EXPECT_EQ(adviceAtLevel(14),
              "锻造装备0急需提升 召唤武将24有待提高 调整阵容62更上一层 合成宝石100追求完美 ");
    // One level lower the equipment and the gems are gone, even though equipment has the lowest
    // score of all.
    EXPECT_EQ(adviceAtLevel(13), "召唤武将24有待提高 调整阵容62更上一层 ");
}

TEST_F(Results, revealRepeatsCountsButNotWithoutEnd) {
    using Ids = std::vector<std::string>;
    // Each hero is repeated by its count, in the order of the keys: twice "a", then "b". A text
    // such as "from" and a count below 0 add nothing. A plain list keeps its own order.
    EXPECT_EQ(HeroShow::heroesOf(JsonValue::parse(R"({"b": 1, "a": 2, "from": "x", "c": -1})")),
              (Ids{"a", "a", "b"}));
    EXPECT_EQ(HeroShow::heroesOf(JsonValue::parse(R"(["b", "a"])")), (Ids{"b", "a"}));
    // The count comes from the reply, so the list must have a limit, or this one would be asked to
    // hold two billion names.
    EXPECT_LE(HeroShow::heroesOf(JsonValue::parse(R"({"a": 2000000000})")).size(), 100u);
}

}  // namespace
