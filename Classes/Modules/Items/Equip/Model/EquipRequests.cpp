// What MEquip asks of the server, and what it reports of that.

#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Items/Equip/MEquip.h"

// EquipType starts at 1, hence the shift by Weapon; a type outside the enum gives an empty name.
std::string MEquip::nameOfType(int type) {
    constexpr const char* Names[] = {"武器", "盔甲", "頭盔", "首飾"};
    return type >= Weapon && type <= Treasure ? Names[type - Weapon] : "";
}

void MEquip::trackEquipInfo(const JsonValue& pieces) const {
    for (const auto& [name, piece] : pieces.members()) {
        const std::string key(name);
        const int level = piece["level"].asInt();
        if (piece.isNull()) continue;
        // The records still hold the old state here. An unknown key is a gain; a known one is
        // reported only if its level rose, say from 4 to 7.
        if (!isExist(key))
            MVantorix::trackGetEquipment(key, nameOfType(typeOfId(piece["eid"].asText())));
        else if (level > levelOfKey(key))
            MVantorix::trackEquipmentLevelUp(key, nameOfType(typeOfKey(key)), level);
    }
}

void MEquip::startSell(const Keys& keys, ForView<> done) {
    JsonValue types;
    // The types are noted before the request, because once the pieces are gone their keys no
    // longer lead to one.
    for (Key key : keys) types.set(key, nameOfType(typeOfKey(key)));
    // Captures by value, since the answer comes after this call's arguments may have ended.
    const auto answered = [=](const JsonValue&) {
        for (Key key : keys) MVantorix::trackEquipmentAbort(key, types[key].asText());
        done();
    };
    MNetwork::request({"Resource.sell", JsonValue::object({{"equip", JsonValue::listOf(keys)}})},
                      {.answered = answered});
}

void MEquip::expand(ForView<> done) { MNetwork::requestFor(done, {"Resource.expand", "equip"}); }
