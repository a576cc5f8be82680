/*
 * Reads the player's spirits out of the records that mergeRoster() updates, and filters, sorts and
 * searches them. The static queries reach those records through the MGoblin instance; a key leads
 * to its record, whose "sid" leads on to the values of its kind in GoblinTypes. The sorted lists
 * start from myGoblins() or allIds() and go through sortGoblins(), where a rank made of two
 * numbers decides the order. The sums of experience combine the server's total with the level
 * table.
 */
#include "Classes/Modules/Heroes/Goblin/Model/GoblinRoster.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Texts/Names.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Heroes/Goblin/Model/GoblinRules.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "engine/Sprite.h"

namespace {

// A filter outside the enum lets nothing through. Fire is the first entry of ListedNatures, so the
// order of the enum must match that list.
bool passesNatureFilter(int nature, int filter) {
    if (filter == GoblinRoster::AllNatures) return true;
    return filter >= GoblinRoster::Fire && filter <= GoblinRoster::Dark &&
           nature == HeroTypes::ListedNatures[filter - GoblinRoster::Fire];
}

using GoblinRank = std::pair<int, int>;  // The lower stands first.

// Equals stay as they stand.
void sortGoblins(GoblinRoster::Keys& keys, const std::function<GoblinRank(const std::string&)>& rankOf) {
    // Ranks are stored beside the keys, so each is worked out once. rankOf(key) has its result
    // before the key is moved into the pair.
    std::vector<std::pair<GoblinRank, std::string>> ranked;
    for (std::string& key : keys) ranked.emplace_back(rankOf(key), std::move(key));
    std::ranges::stable_sort(ranked, {}, [](const auto& entry) { return entry.first; });
    for (std::size_t i = 0; i < keys.size(); ++i) keys[i] = std::move(ranked[i].second);
}

// Descending orders negate the value, because the lower rank stands first: at QualityDown, quality
// 5 gives -5 and comes before quality 3 with -3.
GoblinRank rankOfGoblin(const std::string& key, int order) {
    const int quality = GoblinRoster::qualityOfKey(key), level = GoblinRoster::levelOfKey(key);
    switch (order) {
        case GoblinRoster::QualityUp:
            return {quality, level};
        case GoblinRoster::QualityDown:
            return {-quality, -level};
        case GoblinRoster::LevelUp:
            return {level, 0};
        case GoblinRoster::LevelDown:
            return {-level, 0};
        default:
            // A worn spirit gives 0 and an idle one 1, so the worn ones lead; within each group
            // the higher rating comes first.
            return {!GoblinRoster::isUsing(key), -GoblinRoster::ratingOfKey(key)};
    }
}

}  // namespace

const JsonValue& GoblinRoster::records() { return MGoblin::instance()->m_records; }

void GoblinRoster::mergeRoster(const JsonValue& changes) { Module::mergeMember(m_records, changes, "list"); }

Ref<Sprite> GoblinRoster::imageOfKey(Key key) { return imageOfId(typeOf(key)); }

Ref<Sprite> GoblinRoster::bgOfKey(Key key) { return Sprite::create(pathBgOfTemper(temperOfKey(key))); }

// The values go in by position, so their order has to follow that of SkillStats.
SkillStats GoblinRoster::statsOfKey(Key key) {
    return {hpOfKey(key),       attackOfKey(key), defenseOfKey(key),
            velocityOfKey(key), luckyOfKey(key),  evasionOfKey(key)};
}

// The weaker of the two skills decides: levels 5 and 4 aren't enough.
bool GoblinRoster::hasHighestSkills(Key key) {
    return std::min(levelOfSkill1OfKey(key), levelOfSkill2OfKey(key)) >= goblinRules::HighestSkillLevel;
}

// The server's experience is a running total. With 250 gathered and a level that starts at 200,
// this gives 50.
int GoblinRoster::exp(Key key) {
    return expInTotalOfKey(key) - expOfLevel(levelOfKey(key), qualityOfKey(key));
}

int GoblinRoster::expOfUpgrade(Key key) {
    const int level = levelOfKey(key), quality = qualityOfKey(key);
    // Past the table's last level expOfLevel() answers 0, which would make the difference
    // negative; max() turns that into the 0 that progressOfExp() tests for.
    return std::max(0, expOfLevel(level + 1, quality) - expOfLevel(level, quality));
}

float GoblinRoster::progressOfExp(Key key) {
    const int needed = expOfUpgrade(key);
    // Nothing left to gain shows as a full bar, and the test also keeps the division from meeting
    // 0. Otherwise 50 of 100 gives 50.
    return needed == 0 ? 100 : static_cast<float>(100.0 * exp(key) / needed);
}

GoblinRoster::Keys GoblinRoster::myGoblins() { return namesOfPresent(records()); }

GoblinRoster::Keys GoblinRoster::myGoblins(int filter, int order) {
    Keys keys = myGoblins();
    std::erase_if(keys, [=](Key key) { return !passesNatureFilter(natureOfKey(key), filter); });
    sortGoblins(keys, [=](const std::string& key) { return rankOfGoblin(key, order); });
    return keys;
}

GoblinRoster::Keys GoblinRoster::allGoblins(int filter, int order) {
    Keys ids = allIds();
    std::erase_if(ids, [=](Id id) { return !passesNatureFilter(natureOfId(id), filter); });
    // With any other order the sign is 0, all ranks are equal, and the stable sort leaves the ids
    // as allIds() gave them.
    const int sign = order == QualityUp ? 1 : order == QualityDown ? -1 : 0;
    sortGoblins(ids, [=](Id id) { return GoblinRank{sign * qualityOfId(id), 0}; });
    return ids;
}

GoblinRoster::Keys GoblinRoster::exchanges() {
    Keys ids = allIds();
    // What can be paid ranks 0 and the rest 1; within each group the higher quality comes first.
    sortGoblins(ids, [](Id id) { return GoblinRank{!canExchange(id), -qualityOfId(id)}; });
    return ids;
}

std::string GoblinRoster::goblinOfHero(std::string_view heroKey) {
    if (heroKey.empty()) return {};  // Else it would be the first that nobody wears.
    for (const auto& [key, goblin] : records().members())
        if (goblin["equip"].textView() == heroKey) return std::string(key);
    return {};
}

// False for a player without spirits, since all_of() is true for an empty list.
bool GoblinRoster::hasIdleGoblin() { return !std::ranges::all_of(myGoblins(), isUsing); }

int GoblinRoster::countOfId(Id id) { return static_cast<int>(std::ranges::count(myGoblins(), id, typeOf)); }

std::string GoblinRoster::nameOfFilter(int filter) {
    if (filter == AllNatures) return MLanguage::getString("全部");
    return filter >= Fire && filter <= Dark ? HeroTypes::nameOfNature(HeroTypes::ListedNatures[filter - Fire])
                                            : "";
}

std::string GoblinRoster::nameOfOrder(int order) {
    // The position in the list is the value of Order, so both have to change together.
    return nameAmong({"默认", "品质升序", "品质降序", "等级升序", "等级降序"}, order);
}
