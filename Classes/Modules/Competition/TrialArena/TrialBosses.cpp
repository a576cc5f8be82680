/*
 * Answers questions about the trials from one table, which a Keeper module holds for the session.
 * A row's type splits them: GuardTrial marks a guard trial, any other value a kind of super boss.
 * The rows are read anew on each call, so nothing here goes stale when the table is loaded again.
 */
#include "Classes/Modules/Competition/TrialArena/TrialBosses.h"

#include <algorithm>

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Competition/TrialArena/TrialRules.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "engine/core/Text.h"

namespace {

bool isGuardTrial(const JsonValue& row) { return row["type"].toInt() == trialRules::GuardTrial; }
bool isOnOffer(const JsonValue& row) { return row["isshow"].toInt() == 1; }

}  // namespace

Table& TrialBosses::table() { return Session::manager<Keeper>()->trials; }

TrialBosses::Ids TrialBosses::heroesOf(Trial trial, const char* column) {
    return split(trials()[trial][column].textView(), ",");
}

TrialBosses::Ids TrialBosses::guardTrials() {
    Ids ids;
    for (const auto& [id, row] : trials().members())
        if (isGuardTrial(row)) ids.emplace_back(id);
    return ids;
}

std::vector<TrialBosses::SPTrial> TrialBosses::spTrials() {
    std::vector<SPTrial> kinds;
    for (const auto& [id, row] : trials().members()) {
        const int type = row["type"].toInt();
        // Only the first row on offer of each type adds a kind, and its filter_desc becomes the
        // name; later rows of that type are passed over.
        if (!isGuardTrial(row) && isOnOffer(row) && std::ranges::count(kinds, type, &SPTrial::type) == 0)
            kinds.push_back({type, row["filter_desc"].asText()});
    }
    std::ranges::sort(kinds, {}, &SPTrial::type);
    return kinds;
}

TrialBosses::Ids TrialBosses::trialIdsOfSP(int type) {
    Ids ids;
    for (const auto& [id, row] : trials().members())
        if (type == 0 ? !isGuardTrial(row) : row["type"].toInt() == type && isOnOffer(row))
            ids.emplace_back(id);
    // Sorts by the number at the start of the id, since as text "10" would come before "9".
    std::ranges::stable_sort(ids, {}, leadingInt);
    return ids;
}

std::string TrialBosses::bossOfGuard(Trial trial) {
    // Without this test an unknown id would ask MGuild for the boss of a number read from no row.
    return trials().has(trial) ? MGuild::bossOfGuard(trials()[trial]["monster"].toInt()) : "";
}

std::string TrialBosses::bossOfSP(Trial trial) {
    return MMonster::bossOfSPInGroup(trials()[trial]["monster"].textView());
}
