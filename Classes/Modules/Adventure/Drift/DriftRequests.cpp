#include <memory>

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Campaign/Level/Launch/LaunchTypes.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Social/Friend/MFriend.h"

namespace {

RequestOutcome outcomeOf(std::function<void(const JsonValue& data)> answered, std::function<void()> failed) {
    const auto isAnswered = std::make_shared<bool>();
    const auto take = [=](const JsonValue& reply) {
        *isAnswered = true;
        MDrift::instance()->updateData(reply["data"]);
        answered(reply["data"]);
    };
    const auto end = [=] {
        if (failed && !*isAnswered) failed();
    };
    return {.answered = take, .ended = end};
}

// Off the walk no later reply makes up for a missed one, and a second try would be paid again.
void askDrift(JsonValue command, std::function<void(const JsonValue& data)> answered,
              std::function<void()> failed = nullptr) {
    RequestOutcome outcome = outcomeOf(std::move(answered), std::move(failed));
    outcome.insists = true;
    MNetwork::request(MNetwork::Command(std::move(command)), std::move(outcome));
}

// `read` says what was met; how far that has moved the player is the same for all.
void askOnWalk(const MDrift::Walk& walk, JsonValue command,
               std::function<Encounter(const JsonValue& data)> read) {
    const auto tell = [=, from = MDrift::stepOfSubArea(walk.area, walk.subArea)](const JsonValue& data) {
        Encounter met = read(data);
        met.step = MDrift::stepOfSubArea(walk.area, walk.subArea) - from;
        if (met.step < 0) met.step += MDrift::countOfStepsOfSubArea(walk.subArea);
        walk.met(met);
    };
    MNetwork::request(MNetwork::Command(std::move(command)), outcomeOf(tell, walk.failed));
}

auto awardAs(Encounter::Kind kind, const char* member = "award") {
    return [=](const JsonValue& data) { return Encounter{.kind = kind, .award = data[member]}; };
}

JsonValue markedForLesson(JsonValue command, bool isTaught) {
    if (isTaught) command.append(1);
    return command;
}

}  // namespace

void MDrift::go(const Walk& walk) {
    if (canTakeAward(walk.area, walk.subArea)) return takeAward(walk);
    askOnWalk(walk,
              markedForLesson(JsonValue::list({"Piaoliu.piao", walk.area, walk.subArea}),
                              MTutorial::isDriftChest()),
              [walk, held = player().tasks](const JsonValue& data) {
                  return Encounter::ofStep(walk.area, walk.subArea, data, held);
              });
}

void MDrift::takeAward(const Walk& walk) {
    askOnWalk(walk, JsonValue::list({"Piaoliu.get_area_award", walk.area, walk.subArea}),
              awardAs(Encounter::AreaAward, "piaoliu_area_award"));
}

void MDrift::openChest(const Walk& walk, Id key) {
    if (!isThereChest(walk.area, walk.subArea)) return;
    if (key == "energy" && DP() < consumeOfChest(walk.area, walk.subArea)) return MBag::offerMore(Pool::DP);
    askOnWalk(walk, JsonValue::list({"Piaoliu.open_chest", walk.area, walk.subArea, key}),
              awardAs(Encounter::ChestOpened));
}

void MDrift::playGame(const Walk& walk) {
    if (!isThereGame(walk.area, walk.subArea)) return;
    askOnWalk(walk, JsonValue::list({"Piaoliu.play_game", walk.area, walk.subArea}),
              awardAs(Encounter::BoxReveal));
}

void MDrift::playGameEnd(const Walk& walk, const JsonValue& award) {
    if (!isThereGame(walk.area, walk.subArea))
        return walk.met({.kind = Encounter::BoxResult, .award = award});
    askOnWalk(walk, JsonValue::list({"Piaoliu.play_game_end", walk.area, walk.subArea}),
              [award](const JsonValue&) { return Encounter{.kind = Encounter::BoxResult, .award = award}; });
}

void MDrift::takeFeverAward(const Walk& walk) {
    askOnWalk(walk, JsonValue::list({"Piaoliu.fever_toaward", walk.area}), awardAs(Encounter::FeverTime));
}

void MDrift::quickDrift(Id area, Id subArea, ForView<JsonValue> gained) {
    if (DP() < costOfQuickDrift(area, subArea)) return MBag::offerMore(Pool::DP);
    PlayerSettings::setStringForKey(area, subArea);
    askDrift(JsonValue::list({"Piaoliu.quick_piao", area, subArea}), [gained](const JsonValue& data) {
        JsonValue award = data["award"];
        mergeData(award, data["piaoliu_area_award"]);
        gained(award);
    });
}

void MDrift::cancelDrift(Id area, ForView<> done) {
    askDrift(JsonValue::list({"Piaoliu.refresh", area}), [=](const JsonValue&) { clear(area), done(); });
}

void MDrift::findBoss(Id area) {
    askDrift(markedForLesson(JsonValue::list({"Piaoliu.find_boss", area}), MTutorial::isDriftEye()),
             [](const JsonValue&) { player().bossFound(); });
}

void MDrift::doTask(Id task, ForView<bool> delivered) {
    const auto keep = [=](const JsonValue& data) {
        player().taskAwards.set(task, data["award"]);
        delivered(true);
    };
    askDrift(JsonValue::list({"Piaoliu.corritor", task}), keep, [=] { delivered(false); });
}

void MDrift::cancelTask(Id task, ForView<bool> cancelled) {
    askDrift(
        JsonValue::list({"Piaoliu.corritor", task, 1}), [=](const JsonValue&) { cancelled(true); },
        [=] { cancelled(false); });
}

void MDrift::attack(Id area, Id subArea) {
    MFriend::getAssistants(JsonValue::object(
        {{"type", Launch::DriftBoss}, {"const_assistant", false}, {"area", area}, {"subArea", subArea}}));
}
