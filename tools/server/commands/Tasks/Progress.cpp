/*
 * Measures how far a player has come towards the goal of a table row. A row with a "fact" is
 * judged by the player's present state, whatever span was asked for; another has its deeds added
 * up, for today or for all time. Both ways end in a count cut to the goal or in a plain yes or no.
 * Nothing is stored, so each call reckons anew from the turn, and a fact that no longer holds is
 * no longer reached.
 */
#include "tools/server/commands/Tasks/Progress.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/world/Deeds.h"

namespace standin {

namespace {

// Titles name their goal "target", tasks "parameters".
const JsonValue& goalOf(const JsonValue& row) { return row[row.has("target") ? "target" : "parameters"]; }

// The count shown stays within the goal, while the full count decides: 12 of 10 gives 10 and
// reached, 4 of 10 gives 4 and open. A goal below zero is raised to 0 for the clamp, whose upper
// bound mustn't lie under its lower one.
Progress counted(std::int64_t count, const JsonValue& row) {
    const int goal = goalOf(row).toInt();
    return {static_cast<int>(std::clamp<std::int64_t>(count, 0, std::max(goal, 0))), count >= goal};
}

// Shows 1 when it holds and 0 when not.
Progress whether(bool holds) { return {holds, holds}; }

int strongestLineup(const Turn& turn) {
    int most = 0;
    for (const auto& [team, lineup] : turn.state["samurai"]["lineup"].members())
        most = std::max(most, lineup["strength"].asInt());
    return most;
}

// Each wanted item must be there in full; an empty list is met at once.
bool holdsItems(const Turn& turn, const JsonValue& wanted) {
    for (const auto& [item, count] : wanted["item"].members())
        if (turn.state["bag"]["data"][item].asInt() < count.asInt()) return false;
    return true;
}

// "expired" is its last day, as 20260131.
bool hasCard(const Turn& turn, std::string_view card) {
    const calendar::Date today = calendar::dateOf(calendar::Daily.at().begin);
    // Builds the same form from today, (2026 * 100 + 1) * 100 + 31 = 20260131, so that plain
    // numbers compare as dates. With >= the last day itself still counts.
    return turn.state["player"][card]["expired"].toInt() >=
           (today.year * 100 + today.month) * 100 + today.day;
}

Progress ofFact(const Turn& turn, const JsonValue& row) {
    const std::string_view fact = row["fact"].textView();
    const JsonValue &state = turn.state, &goal = goalOf(row);
    if (fact == "level") return counted(levelOf(turn), row);
    if (fact == "strength") return counted(strongestLineup(turn), row);
    if (fact == "heroes") return counted(state["samurai"]["history_list"].size(), row);
    if (fact == "paid") return counted(state["player"]["guild_gp"].asInt(), row);
    if (fact == "stage") return whether(state["guanka"][goal.textView()]["star"].asInt() > 0);
    if (fact == "area")
        return whether(state["piaoliu"]["piaoliu_list"][goal[0].textView()]["finish_times"].asInt() > 0);
    if (fact == "rank") {
        const int rank = state["arena"]["rank"].asInt();
        // A smaller rank is better: 8 meets a goal of 10. Zero stands for no rank and mustn't pass
        // as the best.
        return whether(rank > 0 && rank <= goal.toInt());
    }
    if (fact == "guild") return whether(!state["player"]["clan"]["clan_id"].toText().empty());
    if (fact == "items") return whether(holdsItems(turn, goal));
    if (fact == "hours") return whether(calendar::isOpen(row));
    // The two cards bear the names of the player's fields that hold them. A fact not known here is
    // never reached.
    return whether((fact == "month_vip" || fact == "forever_vip") && hasCard(turn, fact));
}

}  // namespace

Progress Progress::of(const Turn& turn, const JsonValue& row, Since since) {
    if (row.has("fact")) return ofFact(turn, row);
    std::int64_t sum = 0;
    // Each deed is bounded before it is added, so a negative count can't eat into the others and a
    // huge one can't overflow the sum.
    for (const JsonValue& deed : row["deeds"].items())
        sum += std::clamp<std::int64_t>((since == Today ? deeds::today : deeds::ever)(turn, deed.textView()),
                                        0, Turn::MostCount);
    return counted(sum, row);
}

// Counts the turns of the day that have passed, not spans of 24 hours: a player created an hour
// before the turn is on day 2 right after it.
int dayOfPlayer(const Turn& turn) {
    const calendar::Time created = Turn::timeOf(turn.state["player"]["create_time"]);
    // Whoever comes at the very turn of the day belongs to the one before.
    const auto passed = calendar::Daily.numberAt() - calendar::Daily.numberAt(created - 1);
    // The lower bound keeps a creation time in the future on day 1.
    return static_cast<int>(std::clamp<std::int64_t>(passed, 0, Turn::MostCount)) + 1;
}

const JsonValue& bonusOfTitle(const Turn& turn) {
    return turn.table("json/title.json")[turn.state["player"]["title"].textView()]["bonus"];
}

}  // namespace standin
