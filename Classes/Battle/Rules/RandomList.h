#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/JsonValue.h"

namespace rules {

// All the chance there is in a wave: the server's numbers, read in a circle. One draw too many or too few
// and the rest of the wave differs from the server's.
class RandomList {
public:
    struct Roll {
        int number;
        bool isHit;
    };

    explicit RandomList(const JsonValue& numbers);

    int getRandNum() { return m_numbers[static_cast<std::size_t>(m_drawn++) % m_numbers.size()]; }
    // The numbers go up to 10000.
    Roll roll(std::int64_t threshold);

    std::int64_t drawn() const { return m_drawn; }

private:
    std::vector<int> m_numbers;
    std::int64_t m_drawn = 0;
};

}  // namespace rules
