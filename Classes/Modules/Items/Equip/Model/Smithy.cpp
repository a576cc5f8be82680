/*
 * Answers what smithy work costs and which recipes are known, from three tables, and sends the
 * requests for that work. The tables must be loaded through load() before a price or recipe is
 * asked for. Prices are looked up by the piece's present level, type and stars, so they change as
 * the piece does. Results come back only through the `done` of each request.
 */
#include "Classes/Modules/Items/Equip/Model/Smithy.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Heroes/Collection/MCollection.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"

Smithy* Smithy::instance() { return Session::manager<Smithy>(); }

void Smithy::load() {
    for (Table* table : {&instance()->m_forges, &instance()->m_composes, &instance()->m_anvil}) table->load();
}

// The type picks the column's prefix, the stars its ending and the level the row: a helmet of 3
// stars at level 12 reads "ornament_3" in row 12. A weapon falls under the default.
Amount Smithy::strenFeeOfKey(Key key) {
    switch (MEquip::typeOfKey(key)) {
        case MEquip::Armor:
            return strenColumn(key, "armor_").asAmount();
        case MEquip::Helmet:
            return strenColumn(key, "ornament_").asAmount();
        case MEquip::Treasure:
            return strenColumn(key, "jiabao_").asAmount();
        default:
            return strenColumn(key, "weapon_").asAmount();
    }
}

ItemStack Smithy::materialOfCompose(Id recipe, int slot) {
    const JsonValue& material = instance()->m_composes[recipe]["material_" + std::to_string(slot)];
    // Only the first entry of "item" counts, as the loop returns at once; a slot without one gives
    // an empty stack.
    for (const auto& [id, count] : material["item"].members()) return {std::string(id), count.asInt()};
    return {};
}

Amount Smithy::farmPointOfCompose(Id recipe) {
    // Farm points stand in "material_6", just behind the slots 1 to 5 that MaterialCount covers.
    return instance()->m_composes[recipe]["material_6"]["farmpoint"].asAmount();
}

MEquip::Keys Smithy::curComposes(int label) {
    Keys recipes;
    for (const auto& [id, recipe] : instance()->m_composes.rows().members()) {
        if (id.empty() || recipe.isNull() || recipe["label"].asInt() != label) continue;
        const std::string appear = recipe["appear"].asText();
        // A recipe without "appear" is known from the start. Otherwise it is enough that the named
        // thing was collected, whether as an item or as equipment.
        if (appear.empty() || MCollection::isItemCollected(appear) || MCollection::isEquipCollected(appear))
            recipes.emplace_back(id);
    }
    return recipes;
}

bool Smithy::isHaveEquipMerge() {
    return std::ranges::any_of(std::array{MEquip::Weapon, MEquip::Armor, MEquip::Helmet, MEquip::Treasure},
                               [](int label) { return !curComposes(label).empty(); });
}

void Smithy::startStren(Key key, bool perfect, ForView<bool> done) {
    JsonValue command = JsonValue::list({"Equip.forge", key, perfect ? 1 : 0});
    // Not before the gift has come: this would be the end of its lesson.
    if (MTutorial::isForcing_forge_new() && !MTutorial::isForcing_forge_award()) {
        // The phase is cleared as the command is built, without waiting for the answer. The
        // command then has a fourth part, for example key, 0, true after its name.
        MTutorial::progressOf(MTutorial::Forging).phase.clear();
        command.append(true);
    }
    const auto answered = [done](const JsonValue& reply) {
        // Only 1 counts as success, any other value as failure. Without "forge" in the reply
        // `done` isn't called at all.
        if (const JsonValue& outcome = reply["data"]["forge"]; !outcome.isNull()) done(outcome.asInt() == 1);
    };
    MNetwork::request(MNetwork::Command(command), {.answered = answered});
}

void Smithy::startExpan(ForView<> done) { MNetwork::requestFor(done, {"Player.upgrade_house", "smithy"}); }

void Smithy::startEquipCompose(Id recipe, ForView<> done) {
    JsonValue command = JsonValue::list({"Resource.merge", recipe});
    // Equipment and gems are made by the same command; only this one carries an extra 1 while the
    // forging guide runs.
    if (MTutorial::isForcing_duanzao_hecheng()) command.append(1);
    MNetwork::requestFor(done, MNetwork::Command(command));
}

void Smithy::startGemCompose(Id recipe, ForView<> done) {
    MNetwork::requestFor(done, {"Resource.merge", recipe});
}

void Smithy::goto_get_a_equip(ForView<> done) {
    MNetwork::requestFor(done, {"Guide.update_state", "forge_award"});
}

void Smithy::goto_get_duanzaocailiao(ForView<> done) {
    MNetwork::requestFor(done, {"Guide.update_state", "equip"});
}

// The row is that of the smithy's present level, so it holds what the step to the next one
// demands.
const JsonValue& Smithy::smithyDemand() { return instance()->m_anvil[MPlayerData::smithy()]["demand1"]; }

const JsonValue& Smithy::strenColumn(Key key, const char* prefix) {
    return instance()->m_forges[MEquip::levelOfKey(key)][prefix + std::to_string(MEquip::starnumOfKey(key))];
}
