/*
 * Fills the wave's list of numbers and holds thresholds against its draws.
 */
#include "Classes/Battle/Rules/RandomList.h"

#include "Classes/Battle/Rules/Numbers.h"

namespace rules {

RandomList::RandomList(const JsonValue& numbers) {
    for (const JsonValue& number : numbers.items()) m_numbers.push_back(intOrText(number));
    // getRandNum divides by the size, so the list must not stay empty.
    if (m_numbers.empty()) m_numbers.push_back(100);
}

RandomList::Roll RandomList::roll(std::int64_t threshold) {
    const int number = getRandNum();
    return {number, threshold >= number};
}

}  // namespace rules
