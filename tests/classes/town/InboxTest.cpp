/*
 * Checks how mails become lists: the awards of MAward, the system messages of MNSystem and the
 * rows of MNotification. Replies are merged through ManagerLists, and the lists are read
 * afterwards. The type of a mail decides where it goes: in these tests type 1 gives awards and
 * type 2 gives messages.
 */
#include "Classes/Modules/Town/Notification/Award/MAward.h"
#include "Classes/Modules/Town/Notification/Award/VWAwardTaken.h"
#include "Classes/Modules/Town/Notification/MNSystem.h"
#include "Classes/Modules/Town/Notification/MNotification.h"
#include "engine/Director.h"
#include "tests/support/Managers.h"
#include "tests/support/Requests.h"
#include "tests/support/Tables.h"

namespace {

struct InboxTest : ManagerTest {
    static void hear(const char* data) { ManagerLists::merge(JsonValue::parse(data)); }
    // Writes an award as mail, id and count. Gold and coin have no id, so 500 gold from mail a
    // reads "a:x500".
    static std::string awards() {
        std::string text;
        for (const MAward::Line& line : MAward::lines())
            text += line.mail + ':' + line.award.id + 'x' + std::to_string(line.award.count) + ' ';
        return text;
    }

    Director director;
};

// Unlike most state, a mail is not merged with its former self: the second a has only item 1002,
// and the gold and item 1001 of the first are gone. Null deletes a mail, and a reply without an
// inbox leaves the mails alone.
TEST_F(InboxTest, mailsAreReplacedWholeAndNoneReachesTheNextPlayer) {
    hear(R"({"inbox": {"a": {"type": 1, "award": {"item": {"1002": 3, "1001": 1}, "gold": 500}},
                       "b": {"type": 3, "award": {"gold": 1}}, "c": {"type": 2}}})");
    EXPECT_EQ(awards(), "a:x500 a:1001x1 a:1002x3 ");
    EXPECT_EQ(MAward::lines()[0].from, "未知");
    hear(R"({"inbox": {"a": {"type": 1, "award": {"item": {"1002": 3}}}, "c": null}})");
    hear(R"({"player": {"coin": 1}})");
    EXPECT_EQ(awards(), "a:1002x3 ");
    EXPECT_EQ(MNSystem::count(), 0);

    ManagerLists::logOut();
    EXPECT_EQ(awards(), "");
    hear(R"({"inbox": {"d": {"type": 1, "award": {"coin": 2}}}})");
    EXPECT_EQ(awards(), "d:x2 ");
}

// Rows from counters come before the messages, which go by add_time from 300 down to 100. Content
// given as a list is a text's name with its values, here the rank 3. No row appears for
// friend_water at level 1, and a row with empty text closes the list.
TEST_F(InboxTest, rowsFollowTheCountersWithTheNewestMessageFirst) {
    loadAllTables();
    hear(
        R"({"player": {"level": 1, "tower_attacked": 2, "friend_water": 1, "clan_message": 4, "clan_request": 5, "inbox_content_num": 4},
             "inbox": {"a": {"type": 2, "add_time": 100, "content": "old"}, "b": {"type": 2, "add_time": 300, "content": "new"},
                       "c": {"type": 2, "add_time": 200, "content": ["mail_rank", [3]]}}})");
    std::vector<std::string> texts;
    for (const InboxRow& row : MNotification::rows()) texts.push_back(row.text);
    EXPECT_EQ(texts, (std::vector<std::string>{"无尽之塔您所占领的2层被击败", "有5个人申请加入您公会",
                                               "您收到4条公会留言", "new",
                                               "您在本周的征战排行中名列第3位，特此嘉奖。", "old", ""}));
}

// The count sent is 1 whatever the mail holds, 500 gold included. Things with an id are nested
// under their kind, except the spirit, which goes without its id.
TEST_F(InboxTest, takingNamesTheAwardButNotItsCount) {
    std::string log;
    Requests requests(log);
    hear(
        R"({"inbox": {"a": {"type": 1, "award": {"gold": 500, "item": {"1001": 3}, "spirit": {"s1": 2}}}}})");
    EXPECT_EQ(awards(), "a:x500 a:1001x3 a:s1x2 ");
    for (const MAward::Line& line : MAward::lines()) MAward::take(line, {});
    EXPECT_EQ(requests.answerAll(), R"(["Inbox.take","a",{"gold":1}]["Inbox.take","a",{"item":{"1001":1}}])"
                                    R"(["Inbox.take","a",{"spirit":1}])");
}

// Awards with the same caption are neighbours, so the list doesn't follow the order of the data.
// The gold, whose count is given as text, has no row.
TEST_F(InboxTest, whatIsUsedInOnePlaceStandsTogether) {
    dir.write("download/json/item.json",
              R"({"a": {"type": 3}, "b": {"type": 9}, "c": {"type": 6}, "d": {"type": 1}})");
    loadAllTables();
    std::string rows;
    for (const TakenAward& award :
         TakenAward::of(JsonValue::parse(R"({"coin": 5, "gold": "7", "money": 1, "friendship": 2,
            "item": {"b": 2, "c": 1, "a": 1, "d": 1}, "card": {"x": 1, "y": 1}})")))
        rows += award.caption + std::string(Element::stringOfType(award.element.type)) + ' ';
    EXPECT_EQ(rows, "去居所card 去居所card 去召唤friendship 去召唤item 去锻造item item item coin money ")
        << "money, which no place of its own takes, comes last";
}

}  // namespace
