/*
 * Sends the guide requests and feeds what comes back into the record. A finished guide is marked
 * through the same updateData that takes in server data, then the next one goes on.
 */
#include "Classes/Modules/Player/Tutorial/MTutorial.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"

namespace {

constexpr const char* SmithyTrigger = "guide_zolvane_009";

// The server names only what has changed: whoever repeats a report has missed the answer that did.
void markDone(const std::string& flag) {
    // Shaped like a server reply, {"player": {"guide": {"pemoki_step": {flag: 1}}}}, so that
    // updateData can take it over as one.
    JsonValue data;
    data.edit("player").edit("guide").edit("pemoki_step").edit(flag) = 1;
    MTutorial::instance()->updateData(data);
}

}  // namespace

MTutorial* MTutorial::instance() { return Session::manager<MTutorial>(); }

void MTutorial::updateData(const JsonValue& data) {
    const JsonValue& player = data["player"];
    if (!player.isObject()) return;
    // Read before takeOver changes the record; afterwards the end of the strengthening could no
    // longer be noticed.
    const bool wasStrengthening = isForcingHeroStrenth();
    if (player.has("guide") || isWholeRecord()) takeOver(m_player.record, player["guide"]);
    m_player.isEnding = wasStrengthening && !isForcingHeroStrenth();
}

int MTutorial::start_newadd_StrenGuideLv() {
    return instance()->m_triggers[SmithyTrigger]["condition"].toInt();
}

std::string MTutorial::get_new_add_eqip_id() {
    // Returns in the first round, so only the first id counts, and a gift without equipment gives
    // an empty text.
    for (const auto& [id, count] : instance()->m_triggers[SmithyTrigger]["item"]["equip"].members())
        return std::string(id);
    return {};
}

void MTutorial::finishTutorial(const std::string& flag, ForView<> done) {
    MNetwork::request({"Guide.update_state", flag}, {.answered = [flag, done](const JsonValue&) {
                          if (isPending(flag)) markDone(flag);
                          // Comes after markDone, whose updateData may just have set the ending
                          // again, and before goOn.
                          endForcing();
                          goOn(flag);
                          done();
                      }});
}

void MTutorial::reportDefeat(const std::string& leader) {
    JsonValue command = JsonValue::list({"Guide.zolvane_guide_level", triggerStep()});
    if (!leader.empty()) command.append(leader);
    MNetwork::request(MNetwork::Command(command));
}
