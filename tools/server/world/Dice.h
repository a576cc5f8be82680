#pragma once

#include <cstdint>
#include <string_view>
#include <utility>
#include <vector>

namespace standin {

// Chance that needs no memory: the same topic and numbers give the same throws, on every machine. What
// other players have done, or what a store offers today, is thrown again whenever somebody asks.
class Dice {
public:
    explicit Dice(std::string_view topic, std::int64_t first = 0, std::int64_t second = 0) {
        for (const unsigned char letter : topic) m_state = m_state * 257 + letter;
        for (const std::int64_t number : {first, second})
            m_state = next() + static_cast<std::uint64_t>(number);
    }

    // Both ends may come.
    int roll(int lowest, int highest) {
        if (highest <= lowest) return lowest;
        const auto faces = static_cast<std::uint64_t>(std::int64_t{highest} - lowest + 1);
        return static_cast<int>(lowest + static_cast<std::int64_t>(next() % faces));
    }
    bool chance(int percent) { return roll(1, 100) <= percent; }
    // Of choices that aren't empty.
    const auto& pick(const auto& choices) {
        return choices[roll(0, static_cast<int>(std::size(choices)) - 1)];
    }
    template <class T>
    void shuffle(std::vector<T>& things) {
        for (int last = static_cast<int>(things.size()) - 1; last > 0; --last)
            std::swap(things[last], things[roll(0, last)]);
    }

private:
    std::uint64_t next() {
        std::uint64_t bits = m_state += 0x9e3779b97f4a7c15;
        for (int round = 0; round < 2; ++round) bits = (bits ^ bits >> 32) * 0xd6e8feb86659fd93;
        return bits ^ bits >> 32;
    }

    std::uint64_t m_state = 0;
};

}  // namespace standin
