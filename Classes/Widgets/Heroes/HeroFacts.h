#pragma once

#include <array>
#include <string>
#include <string_view>

class JsonValue;

// What a page tells of a hero, whoever it belongs to. What all heroes of its type share is asked by `id`.
struct HeroFacts {
    static constexpr int ValueCount = 5;  // In the order of MHero::Prop.

    std::string id;
    std::string name;
    int level = 0, levelCap = 0;
    int awakeLevel = 0;
    std::array<int, ValueCount> values{};
    std::array<int, ValueCount> bonuses{};  // The share of the values that comes from what it wears.

    static HeroFacts ofKey(std::string_view key);
    static HeroFacts ofType(std::string_view id);       // At its last level, fully awakened.
    static HeroFacts ofNew(std::string_view id);        // As it is won.
    static HeroFacts ofLeader(const std::string& uid);  // Without the bonuses.
    // Out of what the server tells of a ranked hero's owner: "samurai", "equip" and "spirit".
    static HeroFacts ofInfo(const JsonValue& info, const std::string& key);
    static JsonValue spiritIn(const JsonValue& info, const std::string& key);  // Null: it wears none.

    std::string levelText() const { return std::to_string(level) + "/" + std::to_string(levelCap); }
};
