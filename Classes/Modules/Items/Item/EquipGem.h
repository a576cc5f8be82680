#pragma once

#include <string>
#include <string_view>

// What a gem gives, and where it fits.
struct GemOutput {
    int type = 0;       // An EquipGem::Type.
    int equipType = 0;  // An MEquip::EquipType.
    int value = 0;
    std::string valueText;  // Of a skill gem: the skill's id.
};

// The names of what gems raise, and of the places where they are worn.
struct EquipGem {
    enum Type { None, Hp, Attack, Defense, Velocity, Lucky, Skill };

    // Both are empty for what they don't know.
    static std::string nameOfType(int type);
    static std::string nameOfEquipType(int equipType);
    // "攻击+50", or the skill's name.
    static std::string propDescOfType(int type, int value, const std::string& skillId);

    static int typeOfString(std::string_view key);
    // A weapon, unless it names another place.
    static int equipTypeOfString(std::string_view place);
};
