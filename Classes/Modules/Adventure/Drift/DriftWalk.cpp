/*
 * Turns what the player does on the walk into requests, and each reply into the Encounter handed
 * to `met`. The methods first check the model, as a chest or game may be gone already, and then go
 * through ask(). By the time a reply is read the model has been updated, so whatever must be
 * compared with the old state is captured before sending.
 */
#include "Classes/Modules/Adventure/Drift/DriftWalk.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

// Makes a reader for replies that need nothing but their award; `member` names where it lies.
auto awardAs(Encounter::Kind kind, const char* member = "award") {
    return [=](const JsonValue& data) { return Encounter{.kind = kind, .award = data[member]}; };
}

}  // namespace

void DriftWalk::ask(JsonValue command, std::function<Encounter(const JsonValue&)> read) const {
    // Copies the walk, since it may be a temporary, as in showScene(), and be gone when the reply
    // arrives. `from` is the step before the request.
    const auto tell = [*this, read, from = MDrift::stepOfSubArea(area, subArea)](const JsonValue& data) {
        Encounter next = read(data);
        next.step = MDrift::stepOfSubArea(area, subArea) - from;
        // The server sets the player back to step 1 at the flag. In a sub-area of 10 steps, going
        // from 9 to 1 gives -8, and adding 10 makes it the 2 steps really taken.
        if (next.step < 0) next.step += MDrift::countOfStepsOfSubArea(subArea);
        met(next);
    };
    MNetwork::request(MNetwork::Command(std::move(command)), MDrift::outcomeOf(tell, failed));
}

void DriftWalk::go() const {
    if (MDrift::canTakeAward(area, subArea)) return takeAward();
    JsonValue command = JsonValue::list({"Piaoliu.piao", area, subArea});
    if (MTutorial::isDriftChest()) command.append(1);
    // `held` is copied now, as the reply adds a new commission to the model before ofStep() looks
    // for it.
    ask(command, [*this, held = MDrift::tasks()](const JsonValue& data) {
        return Encounter::ofStep(area, subArea, data, held);
    });
}

void DriftWalk::takeAward() const {
    ask(JsonValue::list({"Piaoliu.get_area_award", area, subArea}),
        awardAs(Encounter::AreaAward, "piaoliu_area_award"));
}

// What is here no more was taken by a request whose answer got lost: the walk goes on from where it is.
void DriftWalk::openChest(const std::string& key) const {
    if (!MDrift::isThereChest(area, subArea)) return MDrift::showScene(area, subArea);
    // Only opening with "energy" costs drift points, so only then must the chest be known to the
    // tables and the points suffice. Both ways out call `failed`, the second when the offer is
    // declined.
    if (key == "energy" && MDrift::isChestUnknown(area, subArea)) return toast(UpdateFirst), failed();
    if (key == "energy" && MDrift::DP() < MDrift::consumeOfChest(area, subArea))
        return MBag::offerMore(Pool::DP, {.canceled = failed});
    ask(JsonValue::list({"Piaoliu.open_chest", area, subArea, key}), awardAs(Encounter::ChestOpened));
}

void DriftWalk::playGame() const {
    if (!MDrift::isThereGame(area, subArea)) return MDrift::showScene(area, subArea);
    ask(JsonValue::list({"Piaoliu.play_game", area, subArea}), awardAs(Encounter::BoxReveal));
}

void DriftWalk::playGameEnd(const JsonValue& award) const {
    const Encounter result{.kind = Encounter::BoxResult, .award = award};
    // With the game already closed on the server, the known award is shown without asking again.
    if (!MDrift::isThereGame(area, subArea)) return met(result);
    ask(JsonValue::list({"Piaoliu.play_game_end", area, subArea}),
        [result](const JsonValue&) { return result; });
}

void DriftWalk::takeFeverAward() const {
    ask(JsonValue::list({"Piaoliu.fever_toaward", area}), awardAs(Encounter::FeverTime));
}
