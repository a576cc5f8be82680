/*
 * Answers what the recipe list and the forge ask about a recipe id: what it makes, what is lacking
 * for it, and which ids pass the chosen filters. Nothing is kept here; the figures are read from
 * the models at each call, so a result can be out of date once the bag or the farm points change.
 * Gems take their figures from MItem and MBag, equipment from MEquip.
 */
#include "Classes/Modules/Items/Equip/Forge/Recipes.h"

#include <algorithm>

#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/Model/Smithy.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"

namespace {

int starsOfRecipe(const std::string& id, int tab) {
    return tab == GemTab ? MItem::qualityOfId(id) : MEquip::starnumOfId(id);
}

// Its row in kindsOfTab().
int kindOfRecipe(const std::string& id, int tab) {
    if (tab == GemTab) return MItem::outputOfGem(id).type;
    if (tab == MEquip::Treasure) return MEquip::propOfId(id) - MEquip::Hp;
    const int career = MEquip::limitCareerOfId(id, 0);
    // Careers 1, 2, 3 and 4 give rows 1, 2, 2 and 3. careersOfKind() of the recipe list shows its
    // icons by the same rows, so both must change together.
    return career <= 2 ? career : career - 1;  // Attackers and runners share a row.
}

}  // namespace

Product Product::of(const std::string& id) {
    // Type 0 means that the id is no equipment; it is then read as a gem.
    if (const int type = MEquip::typeOfId(id); type != 0)
        return {.name = MEquip::nameOfId(id),
                .picture = MEquip::pictureOfId(id),
                .slot = EquipGem::nameOfEquipType(type),
                .stat = MEquip::nameOfProp(MEquip::propOfId(id)),
                .amount = MEquip::propValueOfId(id),
                .stars = MEquip::starnumOfId(id),
                .held = MEquip::equipNum(id)};
    const GemOutput output = MItem::outputOfGem(id);
    return {
        .isGem = true,
        .name = MItem::nameOfId(id),
        .picture = MItem::pictureOfId(id),
        .slot = EquipGem::nameOfEquipType(output.equipType),
        .stat = output.type == EquipGem::Skill ? MItem::bzDescOfId(id) : EquipGem::nameOfType(output.type),
        .amount = output.value,
        .stars = MItem::qualityOfId(id),
        .held = MBag::countOfId(id)};
}

const char* shortageOf(const std::string& recipe) {
    // Farm points come before materials, and the first shortage found is the one told.
    if (MPlayerData::farmPoint() < Smithy::farmPointOfCompose(recipe)) return "农场点不足";
    for (int slot = 1; slot <= Smithy::MaterialCount; ++slot)
        if (const ItemStack needed = Smithy::materialOfCompose(recipe, slot);
            MBag::countOfId(needed.id) < needed.count)
            return "素材不足";
    return nullptr;
}

std::vector<std::string> kindsOfTab(int tab) {
    if (tab == GemTab) return {"全部", "生命", "攻击", "防御", "速度", "幸运", "技能"};
    if (tab == MEquip::Treasure) return {"全部", "幸运", "闪避", "速度"};
    return {"全部", "防御型", "攻击速度型", "回复型"};
}

std::vector<std::string> recipesOf(const EquipPages::RecipeChoice& choice) {
    const int tab = choice.tab;
    // A kind outside the tab's rows counts as 0: the treasure tab has rows 0 to 3, so a 4 shows
    // all.
    const int kind = choice.kind > 0 && choice.kind < std::ssize(kindsOfTab(tab)) ? choice.kind : 0;
    std::vector<std::string> recipes = Smithy::curComposes(tab == GemTab ? Smithy::GemRecipes : tab);
    std::erase_if(recipes, [&](const std::string& id) {
        return (choice.stars != 0 && starsOfRecipe(id, tab) != choice.stars) ||
               (kind != 0 && kindOfRecipe(id, tab) != kind);
    });
    // Sorted by stars, then by career; equals keep the order in which Smithy gave them, as
    // treasures do altogether.
    if (tab != MEquip::Treasure)
        std::ranges::stable_sort(recipes, {}, [tab](const std::string& id) {
            return std::pair(starsOfRecipe(id, tab), MEquip::limitCareerOfId(id, 0));
        });
    return recipes;
}
