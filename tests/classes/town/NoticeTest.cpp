/*
 * Checks when notices are due, both the fixed ones from announcement.json and those sent by the
 * server. takeDueNotices uses up a showing with each notice it returns, so the calls of a test
 * must follow the order of time.
 */
#include "Classes/Modules/Town/Notice/MNotice.h"
#include "tests/support/Managers.h"

namespace {

struct NoticeTest : ManagerTest {
    NoticeTest() {
        dir.write("download/json/announcement.json",
                  R"({"1": {"id": "f", "word": "F", "times": "2", "interval": "300",
            "expired_time": ["2024-1-1", "2024-1-1"]}})");
        MNotice::instance()->onUpdateFinished();
    }
    static void hear(const char* id, const char* until) {
        const JsonValue notice = JsonValue::object(
            {{"id", id}, {"content", "S"}, {"times", 2}, {"interval", 0}, {"expire_t", at(until)}});
        MNotice::instance()->updateData(JsonValue::object({{"notice", JsonValue::list({notice})}}));
    }
    static std::string dueAt(const char* time) {
        setNow(time);
        std::string texts;
        for (const std::string& text : MNotice::instance()->takeDueNotices()) texts += text;
        return texts;
    }
};

// More than the interval has to pass: after 300 seconds exactly nothing comes, one second later it
// does. That was the second of two showings, so 18:00 is empty.
TEST_F(NoticeTest, aFixedOneComesInItsWindowSoManyTimes) {
    for (const auto& [time, due] : {std::pair{"2023-12-31 12:00:00", ""},
                                    {"2024-1-1 12:00:00", "F"},
                                    {"2024-1-1 12:05:00", ""},
                                    {"2024-1-1 12:05:01", "F"},
                                    {"2024-1-1 18:00:00", ""}})
        EXPECT_EQ(dueAt(time), due) << time;
}

TEST_F(NoticeTest, theServersLastUntilTheyExpireOrAnotherReplyComes) {
    // The expiry second itself still counts. One showing is left after it, but the time is over.
    hear("s", "2024-2-1 12:00:00");
    EXPECT_EQ(dueAt("2024-2-1 12:00:00"), "S");
    EXPECT_EQ(dueAt("2024-2-1 12:00:01"), "");
    hear("s", "2024-3-1");
    MNotice::instance()->updateData(JsonValue::object());
    EXPECT_EQ(dueAt("2024-2-2 12:00:00"), "");
}

// F and S share one record. At 12:00 F uses it, and S must wait for time to pass. At 12:01 the
// interval of S, 0, is over but not the 300 seconds of F. Both showings are then spent.
TEST_F(NoticeTest, equalIdsCountTogether) {
    hear("f", "2024-3-1");
    EXPECT_EQ(dueAt("2024-1-1 12:00:00"), "F");
    EXPECT_EQ(dueAt("2024-1-1 12:01:00"), "S");
    EXPECT_EQ(dueAt("2024-1-1 13:00:00"), "");
}

}  // namespace
