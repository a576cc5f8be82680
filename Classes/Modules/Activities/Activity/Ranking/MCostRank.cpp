/*
 * Holds the server's latest reply about the ranking and turns it into a Contest for the views. An
 * event has to be requested first, since the key and kind used for claims are read from that
 * reply.
 */
#include "Classes/Modules/Activities/Activity/Ranking/MCostRank.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Activities/Activity/MActivity.h"
#include "Classes/ViewBase/Toolbox.h"

MCostRank* MCostRank::instance() { return Session::manager<MCostRank>(); }

// Ranks and score come from the stored event, but whether a step is claimed is asked of MActivity
// each time. A new Contest after a claim therefore follows the claims held there.
Contest MCostRank::contest() {
    const Activity activity = MActivity::activityOf(rules()["special_key"].toText());
    return Contest::of(instance()->m_event, {.rules = "cost_rank", .score = "cost"},
                       [&](int index) { return activity.isClaimed(index); });
}

void MCostRank::requestEvent(const std::string& key, ForView<bool> answered) {
    const auto take = [answered](const JsonValue& reply) {
        // When the event is over the former reply is kept, so a list already on screen still has
        // its data.
        const bool isRunning = !reply["data"]["cost_rank"].isNull();
        if (isRunning)
            instance()->m_event = reply["data"];
        else
            toast("活动已结束");
        answered(isRunning);
    };
    MNetwork::request({"Cost.cost_rank_activity", key}, {.answered = take});
}

// Sends the kind and key from the stored event along with the step. `done` runs after the message,
// and m_event isn't changed here.
void MCostRank::requestGain(int stepIndex, ForView<> done) {
    const auto answered = [done](const JsonValue&) {
        toast("领取成功");
        done();
    };
    MNetwork::request({"Activity.complete_activity", rules()["tid"], rules()["special_key"], stepIndex},
                      {.answered = answered});
}
