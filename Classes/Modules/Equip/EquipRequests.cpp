// What MEquip asks of the server, and what it reports of that.

#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/MNetwork.h"
#include "Classes/Modules/Bag/MBag.h"
#include "Classes/Modules/Equip/MEquip.h"
#include "Classes/Modules/Tutorial/MTutorial.h"

namespace {

// Guards the picks, which are indexed by hole - 1: holes 1 and 2 pass, 0 and 3 do not.
bool takesGems(int hole) { return hole >= 1 && hole <= MEquip::HoleCount; }

}  // namespace

std::string MEquip::nameOfType(int type) {
    constexpr const char* Names[] = {"武器", "盔甲", "頭盔", "首飾"};
    // Names follow the order of EquipType, which starts at 1: Helmet, 3, reads Names[2]. A type
    // outside the four gives an empty name.
    return type >= Weapon && type <= Treasure ? Names[type - Weapon] : "";
}

// Has to run while the player's data still holds the old pieces: a key missing there counts as
// newly gained, and a higher level than the old one as strengthened. From level 4 to 6 there is
// one report, with 6.
void MEquip::trackEquipInfo(const JsonValue& pieces) const {
    for (const auto& [name, piece] : pieces.members()) {
        const std::string key(name);
        const int level = piece["level"].asInt();
        // Without this, a null entry for a key not owned would be reported as a new piece.
        if (piece.isNull()) continue;
        if (!isExist(key))
            MVantorix::trackGetEquipment(key, nameOfType(typeOfId(piece["eid"].asText())));
        else if (level > levelOfKey(key))
            MVantorix::trackEquipmentLevelUp(key, nameOfType(typeOfKey(key)), level);
    }
}

void MEquip::startStren(Key key, bool perfect, ForView<bool> done) {
    JsonValue command = JsonValue::list({"Equip.forge", key, perfect ? 1 : 0});
    if (MTutorial::isForcing_forge_new()) {
        // The forced step ends before the request goes out, whatever the answer will be.
        MTutorial::endEquipStren();
        command.append(true);
    }
    // Only a "forge" of 1 counts as success; a reply without it reads as a failure.
    const auto answered = [done](const JsonValue& reply) { done(reply["data"]["forge"].asInt() == 1); };
    MNetwork::request(MNetwork::Command(command), {.answered = answered});
}

void MEquip::startExpan(ForView<> done) { MNetwork::requestFor(done, {"Player.upgrade_house", "smithy"}); }

void MEquip::startEquipCompose(Id recipe, ForView<> done) {
    JsonValue command = JsonValue::list({"Resource.merge", recipe});
    if (MTutorial::isForcing_duanzao_hecheng()) command.append(1);
    MNetwork::requestFor(done, MNetwork::Command(command));
}

void MEquip::startGemCompose(Id recipe, ForView<> done) {
    MNetwork::requestFor(done, {"Resource.merge", recipe});
}

void MEquip::startSell(const Keys& keys, ForView<> done) {
    JsonValue types;
    // The types are noted before the sale, because typeOfKey() needs the record of each piece,
    // which may be gone once the reply is in.
    for (Key key : keys) types.set(key, nameOfType(typeOfKey(key)));
    const auto answered = [=](const JsonValue&) {
        for (Key key : keys) MVantorix::trackEquipmentAbort(key, types[key].asText());
        done();
    };
    MNetwork::request({"Resource.sell", JsonValue::object({{"equip", JsonValue::listOf(keys)}})},
                      {.answered = answered});
}

void MEquip::expand(ForView<> done) { MNetwork::requestFor(done, {"Resource.expand", "equip"}); }

void MEquip::goto_get_a_equip(ForView<> done) {
    MNetwork::requestFor(done, {"Guide.update_state", "forge_award"});
}

void MEquip::goto_get_duanzaocailiao(ForView<> done) {
    MNetwork::requestFor(done, {"Guide.update_state", "equip"});
}

std::string MEquip::newAddGem(int hole) { return takesGems(hole) ? player().inlay.picked[hole - 1] : ""; }

void MEquip::didSelectGem(int hole, const std::string& gemId) {
    if (takesGems(hole)) player().inlay.picked[hole - 1] = gemId;
}

Gems MEquip::gemsForHole(int hole) {
    // Passes along the gem picked for the other hole, the one to be left out: for hole 1 that of
    // hole 2, and the reverse.
    return MBag::gemFilterExcept(typeOfKey(inlayKey()), newAddGem(hole == 1 ? 2 : 1));
}

void MEquip::startMosaic(ForView<std::array<std::string, HoleCount>> done) {
    JsonValue gems;
    // Only holes with a pick are sent, under their number: a pick in hole 2 alone gives one
    // member, "2".
    for (int hole = 1; hole <= HoleCount; ++hole)
        if (!newAddGem(hole).empty()) gems.set(std::to_string(hole), newAddGem(hole));
    // With nothing picked no request is made, and done does not run.
    if (gems.empty()) return;
    // The picks are copied now, since clearAddGems() empties them before done is told of them.
    const auto answered = [done, picked = player().inlay.picked](const JsonValue&) {
        clearAddGems();
        done(picked);
    };
    MNetwork::request({"Equip.inlay_jewel", gems, inlayKey()}, {.answered = answered});
}

void MEquip::startRemoveGem(int hole, Removal removal, ForView<bool> done) {
    const auto answered = [done](const JsonValue& reply) {
        // Drops picks for either hole that were not yet sent, also when the gem did not come out
        // whole.
        clearAddGems();
        done(reply["data"]["take_success"].toBool());
    };
    MNetwork::request({"Equip.take_jewel", inlayKey(), hole, removal}, {.answered = answered});
}
