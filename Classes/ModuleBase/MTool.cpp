/*
 * Turns counts of seconds into texts, measures and mends UTF-8, and reads the small values that
 * tables keep as text. The functions share no state and can be called in any order. The clock and
 * day formatters answer "---" to a negative count, while toStringCountdown() reads one as a moment
 * that has passed. Divisions drop whatever is smaller than the last unit shown.
 */
#include "Classes/ModuleBase/MTool.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Durations.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"

using namespace durations;

namespace {

std::string clockText(long seconds, const char* format, const std::vector<TextArgument>& parts) {
    return seconds < 0 ? "---" : formatPrintf(format, parts);
}

}  // namespace

std::string MTool::toStringDayHour(long seconds) {
    if (seconds < 0) return "---";
    return MLanguage::getString("%1%天%2%小时", {seconds / day, seconds % day / hour});
}

std::string MTool::toStringHourMinuteSecond(long seconds) {
    return clockText(seconds, "%02d:%02d:%02d", {seconds / hour, seconds % hour / minute, seconds % minute});
}

std::string MTool::toStringHourMinute(long seconds) {
    return clockText(seconds, "%02d:%02d", {seconds / hour, seconds % hour / minute});
}

std::string MTool::toStringMinuteSecond(long seconds) {
    return clockText(seconds, "%02d:%02d", {seconds / minute, seconds % minute});
}

// 3599 gives "59:59", 3600 gives "01:00:00", and 90000 gives one day and one hour. A negative
// count ends in toStringMinuteSecond(), which answers "---".
std::string MTool::toStringTime(long seconds) {
    if (seconds >= day) return toStringDayHour(seconds);
    return seconds < hour ? toStringMinuteSecond(seconds) : toStringHourMinuteSecond(seconds);
}

std::string MTool::toStringCountdown(long seconds) {
    struct Unit {
        long seconds;
        const char *past, *future;
    };
    constexpr Unit units[] = {
        {day, "%1%天前", "%1%天后"}, {hour, "%1%小时前", "%1%小时后"}, {minute, "%1%分钟前", "%1%分钟后"}};
    const bool isPast = seconds <= 0;
    const long distance = std::abs(seconds);
    // The first unit that fits is taken, so the longest must stand first: 150 gives two minutes
    // ahead, -7200 two hours ago.
    for (const Unit& unit : units)
        if (distance >= unit.seconds)
            return MLanguage::getString(isPast ? unit.past : unit.future, {distance / unit.seconds});
    // Less than a minute either way; 0 itself counts as past.
    return MLanguage::getString(isPast ? "就在刚刚" : "即将");
}

int MTool::calcCharCount(std::string_view text) {
    // Bytes of the form 10xxxxxx continue a character and aren't counted: "1天" has four bytes and
    // gives 2.
    return static_cast<int>(std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; }));
}

int MTool::checkUtfHead(char byte) {
    // A plain char may be signed, and then bytes from 0x80 up would be negative and pass for
    // ASCII.
    const auto lead = static_cast<unsigned char>(byte);
    if (lead < 0x80) return 1;
    if (lead < 0xC0 || lead >= 0xF8) return 0;
    return lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
}

void MTool::correctUtfBytes(std::string& text) {
    text = onOneLine(repairUtf8(text));
    // The repair has to come first: a head of 4 is then followed by its three other bytes. Four
    // marks replace four bytes, so the length stays and the loop walks on over them.
    for (std::size_t i = 0; i < text.size(); ++i)
        if (checkUtfHead(text[i]) == 4) text.replace(i, 4, 4, '?');
}

std::vector<std::string> MTool::split(std::string_view text, std::string_view delimiters) {
    return ::split(text, delimiters);
}

void MTool::addList(const std::string& text, std::vector<std::string>& list) {
    if (!text.empty() && std::ranges::find(list, text) == list.end()) list.push_back(text);
}

Vec2 MTool::pointByString(std::string_view text) {
    // As split() would, without its allocations: tables ask for every row.
    const auto takePart = [&text] {
        // Semicolons in a row count as one; at the end of the text the part is empty.
        text.remove_prefix(std::min(text.find_first_not_of(';'), text.size()));
        const std::string_view part = text.substr(0, text.find(';'));
        text.remove_prefix(part.size());
        return part;
    };
    const auto number = [](std::string_view part) {
        return static_cast<float>(TextArgument(part).toDouble());
    };
    // Declarators are evaluated from left to right, so x gets the first part.
    const std::string_view x = takePart(), y = takePart();
    // Exactly two parts make a point: "10" and "1;2;3" both give the zero point.
    return !y.empty() && takePart().empty() ? Vec2{number(x), number(y)} : Vec2{};
}

long MTool::timeToSecond(std::string_view clock) {
    const auto parts = ::split(clock, ":");
    // Missing parts count as 0 and the first is always hours: "1:30" gives 5400.
    const auto part = [&](std::size_t i) { return i < parts.size() ? long{leadingInt(parts[i])} : 0; };
    return part(0) * hour + part(1) * minute + part(2);
}

std::set<int> MTool::sampling(int poolSize, int count, const std::set<int>& excluded) {
    std::vector<int> pool;
    for (int i = 0; i < poolSize; ++i)
        if (!excluded.contains(i)) pool.push_back(i);
    // Drops random indices until `count` are left: of 0, 2, 3, 4 with a count of 2, two go.
    // Without the max() a negative count would go on drawing from an empty pool.
    while (static_cast<int>(pool.size()) > std::max(count, 0))
        pool.erase(pool.begin() + randomInt(0, static_cast<int>(pool.size()) - 1));
    return {pool.begin(), pool.end()};
}
