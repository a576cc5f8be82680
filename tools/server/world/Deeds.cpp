/*
 * Keeps tallies of deeds in the player's `kept`, one for all time and one for each game day, and
 * passes every raised deed on to the witnesses. raise() writes through count(), while ever() and
 * within() only read. A routine for the new day drops what has grown too old, so sums over a span
 * reach no further back than that.
 */
#include "tools/server/world/Deeds.h"

#include <vector>

#include "engine/core/Text.h"
#include "tools/server/Commands.h"

namespace standin {

// In `kept`: "deeds" has all of them, and "deeds_of_day" those of each day by its number.
namespace deeds {
namespace {

// A static inside the function is made at the first call, so a Witness defined as a global
// elsewhere can register whatever the order of initialisation.
std::vector<Witness::Hearing>& witnesses() {
    static std::vector<Witness::Hearing> all;
    return all;
}

void count(Turn& turn, std::string_view deed, std::int64_t times) {
    Turn::addTo(turn.kept.edit("deeds").edit(deed), times);
    Turn::addTo(turn.kept.edit("deeds_of_day").edit(std::to_string(calendar::Daily.numberAt())).edit(deed),
                times);
    for (const Witness::Hearing hear : witnesses()) hear(turn, deed, times);
}

// KeptDays includes today: on day 100, the days up to 60 go and 61 to 100 stay.
void forgetOldDays(Turn& turn) {
    for (const auto& [number, counts] : turn.kept["deeds_of_day"].members())
        if (leadingInt(number) <= calendar::Daily.numberAt() - KeptDays)
            turn.kept.edit("deeds_of_day").remove(number);
}

const Routine forgetting(Routine::NewDay, forgetOldDays);

}  // namespace

Witness::Witness(Hearing hearing) { witnesses().push_back(hearing); }

void raise(Turn& turn, std::string_view deed, std::int64_t times, std::string_view subject) {
    // Nothing is tallied and no witness hears of it, so a tally can't sink through a negative
    // number.
    if (times <= 0) return;
    count(turn, deed, times);
    if (!subject.empty()) count(turn, std::string(deed) + ':' + std::string(subject), times);
}

std::int64_t ever(const Turn& turn, std::string_view deed) { return turn.kept["deeds"][deed].asInt64(); }

std::int64_t within(const Turn& turn, std::string_view deed, calendar::Span span) {
    // The end lies outside the span, so the second before it decides the last day: a span that
    // ends at 5:00 sharp leaves out the day beginning then.
    const auto first = calendar::Daily.numberAt(span.begin), last = calendar::Daily.numberAt(span.end - 1);
    std::int64_t sum = 0;
    for (const auto& [number, counts] : turn.kept["deeds_of_day"].members())
        if (leadingInt(number) >= first && leadingInt(number) <= last) sum += counts[deed].asInt64();
    return sum;
}

}  // namespace deeds

}  // namespace standin
