/*
 * Answers questions about the farm from the data last received and sends the player's actions to
 * the server. updateData() fills m_player; the static getters work out ripeness, waits, costs and
 * offers from it whenever they are asked, measuring time by ServerClock. The request methods don't
 * touch m_player themselves: they send a command and pass a callback for the reply. Upgrade costs
 * come from the table m_levels instead, looked up by the area's level.
 */
#include "Classes/Modules/Social/Farm/MFarm.h"

#include <algorithm>

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/PlayerLimits.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

// Indexed by MFarm::Area, so the rows must keep the order of that enum: River is 2 and finds
// "river", "lvcost_r" and "lvneed_r". The order of MFarm::Areas is a different one and doesn't
// matter here.
constexpr struct {
    const char *key, *cost, *level;
} AreaColumns[] = {{"forest", "lvcost_f", "lvneed_f"},
                   {"mountain", "lvcost_m", "lvneed_m"},
                   {"river", "lvcost_r", "lvneed_r"}};

// Has to grow together with Fields. With Fields at 4 and this list unchanged, the last entry would
// be 0, which isAssarted() rejects, and isRipe() and isGrowing() would overlook the fourth field.
constexpr int AllFields[MFarm::Fields] = {1, 2, 3};

// Hands the caller one member of the reply's "data". The pointer itself is kept until the reply
// arrives, so part must be a string literal or live as long.
void requestPart(const JsonValue& command, const char* part, ForView<JsonValue> answered) {
    MNetwork::request(MNetwork::Command(command),
                      {.answered = [=](const JsonValue& reply) { answered(reply["data"][part]); }});
}

}  // namespace

MFarm* MFarm::instance() { return Session::manager<MFarm>(); }

bool MFarm::isAvailable() { return Gates::Farm.isOpen(); }

void MFarm::showLevelLimit() { toast(Gates::Farm.prompt()); }

void MFarm::updateData(const JsonValue& data) {
    // Taken before the merge, as afterwards a new field can't be told from an old one. It is null
    // for the first data after a login, because onLogout() clears m_player, and then no field is
    // flagged.
    const JsonValue before = m_player.farm;
    mergeMember(m_player.farm, data, "farm");
    // The city tells of a field that has opened since the login.
    for (int field = 1; field <= Fields && !before.isNull(); ++field)
        if (isAssarted(field) && !before["land"].has(std::to_string(field)))
            PlayerSettings::setBoolForKey("Field" + std::to_string(field) + "Open", true);
    mergeMember(m_player.gatherTimes, data, "farm_resource_time");
    mergeMember(m_player.shop, data, "FarmShop");
}

// Only the key counts: a field that is listed with a null value is open but empty, which is what
// isTherePlant() tells apart.
bool MFarm::isAssarted(int field) {
    return field >= 1 && field <= Fields && instance()->m_player.farm["land"].has(std::to_string(field));
}

bool MFarm::isForcingSeed() {
    return Gates::Farm.isOpen() && isAssarted(1) && !MTutorial::isSeedStart() && MTutorial::isFarmSeed();
}

// Gives null for a closed field as well as for a number outside 1 to 3, so the getters built on it
// need no check of their own.
const JsonValue& MFarm::landOf(int field) {
    return isAssarted(field) ? instance()->m_player.farm["land"][std::to_string(field)] : JSON_NULL;
}

int MFarm::levelAssarted(int field) { return GameTerms::detail("gn_farm_" + std::to_string(field)).asInt(); }

// With a cycle of 100 seconds, a plant aged 30 has 70 left and one aged 130 has 0. An empty field
// gives 0 too, so isRipe() must also ask for a plant.
long MFarm::secondsToRipe(int field) {
    const long age = ServerClock::durationAfter(landOf(field)["start_time"].asTime());
    return std::max(0L, MItem::cycleOfSeed(seedOfField(field)) - age);
}

bool MFarm::isRipe() {
    // The lambda picks the overload that takes a field; the bare name would be ambiguous.
    return std::ranges::any_of(AllFields, [](int field) { return isRipe(field); });
}

bool MFarm::isGrowing() { return std::ranges::any_of(AllFields, secondsToRipe); }

int MFarm::costOfRipening(int field) {
    constexpr int PerHour = 10;
    // Each started hour costs 10. At 3600 seconds to the hour, 3601 seconds give 7200 / 3600 = 2
    // hours and a cost of 20, while 0 seconds give 0. The division must come before the
    // multiplication, or parts of an hour would be charged.
    return bounded((secondsToRipe(field) + durations::hour - 1) / durations::hour * PerHour);
}

std::vector<std::string> MFarm::seeds() {
    std::vector<std::string> ids;
    for (const auto& [id, count] : MBag::seeds().members()) ids.emplace_back(id);
    return ids;
}

Element MFarm::bonusOfSeed(const std::string& seed) {
    Element bonus = MItem::outputOfSeed(seed);
    // The promotion counts in ten-thousandths: a yield of 200 at 1500 gives 200 * 1500 / 10000 =
    // 30, the extra alone without the 200.
    bonus.count = amountTimes(bonus.count, bounded(PlayerLimits::promoteOfSeed())) / 10000;
    return bonus;
}

const char* MFarm::keyOf(Area area) { return AreaColumns[area].key; }

long MFarm::secondsToGather(Area area) {
    return std::max(0L, ServerClock::durationBefore(instance()->m_player.gatherTimes[keyOf(area)].asTime()));
}

// A wait other than 0 counts as true, so this fails only while all three areas are still waiting.
bool MFarm::canSearchResource() { return !std::ranges::all_of(Areas, secondsToGather); }

MFarm::Upgrade MFarm::nextUpgradeOf(Area area) {
    // The row of a level holds the cost of reaching it: at level 4, row 5 is read. No such row
    // means the top level.
    const JsonValue& row = instance()->m_levels[levelOf(area) + 1];
    if (row.isNull()) return {};
    return {row[AreaColumns[area].cost]["farmpoint"].asAmount(), row[AreaColumns[area].level].asInt()};
}

bool MFarm::canUpgrade(Area area) {
    const Upgrade next = nextUpgradeOf(area);
    // The first test is needed at the top level, where the -1 of both requirements would otherwise
    // be met by any player.
    return next.farmPoints >= 0 && MPlayerData::farmPoint() >= next.farmPoints &&
           MPlayerData::level() >= next.playerLevel;
}

MFarmGoods MFarm::goodsAtIndex(int index) {
    const JsonValue& offer = instance()->m_player.shop["list"][index];
    MFarmGoods goods{
        .goods = {.type = Element::Item, .id = offer["id"].asText(), .count = offer["num"].asInt()},
        .price = {.type = Element::Coin},  // Without one it's free.
        .isBought = offer["is_buy"].asInt() != 0};
    // Only the first member of the price is used.
    for (const auto& [kind, amount] : offer["price"].members()) {
        goods.price = {.type = Element::typeOfString(kind), .count = amount.asAmount()};
        break;
    }
    return goods;
}

void MFarm::checkWater(std::function<void()> done) {
    MNetwork::request({"Player.get_fwater_status"},
                      {.answered = [done](const JsonValue&) { done(); }, .changesNothing = true});
}

void MFarm::plant(int field, const std::string& seed, ForView<> done) {
    JsonValue command = JsonValue::list({"Farm.plant", field, seed});
    if (MTutorial::isFarmSeed()) command.append(1);
    MNetwork::requestFor(done, MNetwork::Command(command));
}

void MFarm::ripen(int field, int price, ForView<> done) {
    MNetwork::requestFor(done, {"Farm.clear_cold", field, price});
}

void MFarm::harvest(int field, ForView<JsonValue> award) {
    requestPart(JsonValue::list({"Farm.harvest", field}), "award", award);
}

void MFarm::gather(Area area, ForView<JsonValue> award) {
    JsonValue command = JsonValue::list({"Farm.resource", keyOf(area)});
    if (MTutorial::isFarmResource()) command.append(1);
    requestPart(command, "award", award);
}

void MFarm::upgrade(Area area, ForView<> done) { MNetwork::requestFor(done, {"Farm.levelup", keyOf(area)}); }

void MFarm::watering(ForView<JsonValue> secondsByField) {
    requestPart(JsonValue::list({"Farm.farm_water"}), "up_time", secondsByField);
}

void MFarm::getStore(ForView<> listed) { MNetwork::requestFor(listed, {"Farm.shop"}); }

void MFarm::buy(int index, long listOf, ForView<> done) {
    // The index is just a position, so listOf goes along to say which list it belongs to.
    MNetwork::requestFor(done, {"Farm.buy", index, listOf});
}

void MFarm::startItemCompose(const std::string& id, ForView<> done) {
    MNetwork::requestFor(done, {"Resource.merge", id});
}
