/*
 * Keeps the player's guild missions and answers what they want and how far they are. updateData()
 * takes the missions and the refresh fee out of the replies; the queries combine the player's task
 * data with each mission's table row. The requests at the end change nothing here themselves.
 */
#include "Classes/Modules/Guild/MGuildMission.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Model/GuildState.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"

MGuildMission* MGuildMission::instance() { return Session::manager<MGuildMission>(); }

void MGuildMission::updateData(const JsonValue& data) {
    // A whole record starts from nothing, so that missions it no longer names don't linger; a
    // partial one is laid over what is there.
    if (isWholeRecord()) m_player.task = {};
    // The task data holds other entries too; those without the clan_ prefix are passed over.
    for (const auto& [name, value] : data["task"].members())
        if (name.starts_with("clan_")) m_player.task.set(name, value);
    const Element fee = Element::elementOfData(data["task"]["clan_task_refresh_cost"]);
    // A reply without a fee leaves the last known one in place.
    if (fee.type != Element::None) m_player.fee = fee;
}

std::vector<Element> MGuildMission::wantedBy(Id mission) {
    return Element::elementsOfData(isSubmitMission(mission) ? row(mission)["parameters"] : JSON_NULL);
}

// Each thing must be owned in full. An empty list passes, so a mission that isn't for submitting
// gets a yes here.
bool MGuildMission::canSubmitMission(Id mission) {
    return std::ranges::all_of(wantedBy(mission),
                               [](const Element& thing) { return thing.owned() >= thing.count; });
}

std::vector<std::string> MGuildMission::missions() { return GuildState::idsOf(task()["clan_task"]); }

int MGuildMission::countOfCompletingMissions() {
    // Counts the missions whose status is Finished, asking statusOfMission for each id.
    return static_cast<int>(std::ranges::count(missions(), Finished, statusOfMission));
}

std::string MGuildMission::progressOfMisssion(Id mission) {
    const JsonValue& state = task()["clan_task"][mission];
    const std::string target = row(mission)["parameters"].toText();
    // A num of 3 with a target of 5 gives "3/5"; if either is lacking the text is empty.
    return state.has("num") && !target.empty() ? state["num"].toText() + "/" + target : "";
}

// With 5 runs granted and 2 used, 3 are left.
int MGuildMission::triesLeftInDungeon() { return MGuild::timesOfGuildLevel() - MLevel::timesOfGuildLevel(); }

bool MGuildMission::isDungeonWaiting() {
    return Gates::GuildActivities.isOpen() && MLevel::countOfGuildScene() > 0 && triesLeftInDungeon() > 0;
}

void MGuildMission::refresh(ForView<> done) { MNetwork::requestFor(done, {"Task.refresh_clan_task"}); }

void MGuildMission::submitForMission(Id mission, ForView<> done) {
    MNetwork::requestFor(done, {"Task.clan_item_task", mission});
}

// The award holds experience of the guild.
void MGuildMission::completeMission(Id mission, ForView<> done) {
    GuildState::askFor(done, {"Task.complete_clan_task", mission});
}

void MGuildMission::takeAward(ForView<JsonValue> awarded) {
    // Passes on just the award from the reply, not the whole of it.
    MNetwork::request({"Task.get_clan_task_award"},
                      {.answered = [awarded](const JsonValue& reply) { awarded(reply["data"]["award"]); }});
}
