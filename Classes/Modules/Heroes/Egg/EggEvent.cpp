// The event in which each summon scores: its steps, its ranking and their awards.
#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

const JsonValue& claimedStepsIn(const JsonValue& data, const JsonValue& rules) {
    return data["activity"][rules["tid"].toText()][rules["special_key"].toText()];
}

std::vector<MEgg::ScoreStep> scoreStepsOf(const JsonValue& rules, int score, const JsonValue& claimed) {
    using Step = MEgg::ScoreStep;
    std::vector<Step> steps;
    for (const JsonValue& row : rules["score"].items()) {
        Step step{.index = row["idx"].toInt(), .score = row["score"].toInt()};
        step.award = rules["award"][step.index];
        if (score >= step.score)
            step.state = claimed["c" + std::to_string(step.index)].isNull() ? Step::Open : Step::Claimed;
        if (!step.award.isNull()) steps.push_back(step);
    }
    std::ranges::stable_sort(
        steps, {}, [](const Step& step) { return std::pair(step.state != Step::Open, step.score); });
    return steps;
}

}  // namespace

MEgg::Event MEgg::event() {
    const JsonValue& data = player().event;
    const JsonValue& rules = data["capsule_score"];
    Event event{.isOpen = ServerClock::getTimeStatus(rules)["status"].asInt() == 1,
                .begin = ServerClock::dateTimeToTime(rules["expired_time"][0].asText()),
                .end = ServerClock::dateTimeToTime(rules["expired_time"][1].asText()),
                .score = data["score"].asInt(),
                .rank = data["rank"].asInt(),
                .steps = scoreStepsOf(rules, data["score"].asInt(), player().claimedSteps)};
    for (const JsonValue& row : data["rank_list"].items())
        event.ranking.push_back({row[0].toText(), row[1].toText(), row[2].toInt()});
    const JsonValue &first = rules["startrank"], &last = rules["endrank"], &awards = rules["rank_award"];
    for (int i = 0; i < std::min({first.size(), last.size(), awards.size()}); ++i)
        event.rankAwards.push_back({first[i].toText(), last[i].toText(), awards[i]});
    return event;
}

void MEgg::requestEvent(ForView<Event> done) {
    const auto answered = [done](const JsonValue& reply) {
        const JsonValue& data = reply["data"];
        if (data["capsule_score"].isNull()) return toast("活动已结束");
        player().event = data;
        player().claimedSteps = claimedStepsIn(data, data["capsule_score"]);
        done(event());
    };
    MNetwork::request({"Capsule.capsule_score_activity"}, {.answered = answered});
}

void MEgg::requestGain(int stepIndex, ForView<Event> done) {
    const JsonValue rules = player().event["capsule_score"];
    const auto answered = [=](const JsonValue& reply) {
        toast("领取成功");
        if (const JsonValue& claimed = claimedStepsIn(reply["data"], rules); claimed.isObject())
            Module::updateData(player().claimedSteps, claimed);
        done(event());
    };
    MNetwork::request({"Activity.complete_activity", rules["tid"], rules["special_key"], stepIndex},
                      {.answered = answered});
}
