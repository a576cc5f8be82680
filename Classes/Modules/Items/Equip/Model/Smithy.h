#pragma once

#include <string>

#include "Classes/Modules/Items/Equip/MEquip.h"

// What the smithy does to equipment, and at what price: strengthening, its own levels, and forging by
// recipes.
class Smithy : public Module {
public:
    using Id = MEquip::Id;
    using Key = MEquip::Key;
    using Keys = MEquip::Keys;
    // The labels of recipes, beside the four types of equipment.
    enum RecipeLabel { FarmRecipes = 5, GemRecipes };
    static constexpr int MaterialCount = 5;  // Of a recipe, at most.
    static constexpr const char* LuckStone = "item_1016";

    static void load();

    // --- Strengthening by one level, and the smithy that allows it
    static Amount strenFeeOfKey(Key key);
    // Per cent.
    static int strenProbOfKey(Key key) { return strenColumn(key, "levelup_rate_").asInt() / 100; }
    static int strenStoneOfKey(Key key) { return strenColumn(key, "levelup_need_num_").asInt(); }
    static int playerLvOfNeed() { return smithyDemand()["level"].asInt(); }  // 0: it is at its top.
    static Amount feeOfNeed() { return smithyDemand()["coin"].asAmount(); }

    // --- Recipes, named after what they make. Their materials count from 1.
    static ItemStack materialOfCompose(Id recipe, int slot);
    static std::string matelOfCompose(Id recipe, int slot) { return materialOfCompose(recipe, slot).id; }
    static int matelNumOfCompose(Id recipe, int slot) { return materialOfCompose(recipe, slot).count; }
    static Amount farmPointOfCompose(Id recipe);
    // Those of a label that the player has come to know.
    static Keys curComposes(int label);
    static bool isHaveGemMerge() { return !curComposes(GemRecipes).empty(); }
    static bool isHaveEquipMerge();

    // --- Requests
    // A perfect one costs luck stones and never fails. `done` hears whether it succeeded.
    static void startStren(Key key, bool perfect, ForView<bool> done);
    static void startExpan(ForView<> done);  // Of the smithy.
    static void startEquipCompose(Id recipe, ForView<> done);
    static void startGemCompose(Id recipe, ForView<> done);
    // What the guides of strengthening and of forging give to begin with.
    static void goto_get_a_equip(ForView<> done);
    static void goto_get_duanzaocailiao(ForView<> done);

private:
    static Smithy* instance();
    static const JsonValue& smithyDemand();
    static const JsonValue& strenColumn(Key key, const char* prefix);

    Table m_forges{"json/forge.json"};
    Table m_composes{"json/compose.json"};
    Table m_anvil{"json/anvil.json"};
};
