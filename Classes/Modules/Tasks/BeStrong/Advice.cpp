/*
 * Works out what the player could do to become stronger, as a short list of advice that each
 * carries a score and the action that leads to the right page. adviceFor first takes a snapshot of
 * one lineup, then asks the advisers in atHand, then those in allScores for the scores that the
 * server gave, lowest first. An adviser returns nothing when its step isn't possible now, and the
 * next one is asked. The actions run later, so they hold copies of the keys they need.
 */
#include "Classes/Modules/Tasks/BeStrong/Advice.h"

#include <algorithm>
#include <array>
#include <optional>

#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Character/Model/HeroRules.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Social/Exploration/MExploration.h"

namespace {

using Maybe = std::optional<Advice>;
using Keys = std::vector<std::string>;
constexpr std::size_t mostAdvice = 5, leastAdvice = 3;
constexpr bool LiesOver = true;

struct Lineup {
    int team = 0;
    Keys heroes, equips;
};

// A negative team stands for the strongest one; among equals the lowest number wins, since only a
// greater strength replaces it. Empty slots and places are left out, so the lists may be short or
// empty, and every adviser has to cope with that.
Lineup lineupOf(int team) {
    if (team < 0) {
        team = 0;
        for (int other = 1; other < MFormation::NormalTeamCount; ++other)
            if (MFormation::strengthOfFormation(other) > MFormation::strengthOfFormation(team)) team = other;
    }
    Lineup lineup{team};
    for (int slot = 0; slot < MFormation::SlotCount; ++slot)
        if (const std::string& hero = MFormation::heroInFormation(team, slot); !hero.empty())
            lineup.heroes.push_back(hero);
    for (const std::string& hero : lineup.heroes)
        for (const int place : {MEquip::Weapon, MEquip::Armor, MEquip::Helmet})
            if (const std::string equip = MHero::usedEquipOfKey(hero, place); !equip.empty())
                lineup.equips.push_back(equip);
    return lineup;
}

// The order of the keys is kept, so front() and back() of the result follow the slots of the
// formation. The condition is a plain function pointer: a lambda passed here can't capture
// anything.
Keys those(Keys keys, bool (*holds)(const std::string&)) {
    std::erase_if(keys, [=](const std::string& key) { return !holds(key); });
    return keys;
}

WayBack heroPage(const std::string& key) {
    return [key] { MHero::instance()->turnToHeroDetail(key); };
}

std::function<void()> toLineup(int team) {
    return [=] { MFormation::instance()->showView(JsonValue::object({{"team", team}}), nullptr); };
}

// The action keeps only the pointer to the scene's name, which must therefore outlive the advice,
// as a literal does.
Maybe limitedScene(Advice::Id id, const char* scene) {
    if (!MLevel::isTimeUsed(scene)) return {};
    return Advice{id, 0, [=] { MLevel::openLimit(scene); }};
}

// The score grows with the places already filled: three heroes give 80, one gives 60.
Maybe fillLineup(const Lineup& lineup) {
    if (!MFormation::canJoinMore(lineup.team)) return {};
    return Advice{Advice::FillLineup, 50 + 10 * int(lineup.heroes.size()), toLineup(lineup.team)};
}

// Here and in the next three the score falls with the number of cases, so a lower one means more
// to do: two heroes ready to awaken give 80, four give 60.
Maybe awaken(const Lineup& lineup) {
    const Keys ready =
        those(lineup.heroes, [](const std::string& hero) { return MHero::canAwakeNoUseDog(hero); });
    if (ready.empty()) return {};
    return Advice{Advice::Awaken, 100 - 10 * int(ready.size()),
                  [=] { MHero::instance()->showAwakeHero(ready.back()); }};
}

Maybe wearBetter(const Lineup& lineup) {
    const Keys shabby = those(lineup.heroes, MEquip::checkBetterEquip);
    if (shabby.empty()) return {};
    return Advice{Advice::WearBetter, 100 - 10 * int(shabby.size()),
                  [=] { MHero::instance()->turnToHeroDetail(shabby.front()); }};
}

Maybe giveSpirit(const Lineup& lineup) {
    const Keys alone =
        those(lineup.heroes, [](const std::string& hero) { return MGoblin::goblinOfHero(hero).empty(); });
    // Both are needed: a hero without a spirit, and a spirit that no hero has yet.
    if (alone.empty() || !MGoblin::hasIdleGoblin()) return {};
    return Advice{Advice::GiveSpirit, 100 - 10 * int(alone.size()),
                  [=] { MGoblin::showGoblinSelection(alone.front()); }};
}

Maybe inlayGems(const Lineup& lineup) {
    // An equip stands here once for each empty hole that the bag has a gem for, so the size counts
    // holes: five of them give 85, even if they are all in two equips.
    Keys byHole;
    for (const std::string& equip : lineup.equips)
        for (int hole = 1; hole <= MEquip::HoleCount; ++hole)
            if (MEquip::holeOfKey(equip, hole).state == EquipHole::Empty &&
                !MBag::gemFilterExcept(MEquip::typeOfKey(equip), "").empty())
                byHole.push_back(equip);
    if (byHole.empty()) return {};
    return Advice{Advice::InlayGems, 100 - 3 * int(byHole.size()),
                  [=] { EquipPages::didSelectMosaicEquip(byHole.back()); }};
}

Maybe levelUp(const Lineup& lineup) {
    const Keys growing = those(lineup.heroes, [](const std::string& hero) {
        return MHero::levelOfKey(hero) < MHero::maxLvOfKey(hero);
    });
    if (growing.empty()) return {};
    return Advice{Advice::LevelUp, 0, [=] {
                      MHero::instance()->clearUsedCards();  // They may be left from an earlier visit.
                      MHero::instance()->showHeroStrengthOfKey(growing.front());
                  }};
}

// Without hasCat() the advice is to go to a stage, the second one only if the first isn't to be
// had; if neither is, there is no advice.
Maybe forHeroLevels(const Lineup& lineup) {
    if (MHero::hasCat()) return levelUp(lineup);
    const Maybe usual = limitedScene(Advice::ExpStage, "scene_102");
    return usual ? usual : limitedScene(Advice::SecondExpStage, "scene_106");
}

// Without a potion the way leads to the arena's exchange, but only from a score of 1000 on. With
// one, it leads to the hero whose three extras have the smallest sum: 30, 10 and 20 come before
// 40, 25 and 0.
Maybe forPotential(const Lineup& lineup) {
    if (MBag::countOfId(heroRules::Potion) < 1) {
        if (MArena::arenaScore() < 1000) return {};
        return Advice{Advice::ArenaExchange, 0, [] { MArena::pushArenaChange(); }, LiesOver};
    }
    // The minimum of an empty range is undefined, so an empty lineup has to leave before it.
    if (lineup.heroes.empty()) return {};
    const std::string least = std::ranges::min(lineup.heroes, {}, [](const std::string& hero) {
        return MHero::extraAttOfKey(hero) + MHero::extraDefOfKey(hero) + MHero::extraHpOfKey(hero);
    });
    return Advice{Advice::Potential, 0,
                  [=] { MHero::instance()->showHeroPotentialOfKey(least, heroPage(least)); }};
}

Maybe forEquipLevels(const Lineup& lineup) {
    const Keys weak = those(lineup.equips, [](const std::string& equip) {
        return MEquip::levelOfKey(equip) < MEquip::levelCap();
    });
    if (weak.empty()) return {};
    return Advice{Advice::StrengthenEquip, 0, [=] { EquipPages::didSelectEquip(weak.front()); }};
}

// A skill that isn't active doesn't count, however low its level.
bool canLearn(const std::string& hero) {
    return std::ranges::any_of(
        std::array{MHero::ActiveSkill, MHero::TalentOne, MHero::TalentTwo}, [&](auto slot) {
            return MHero::isSkillActive(hero, slot) &&
                   MHero::skillLvOfKey(hero, slot) < MHero::skillLvMaxOfId(MHero::idOfKey(hero), slot);
        });
}

Maybe forSkills(const Lineup& lineup) {
    // Skills can't be raised without a stone, so the stage is advised first and the heroes aren't
    // looked at.
    if (MBag::countOfId(heroRules::SkillStone) < 1) return limitedScene(Advice::SkillStage, "scene_105");
    const Keys learners = those(lineup.heroes, canLearn);
    if (learners.empty()) return {};
    return Advice{Advice::RaiseSkill, 0, [=] { MHero::instance()->showHeroSkillOfKey(learners.front()); }};
}

// Of those that the lineup wears, else the first that the player has.
std::string weakestSpirit(const Lineup& lineup) {
    Keys worn;
    for (const std::string& hero : lineup.heroes) worn.push_back(MGoblin::goblinOfHero(hero));
    std::erase(worn, "");
    // front() needs at least one spirit; forSpirits calls this only after hasGoblin() has said so.
    return worn.empty() ? MGoblin::myGoblins().front() : std::ranges::min(worn, {}, MGoblin::ratingOfKey);
}

Maybe forSpirits(const Lineup& lineup) {
    if (MGoblin::hasGoblin())
        return Advice{Advice::FeedSpirit, 0,
                      [spirit = weakestSpirit(lineup)] { MGoblin::showGoblin(spirit); }};
    // Four of the item are needed, and no exploration may be under way; with three there is no
    // advice.
    if (MExploration::isExploring() || MBag::countOfId("item_4009") < 4) return {};
    // Whoever hasn't had its lesson is taken there for good.
    return Advice{Advice::Expedition, 0, [] { MExploration::pushView(); }, MTutorial::getIsCompleteExplore()};
}

Maybe forLineup(const Lineup& lineup) { return Advice{Advice::StrongerLineup, 0, toLineup(lineup.team)}; }

Maybe forHeroStars(const Lineup&) {
    return Advice{Advice::Summon, 0, [] { MEgg::pushSummon(); }, LiesOver};
}

Maybe forEquipStars(const Lineup&) {
    return Advice{Advice::ComposeEquip, 0, [] { EquipPages::showEquipMergeList({.liesOver = true}); },
                  LiesOver};
}

Maybe forGems(const Lineup&) {
    return Advice{Advice::ComposeGems, 0,
                  [] { EquipPages::showEquipMergeList({.tab = EquipPages::GemTab}); }};
}

// Advice counts from the level on at which its feature opens.
struct Adviser {
    Maybe (*advise)(const Lineup&);
    const Gate* gate = nullptr;

    // The gate is asked before the adviser runs, so an adviser may take it that its feature is
    // open. No gate means open from the start.
    Maybe operator()(const Lineup& lineup) const {
        return !gate || gate->isOpen() ? advise(lineup) : std::nullopt;
    }
};

// What can be done right now comes first; each scores by how much of it there is.
constexpr Adviser atHand[] = {{fillLineup},
                              {awaken},
                              {wearBetter, &Gates::EquipMerge},
                              {giveSpirit, &Gates::Spirits},
                              {inlayGems, &Gates::EquipMerge}};

// One of the server's scores, and what would raise it.
struct Score {
    // The key in the server's scores; a name that they lack leaves its adviser unasked.
    const char* name;
    Adviser advise;
};

// By name, which decides among equal scores.
constexpr Score allScores[] = {{"equip_score", {forEquipLevels, &Gates::EquipMerge}},
                               {"equip_star", {forEquipStars, &Gates::SmithyMerge}},
                               {"gem_star", {forGems, &Gates::SmithyMerge}},
                               {"lineup_strength", {forLineup}},
                               {"samurai_star", {forHeroStars}},
                               {"samurai_strength", {forHeroLevels}},
                               {"skill_score", {forSkills}},
                               {"spirit_score", {forSpirits, &Gates::Spirits}},
                               {"total_qianli", {forPotential, &Gates::Potential}}};

}  // namespace

// The result holds at most five and is not sorted by score: advice at hand keeps the order of
// atHand and stands before the rest, even with a higher score. With three at hand, two places
// remain for the server's scores.
std::vector<Advice> adviceFor(const JsonValue& scores, int team) {
    std::vector<Advice> all;
    // Without a score of its own in the call, advice keeps the one its adviser gave; the server's
    // score replaces the 0 that the later advisers fill in.
    const auto add = [&](Maybe advice, std::optional<int> score = {}) {
        if (!advice || all.size() == mostAdvice) return;
        advice->score = score.value_or(advice->score);
        all.push_back(std::move(*advice));
    };

    const Lineup lineup = lineupOf(team);
    for (const Adviser& advise : atHand) add(advise(lineup));

    std::vector<Score> ranked;
    std::ranges::copy_if(allScores, std::back_inserter(ranked),
                         [&](const Score& score) { return !scores[score.name].isNull(); });
    // The sort must be stable for the names to decide: with equip_score 40, gem_star 40 and
    // lineup_strength 30, the lineup comes first, then the equips, then the gems.
    std::ranges::stable_sort(ranked, {}, [&](const Score& score) { return scores[score.name].toInt(); });
    for (const Score& score : ranked) add(score.advise(lineup), scores[score.name].toInt());
    // A fallback for a short list, which may stay below three: it adds one at most, and none if
    // every hero of the lineup is at its highest level.
    if (all.size() < leastAdvice) add(levelUp(lineup), scores["samurai_strength"].toInt());
    return all;
}
