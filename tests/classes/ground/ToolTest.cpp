/*
 * Checks the small helpers of MTool, which write and read times, mend broken UTF-8, parse the
 * texts of tables and draw random samples, and then the calls that MDevice passes on to the phone.
 * The helpers are called with plain values and judged by what they return or change in place. The
 * phone calls are judged by what Browser and LocalNotifications have recorded, so recording is
 * switched on before the mail is sent.
 */
#include "Classes/ModuleBase/MTool.h"

#include "Classes/ModuleBase/MDevice.h"
#include "platform/Browser.h"
#include "platform/LocalNotifications.h"
#include "tests/support/Managers.h"

namespace {

class Tool : public ManagerTest {};

TEST_F(Tool, writesTimesThatAreLeft) {
    struct Case {
        std::string (*write)(long);
        long seconds;
        const char* text;
    };
    // Hours are not carried into days by the clock forms, so 360000 seconds give 100 hours.
    // toStringTime picks its form by size: days and hours from 86400 on, minutes and seconds below
    // 3600. For toStringCountdown the sign tells past from future, and the remainder is dropped:
    // -119 is one minute ago.
    const Case cases[] = {
        {MTool::toStringHourMinuteSecond, 3725, "01:02:05"},
        {MTool::toStringHourMinuteSecond, 360'000, "100:00:00"},
        {MTool::toStringHourMinute, 3725, "01:02"},
        {MTool::toStringMinuteSecond, 7200, "120:00"},
        {MTool::toStringDayHour, 93'600, "1天2小时"},
        {MTool::toStringTime, 86'400, "1天0小时"},
        {MTool::toStringTime, 86'399, "23:59:59"},
        {MTool::toStringTime, 3599, "59:59"},
        {MTool::toStringTime, -1, "---"},
        {MTool::toStringHourMinuteSecond, -1, "---"},
        {MTool::toStringDayHour, -1, "---"},
        {MTool::toStringCountdown, 0, "就在刚刚"},
        {MTool::toStringCountdown, -59, "就在刚刚"},
        {MTool::toStringCountdown, 59, "即将"},
        {MTool::toStringCountdown, -3600, "1小时前"},
        {MTool::toStringCountdown, -119, "1分钟前"},
        {MTool::toStringCountdown, 90'000, "1天后"},
        {MTool::toStringLevel, 7, "LV.7"},
    };
    for (const Case& c : cases) EXPECT_EQ(c.write(c.seconds), c.text) << c.seconds;
}

TEST_F(Tool, repairsWhatPlayersTyped) {
    struct Case {
        std::string typed;
        const char* corrected;
    };
    // Each byte that can't stay becomes one question mark, so the length in bytes is kept; a
    // four-byte emoji gives four. The literals are split because an a right after a hex escape
    // would be read as another digit of it.
    for (auto [text, corrected] : {Case{"勇者ab", "勇者ab"},
                                   {"\x8F"
                                    "a",
                                    "?a"},
                                   {"\xC3(", "?("},
                                   {"\xE5\x8B"
                                    "a",
                                    "??a"},
                                   {"a😀b", "a????b"},
                                   {"\xE5", "?"}}) {
        // The text is changed in place, which is why the loop takes its cases by value.
        MTool::correctUtfBytes(text);
        EXPECT_EQ(text, corrected);
    }
    EXPECT_EQ(MTool::calcCharCount("勇者王ab"), 5);
    // The first byte of a character tells its length in bytes; a byte from its middle gives 0.
    EXPECT_EQ(MTool::checkUtfHead("勇"[0]), 3);
    EXPECT_EQ(MTool::checkUtfHead("勇"[1]), 0);
}

TEST_F(Tool, readsTheTextsOfTables) {
    EXPECT_EQ(MTool::timeToSecond("5:00:00"), 18'000);
    // Two parts are hours and minutes, not minutes and seconds: 1:30 is 5400.
    EXPECT_EQ(MTool::timeToSecond("1:30"), 5400);
    EXPECT_EQ(MTool::timeToSecond(""), 0);
    EXPECT_EQ(MTool::pointByString("10;-20.5"), (Vec2{10, -20.5f}));
    EXPECT_EQ(MTool::pointByString("10;20;"), (Vec2{10, 20}));
    // Anything but two numbers gives the zero point, though one trailing semicolon is accepted.
    for (const char* none : {"1;2;3", "1;"}) EXPECT_EQ(MTool::pointByString(none), Vec2()) << none;
    EXPECT_EQ(MTool::split("a,,b", ",").size(), 2u);

    std::vector<std::string> list;
    // Empty texts and repeated ones are not added.
    for (const char* text : {"a", "", "b", "a"}) MTool::addList(text, list);
    EXPECT_EQ(list, (std::vector<std::string>{"a", "b"}));

    // Months count from 0 as in struct tm, so 1972, 1, 29 is the leap day. Month 12 runs over into
    // the next January.
    const auto date = [](int year, int month, int day) {
        return MTool::timegm({.tm_mday = day, .tm_mon = month, .tm_year = year - 1900});
    };
    EXPECT_EQ(date(1970, 0, 1), 0);
    EXPECT_EQ(date(1972, 2, 1) - date(1972, 1, 29), 86'400);
    EXPECT_EQ(date(1999, 12, 1), date(2000, 0, 1));
}

TEST_F(Tool, samplesAmongWhatIsNotExcluded) {
    std::set<int> seen;
    // A single draw shows only two numbers; over 200 draws all four allowed ones should turn up,
    // and never 1 or 4.
    for (int i = 0; i < 200; ++i) {
        const std::set<int> drawn = MTool::sampling(6, 2, {1, 4});
        EXPECT_EQ(drawn.size(), 2u);
        seen.insert(drawn.begin(), drawn.end());
    }
    EXPECT_EQ(seen, (std::set<int>{0, 2, 3, 5}));
    EXPECT_EQ(MTool::sampling(3, 2, {1}), (std::set<int>{0, 2}));
    EXPECT_TRUE(MTool::sampling(2, 2, {0, 1}).empty());
}

TEST_F(Tool, phoneIsAskedByTheNamesOfTheGame) {
    Browser::recordOnly();
    MDevice::setSupportAddress("help@example.com");
    MDevice::sendBugEmail("区服S1");
    ASSERT_FALSE(Browser::recorded().empty());
    EXPECT_TRUE(Browser::recorded().back().starts_with("mailto:help@example.com"))
        << Browser::recorded().back();

    MDevice::schedulePushTansuo(-1, "回来了");
    ASSERT_EQ(LocalNotifications::scheduled().size(), 1u);
    // The -1 must arrive unchanged.
    EXPECT_EQ(LocalNotifications::scheduled()[0].seconds, -1);
    LocalNotifications::setOpenedFrom(LocalNotifications::Kind::Expedition);
    EXPECT_TRUE(MDevice::isFromPushTansuo());
    EXPECT_FALSE(MDevice::isFromPushVerify());
    LocalNotifications::setOpenedFrom(std::nullopt);
    MDevice::cancelAllLocalNotifications();
    EXPECT_TRUE(LocalNotifications::scheduled().empty());
}

}  // namespace
