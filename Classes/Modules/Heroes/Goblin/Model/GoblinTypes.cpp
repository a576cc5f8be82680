/*
 * Answers what is the same for all spirits of one kind, from two tables: the kinds and the
 * experience for each level. The static functions reach the tables through the MGoblin instance,
 * so loadTypes() must have run before them. Level sums and skill pools are left to goblinRules,
 * which gets the rows from here; the rest turns ids, qualities and tempers into costs, colours,
 * names and picture paths.
 */
#include "Classes/Modules/Heroes/Goblin/Model/GoblinTypes.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/Names.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Heroes/Goblin/Model/GoblinRules.h"
#include "engine/Sprite.h"

namespace {

constexpr int HighestGoblinQuality = 5;

}  // namespace

const GoblinTypes& GoblinTypes::types() { return *MGoblin::instance(); }

void GoblinTypes::loadTypes() {
    m_goblins.load();
    m_levels.load();
}

// Skips members that are present but null. The roster relies on this too, as a spirit that has
// gone stays in its records as null.
GoblinTypes::Keys GoblinTypes::namesOfPresent(const JsonValue& object) {
    Keys names;
    for (const auto& [name, value] : object.members())
        if (!value.isNull()) names.emplace_back(name);
    return names;
}

GoblinTypes::Keys GoblinTypes::allIds() { return namesOfPresent(types().m_goblins.rows()); }

int GoblinTypes::levelOfExp(Id id, int expInTotal) {
    return goblinRules::levelOfExp(types().m_levels.rows(), row(id), expInTotal);
}

GoblinTypes::Keys GoblinTypes::mutableSkillsOfId(Id id) {
    Keys skills;
    for (const goblinRules::PoolSkill& skill : goblinRules::poolOf(row(id))) skills.push_back(skill.id);
    return skills;
}

// Gives the skills that the filter shuts out, not those that remain. Of tiers 0, 1, 2 and 3, a
// filter of 2 returns those of 1 and 2; a skill without a tier is never among them.
GoblinTypes::Keys GoblinTypes::filterSkillsOfId(Id id, int tierFilter) {
    Keys skills;
    for (const goblinRules::PoolSkill& skill : goblinRules::poolOf(row(id)))
        if (skill.isLeftOutBy(tierFilter)) skills.push_back(skill.id);
    return skills;
}

// The price of one spirit of this kind, as an item and its count; an unknown id gives an empty
// element.
Element GoblinTypes::composeOfId(Id id) {
    if (row(id).isNull()) return {};
    return {
        .type = Element::Item, .id = row(id)["compose_id"].asText(), .count = row(id)["compose_num"].asInt()};
}

bool GoblinTypes::canExchange(Id id) {
    const Element fragments = composeOfId(id);
    return fragments.owned() >= fragments.count;
}

bool GoblinTypes::canExchange() {
    return std::ranges::any_of(allIds(), [](Id id) { return canExchange(id); });
}

Color GoblinTypes::fontColorOfId(Id id) {
    return qualityOfId(id) <= HighestGoblinQuality ? colorOfQuality(qualityOfId(id)) : Color{};
}

Color GoblinTypes::colorOfTemper(int temper, Id id) {
    constexpr Color plain{66, 237, 255}, wild{255, 130, 0}, inborn{251, 83, 210};
    if (row(id).isNull()) return plain;
    // Wild is tested first, so it keeps its own colour even for a kind whose inborn temper is
    // Wild.
    return temper == Wild ? wild : temper == temperOfId(id) ? inborn : plain;
}

std::string GoblinTypes::nameOfTemper(int temper) {
    // The names are listed in the order of the tempers from Fierce on, hence the subtraction.
    const std::string name = nameAmong({"战", "守", "慈", "迅", "怯", "狂"}, temper - Fierce);
    return name.empty() ? MLanguage::getString("未知") : name;
}

std::string GoblinTypes::pathOf(Id id, const char* ending) {
    return "download/images/spirit/" + std::string(id) + ending + ".png";
}

Ref<Sprite> GoblinTypes::headOfId(Id id) { return Sprite::create(pathHeadOfId(id)); }

Ref<Sprite> GoblinTypes::iconOfId(Id id) { return Sprite::create(pathIconOfId(id)); }

Ref<Sprite> GoblinTypes::imageOfId(Id id) { return Sprite::create(pathImageOfId(id)); }

std::string GoblinTypes::pathBgOfTemper(int temper) {
    // Fierce and values outside the range share the picture without a number; the others up to
    // Wild add their own number to the name.
    return "ui/yaoq/yq_di_y" + (temper > Fierce && temper <= Wild ? std::to_string(temper) : "") + ".png";
}

int GoblinTypes::expOfLevel(int level, int quality) {
    return goblinRules::expOfLevel(types().m_levels.rows(), level, quality);
}
