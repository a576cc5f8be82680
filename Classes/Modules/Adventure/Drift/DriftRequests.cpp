/*
 * Sends the requests made outside the walk: quick drift, giving up an area, the search for a boss,
 * and commissions. They go through askDrift(), and with it through outcomeOf(), which brings the
 * model up to date before the caller hears of the reply. Fights are the exception, as attack()
 * hands over to the choice of assistants.
 */
#include <memory>

#include "Classes/Battle/BattleKind.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Social/Friend/MFriend.h"

namespace {

// Off the walk no later reply makes up for a missed one, and a second try would be paid again.
void askDrift(JsonValue command, std::function<void(const JsonValue& data)> answered,
              std::function<void()> failed = nullptr) {
    RequestOutcome outcome = MDrift::outcomeOf(std::move(answered), std::move(failed));
    outcome.insists = true;
    MNetwork::request(MNetwork::Command(std::move(command)), std::move(outcome));
}

}  // namespace

RequestOutcome MDrift::outcomeOf(std::function<void(const JsonValue&)> answered,
                                 std::function<void()> failed) {
    // Starts as false and is shared, because both lambdas are copied into the outcome and must
    // still see the same flag.
    const auto isAnswered = std::make_shared<bool>();
    const auto take = [=](const JsonValue& reply) {
        *isAnswered = true;
        // The model comes first: the callbacks read steps, tasks and chests from it and would
        // otherwise see the state before the request.
        instance()->updateData(reply["data"]);
        answered(reply["data"]);
    };
    const auto end = [=] {
        // The end also comes after a good reply, so `failed` is kept for requests that ended
        // without one.
        if (failed && !*isAnswered) failed();
    };
    return {.answered = take, .ended = end};
}

void MDrift::quickDrift(Id area, Id subArea, ForView<JsonValue> gained) {
    // Too few points lead to the offer of more, and nothing is sent or remembered.
    if (DP() < costOfQuickDrift(area, subArea)) return MBag::offerMore(Pool::DP);
    PlayerSettings::setStringForKey(area, subArea);
    askDrift(JsonValue::list({"Piaoliu.quick_piao", area, subArea}), [gained](const JsonValue& data) {
        // The sub-area's own award is merged into that of the steps, so that `gained` gets a
        // single one to show.
        JsonValue award = data["award"];
        mergeData(award, data["piaoliu_area_award"]);
        gained(award);
    });
}

void MDrift::cancelDrift(Id area, ForView<> done) {
    // clear() goes before done(), so that the page redraws an area already forgotten.
    askDrift(JsonValue::list({"Piaoliu.refresh", area}), [=](const JsonValue&) { clear(area), done(); });
}

void MDrift::findBoss(Id area) {
    JsonValue command = JsonValue::list({"Piaoliu.find_boss", area});
    if (MTutorial::isDriftEye()) command.append(1);
    askDrift(command, [](const JsonValue&) { player().bossFound(); });
}

void MDrift::doTask(Id task, ForView<bool> delivered) {
    const auto keep = [=](const JsonValue& data) {
        // Stored under the commission before `delivered` is called, so that the award can be
        // looked up from there.
        player().taskAwards.set(task, data["award"]);
        delivered(true);
    };
    askDrift(JsonValue::list({"Piaoliu.corritor", task}), keep, [=] { delivered(false); });
}

void MDrift::cancelTask(Id task, ForView<bool> cancelled) {
    // The same command as for delivering; the trailing 1 makes it a cancellation.
    askDrift(
        JsonValue::list({"Piaoliu.corritor", task, 1}), [=](const JsonValue&) { cancelled(true); },
        [=] { cancelled(false); });
}

void MDrift::attack(Id area, Id subArea) {
    MFriend::getAssistants({&BossFight, JsonValue::object({{"area", area}, {"subArea", subArea}})});
}
