/*
 * Fills one record of a hero's name, levels and values from four sources: an owned hero by key, a
 * hero type at its last level, the same type at level 1, and a player's leader by uid. The values
 * stand in the order hp, attack, defense, velocity, luck, which the indices of propOfKey() must
 * share.
 */
#include "Classes/HeroWidgets/HeroFacts.h"

#include <algorithm>

#include "Classes/Modules/Character/MHero.h"
#include "Classes/Modules/Character/Model/HeroRules.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"

HeroFacts HeroFacts::ofKey(std::string_view key) {
    HeroFacts facts{.id = MHero::idOfKey(key),
                    .name = MHero::nameOfKey(key),
                    .level = MHero::levelOfKey(key),
                    .levelCap = MHero::maxLvOfKey(key),
                    .awakeLevel = MHero::awakeLvOfKey(key)};
    for (int prop = 0; prop < ValueCount; ++prop) {
        facts.values[prop] = MHero::propOfKey(key, prop);
        // Equipment and goblin additions are summed apart from the value. The other three sources
        // leave the bonuses at their default.
        facts.bonuses[prop] = MHero::equipAddProp(key, prop) + MHero::goblinAddProp(key, prop);
    }
    return facts;
}

HeroFacts HeroFacts::ofType(std::string_view id) {
    // Awakenings raise the last level beyond the type's own cap: if that is 60, with 4 awakenings
    // of 5 levels, it is 60 + 5 * 4 = 80.
    const int lastLevel = MHero::maxLvOfId(id) + heroRules::LevelsOfAwakening * MHero::awakeMaxLvOfId(id);
    return {.id = std::string(id),
            .name = MHero::nameOfId(id),
            .level = lastLevel,
            .levelCap = lastLevel,
            .awakeLevel = MHero::awakeMaxLvOfId(id),
            .values = {MHero::hpMaxOfId(id), MHero::attMaxOfId(id), MHero::defenseMaxOfId(id),
                       MHero::velocityOfId(id), MHero::luckyOfId(id)}};
}

HeroFacts HeroFacts::ofNew(std::string_view id) {
    return {.id = std::string(id),
            .name = MHero::nameOfId(id),
            .level = 1,
            .levelCap = MHero::maxLvOfId(id),
            .values = {MHero::hpOfId(id), MHero::attackOfId(id), MHero::defenseOfId(id),
                       MHero::velocityOfId(id), MHero::luckyOfId(id)}};
}

HeroFacts HeroFacts::ofLeader(const std::string& uid) {
    // Negative answers become 0: -1 gives 0, while 35 stays 35.
    const auto known = [](int value) { return std::max(0, value); };
    return {.id = MPlayerData::leaderOfUID(uid),
            .name = MPlayerData::leaderNameOfUID(uid),
            .level = known(MPlayerData::leaderLvOfUID(uid)),
            .levelCap = known(MPlayerData::leaderMaxLvOfUID(uid)),
            .awakeLevel = known(MPlayerData::awakeLvOfUID(uid)),
            .values = {known(MPlayerData::hpOfUID(uid)), known(MPlayerData::attackOfUID(uid)),
                       known(MPlayerData::defenseOfUID(uid)), known(MPlayerData::velocityOfUID(uid)),
                       known(MPlayerData::luckyOfUID(uid))}};
}
