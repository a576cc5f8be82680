/*
 * Gathers one and the same set of facts about a hero from different sources: the player's own
 * heroes, the tables of a type, another player's leader, or a server's answer. Each maker fills
 * what its source knows and leaves the rest at the defaults, so a page can show any of them alike.
 * Values and bonuses run in the order of MHero::Prop throughout.
 */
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
        // Equipment and goblin are added up here, as a page shows one bonus for each value.
        facts.bonuses[prop] = MHero::equipAddProp(key, prop) + MHero::goblinAddProp(key, prop);
    }
    return facts;
}

HeroFacts HeroFacts::ofType(std::string_view id) {
    // Each awakening raises the last level. If one were worth 5 levels, a type with a cap of 70
    // and 4 awakenings would end at 90.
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
    // The starting values go with level 1, and awakeLevel keeps its default of 0.
    return {.id = std::string(id),
            .name = MHero::nameOfId(id),
            .level = 1,
            .levelCap = MHero::maxLvOfId(id),
            .values = {MHero::hpOfId(id), MHero::attackOfId(id), MHero::defenseOfId(id),
                       MHero::velocityOfId(id), MHero::luckyOfId(id)}};
}

HeroFacts HeroFacts::ofLeader(const std::string& uid) {
    // A negative answer becomes 0, so that a page doesn't show a level of "-1/-1".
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

JsonValue HeroFacts::spiritIn(const JsonValue& info, const std::string& key) {
    // The list is keyed by spirit, so the wearer has to be searched for: "equip" holds the key of
    // the hero.
    for (const auto& [spiritKey, spirit] : info["spirit"]["list"].members())
        if (spirit["equip"].textView() == key) return spirit;
    return {};
}

HeroFacts HeroFacts::ofInfo(const JsonValue& info, const std::string& key) {
    // Only hero is a reference, into info; spirit is a value of its own, since spiritIn() returns
    // one.
    const JsonValue &hero = info["samurai"][key], spirit = spiritIn(info, key);
    const std::string id = hero["sid"].asText();
    HeroFacts facts{.id = id,
                    .name = MHero::orignalNameOfId(id),
                    .level = hero["level"].asInt(),
                    .levelCap = hero["max_lv"].asInt(),
                    .awakeLevel = hero["awake_lv"].asInt()};
    // The spirit's nature is counted one higher than the hero's: natureOfId() of 2 matches a
    // "nature" of 3.
    const bool isSameNature = spirit["nature"].asInt() == MHero::natureOfId(id) + 1;
    // These names must keep the order of MHero::Prop and number no more than ValueCount, since
    // prop walks through both arrays beside them.
    for (int prop = 0; const char* value : {"hp", "attack", "defense", "velocity", "lucky"}) {
        // Summed in 64 bits, as several large values could pass the range of an int; bounded() is
        // applied to the whole sum.
        std::int64_t worn = spirit[value].asInt();
        // Every piece in "equip" counts without a look at its wearer, so info must hold this
        // hero's pieces alone.
        for (const auto& [pieceKey, piece] : info["equip"].members()) worn += piece[value].asInt();
        facts.values[prop] = hero[value].asInt();
        facts.bonuses[prop++] = heroRules::spiritBonus(bounded(worn), isSameNature);
    }
    return facts;
}
