/*
 * Lists the gems and materials, decides what can be contracted, and sends the contract and burning
 * requests. The gem and the material slots in hand live in the one MGem instance, which the static
 * methods read and change. A contract goes out for the gem in hand, and the records from before
 * are then compared with the bag to find the gem that takes its place.
 */
#include "Classes/Modules/Items/Gem/MGem.h"

#include <algorithm>
#include <map>
#include <ranges>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/Names.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

constexpr int LeastStarsToContract = 3;
enum ContractMode { OfPlainGem = 1, OfContractedGem, OfInlaidGem };

template <class List>
void keepStars(List& list, int stars) {
    if (stars != 0)
        std::erase_if(list, [&](const auto& entry) { return MItem::qualityOfId(entry.id) != stars; });
}

// Inlaid is tested first, so a gem in equipment is named by its equipment and hole even when it is
// contracted too. In the bag a contracted gem goes by its key, a plain one by its id.
JsonValue contractCommand(const Gem& gem, int bless) {
    const char* name = "Resource.jewel_contract";
    if (gem.isInlaid()) return JsonValue::list({name, OfInlaidGem, gem.equipKey, bless, gem.hole});
    if (gem.isContracted()) return JsonValue::list({name, OfContractedGem, gem.key, bless});
    return JsonValue::list({name, OfPlainGem, gem.id, bless});
}

}  // namespace

MGem* MGem::instance() { return Session::manager<MGem>(); }

std::string MGem::nameOfGemFilter(int filter) { return nameAmong({"未契约", "已契约"}, filter); }

Gems MGem::getShowGems() {
    const bool contracted = getGemFilter() == Contracted;
    Gems gems = MEquip::getGemsOnEquip(contracted);
    std::ranges::copy(contracted ? MBag::getGemsContracted() : MBag::getAllGems(), std::back_inserter(gems));
    keepStars(gems, getGemOrder());
    // Stable, so gems with the same id keep the order in which equipment and bag gave them.
    std::ranges::stable_sort(gems, [](const Gem& a, const Gem& b) {
        return a.isInlaid() != b.isInlaid() ? a.isInlaid() : a.id < b.id;
    });
    return gems;
}

ItemStacks MGem::getShowMaterials() {
    ItemStacks materials = MBag::stacksOfType(MItem::GemMaterial);
    keepStars(materials, getMaterialOrder());
    return materials;
}

// The type is tested before the stars, so a skill gem of two stars gets the message about types.
const char* MGem::obstacleOf(const std::string& gemId) {
    const int type = MItem::outputOfGem(gemId).type;
    if (type == EquipGem::None || type == EquipGem::Skill)
        return "攻击、防御、生命、速度、幸运类宝石才可以契约";
    return MItem::qualityOfId(gemId) < LeastStarsToContract ? "3星级以上才可契约" : nullptr;
}

void MGem::setSelMaterials(ItemStacks materials) {
    // Cut before the counts are checked: a stack that drops out below isn't replaced by a fourth.
    if (materials.size() > MaterialSlots) materials.resize(MaterialSlots);
    std::map<std::string, int> taken;  // Two slots may hold the same.
    for (auto& [id, count] : materials) {
        // With 120 in the bag and two slots asking for 99 each, the first gets 99 and the second
        // 21. A third would get 0 and fall away below.
        count = std::min({count, MostInSlot, MBag::countOfId(id) - taken[id]});
        taken[id] += count;
    }
    std::erase_if(materials, [](const ItemStack& material) { return material.count <= 0; });
    instance()->m_player.materials = std::move(materials);
}

void MGem::autoSelect() {
    ItemStacks materials = MBag::stacksOfType(MItem::GemMaterial);
    std::ranges::stable_sort(materials, std::greater(), &ItemStack::count);
    // A stack of 200 fills one slot with 99; the rest of it doesn't go into the next slot.
    setSelMaterials(std::move(materials));
}

void MGem::JewelContract(bool bless, ForView<> done) {
    // The records are taken when the request is made, because the bag may have changed by the time
    // the answer is handled.
    const auto answered = [done, before = MBag::recordsOfGems()](const JsonValue& reply) {
        takeContracted(reply["data"]["bag"]["jewel"], before);
        done();
    };
    MNetwork::request(MNetwork::Command(contractCommand(getSelGemData(), bless)), {.answered = answered});
}

// The reply names the gem, unless it kept its rate, and perhaps others.
void MGem::takeContracted(const JsonValue& gems, const JsonValue& before) {
    for (const auto& [name, gem] : gems.members()) {
        // The first gem whose record differs is taken. When none does, the gem in hand stays.
        if (gem.isNull() || MBag::recordsOfGems()[name] == before[name]) continue;
        const std::string key(name);
        return setSelGemData(
            {.id = MBag::getGemIDOfKey(key), .key = key, .rate = MBag::getGemRateOfKey(key)});
    }
}

void MGem::ExplodeMaterial(const ItemStacks& materials, ForView<> ended) {
    JsonValue counts;
    // Adds up slots of the same material: 99 and 21 become one entry of 120.
    for (const auto& [id, count] : materials) counts.set(id, counts[id].asInt() + count);
    MNetwork::request(
        {"Resource.explode_material", counts},
        {.answered = [materials](const JsonValue&) { takeFromSlots(materials); }, .ended = ended});
}

// From the last slot backwards, as they were burnt.
void MGem::takeFromSlots(const ItemStacks& used) {
    ItemStacks& slots = instance()->m_player.materials;
    // With slots of 99 and 21 of a material and 30 burnt, the last gives 21 and is removed, the
    // first gives 9 and keeps 90.
    for (auto [id, left] : used)
        for (ItemStack& slot : slots | std::views::reverse) {
            const int taken = slot.id == id ? std::min(left, slot.count) : 0;
            slot.count -= taken;
            left -= taken;
        }
    std::erase_if(slots, [](const ItemStack& slot) { return slot.count <= 0; });
}
