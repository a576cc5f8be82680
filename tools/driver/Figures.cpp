/*
 * Gathers the whole numbers in the texts on the stage at each noteBeforePress, and lets wasShown
 * look an amount up among those of the last four calls.
 */
#include "tools/driver/Figures.h"

#include <algorithm>
#include <cctype>
#include <deque>
#include <set>

#include "engine/core/JsonValue.h"
#include "tools/driver/Shown.h"

namespace {

using Figures = std::set<std::int64_t>;

std::deque<Figures>& latest() {
    static std::deque<Figures> all;
    return all;
}

// Each run of digits counts by itself, without sign or separators: "1,250" is split into 1 and
// 250, and "12.5" into 12 and 5.
void addFiguresOf(std::string_view text, Figures& figures) {
    const auto isDigit = [](unsigned char c) { return std::isdigit(c) != 0; };
    for (auto at = std::ranges::find_if(text, isDigit); at != text.end();) {
        const auto end = std::find_if_not(at, text.end(), isDigit);
        figures.insert(JsonValue(std::string(at, end)).toAmount());
        at = std::find_if(end, text.end(), isDigit);
    }
}

}  // namespace

void figures::noteBeforePress() {
    constexpr std::size_t Remembered = 4;  // A question, its answer, and what a lost reply adds.
    Figures& now = latest().emplace_back();
    for (const ShownNode& shown : shownNodes()) addFiguresOf(shown.node->shownText(), now);
    if (latest().size() > Remembered) latest().pop_front();
}

bool figures::wasShown(std::int64_t amount) {
    return std::ranges::any_of(latest(), [&](const Figures& figures) { return figures.contains(amount); });
}
