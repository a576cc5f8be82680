// The money tree. All that it knows of a player lies in today's entry of the timetable's row.
#include <algorithm>
#include <set>

#include "tools/server/Commands.h"
#include "tools/server/commands/Activities/Timetable.h"
#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/commands/Player/Player.h"

namespace standin {

namespace {

constexpr const char* Row = "tree";
constexpr int Milestones[] = {25, 50, 80};
constexpr int Natures[] = {1, 2, 3, 6, 7};
constexpr int MostHeroes = 5, FastestFinger = 12;  // Taps a second.
constexpr int StrikesToFell = 100, CountdownSeconds = 10;
// The winner stands first. 6 and 7 are listed in both orders, so each has the upper hand over the
// other.
constexpr std::pair<int, int> Beats[] = {{1, 3}, {2, 1}, {3, 2}, {6, 7}, {7, 6}};

// The pool has as many prizes for each box, the best last.
JsonValue drawBoxes(Turn& turn) {
    // The pool is cut into equal runs, one for each milestone. With 9 prizes each is 3, so the
    // boxes hold an index from 0 to 2, one from 3 to 5 and one from 6 to 8.
    const int each =
        std::max<int>(1, turn.table("json/timetable.json")[Row]["award_1"].size() / std::size(Milestones));
    JsonValue boxes = JsonValue::list();
    while (boxes.size() < std::ssize(Milestones))
        boxes.append(boxes.size() * each + turn.random("tree", 0, each - 1));
    return boxes;
}

void growTodaysTree(Turn& turn) {
    // The drawn boxes mark a tree that is already grown, so its health stays as first reckoned
    // today, even when the heroes gain strength later.
    if (turn.kept["today"]["activities"][Row].has("show_box")) return;
    // The 1 keeps the health above zero for a player without heroes. Strengths of 500, 400 and 300
    // make a strike of 1201 and a tree of 120100.
    std::multiset<int, std::greater<>> strengths{1};
    for (const auto& [key, hero] : turn.state["samurai"]["samurai"].members())
        strengths.insert(Turn::bounded(hero["strength"]));
    std::int64_t strike = 0;
    for (int taken = 0; const int strength : strengths) strike += taken++ < MostHeroes ? strength : 0;
    const JsonValue boxes = drawBoxes(turn);
    JsonValue& entry = activities::editEntryOfDay(turn, Row);
    entry.set("show_box", boxes);
    entry.set("stype", std::to_string(Natures[calendar::Daily.numberAt() % std::size(Natures)]));
    entry.set("monster_hp", std::to_string(strike * StrikesToFell));
    for (const char* used : {"used_free_times", "used_times"}) entry.set(used, Turn::bounded(entry[used]));
}

// Refuses unless it is open, or was so many seconds ago.
JsonValue openTree(const Turn& turn, int grace = 0) {
    // An activity that is switched off gives no object and is refused too. The grace looks at one
    // earlier moment, not at the span between.
    const JsonValue tree = activities::all(turn)[Row];
    turn.require(tree.isObject() && (calendar::isOpen(tree) || calendar::isOpen(tree, Turn::now() - grace)),
                 "活动已结束");
    return tree;
}

void tellTree(Turn& turn) {
    JsonValue told = JsonValue::object({{"award_box", JsonValue::listOf(Milestones)}});
    for (const char* name : {"used_free_times", "used_times", "show_box"})
        told.set(name, activities::editEntryOfDay(turn, Row)[name]);
    turn.tell("money_tree_data", told);
}

void reroll(Turn& turn) {
    // openTree runs first, as part of the argument, so a closed tree is refused before gold is
    // asked for.
    turn.pay("gold", openTree(turn)["refresh_cost"].toAmount());
    const JsonValue boxes = drawBoxes(turn);
    activities::editEntryOfDay(turn, Row).set("show_box", boxes);
    tellTree(turn);
}

std::int64_t damageOf(const Turn& turn, const JsonValue& heroes, int treeNature) {
    turn.require(heroes.isList() && !heroes.empty() && heroes.size() <= MostHeroes, "武将不正确");
    std::set<std::string> types;
    std::int64_t damage = 0;
    for (const JsonValue& key : heroes.items()) {
        const JsonValue& hero = heroOf(turn, key.asText());
        // Two heroes of one sid are refused, which also stops a key from being sent twice to count
        // double.
        turn.require(types.insert(hero["sid"].asText()).second, "武将不正确");
        const int nature = heroTypeOf(turn, key.asText())["stype"].toInt();
        // Against a tree of nature 3, a hero of nature 1 and strength 1000 deals 1250; against
        // nature 2 it deals 750, and against its own nature 1000. The hero's advantage is looked
        // up first, so 6 against 7 gives 5 quarters either way.
        const int quarters = std::ranges::count(Beats, std::pair(nature, treeNature))   ? 5
                             : std::ranges::count(Beats, std::pair(treeNature, nature)) ? 3
                                                                                        : 4;
        damage += Turn::bounded(hero["strength"]) * quarters / 4;
    }
    return damage;
}

void payForPlay(Turn& turn, const JsonValue& tree) {
    const bool isFree = tree["used_free_times"].asInt() < 1;
    turn.require(isFree || tree["used_times"].asInt() < vipOf(turn)["moneytree"].toInt(),
                 "今日可购买次数已用完");
    if (!isFree) turn.pay("gold", tree["price"].toAmount());
    Turn::addTo(activities::editEntryOfDay(turn, Row).edit(isFree ? "used_free_times" : "used_times"), 1);
}

void endGame(Turn& turn) {
    // The play is charged here, not at the start. With 10 in the table, seconds is 11, the tree
    // may have closed up to 21 seconds ago, and at most 11 * 13 = 143 strikes count, whatever the
    // client sends.
    const int seconds = std::clamp(activities::all(turn)[Row]["seconds"].toInt(), 0, 3600) + 1;
    const JsonValue tree = openTree(turn, seconds + CountdownSeconds);
    const std::int64_t damage = damageOf(turn, turn.argument(1), tree["stype"].toInt());
    const int strikes = std::clamp(turn.number(2), 0, seconds * (FastestFinger + 1));
    payForPlay(turn, tree);
    // 60 strikes with a damage of 5000 bring 60 * (100 + 100) = 12000 coins and open the boxes at
    // 25 and 50, but not the one at 80.
    JsonValue award = JsonValue::object({{"coin", strikes * (100 + damage / 50)}});
    for (int box = 0; box < std::ssize(Milestones) && strikes >= Milestones[box]; ++box) {
        // A prize is either a number for its kind or an object of counts by id. Both are added to
        // what is there, so coins from a box join those from the strikes.
        for (const auto& [kind, amount] : tree["award_1"][tree["show_box"][box].asInt()].members()) {
            if (amount.isNumber()) Turn::addTo(award.edit(kind), amount.asAmount());
            for (const auto& [id, count] : amount.members())
                Turn::addTo(award.edit(kind).edit(id), count.asInt());
        }
    }
    turn.give(award);
    turn.tell("award", award);
    tellTree(turn);
}

const Routine growing(Routine::BeforeCommand, growTodaysTree);

const Commands commands = {
    {"Activity.start_money_tree", [](Turn& turn) { openTree(turn), tellTree(turn); }},
    {"Activity.refresh_money_tree", reroll},
    {"Activity.end_money_tree", endGame},
};

}  // namespace

}  // namespace standin
