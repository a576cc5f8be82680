/*
 * Builds a short list of advice on how the player can get stronger, and serves it by index.
 * getNeedDo() comes first: it picks a lineup, gathers what can be done at once, then adds help for
 * the server's scores, lowest first. Each adviser returns either nothing or an id, a score and the
 * action that opens the right page. A low score means a greater need, and the getters turn it into
 * a percentage and a text. The list is shared by the one instance, and each getNeedDo() replaces
 * it.
 */
#include "Classes/Modules/BeStrong/MBeStrong.h"

#include <algorithm>
#include <optional>

#include "Classes/Modules/Arena/MArena.h"
#include "Classes/Modules/Bag/MBag.h"
#include "Classes/Modules/Character/MHero.h"
#include "Classes/Modules/Egg/MEgg.h"
#include "Classes/Modules/Equip/MEquip.h"
#include "Classes/Modules/Exploration/MExploration.h"
#include "Classes/Modules/Formation/MFormation.h"
#include "Classes/Modules/Goblin/MGoblin.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/Level/MLevel.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/NotYet.h"

namespace {

using Advice = MBeStrong::Advice;
using Maybe = std::optional<Advice>;
using Keys = std::vector<std::string>;
// The list takes no more than five entries. Below three, getNeedDo() tries one more adviser, so it
// can still end up shorter than three.
constexpr std::size_t mostAdvice = 5, leastAdvice = 3;

struct Lineup {
    int team = 0;
    Keys heroes, equips;
};

Lineup lineupOf(int team) {
    // A negative team stands for the strongest one. Only a strictly stronger team replaces the
    // current choice, so the lowest number wins a tie.
    if (team < 0) {
        team = 0;
        for (int other = 1; other < MFormation::NormalTeamCount; ++other)
            if (MFormation::strengthOfFormation(other) > MFormation::strengthOfFormation(team)) team = other;
    }
    Lineup lineup{team};
    for (int slot = 0; slot < MFormation::SlotCount; ++slot)
        if (const std::string& hero = MFormation::heroInFormation(team, slot); !hero.empty())
            lineup.heroes.push_back(hero);
    // Only what the heroes of this lineup wear is gathered, so the slots must have been read
    // before.
    for (const std::string& hero : lineup.heroes)
        for (const int place : {MEquip::Weapon, MEquip::Armor, MEquip::Helmet})
            if (const std::string equip = MHero::usedEquipOfKey(hero, place); !equip.empty())
                lineup.equips.push_back(equip);
    return lineup;
}

// The keys are taken by value: the caller's list stays whole and the order of the rest is kept.
Keys those(Keys keys, bool (*holds)(const std::string&)) {
    std::erase_if(keys, [=](const std::string& key) { return !holds(key); });
    return keys;
}

JsonValue fromAdvice() { return JsonValue::object({{"from", "VBeStrong"}}); }

std::function<void()> toLineup(int team) {
    return [=] { MFormation::instance()->showView(JsonValue::object({{"team", team}}), nullptr); };
}

// The action keeps the bare pointer, so scene has to outlive the advice, as a string literal does.
Maybe limitedScene(int id, const char* scene) {
    if (!MLevel::isTimeUsed(scene)) return {};
    return Advice{id, 0, [=] { MLevel::openLimit(JsonValue::object({{"scene", scene}})); }};
}

// --- What can be done right now. Each scores by how much of it there is.

Maybe fillLineup(const Lineup& lineup) {
    if (!MFormation::canJoinMore(lineup.team)) return {};
    // The more heroes already stand in the lineup, the less urgent this is: none gives 50, three
    // give 80.
    return Advice{1, 50 + 10 * int(lineup.heroes.size()), toLineup(lineup.team)};
}

Maybe awaken(const Lineup& lineup) {
    const Keys ready =
        those(lineup.heroes, [](const std::string& hero) { return MHero::canAwakeNoUseDog(hero); });
    if (ready.empty()) return {};
    // Each hero that is ready lowers the score by 10, so three give 70. The list is known not to
    // be empty here, which back() needs.
    return Advice{2, 100 - 10 * int(ready.size()), [=] { MHero::instance()->showAwakeHero(ready.back()); }};
}

Maybe wearBetter(const Lineup& lineup) {
    const Keys shabby = those(lineup.heroes, MEquip::checkBetterEquip);
    if (shabby.empty()) return {};
    return Advice{3, 100 - 10 * int(shabby.size()),
                  [=] { MHero::instance()->turnToHeroDetail(shabby.front()); }};
}

Maybe giveSpirit(const Lineup& lineup) {
    const Keys alone =
        those(lineup.heroes, [](const std::string& hero) { return MGoblin::goblinOfHero(hero).empty(); });
    // Heroes without a goblin matter only while an idle one is there to give.
    if (alone.empty() || !MGoblin::hasIdleGoblin()) return {};
    return Advice{4, 100 - 10 * int(alone.size()), [=] { MGoblin::showGoblinSelection(alone.front()); }};
}

Maybe inlayGems(const Lineup& lineup) {
    // An equip is listed once for each empty hole, so the score counts holes: four of them give
    // 100 - 12 = 88. Past 33 it falls below 0, which getScoreByIdx() clamps.
    Keys byHole;
    for (const std::string& equip : lineup.equips)
        for (int hole = 1; hole <= MEquip::HoleCount; ++hole)
            if (MEquip::holeOfKey(equip, hole).state == EquipHole::Empty &&
                !MBag::gemFilterExcept(MEquip::typeOfKey(equip), "").empty())
                byHole.push_back(equip);
    if (byHole.empty()) return {};
    return Advice{5, 100 - 3 * int(byHole.size()), [=] { MEquip::pushSelectMosaicEquip(byHole.back()); }};
}

// --- What helps each of the server's scores

Maybe levelUp(const Lineup& lineup) {
    const Keys growing = those(lineup.heroes, [](const std::string& hero) {
        return MHero::levelOfKey(hero) < MHero::maxLvOfKey(hero);
    });
    if (growing.empty()) return {};
    return Advice{7, 0, [=] { MHero::instance()->showHeroStrengthOfKey(growing.front()); }};
}

Maybe forHeroLevels(const Lineup& lineup) {
    // Without a cat, levelling gives way to the first of two limited scenes that is open; if
    // neither is, there is no advice.
    if (MHero::hasCat()) return levelUp(lineup);
    const Maybe usual = limitedScene(8, "scene_102");
    return usual ? usual : limitedScene(9, "scene_106");
}

Maybe forPotential(const Lineup& lineup) {
    // Without the item the advice is the arena's exchange, and only from a score of 1000 on. With
    // it, the hero with the smallest sum of extra attack, defence and HP is chosen.
    if (MBag::countOfId("item_4007") < 1) {
        if (MArena::arenaScore() < 1000) return {};
        return Advice{11, 0, [] { MArena::showArenaChange(fromAdvice()); }};
    }
    // std::ranges::min() must not be given an empty range.
    if (lineup.heroes.empty()) return {};
    const std::string least = std::ranges::min(lineup.heroes, {}, [](const std::string& hero) {
        return MHero::extraAttOfKey(hero) + MHero::extraDefOfKey(hero) + MHero::extraHpOfKey(hero);
    });
    return Advice{12, 0, [=] { MHero::instance()->showHeroPotentialOfKey(least, true); }};
}

Maybe forEquipLevels(const Lineup& lineup) {
    const Keys weak = those(lineup.equips, [](const std::string& equip) {
        // The level an equip may reach grows with the smithy, so one that is at its limit now can
        // count as weak after the smithy rises.
        return MEquip::levelOfKey(equip) < MEquip::LevelsPerSmithy * MPlayerData::smithy();
    });
    if (weak.empty()) return {};
    return Advice{13, 0, [=] { MEquip::pushEquipStrenView(weak.front()); }};
}

bool canLearn(const std::string& hero) {
    // One slot that is active and below its highest level is enough.
    return std::ranges::any_of(
        std::array{MHero::ActiveSkill, MHero::TalentOne, MHero::TalentTwo}, [&](auto slot) {
            return MHero::isSkillActive(hero, slot) &&
                   MHero::skillLvOfKey(hero, slot) < MHero::skillLvMaxOfId(MHero::idOfKey(hero), slot);
        });
}

Maybe forSkills(const Lineup& lineup) {
    // Without the item no skill can be advised, so the scene is offered instead, if it is open.
    if (MBag::countOfId("item_1015") < 1) return limitedScene(17, "scene_105");
    const Keys learners = those(lineup.heroes, canLearn);
    if (learners.empty()) return {};
    return Advice{16, 0, [=] { MHero::instance()->showHeroSkillOfKey(learners.front()); }};
}

// Empty when the lineup wears none.
std::string weakestSpirit(const Lineup& lineup) {
    Keys worn;
    for (const std::string& hero : lineup.heroes) worn.push_back(MGoblin::goblinOfHero(hero));
    // A hero without a goblin has left an empty key. These go first, so that they neither reach
    // the rating nor hide that none is worn.
    std::erase(worn, "");
    return worn.empty() ? "" : std::ranges::min(worn, {}, MGoblin::ratingOfKey);
}

Maybe forSpirits(const Lineup& lineup) {
    // The weakest is looked up when the advice is followed, not now, but among the heroes of the
    // lineup as it was kept here.
    if (MGoblin::hasGoblin()) return Advice{18, 0, [=] { MGoblin::showGoblin(weakestSpirit(lineup)); }};
    if (MExploration::isExploring() || MBag::countOfId("item_4009") < 4) return {};
    return Advice{19, 0, [] { MExploration::instance()->showView(fromAdvice(), nullptr); }};
}

Maybe forLineup(const Lineup& lineup) { return Advice{6, 0, toLineup(lineup.team)}; }

Maybe forHeroStars(const Lineup&) {
    return Advice{10, 0, [] { MEgg::showSummon(fromAdvice()); }};
}

Maybe forEquipStars(const Lineup&) {
    return Advice{14, 0, [] { MEquip::showEquipMergeList(fromAdvice(), true, false); }};
}

Maybe forGems(const Lineup&) {
    return Advice{15, 0, [] {
                      MEquip::showEquipMergeList(JsonValue::object({{"from", "task_bshc"}}), true, false);
                  }};
}

// Ties a score's name in the server's answer to the adviser that helps to raise it.
struct Score {
    const char* name;
    Maybe (*advise)(const Lineup&);
};

// By name, which decides among equal scores.
constexpr Score allScores[] = {
    {"equip_score", forEquipLevels}, {"equip_star", forEquipStars},  {"gem_star", forGems},
    {"lineup_strength", forLineup},  {"samurai_star", forHeroStars}, {"samurai_strength", forHeroLevels},
    {"skill_score", forSkills},      {"spirit_score", forSpirits},   {"total_qianli", forPotential}};

}  // namespace

void MBeStrong::showView(const JsonValue&, View*) { notYet("我要变强"); }

void MBeStrong::getNeedDo(const JsonValue& scores, int team) {
    MBeStrong& self = *instance();
    self.m_texts.load();
    self.m_advice.clear();
    const auto add = [&](Maybe advice, std::optional<int> score = {}) {
        // Once five are in, later ones are dropped, so the order of the calls to add() is the
        // order of priority.
        if (!advice || self.m_advice.size() == mostAdvice) return;
        // A score given by the server replaces the adviser's own, which is why those advisers
        // leave theirs at 0.
        advice->score = score.value_or(advice->score);
        self.m_advice.push_back(std::move(*advice));
    };

    const Lineup lineup = lineupOf(team);
    // These come before the server's scores whatever their own score is; if all five apply, the
    // list is already full.
    for (const auto advise : {fillLineup, awaken, wearBetter, giveSpirit, inlayGems}) add(advise(lineup));

    std::vector<Score> ranked;
    // A score that the server did not send is left out, rather than ranked as if it were very low.
    std::ranges::copy_if(allScores, std::back_inserter(ranked),
                         [&](const Score& score) { return !scores[score.name].isNull(); });
    // The lowest score comes first: 20 for skills is advised before 45 for gems.
    std::ranges::stable_sort(ranked, {}, [&](const Score& score) { return scores[score.name].toInt(); });
    for (const Score& score : ranked) add(score.advise(lineup), scores[score.name].toInt());
    if (self.m_advice.size() < leastAdvice) add(levelUp(lineup), scores["samurai_strength"].toInt());
}

const Advice& MBeStrong::adviceAt(int index) {
    // Being static, the empty advice can be returned by reference. It has no action, so
    // turnByIndex() does nothing for an index out of range.
    static const Advice none;
    return index >= 0 && index < getCanDoNum() ? instance()->m_advice[index] : none;
}

std::string MBeStrong::getImagePathByIndex(int index) {
    return "text/bq/" + rowOf(index)["ff_icon"].asText() + ".png";
}

int MBeStrong::getScoreByIdx(int index) {
    const int score = std::clamp(adviceAt(index).score, 0, 100);
    // Two slopes meet at 60, which becomes 25: 30 gives 12, 80 gives 62 and 100 gives 100, with
    // fractions cut off. The lower range is thus squeezed, and the upper one stretched.
    return int(score < 60 ? score * 2.5 / 6 : (score - 60) * 1.875 + 25);
}

std::string MBeStrong::getScoreDescByIdx(int index) {
    // The limits apply to the converted score. A raw 2 already counts as 0, a raw 73 becomes 49
    // and stays in the second text, and 74 becomes 51 and gets the third.
    const int score = getScoreByIdx(index);
    return MLanguage::getString(score == 0    ? "急需提升"
                                : score < 50  ? "有待提高"
                                : score < 100 ? "更上一层"
                                              : "追求完美");
}

void MBeStrong::turnByIndex(int index) {
    // A copy: the page that opens may ask for new advice.
    if (const std::function<void()> go = adviceAt(index).go) go();
}
