/*
 * Keeps the counts of the player's items and the records of single gems as the server sends them,
 * and builds from them the lists to show. getItems() filters, sorts and splits the counts into
 * stacks once and keeps the result until new data, another filter or order, or a logout drops it.
 * Gem lists join plain gems, known by their count, with those that have a record of their own.
 * Using, buying, selling and expanding send requests and leave the counts alone.
 */
#include "Classes/Modules/Items/Bag/MBag.h"

#include <algorithm>
#include <set>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/Names.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

constexpr std::string_view DriftEye = "item_1012";

// The full stacks first, then the rest; of an absurd count the last stack holds all that is left.
void addStacks(ItemStacks& stacks, const std::string& id, int count) {
    constexpr int MostStacks = 500;
    const int full = MItem::overlayOfId(id);
    // With 99 to a stack, 250 becomes 99, 99 and 52. A remainder that is exactly full is left to
    // the line below, so 198 gives two stacks and no empty third. The limit also ends the loop if
    // a stack's size is 0.
    for (int made = 1; count > full && made < MostStacks; ++made, count -= full) stacks.push_back({id, full});
    if (count > 0) stacks.push_back({id, count});
}

void addPlainGems(Gems& gems, const ItemStacks& stacks) {
    for (const ItemStack& stack : stacks) gems.push_back({.id = stack.id, .count = stack.count});
}

// The filter for gem material lets gem stones through too, but not the other way round.
bool passesFilter(int type, int filter) {
    return filter == MItem::All || type == filter ||
           (filter == MItem::GemMaterial && type == MItem::GemStone);
}

// A list is spread into separate parameters, a single value becomes one, and null adds nothing.
void appendParameters(JsonValue& command, const JsonValue& parameters) {
    if (parameters.isList())
        for (const JsonValue& parameter : parameters.items()) command.append(parameter);
    else if (!parameters.isNull())
        command.append(parameters);
}

}  // namespace

MBag* MBag::instance() { return Session::manager<MBag>(); }

void MBag::updateData(const JsonValue& data) {
    const JsonValue& bag = data["bag"];
    if (bag.isNull()) return;
    // An answer may bring just some of these; a number that is absent keeps its old value.
    if (bag.has("max_num")) m_player.max = bag["max_num"].asInt();
    if (bag.has("usedNum")) m_player.used = bag["usedNum"].asInt();
    mergeMember(m_player.counts, bag, "data");
    mergeMember(m_player.gems, bag, "jewel");
    m_listed.reset();
}

void MBag::onLogout() {
    m_player = {};
    m_listed.reset();
}

std::vector<std::string> MBag::heldOfType(int type) {
    std::vector<std::string> ids;
    for (const auto& [id, count] : player().counts.members())
        if (count.asInt() > 0 && MItem::typeOfId(std::string(id)) == type) ids.emplace_back(id);
    return ids;
}

JsonValue MBag::seeds() {
    JsonValue held = JsonValue::object();
    for (const std::string& id : heldOfType(MItem::Seed)) held.set(id, countOfId(id));
    return held;
}

std::vector<std::string> MBag::goblinMaterials() { return heldOfType(MItem::SpiritMaterial); }
std::vector<std::string> MBag::equipSummons() { return heldOfType(MItem::EquipMaterial); }

bool MBag::hasBPDrug() { return !MItem::BPDrugs().empty(); }

void MBag::filterBy(int type) {
    instance()->m_filter = type;
    instance()->m_listed.reset();
}

void MBag::sortBy(int order) {
    instance()->m_order = order;
    instance()->m_listed.reset();
}

std::string MBag::nameOfFilter(int type) { return MItem::typeByString(type); }

std::string MBag::nameOfOrder(int order) {
    return nameAmong({"日期升序", "日期降序", "类型升序", "类型降序", "品质升序", "品质降序"}, order);
}

// The reference holds until the list is next dropped, so it mustn't be kept across an update or a
// change of filter or order.
const ItemStacks& MBag::getItems() {
    MBag& bag = *instance();
    if (bag.m_listed) return *bag.m_listed;

    // The ids are views into the player's counts, which stay untouched until the stacks are built.
    struct Held {
        std::string_view id;
        int count, rank;
    };
    // The sign turns a descending order into an ascending sort: qualities 3, 5, 3 are ranked -3,
    // -5, -3 and come out as 5, 3, 3. Unlike a reversal this keeps the two equal ones in their
    // former order.
    const int qualitySign = bag.m_order == QualityUp ? 1 : bag.m_order == QualityDown ? -1 : 0;
    std::vector<Held> held;
    for (const auto& [name, count] : bag.m_player.counts.members()) {
        const std::string id(name);
        if (bag.m_filter == MItem::All || passesFilter(MItem::typeOfId(id), bag.m_filter))
            held.push_back({name, count.asInt(), qualitySign ? qualitySign * MItem::qualityOfId(id) : 0});
    }
    if (qualitySign) std::ranges::stable_sort(held, {}, &Held::rank);
    // These orders rest on the sequence in which the counts come; the ascending ones take it as it
    // is.
    if (bag.m_order == DateDown || bag.m_order == IdDown) std::ranges::reverse(held);

    ItemStacks& stacks = bag.m_listed.emplace();
    stacks.reserve(held.size());
    // Split after sorting, so that an item's full stacks stand before its remainder in every
    // order.
    for (const Held& item : held) addStacks(stacks, std::string(item.id), item.count);
    return stacks;
}

// An index outside the list gives an empty stack.
ItemStack MBag::stackAt(int index) { return index >= 0 && index < size() ? getItems()[index] : ItemStack{}; }

ItemStacks MBag::stacksOfType(int type) {
    ItemStacks stacks;
    for (const std::string& id : heldOfType(type)) addStacks(stacks, id, countOfId(id));
    return stacks;
}

Gems MBag::getAllGems() {
    Gems gems;
    addPlainGems(gems, stacksOfType(MItem::GemStone));
    return gems;
}

// Which are inlaid the holes say: the gem's own record may lag behind, or not tell. What went with its piece
// lies in no hole either. getGemsOnEquip() leaves out pieces that only a newer table knows.
Gems MBag::getGemsContracted() {
    // std::less<> lets the set be searched with the key as it is, without making a string of it.
    std::set<std::string, std::less<>> inlaid;
    for (const std::string& piece : MEquip::myEquips())
        for (int hole = 1; hole <= MEquip::HoleCount; ++hole)
            inlaid.insert(MEquip::gemIdInEquip(piece, hole));
    Gems gems;
    for (const auto& [key, gem] : player().gems.members()) {
        const std::string piece = gem["on"].asText();
        // A record that names an existing piece still counts as free if no hole holds the gem; one
        // whose piece is gone is left out.
        if (!gem.isNull() && !inlaid.contains(key) && (piece.empty() || MEquip::isExist(piece)))
            gems.push_back({.id = gem["id"].asText(), .key = std::string(key), .rate = gem["rate"].asInt()});
    }
    return gems;
}

bool MBag::isGemMatchEquip(int equipType, const std::string& gemId) {
    // Type 0 matches nothing, not even a gem whose own type is 0.
    return equipType != 0 && MItem::outputOfGem(gemId).equipType == equipType;
}

Gems MBag::gemFilterExcept(int equipType, const std::string& gemId) {
    ItemStacks plain;
    for (const std::string& id : heldOfType(MItem::GemStone))
        addStacks(plain, id, countOfId(id) - (id == gemId));
    Gems gems = getGemsContracted();
    addPlainGems(gems, plain);
    std::erase_if(gems, [&](const Gem& gem) { return !isGemMatchEquip(equipType, gem.id); });
    return gems;
}

void MBag::use(const std::string& id, const JsonValue& parameters, Used used) {
    // sendUse() reads this, so it is set before anything is sent.
    player().lastUsedId = id;
    // This item takes another way: MDrift looks for the boss, and no Bag.use_item goes out from
    // here.
    if (id == DriftEye) return MDrift::findBoss(parameters.asText());
    JsonValue command = JsonValue::list({"Bag.use_item", id});
    appendParameters(command, parameters);
    sendUse(command, used);
}

void MBag::buy(const char* pool, Used used) {
    sendUse(JsonValue::list({"Player.gold_buy_energy", pool}), used);
}

void MBag::sendUse(JsonValue command, Used used) {
    // The id is copied when the request is made, so using another item before the answer comes
    // doesn't change what `used` is told.
    const auto answered = [id = player().lastUsedId, used](const JsonValue& reply) {
        // Comes first, so that `used` already finds the new drift data.
        MDrift::instance()->updateData(reply["data"]);
        used(id, reply["data"]);
    };
    MNetwork::request(MNetwork::Command(std::move(command)), {.answered = answered});
}

void MBag::sell(const std::string& id, int count) {
    MNetwork::request({"Resource.sell", JsonValue::object({{"item", JsonValue::object({{id, count}})}})});
}

void MBag::expand(ForView<> done) { MNetwork::requestFor(done, {"Resource.expand", "bag"}); }
