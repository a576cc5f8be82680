#pragma once

#include <string>

#include "engine/core/JsonValue.h"

// What another player's leader wears, as the answer to OtherPlayers::getLeader() tells it. Slots and holes
// count from 1; an empty slot answers "" and 0.
class LeaderEquipment {
public:
    LeaderEquipment() = default;
    LeaderEquipment(const JsonValue& answer, const std::string& uid)
        : m_slots(answer["f_leader"][uid]["equip"]) {}

    std::string idOf(int slot) const { return piece(slot)["eid"].asText(); }
    int levelOf(int slot) const { return piece(slot)["level"].asInt(); }
    int statOf(int slot, int prop) const;  // By MEquip::PropType.
    int bonusOf(int prop) const;           // Of all pieces, by MHero::Prop.
    bool isHoleLock(int slot, int hole) const { return contentOf(slot, hole) == "lock"; }
    std::string gemIdInEquip(int slot, int hole) const {
        return isHoleLock(slot, hole) ? "" : contentOf(slot, hole);
    }

private:
    const JsonValue& piece(int slot) const { return m_slots[std::to_string(slot)]; }
    std::string contentOf(int slot, int hole) const {
        return piece(slot)["hole"][std::to_string(hole)].asText();
    }

    JsonValue m_slots;
};
