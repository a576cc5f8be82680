/*
 * Turns the keys, numbers and values that describe a gem into enum values and into text for the
 * player. One table of stats serves both directions, so a key that typeOfString() accepts has a
 * name in nameOfType() too.
 */
#include "Classes/Modules/Items/Item/EquipGem.h"

#include "Classes/ModuleBase/Texts/Names.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"

namespace {

struct GemStat {
    const char* key;
    const char* name;
};
// Indexed by EquipGem::Type, so the rows must keep the order of the enum; the empty first row
// stands for None.
constexpr GemStat GemStats[] = {
    {"", ""},          {"hp", "生命"},   {"attack", "攻击"}, {"defense", "防御"}, {"velocity", "速度"},
    {"lucky", "幸运"}, {"skill", "技能"}};

}  // namespace

std::string EquipGem::nameOfType(int type) {
    return type >= Hp && type <= Skill ? MLanguage::getString(GemStats[type].name) : "";
}

std::string EquipGem::nameOfEquipType(int equipType) {
    return nameAmong({"", "武器", "盔甲", "头盔", "家宝"}, equipType);
}

std::string EquipGem::propDescOfType(int type, int value, const std::string& skillId) {
    // The sum binds tighter than the choice: a skill gem shows its name alone, without a number.
    return type == Skill ? MSkill::nameOfId(skillId) : nameOfType(type) + "+" + std::to_string(value);
}

int EquipGem::typeOfString(std::string_view key) {
    for (int type = Hp; type <= Skill; ++type)
        if (key == GemStats[type].key) return type;
    return None;
}

int EquipGem::equipTypeOfString(std::string_view place) {
    return place == "2" || place == "3" || place == "4" ? place[0] - '0' : 1;
}
