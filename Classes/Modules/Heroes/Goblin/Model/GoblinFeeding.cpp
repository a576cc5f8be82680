/*
 * Lists what a spirit can eat and works out what a meal would bring it. materials() collects from
 * the bag, the equipment and the roster and sorts by autoQuality(); materialsAuto() takes that
 * list, drops what is to be spared and cuts it to length. feedingOf() sums expOfMaterial() and
 * skillOfMaterialOfKey() over the chosen materials and turns the total into a level. The functions
 * are static and read the food table through the MGoblin instance, so loadFoods() has to run
 * before experience is asked for.
 */
#include "Classes/Modules/Heroes/Goblin/Model/GoblinFeeding.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/Names.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Heroes/Goblin/Model/GoblinRules.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Item/MItem.h"

namespace {

// The automatic pick spares what is better than these.
constexpr int BestAutoMaterial = 4, BestAutoEquip = 2;

void addMaterials(GoblinMaterials& materials, int type, const std::vector<std::string>& keys) {
    for (const std::string& key : keys) materials.push_back({type, key, 1});
}

// The rank is worked out once for each material, so that the sort compares stored numbers and
// doesn't look qualities up again. Equal ranks go by key, which gives the same list whatever order
// the materials came in.
void sortCheapFirst(GoblinMaterials& materials) {
    std::vector<std::pair<int, GoblinMaterial>> ranked;
    for (GoblinMaterial& material : materials)
        ranked.emplace_back(material.autoQuality(), std::move(material));
    std::ranges::sort(ranked, {}, [](const auto& entry) { return std::tie(entry.first, entry.second.key); });
    for (std::size_t i = 0; i < ranked.size(); ++i) materials[i] = std::move(ranked[i].second);
}

bool isSpiritFood(const std::string& id) { return MItem::typeOfId(id) == MItem::SpiritMaterial; }

// Spirits are spared whatever their quality. Spirit food is taken at any quality, while another
// item of quality 5 is kept back.
bool isSparedByAutoPick(const GoblinMaterial& material) {
    if (material.type == Element::Item)
        return !isSpiritFood(material.key) && material.quality() > BestAutoMaterial;
    // A piece that only a newer table knows has no quality.
    return material.type == Element::Spirit || material.quality() == 0 ||
           material.quality() > BestAutoEquip || material.isUsing();
}

}  // namespace

const GoblinFeeding& GoblinFeeding::kitchen() { return *MGoblin::instance(); }

GoblinMaterials GoblinFeeding::materials(int order, int filter, Id id) {
    GoblinMaterials found;
    if (filter == AllMaterials || filter == Items) {
        addMaterials(found, Element::Item, MBag::equipSummons());
        addMaterials(found, Element::Item, MBag::goblinMaterials());
    }
    if (filter == AllMaterials || filter == Equipment)
        addMaterials(found, Element::Equip, MEquip::myEquips());
    if (filter == AllMaterials || filter == Spirits || filter == SameSpirits) {
        Keys keys = myGoblins();
        if (filter == SameSpirits) std::erase_if(keys, [=](Key key) { return typeOf(key) != id; });
        addMaterials(found, Element::Spirit, keys);
    }
    sortCheapFirst(found);
    if (order == DearFirst) std::ranges::reverse(found);
    return found;
}

GoblinMaterials GoblinFeeding::materialsAuto(int count) {
    GoblinMaterials picked = materials(CheapFirst, AllMaterials, {});
    std::erase_if(picked, isSparedByAutoPick);
    // The list is still cheapest first, so the cut keeps the cheapest. With one material left and
    // a count of 2, the second becomes an empty slot.
    picked.resize(count);
    // materials() gave each item a count of 1, but here a slot takes the whole stack: 30 owned are
    // fed as 30.
    for (GoblinMaterial& material : picked)
        if (material.type == Element::Item) material.count = MBag::countOfId(material.key);
    return picked;
}

std::string GoblinFeeding::nameOfMaterialOrder(int order) {
    return nameAmong({"品质升序", "品质降序"}, order);
}

std::string GoblinFeeding::nameOfMaterialFilter(int filter) {
    return nameAmong({"全部", "物品", "装备", "妖器", "同名妖器"}, filter);
}

// Only items use `count`; equipment adds experience for its level, and a spirit for all that it
// has gathered.
int GoblinFeeding::expOfMaterial(const GoblinMaterial& material) {
    const JsonValue& foods = kitchen().m_foods.rows();
    const auto& [type, key, count] = material;
    if (type == Element::Item)
        return goblinRules::expOfItems(foods, isSpiritFood(key), material.quality(), count);
    if (type == Element::Equip)
        return goblinRules::expOfEquip(foods, material.quality(), MEquip::levelOfKey(key));
    if (type == Element::Spirit)
        return goblinRules::expOfSpirit(foods, material.quality(), expInTotalOfKey(key));
    return 0;
}

int GoblinFeeding::skillOfMaterialOfKey(Key key, const GoblinMaterial& material) {
    const bool isSameKind = material.type == Element::Spirit && typeOf(material.key) == typeOf(key);
    return isSameKind ? goblinRules::skillLevelsOf(record(material.key)) : 0;
}

GoblinFeeding::Feeding GoblinFeeding::feedingOf(Key key, const GoblinMaterials& materials) {
    Feeding feeding;
    for (const GoblinMaterial& material : materials) {
        feeding.exp = bounded(feeding.exp + expOfMaterial(material));
        // This counts the levels handed on; it isn't a resulting skill level and isn't cut at
        // HighestSkillLevel.
        feeding.skillLevels =
            bounded(std::int64_t{feeding.skillLevels} + skillOfMaterialOfKey(key, material));
    }
    // Worked out from the experience, not from the server's level. It stops at the limit of the
    // spirit's kind, so a surplus raises nothing.
    feeding.level = levelOfKey(key, expInTotalOfKey(key) + feeding.exp);
    return feeding;
}
