#include "Classes/Widgets/Heroes/HeroFacts.h"

#include <algorithm>

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Character/Model/HeroRules.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"

HeroFacts HeroFacts::ofKey(std::string_view key) {
    HeroFacts facts{.id = MHero::idOfKey(key),
                    .name = MHero::nameOfKey(key),
                    .level = MHero::levelOfKey(key),
                    .levelCap = MHero::maxLvOfKey(key),
                    .awakeLevel = MHero::awakeLvOfKey(key)};
    for (int prop = 0; prop < ValueCount; ++prop) {
        facts.values[prop] = MHero::propOfKey(key, prop);
        facts.bonuses[prop] = MHero::equipAddProp(key, prop) + MHero::goblinAddProp(key, prop);
    }
    return facts;
}

HeroFacts HeroFacts::ofType(std::string_view id) {
    const int lastLevel =
        MHero::maxLvOfId(id) + boundedProduct(heroRules::LevelsOfAwakening, MHero::awakeMaxLvOfId(id));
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
    const auto known = [](int value) { return std::max(0, value); };
    return {.id = OtherPlayers::leaderOfUID(uid),
            .name = OtherPlayers::leaderNameOfUID(uid),
            .level = known(OtherPlayers::leaderLvOfUID(uid)),
            .levelCap = known(OtherPlayers::leaderMaxLvOfUID(uid)),
            .awakeLevel = known(OtherPlayers::awakeLvOfUID(uid)),
            .values = {known(OtherPlayers::hpOfUID(uid)), known(OtherPlayers::attackOfUID(uid)),
                       known(OtherPlayers::defenseOfUID(uid)), known(OtherPlayers::velocityOfUID(uid)),
                       known(OtherPlayers::luckyOfUID(uid))}};
}
