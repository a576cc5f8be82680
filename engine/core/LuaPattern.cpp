/*
 * Estimates from above how much work a pattern can cause, without running it. The pattern is first
 * read into items, each with the characters it takes and whether it repeats or may be empty. Each
 * repetition is then compared with the item behind it, to tell whether it multiplies the possible
 * ways or only lengthens each one.
 */
#include "engine/core/LuaPattern.h"

#include <algorithm>
#include <bitset>
#include <cctype>
#include <vector>

namespace {

using Characters = std::bitset<256>;

// "%d+" becomes the digits with repeats set; "%d*", "%d-" and "%d?" may be empty as well.
struct Item {
    Characters takes;
    bool repeats = false;
    bool mayBeEmpty = false;
};

// What "%d" and its like stand for; any other character stands for itself.
Characters escaped(unsigned char letter) {
    constexpr std::string_view names = "acdglpsuwxz";
    constexpr int (*tests[])(int) = {isalpha,
                                     iscntrl,
                                     isdigit,
                                     isgraph,
                                     islower,
                                     ispunct,
                                     isspace,
                                     isupper,
                                     isalnum,
                                     isxdigit,
                                     [](int c) -> int { return c == 0; }};
    const std::size_t kind = names.find(static_cast<char>(std::tolower(letter)));
    Characters takes;
    if (kind == std::string_view::npos) return takes.set(letter);
    // Bytes from 128 up are in no class, so a capital letter, which inverts its class, takes them
    // all: "%D" does, "%d" doesn't.
    for (int c = 0; c < 128; ++c) takes[c] = tests[kind](c) != 0;
    return std::isupper(letter) ? ~takes : takes;
}

// Gives 0 at the end, so a pattern that breaks off is read without running past it.
unsigned char take(std::string_view& rest) {
    if (rest.empty()) return 0;
    const unsigned char first = rest.front();
    rest.remove_prefix(1);
    return first;
}

// Behind its "[".
Characters takeSet(std::string_view& rest) {
    const bool isNegated = rest.starts_with('^') && take(rest);
    Characters takes;
    // The first character is taken before looking for the end, so in "[]]" the first "]" belongs
    // to the set.
    do {
        const unsigned char first = take(rest);
        if (first == '%') {
            takes |= escaped(take(rest));
            continue;
        }
        // A "-" right before the "]" stands for itself: "[a-]" takes "a" and "-".
        const bool isRange = rest.starts_with('-') && !rest.starts_with("-]") && take(rest);
        // The counter is an int because a byte would wrap at 255 and never pass a range that ends
        // there.
        for (int c = first, last = isRange ? take(rest) : first; c <= last; ++c) takes.set(c);
    } while (!rest.empty() && !rest.starts_with(']'));
    take(rest);
    return isNegated ? ~takes : takes;
}

std::vector<Item> itemsOf(std::string_view rest) {
    std::vector<Item> items;
    while (!rest.empty()) {
        const unsigned char first = take(rest);
        // Skipping the brackets of captures makes the items inside and outside neighbours, as they
        // are in matching.
        if (first == '(' || first == ')') continue;
        Item& item = items.emplace_back();
        if (first == '%' && !rest.empty() &&
            (std::isdigit(rest[0] & 255) || rest[0] == 'b' || rest[0] == 'f')) {
            // A capture again, a balanced pair or a frontier: anything, of any length.
            const unsigned char kind = take(rest);
            if (kind == 'b') take(rest), take(rest);
            if (kind == 'f') take(rest), takeSet(rest);
            item = {~Characters(), true, true};
            continue;
        }
        // An anchor takes nothing, and so parts nothing.
        item.mayBeEmpty = first == '^' || first == '$';
        item.takes = first == '%'   ? escaped(take(rest))
                     : first == '[' ? takeSet(rest)
                     : first == '.' ? ~Characters()
                                    : Characters().set(first);
        if (rest.empty() || std::string_view("*+-?").find(rest[0]) == std::string_view::npos) continue;
        item.repeats = true;
        item.mayBeEmpty |= take(rest) != '+';
    }
    return items;
}

}  // namespace

// Each repetition multiplies the ways to lay the pattern over the text, unless what must follow it takes
// other characters: then it can end in one place only.
double workOfLuaPattern(std::string_view pattern, std::size_t length) {
    const std::vector<Item> items = itemsOf(pattern);
    const auto size = static_cast<double>(length);
    // With k choices the ways are the number of ordered places for them, (size + k) over k. For
    // 100 characters "a.-b" starts with 101 ways; ".-" can also take the "b", so they become 101 *
    // 102 / 2 = 5151, times 4 for the pattern's length. In "%d+%a" the digits must end where the
    // letter stands, so it stays at 101 ways of 100 steps.
    double ways = size + 1, eachWay = static_cast<double>(pattern.size());
    int choices = 1;  // The place where the match starts.
    for (auto item = items.begin(); item != items.end(); ++item) {
        if (!item->repeats) continue;
        const auto next = item + 1;
        if (next == items.end() || (!next->mayBeEmpty && (item->takes & next->takes).none()))
            eachWay = std::max(eachWay, size);
        else
            ++choices, ways *= (size + choices) / choices;
    }
    return ways * eachWay;
}
