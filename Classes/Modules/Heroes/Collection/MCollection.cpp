/*
 * Merges the server's updates into the player's records and answers from these and from two
 * settings files, each opened at its first use. Logging out empties the records but not the files:
 * seen heroes are stored by UID, while obtained items are shared by all players of the device.
 */
#include "Classes/Modules/Heroes/Collection/MCollection.h"

#include <algorithm>

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/core/Files.h"

namespace {

// Later calls get the same Settings, so changes not yet flushed are not lost to a second reading.
Settings& opened(std::optional<Settings>& file, const char* name) {
    return file ? *file : file.emplace(Files::writableDir() + name);
}

}  // namespace

MCollection* MCollection::instance() { return Session::manager<MCollection>(); }

Settings& MCollection::seenHeroes() { return opened(instance()->m_seenHeroes, "hero_collection.json"); }

Settings& MCollection::obtained() { return opened(instance()->m_obtained, ObtainedFile); }

void MCollection::updateData(const JsonValue& data) {
    mergeMember(m_player.heroes, data["samurai"], "history_list");
    mergeMember(m_player.equips, data["equip"], "history_list");
    mergeMember(m_player.items, data["bag"], "data");
}

bool MCollection::isItemCollected(Id id) {
    // Merely asking can record the item, which lets the answer outlast the bag.
    if (!player().items[id].isNull()) recordObtained(id);
    return equipObtained(id);
}

void MCollection::recordObtained(Id id) {
    if (obtained().getBool(id)) return;
    obtained().keep(id, true);
}

MCollection::Ids MCollection::collectedHeros() {
    Ids ids;
    // An entry with a count of 0 is left out here, though isHeroCollected accepts it.
    for (const auto& [id, times] : player().heroes.members())
        if (times.asInt() > 0) ids.emplace_back(id);
    return ids;
}

MCollection::Ids MCollection::collectedHerosForTrial() {
    Ids ids = collectedHeros();
    std::erase_if(ids, [](Id id) { return MHero::offOfId(id) != MHero::Ordinary; });
    return ids;
}

MCollection::Ids MCollection::collectedHerosOrder(Ids ids, int filter, int order) {
    std::erase_if(ids, [&](Id id) { return id.empty() || !MHero::passes(MHero::heroOfId(id), filter); });
    MHero::idSort(ids, order);
    return ids;
}

bool MCollection::isNewHeroCollection(Id id) { return !seenHeroes().get(MPlayerData::UID())[id].asBool(); }

bool MCollection::hasNewHeroCollection() {
    return std::ranges::any_of(collectedHerosForTrial(), isNewHeroCollection);
}

void MCollection::setNewHeroCollection(Id id) {
    // The player's whole object is copied, extended and set back, so earlier heroes stay seen.
    const JsonValue& before = seenHeroes().get(MPlayerData::UID());
    JsonValue seen = before.isObject() ? before : JsonValue();
    seen.set(id, true);
    seenHeroes().set(MPlayerData::UID(), seen);
}

void MCollection::flushNewHeroCollection() { seenHeroes().flush(); }
