/*
 * Runs the text helpers over tables of input and expected output: templates with numbered places
 * or printf conversions, walking and repairing UTF-8, splitting, trimming and reading whole
 * numbers. Input that is incomplete or broken has a defined result throughout, so many rows are of
 * that sort. The last test has no written results but takes std::from_chars as its model, and
 * compares value, end and error.
 */
#include "engine/core/Text.h"

#include <gtest/gtest.h>

#include <bit>
#include <climits>
#include <limits>

#include "engine/core/Number.h"

namespace {

struct Template {
    const char* text;
    std::vector<TextArgument> arguments;
    const char* filled;
};

TEST(Text, numberedPlacesAreFilled) {
    // Places count from 1, and one without an argument, such as %0% or %3% with two arguments,
    // becomes nothing. "%%" is a plain percent sign, so "%%1%%" holds no place and gives "%1%".
    // What is filled in isn't searched again. Only the first row names its type, which the list
    // then has for the others.
    for (const auto& [text, arguments, filled] : {
             Template{"%1%年%2%月%1%", {2015, "三"}, "2015年三月2015"},
             {"%2%/%1%", {1.5, 2}, "2/1.5"},
             {"攻击%1%%%", {10}, "攻击10%"},
             {"%%1%%", {7}, "%1%"},
             {"[%0%%3%]", {1, 2}, "[]"},
             {"伤害70%，有30%几率灼烧%1%回合", {2}, "伤害70%，有30%几率灼烧2回合"},
             {"%1%", {}, ""},
             {"%1%", {"%1%"}, "%1%"},
             {"half %", {1}, "half %"},
             {"half %1", {1}, "half %1"},
             {"", {1}, ""},
         })
        EXPECT_EQ(formatText(text, arguments), filled) << text;
}

TEST(Text, downloadedPrintfTemplatesAreFilled) {
    // Arguments needn't fit their conversion: "%d" reads 30 from "30天", and a missing argument
    // leaves nothing. Widths and precisions count characters and not bytes, so "夜" gets four
    // blanks for a width of 5. Conversions that aren't supported stay as text, and so does "% s"
    // in "5% sure", where printf would take the blank for a flag.
    for (const auto& [text, arguments, filled] : {
             Template{"加载中: %d/%d", {3, 37}, "加载中: 3/37"},
             {"%02d:%02d:%02d %s", {1, 2, 30, "后免费"}, "01:02:30 后免费"},
             {"%.0f%%|%.2f|%.f|%.1lf", {49.6, 0.125, 2, "3.14"}, "50%|0.12|2|3.1"},
             {"[%5s][%-5s][%.1s][%3d][%-3d]", {"夜", "夜", "角色", 7, 7}, "[    夜][夜    ][角][  7][7  ]"},
             {"%+d %03d %x %X %lld %u %.3d",
              {5, -5, 255, 255, std::int64_t{1} << 40, 9, -7},
              "+5 -05 ff FF 1099511627776 9 -007"},
             {"%s %s %d", {12, 1.5, "30天"}, "12 1.5 30"},
             {"%d %s.", {1}, "1 ."},
             {"100%", {}, "100%"},
             {"5% sure %n %*d %p", {1}, "5% sure %n %*d %p"},
             {"%d", {std::numeric_limits<double>::quiet_NaN()}, "0"},
         })
        EXPECT_EQ(formatPrintf(text, arguments), filled) << text;
    // 1e308 has 309 digits before its point, so a limit of 500 holds only if both the width and
    // the precision are capped.
    EXPECT_LT(formatPrintf("%999999999d%.999999999f", {1, 1e308}).size(), 500u);
}

TEST(Text, charactersAreWalkedWhole) {
    const std::string_view text = "a夜🎴é";
    std::string_view rest = text;
    // The last round meets an empty rest, for which the result is zero.
    for (char32_t character : {U'a', U'夜', U'🎴', U'é', U'\0'}) EXPECT_EQ(takeCharacter(rest), character);
    EXPECT_EQ(countCharacters(text), 4);
    EXPECT_EQ(firstCharacters(text, 2), "a夜");
    EXPECT_EQ(firstCharacters(text, 9), text);
    EXPECT_EQ(firstCharacters(text, -1), "");
}

TEST(Text, brokenBytesBecomeQuestionMarks) {
    struct Case {
        std::string_view text, repaired;
    };
    // Each byte that belongs to no whole character becomes one question mark: two for a cut
    // "\xE5\xA4", and 3 + 4 = 7 for the last row.
    for (auto [text, repaired] : {
             Case{"夜\xEF\xBF\xBD🎴", "夜\xEF\xBF\xBD🎴"},   // Whole, and with a real U+FFFD.
             {"a\x80z\xFF", "a?z?"},                       // No lead.
             {"\xE5\xA4", "??"},                           // Cut off.
             {"\xE5\xA4夜", "??夜"},                       // Cut off, then whole again.
             {"\xC0\xAF\xE0\x80\xAF", "?????"},            // "/" written longer than needed.
             {"\xED\xA0\x80\xF4\x90\x80\x80", "???????"},  // Half a pair; beyond the last.
         }) {
        EXPECT_EQ(repairUtf8(text), repaired);
        // Counting takes a broken byte for one character too, so a repair doesn't change the
        // count.
        EXPECT_EQ(countCharacters(text), countCharacters(repaired));
    }
}

TEST(Text, piecesAndNumbers) {
    using Pieces = std::vector<std::string>;
    // Each character of the second argument separates, and empty pieces are dropped.
    EXPECT_EQ(split("a,,b;c,", ",;"), (Pieces{"a", "b", "c"}));
    EXPECT_EQ(split(",,", ","), Pieces{});
    EXPECT_EQ(trim("\t a b\r\n"), "a b");
    EXPECT_EQ(trim(" \n"), "");
    // Wide, zero-width and Hangul filler blanks are trimmed as well, but the blank inside stays.
    EXPECT_EQ(trim("　\u200b刘 备\u3164"), "刘 备");
    EXPECT_EQ(withSingleBlanks("早 　\u200b 安  "), "早 安 ");
    struct Case {
        const char* text;
        int value;
    };
    // One sign may follow leading blanks, and reading stops at the first character that is no
    // digit. Numbers too large for an int end at its limits.
    for (auto [text, value] : {Case{"12 hours", 12},
                               {" -7", -7},
                               {"+3", 3},
                               {"+-3", 0},
                               {"hours", 0},
                               {"", 0},
                               {"99999999999", INT_MAX},
                               {"-99999999999", INT_MIN}})
        EXPECT_EQ(leadingInt(text), value) << text;
}

}  // namespace

// Long ones, the largest, the smallest, and what is none.
TEST(Number, readsAsTheStandardLibraryDoes) {
    for (const std::string text : {"0",
                                   "-0.0",
                                   "1.5",
                                   "-12.25e2",
                                   ".5",
                                   "5.",
                                   "0.1",
                                   "1e22",
                                   "1e23",
                                   "123456789012345678",
                                   "0.30000000000000004",
                                   "9007199254740993",
                                   "2.2250738585072011e-308",
                                   "4.9e-324",
                                   "1.7976931348623157e308",
                                   "1e+5",
                                   "7e",
                                   "7e+",
                                   "7e+-2",
                                   "0x10",
                                   "1.2.3",
                                   "3 4",
                                   "1e400",
                                   "-1e400",
                                   "1e-400",
                                   "1e99999999999",
                                   "",
                                   "-",
                                   "+1",
                                   ".",
                                   "e5",
                                   " 1"}) {
        // Both start at -1, so the comparison also shows whether a failed read leaves the value as
        // the model does.
        double value = -1, wanted = -1;
        const char* const end = text.data() + text.size();
        const auto read = readDouble(text.data(), end, value),
                   model = std::from_chars(text.data(), end, wanted);
        // The end matters as much as the value: "7e+" is read as 7 and ends before the 'e'.
        EXPECT_EQ(read.ptr - text.data(), model.ptr - text.data()) << text;
        EXPECT_EQ(read.ec, model.ec) << text;
        // Compared as bits, because == takes -0.0 and 0.0 for the same.
        EXPECT_EQ(std::bit_cast<std::uint64_t>(value), std::bit_cast<std::uint64_t>(wanted)) << text;
    }
}
