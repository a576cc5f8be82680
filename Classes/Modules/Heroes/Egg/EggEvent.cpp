// The event in which each summon scores: its steps, its ranking and their awards.
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

// The claims lie two levels down, under the tid and the special_key of the rules. The result
// refers into data and must be used or copied while data lives.
const JsonValue& claimedStepsIn(const JsonValue& data, const JsonValue& rules) {
    return data["activity"][rules["tid"].toText()][rules["special_key"].toText()];
}

}  // namespace

MEgg::Event MEgg::event() {
    return Contest::of(player().event, {.rules = "capsule_score", .score = "score"}, [](int index) {
        // Step 2 counts as claimed once "c2" has a value, whatever that is.
        return !player().claimedSteps["c" + std::to_string(index)].isNull();
    });
}

void MEgg::requestEvent(ForView<Event> done) {
    const auto answered = [done](const JsonValue& reply) {
        const JsonValue& data = reply["data"];
        // Without rules the event is over: the view gets an empty Event, and what is stored stays
        // untouched.
        if (data["capsule_score"].isNull()) {
            toast("活动已结束");
            return done({});
        }
        player().event = data;
        player().claimedSteps = claimedStepsIn(data, data["capsule_score"]);
        done(event());
    };
    MNetwork::request({"Capsule.capsule_score_activity"}, {.answered = answered});
}

void MEgg::requestGain(int stepIndex, ForView<Event> done) {
    // The answer keeps its own copy, so the claims are looked up under the event that was asked
    // for, even if the stored one changes meanwhile.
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
