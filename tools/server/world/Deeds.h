#pragma once

#include <cstdint>
#include <string_view>

#include "tools/server/Turn.h"

namespace standin {

// What the player has done, for tasks, titles, missions and activities; docs/server.md lists the deeds.
// Each command that isn't refused counts under its own name, and all that is paid as "spent:gold" or
// "spent:item_1001". Any other deed is a word that one command raises: no list has to know it.
namespace deeds {

constexpr int KeptDays = 40;

// With a subject, "stage_won:dungeon_1_1_1" counts beside "stage_won".
void raise(Turn& turn, std::string_view deed, std::int64_t times = 1, std::string_view subject = "");

std::int64_t ever(const Turn& turn, std::string_view deed);
// On the days, from 5:00 to 5:00, that the span touches, as far as they are kept.
std::int64_t within(const Turn& turn, std::string_view deed, calendar::Span span);
inline std::int64_t today(const Turn& turn, std::string_view deed) {
    return within(turn, deed, calendar::Daily.at());
}

// Hears of each deed as it is raised, also of the one with its subject. For what counts only while it is
// accepted or open.
struct Witness {
    using Hearing = void (*)(Turn&, std::string_view deed, std::int64_t times);
    Witness(Hearing hearing);
};

}  // namespace deeds

}  // namespace standin
