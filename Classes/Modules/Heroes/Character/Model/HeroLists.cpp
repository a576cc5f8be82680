/*
 * Builds the lists of owned heroes and of hero types, and picks cards for strengthening and for
 * expeditions. Entries are filtered by passes and by a list's own condition, then inOrder ranks
 * them with the entry that orderingOf finds, sorts them and returns their keys. Heroes and types
 * share this sorting, and a null record marks an entry as a type. The two pickers,
 * getOneKeySelArray and get_tansuo_CCArrayOf_myheros, start from myHeros and choose by rules of
 * their own.
 */
#include "Classes/Modules/Heroes/Character/Model/HeroLists.h"

#include <algorithm>
#include <array>
#include <limits>
#include <map>
#include <set>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"

// An order gives each entry a rank, and the lowest rank comes first.
struct HeroLists::Ordering {
    // The figures of beforeType decide first, then the row of the type, then withinType, so heroes
    // of one type stand together among equals. The first default order thus puts the lineup in
    // front, then higher grades, then goes type by type, with the more awakened and higher
    // levelled first in each.
    struct Rank {
        std::array<int, 2> beforeType{};
        std::array<int, 2> withinType{};
    };
    enum Sorts { Heroes = 1, Types = 2, Both = Heroes | Types };

    const char* name = "";
    int sorts = 0;  // Other lists stay as they are.
    Rank (*rankOf)(const Listed&) = nullptr;
};

namespace {

// Filters from here on count through ListedNatures, beginning with its index 0; positive ones
// below are compared with the occupation.
constexpr int FirstNatureFilter = 1 + HeroTypes::CAREER_COUNT;
constexpr int SmallestExpCard = 3, LargestExpCard = 5;  // Stars.

constexpr auto everyEntry = [](const auto&) { return true; };

// Compares as the pair does.
std::int64_t asOneNumber(std::array<int, 2> figures) {
    // The second figure is shifted to 0 or more, so that it fills the low 32 bits without
    // borrowing from the first: {0, largest int} gives 4294967295 and {1, smallest int} gives
    // 4294967296, still in the order of the pairs.
    return (std::int64_t{figures[0]} << 32) + (std::int64_t{figures[1]} - std::numeric_limits<int>::min());
}

}  // namespace

const HeroLists::Ordering& HeroLists::orderingOf(int order) {
    using Rank = Ordering::Rank;
    using Hero = const Listed&;
    using enum Ordering::Sorts;
    static constexpr auto grade = [](Hero hero) { return hero.type["star"].asInt(); };
    static constexpr auto cost = [](Hero hero) { return hero.type["cost"].asInt(); };
    // A hero's own value, or the one that a type starts with.
    static constexpr auto value = [](Hero hero, const char* name) {
        return (hero.record.isNull() ? hero.type : hero.record)[name].asInt();
    };
    static constexpr auto teamFirst = [](Hero hero, int team) {
        // The negation makes a member 0 and anyone else 1: a member of grade 4 ranks {0, -4} and
        // precedes an outsider of grade 6 with {1, -6}.
        return Rank{{!MFormation::isInTeamOfKey(team, hero.key), -grade(hero)}};
    };
    // The position in the array is the number of the order, so an entry moved or inserted here
    // changes what the callers' numbers mean. The empty one at the end answers numbers out of
    // range: it sorts no kind of list, and its missing rankOf is not called.
    static const Ordering orderings[OrderCount + 1] = {
        {"默认", Heroes,
         [](Hero hero) {
             return Rank{{statusOf(hero.key, hero.record) != InLineup, -grade(hero)},
                         {-value(hero, "awake_lv"), -value(hero, "level")}};
         }},
        {"默认", Heroes, [](Hero hero) { return teamFirst(hero, 0); }},
        {"默认", Heroes, [](Hero hero) { return teamFirst(hero, 1); }},
        {"默认", Heroes, [](Hero hero) { return teamFirst(hero, 2); }},
        {"默认", Heroes, [](Hero hero) { return teamFirst(hero, 3); }},
        {"默认", Heroes, [](Hero hero) { return teamFirst(hero, 4); }},
        {"默认", Heroes, [](Hero hero) { return teamFirst(hero, 5); }},
        {"默认", Types,
         [](Hero hero) {
             return Rank{{!MTrialArena::isInFormation(std::string(hero.id)), -grade(hero)}};
         }},
        {"品级升序", Both, [](Hero hero) { return Rank{{grade(hero)}}; }},
        {"品级降序", Both, [](Hero hero) { return Rank{{-grade(hero)}}; }},
        {"觉醒升序", Heroes,
         [](Hero hero) {
             return Rank{{value(hero, "awake_lv"), grade(hero)}};
         }},
        {"觉醒降序", Heroes,
         [](Hero hero) {
             return Rank{{-value(hero, "awake_lv"), -grade(hero)}};
         }},
        {"等级升序", Heroes, [](Hero hero) { return Rank{{value(hero, "level")}}; }},
        {"等级降序", Heroes, [](Hero hero) { return Rank{{-value(hero, "level")}}; }},
        {"COST升序", Both, [](Hero hero) { return Rank{{cost(hero)}}; }},
        {"COST降序", Both, [](Hero hero) { return Rank{{-cost(hero)}}; }},
        {"血量升序", Both, [](Hero hero) { return Rank{{value(hero, "hp")}}; }},
        {"血量降序", Both, [](Hero hero) { return Rank{{-value(hero, "hp")}}; }},
        {"攻击升序", Both, [](Hero hero) { return Rank{{value(hero, "attack")}}; }},
        {"攻击降序", Both, [](Hero hero) { return Rank{{-value(hero, "attack")}}; }},
        {"防御升序", Both, [](Hero hero) { return Rank{{value(hero, "defense")}}; }},
        {"防御降序", Both, [](Hero hero) { return Rank{{-value(hero, "defense")}}; }},
        {"最新获得", Heroes,
         [](Hero hero) {
             // A later time gives a lower rank, as -200 comes before -100. Times beyond INT32_MAX
             // are cut down to it, so that they fit the int.
             return Rank{
                 {-static_cast<int>(std::min<std::int64_t>(hero.record["add_time"].asTime(), INT32_MAX))}};
         }},
        {},
    };
    return orderings[order >= 0 && order < OrderCount ? order : OrderCount];
}

// No text is compared: a table's rows lie in the order of their ids, and full ties stay as they were listed.
HeroLists::Keys HeroLists::inOrder(const std::vector<Listed>& list, int order, auto isWanted) {
    struct Ranked {
        std::int64_t beforeType;
        const JsonValue* type;
        std::int64_t withinType;
        const Listed* entry;

        bool operator<(const Ranked& other) const {
            if (beforeType != other.beforeType) return beforeType < other.beforeType;
            if (type != other.type) return type < other.type;
            // The entries lie in one vector, so comparing their addresses keeps full ties in the
            // order of the list, which std::sort alone does not promise.
            return withinType != other.withinType ? withinType < other.withinType : entry < other.entry;
        }
    };
    const Ordering& ordering = orderingOf(order);
    // A list holds either heroes or types, so its first entry tells for all of them.
    const bool areTypes = !list.empty() && list.front().record.isNull();
    const bool isSorted = ordering.sorts & (areTypes ? Ordering::Types : Ordering::Heroes);

    std::vector<Ranked> ranked;
    ranked.reserve(list.size());
    for (const Listed& entry : list) {
        if (!isWanted(entry)) continue;
        // Ranked once for each entry, so that the sort compares numbers instead of reading JSON
        // values again and again.
        const Ordering::Rank rank = isSorted ? ordering.rankOf(entry) : Ordering::Rank{};
        ranked.push_back({asOneNumber(rank.beforeType), &entry.type, asOneNumber(rank.withinType), &entry});
    }
    if (isSorted) std::sort(ranked.begin(), ranked.end());

    Keys keys;
    keys.reserve(ranked.size());
    for (const Ranked& each : ranked) keys.emplace_back(each.entry->key);
    return keys;
}

bool HeroLists::passes(const JsonValue& type, int filter) {
    if (filter == AllHeroes) return true;
    // An unknown filter lets nothing through, rather than everything.
    if (filter < 0 || filter >= FilterCount) return false;
    if (filter < FirstNatureFilter) return type["occupation"].asInt() == filter;
    return natureOfRow(type) == ListedNatures[filter - FirstNatureFilter];
}

HeroLists::Keys HeroLists::listHeroes(int filter, int order, auto isWanted) {
    return inOrder(allListed(), order,
                   [&](const Listed& hero) { return passes(hero.type, filter) && isWanted(hero); });
}

std::string HeroLists::nameOfFilter(int filter) {
    if (filter == AllHeroes) return MLanguage::getString("全部");
    if (filter < FirstNatureFilter) return nameOfCareer(filter);
    return filter < FilterCount ? nameOfNature(ListedNatures[filter - FirstNatureFilter]) : "";
}

std::string HeroLists::nameOfOrder(int order) { return MLanguage::getString(orderingOf(order).name); }

HeroLists::Keys HeroLists::myHeros(int filter, int order, bool withoutLeader) {
    const std::string leader = MPlayerData::leader_card();
    return listHeroes(filter, order, [&](const Listed& hero) { return !withoutLeader || hero.id != leader; });
}

HeroLists::Keys HeroLists::myCards(std::initializer_list<CardKind> kinds, int filter, int order) {
    return listHeroes(filter, order, [&](const Listed& hero) {
        return std::ranges::count(kinds, kindOfRow(hero.type)) > 0;
    });
}

HeroLists::Keys HeroLists::awakeHeros(int filter, int order) {
    // Both collections are filled in one pass, so that the condition below need not search the
    // roster again for each hero.
    std::map<Id, int> notFullyAwake;  // How many of each type.
    std::set<Id, std::less<>> universal;
    for (const auto& [key, record] : allRecords().members()) {
        const Id id = record["sid"].textView();
        if (!isFullyAwake(key)) ++notFullyAwake[id];
        if (isAwakeMaterial(id)) universal.insert(id);
    }
    return listHeroes(filter, order, [&](const Listed& hero) {
        if (isFullyAwake(hero.key)) return false;
        // The hero itself is in this count, so only 2 or more mean that there is another copy.
        if (notFullyAwake[hero.id] > 1) return true;
        return hasAwakeMaterialOfId(hero.id) && (universal.contains(materalOfHero(hero.key)) ||
                                                 universal.contains(natureMateralOfHero(hero.key)));
    });
}

HeroLists::Keys HeroLists::get_notAtFormation() {
    Keys keys = myHeros();
    std::erase_if(keys, MFormation::isInFormation);
    return keys;
}

// Keys that are not in the roster drop out, even when the order leaves the list unsorted.
void HeroLists::sort(Keys& keys, int order) {
    std::vector<Listed> list;
    for (const std::string& key : keys)
        if (isExist(key)) list.push_back(listedHero(key, recordOf(key)));
    keys = inOrder(list, order, everyEntry);
}

HeroLists::Keys HeroLists::allHeros(int filter, int order) {
    Keys ids;
    for (const auto& [id, type] : allTypes().members())
        if (!id.empty() && handbookOfId(id) && passes(type, filter)) ids.emplace_back(id);
    idSort(ids, order);
    return ids;
}

HeroLists::Keys HeroLists::trialHeros(int filter, int order) {
    Keys ids = allHeros(filter, order);
    std::erase_if(ids, [](Id id) { return offOfId(id) != Ordinary; });
    return ids;
}

void HeroLists::idSort(Keys& ids, int order) {
    std::vector<Listed> list;
    // The null record makes inOrder look for the Types bit, and lets the orders read the starting
    // values from the type's row.
    for (const std::string& id : ids) list.push_back({id, id, Module::JSON_NULL, heroOfId(id)});
    ids = inOrder(list, order, everyEntry);
}

// Fills the places in passes, cheapest cards first: the given nature at grades 1 and 2, then any
// nature at grade 1 and at grade 2, then the experience cards of the given nature by rising grade,
// and last those of all listed natures. A later pass gets only the places that are left.
HeroLists::Keys HeroLists::getOneKeySelArray(int nature, Key mainKey) {
    Keys spare = myHeros();
    // One without a grade, that only a newer table knows, may be worth more than all others.
    std::erase_if(spare, [&](Key key) { return key == mainKey || isCardUsing(key) || gradeOfKey(key) == 0; });

    Keys picked;
    // Takes cards in the order of `spare` until MaterialCount is reached. The passes overlap, as a
    // grade 1 hero of the given nature fits the first two, hence the search for a key that is
    // already picked.
    const auto pick = [&](auto isWanted) {
        for (const std::string& key : spare)
            if (picked.size() < MaterialCount && isWanted(key) && !std::ranges::count(picked, key))
                picked.push_back(key);
    };
    pick([&](Key key) { return natureOfKey(key) == nature && gradeOfKey(key) < SmallestExpCard; });
    for (int grade = 1; grade < SmallestExpCard; ++grade)
        pick([&](Key key) { return gradeOfKey(key) == grade; });
    for (int grade = SmallestExpCard; grade <= LargestExpCard; ++grade)
        pick([&](Key key) { return typeOf(key) == getMaoId_by_nature_and_grade(nature, grade); });
    for (int grade = SmallestExpCard; grade <= LargestExpCard; ++grade)
        pick([&](Key key) {
            return std::ranges::any_of(ListedNatures, [&](int any) {
                return typeOf(key) == getMaoId_by_nature_and_grade(any, grade);
            });
        });
    return picked;
}

HeroLists::Keys HeroLists::get_tansuo_CCArrayOf_myheros() {
    constexpr std::size_t PartySize = 5;
    Keys fit = myHeros();
    std::erase_if(fit, [](Key key) {
        return offOfKey(key) != Ordinary || isCardUsing_withoutLock(key) || strengthOfKey(key) <= 0;
    });
    // With the strongest in front, the loop below keeps the best hero of each type: from A with
    // 900, A with 800 and B with 700 it takes the first and the last.
    std::ranges::stable_sort(fit, std::greater(), strengthOfKey);

    Keys party;
    std::set<Id> types;
    for (const std::string& key : fit)
        if (party.size() < PartySize && types.insert(typeOf(key)).second) party.push_back(key);
    return party;
}

std::string HeroLists::getMaoId_by_nature_and_grade(int nature, int grade) {
    // The number of the smallest card of each nature; the larger ones follow it.
    constexpr int smallest[NATURE_COUNT] = {9210, 9207, 9204, 0, 0, 9238, 9241};
    // A 0 in the table means that the nature has no such cards. Nature 0 with grade 4 gives 9210 +
    // 4 - 3, so "card_9211"; nature 3, or a grade outside 3 to 5, falls back to the smallest card
    // of Wood.
    const bool exists = nature >= 0 && nature < NATURE_COUNT && smallest[nature] &&
                        grade >= SmallestExpCard && grade <= LargestExpCard;
    return "card_" + std::to_string(exists ? smallest[nature] + grade - SmallestExpCard : smallest[Wood]);
}
