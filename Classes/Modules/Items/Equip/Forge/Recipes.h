#pragma once

#include <string>
#include <vector>

#include "Classes/Modules/Items/Equip/EquipPages.h"

// What a recipe makes, a piece of equipment or a gem, as its pages tell it.
struct Product {
    bool isGem = false;
    std::string name;
    std::string picture;
    std::string slot;  // "武器"
    std::string stat;  // "攻击", or a gem's skill,
    int amount = 0;    // which has none.
    int stars = 0;
    int held = 0;

    static Product of(const std::string& recipe);
};

// What the player lacks for it, in words; null when it can be made.
const char* shortageOf(const std::string& recipe);

constexpr int GemTab = EquipPages::GemTab;
// Of the filter that each tab has beside that by stars.
std::vector<std::string> kindsOfTab(int tab);
// The known recipes that pass the filters, the plainest first. A kind that the tab lacks filters nothing.
std::vector<std::string> recipesOf(const EquipPages::RecipeChoice& choice);
