/*
 * Turns a server reply into a Contest in one pass: times and own standing, then the steps with
 * their state, the ranking and the awards by rank.
 */
#include "Classes/Modules/Activities/Activity/Contest.h"

#include <algorithm>

#include "Classes/ModuleBase/Time/ServerClock.h"

Contest Contest::of(const JsonValue& data, Wire wire, const std::function<bool(int)>& isClaimed) {
    const JsonValue& rules = data[wire.rules];
    Contest contest{.isOpen = ServerClock::isAvailable(rules),
                    .begin = ServerClock::dateTimeToTime(rules["expired_time"][0].asText()),
                    .end = ServerClock::dateTimeToTime(rules["expired_time"][1].asText()),
                    .score = data["score"].asAmount(),
                    .rank = data["rank"].asInt()};
    for (const JsonValue& row : rules[wire.score].items()) {
        Step step{.index = row["idx"].toInt(), .score = row[wire.score].toAmount()};
        step.award = rules["award"][step.index];
        // isClaimed is asked only about steps the score has reached; the others stay Unreached.
        if (contest.score >= step.score) step.state = isClaimed(step.index) ? Step::Claimed : Step::Open;
        if (!step.award.isNull()) contest.steps.push_back(step);
    }
    // False sorts before true, so open steps lead and the rest follow by score: 10 claimed, 20
    // open and 30 unreached become 20, 10, 30.
    std::ranges::stable_sort(
        contest.steps, {}, [](const Step& step) { return std::pair(step.state != Step::Open, step.score); });
    for (const JsonValue& row : data["rank_list"].items())
        contest.ranking.push_back({row[0].toText(), row[1].toText(), row[2].toInt()});
    const JsonValue &first = rules["startrank"], &last = rules["endrank"], &awards = rules["rank_award"];
    // The three lists run in parallel, so the shortest sets the number of bands.
    for (int i = 0; i < std::min({first.size(), last.size(), awards.size()}); ++i)
        contest.rankAwards.push_back({first[i].toText(), last[i].toText(), awards[i]});
    return contest;
}
