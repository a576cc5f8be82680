/*
 * Keeps the player's state on the drift and answers questions about it together with the tables.
 * Replies enter through updateData(), which merges them into what is known, so a reply need only
 * carry what has changed. The rest derives from that state when asked: open areas, steps, fever,
 * bosses and marks. What outlasts a session, the last area and the last sub-area in each, lies in
 * the player's settings and is wiped when an exploration ends.
 */
#include "Classes/Modules/Adventure/Drift/MDrift.h"

#include <algorithm>

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/ViewBase/Dialogs/VWPopup.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Bounds.h"

namespace {

// There is no way back into an area whose exploration has ended.
void forgetPlaceIn(const std::string& area) {
    // The sub-area is remembered under the area's id, the area itself under "drift".
    for (const std::string& setting : {area, std::string("drift")})
        PlayerSettings::setStringForKey(setting, "");
}

// The check for null keeps a missing entry from passing for a boss without hit points.
bool isBeaten(const JsonValue& boss) { return !boss.isNull() && boss["hp"].toDouble() == 0; }

}  // namespace

MDrift* MDrift::instance() { return Session::manager<MDrift>(); }

bool MDrift::isAvailable() { return Gates::Drift.isOpen(); }

bool MDrift::isAvailable(Id area) {
    // Ordinary areas have no hours; special ones follow the window the server sent for them.
    return !isSPDrift(area) || ServerClock::isAvailable(player().hours[area]);
}

// An area with a condition, and all behind it, wait until every area before it has been finished.
MDrift::Ids MDrift::openAreas(bool special) {
    Ids open;
    bool areAllFinished = true;
    for (Id area : areas(special)) {
        // An area outside its hours is skipped and does not count as unfinished, so it holds up
        // none behind it.
        if (!isAvailable(area)) continue;
        // Suppose A is finished, B is not, and C has a condition: the list ends with B. Whatever
        // follows C is left out too, even without a condition of its own.
        if (row(area)["condition"].asInt() > 0 && !areAllFinished) break;
        open.push_back(area);
        areAllFinished &= timesOfDrift(area) != 0;
    }
    return open;
}

bool MDrift::isOpen(Id area) { return std::ranges::count(openAreas(isSPDrift(area)), area) > 0; }

void MDrift::showNewDrift(bool special) {
    constexpr double Stays = 3;
    // The exchange lowers the flag while reading it, so the news is told once.
    if (std::exchange(player().hasNewArea[special], false))
        VWPopup::showPopup(MLanguage::getString("新的漂流关卡已开启"), {}, Stays);
}

// In percent: 30 of 120 gives 25, and 100 or more means ready. An area without a full value has no
// fever and gives 0.
float MDrift::feverOfArea(Id area) {
    const double full = row(area)["energy_num"].toDouble();
    return full > 0 ? static_cast<float>(mine(area)["fever"].toDouble() / full * 100) : 0;
}

// At least 1, so a sub-area not yet entered counts as being at its first step.
int MDrift::stepOfSubArea(Id area, Id subArea) {
    return std::max(1, mine(area, subArea)["current_num"].asInt());
}

bool MDrift::isCompleted(Id area) { return std::ranges::all_of(marksOf(area), &Marks::isCompleted); }

int MDrift::countOfCompleted(Id area) {
    return static_cast<int>(std::ranges::count_if(row(area)["areas"].items(), [&](const JsonValue& subArea) {
        return mine(area, subArea.asText())["over"].toBool();
    }));
}

// Standing at step 1 is no sign of exploration, as untouched sub-areas do so too; a completed one
// counts though its step was set back.
bool MDrift::isExploring(Id area) {
    return std::ranges::any_of(row(area)["areas"].items(), [&](const JsonValue& subArea) {
        return stepOfSubArea(area, subArea.asText()) > 1 || isCompleted(area, subArea.asText());
    });
}

// Hands the award over and leaves null behind, so it cannot be shown twice.
JsonValue MDrift::takePassAward(Id area) { return std::exchange(player().passAwards.edit(area), nullptr); }

// Drops what is kept about the finished or abandoned exploration, award included; whoever wants to
// show that must take it before.
void MDrift::clear(Id area) {
    if (isPassed(area)) player().passed.clear();
    takePassAward(area);
    player().shownMarks.erase(area);
    forgetPlaceIn(area);
}

// Finds only living bosses, so a beaten one no longer holds its sub-area. An empty sub-area finds
// none.
int MDrift::bossIndexOfArea(Id area, Id subArea) {
    const JsonValue& bosses = mine(area)["boss"];
    for (int i = 0; i < bosses.size(); ++i)
        if (bosses[i]["area"].textView() == subArea && bosses[i]["hp"].toDouble() > 0 && !subArea.empty())
            return i;
    return -1;
}

bool MDrift::canAttackBoss(Id area, Id subArea) {
    // The boss stands behind the last step: with 10 steps it can be attacked from step 11.
    return isThereBoss(area, subArea) && stepOfSubArea(area, subArea) > countOfStepsOfSubArea(subArea);
}

bool MDrift::isBossDeadAtIndex(Id area, int index) { return isBeaten(mine(area)["boss"][index]); }

// Counts bosses that have been given a sub-area, beaten or not.
int MDrift::countOfShowBoss(Id area) {
    const auto isShown = [](const JsonValue& boss) { return !boss["area"].isNull(); };
    return static_cast<int>(std::ranges::count_if(mine(area)["boss"].items(), isShown));
}

int MDrift::countOfDeadBoss(Id area) {
    return static_cast<int>(std::ranges::count_if(mine(area)["boss"].items(), isBeaten));
}

const JsonValue& MDrift::chest(Id area, Id subArea) {
    return rowOfChest(mine(area, subArea)["chest"].textView());
}

std::string MDrift::revealOfGameOfSubArea(Id area, Id subArea) {
    const JsonValue& game = mine(area, subArea)["game"];
    return game["file"].textView() == "game_1" ? rowOfGame(game["game_id"].toText())["behave"].asText() : "";
}

std::vector<MDrift::Marks> MDrift::marksOf(Id area) {
    std::vector<Marks> marks;
    for (const JsonValue& subArea : row(area)["areas"].items())
        marks.push_back({bossIndexOfArea(area, subArea.asText()), isCompleted(area, subArea.asText())});
    return marks;
}

// Marks as they were last shown, by reference, so that the caller can compare them with marksOf()
// and then replace them. If their number does not fit the area, as on the first call, they start
// from the present state.
std::vector<MDrift::Marks>& MDrift::shownMarks(Id area) {
    std::vector<Marks>& shown = player().shownMarks[area];
    if (std::ssize(shown) != countOfArea(area)) shown = marksOf(area);
    return shown;
}

bool MDrift::isMyTask(Id task) {
    return std::ranges::any_of(player().tasks.items(),
                               [&](const JsonValue& held) { return held.toText() == task; });
}

int MDrift::DP() { return PlayerPoints::DP(); }
int MDrift::DPMax() { return PlayerPoints::DPMax(); }
int MDrift::nextDPRecover() { return PlayerPoints::nextDPRecover(); }
int MDrift::allDPRecover() { return PlayerPoints::allDPRecover(); }

// The step the player stands on is still to be paid, hence the 1. At step 4 of 10, with 2 points a
// step, it costs 2 * 7 = 14; at step 11, before the boss, nothing.
int MDrift::costOfQuickDrift(Id area, Id subArea) {
    return boundedProduct(consumeOfSubArea(subArea),
                          countOfStepsOfSubArea(subArea) - stepOfSubArea(area, subArea) + 1);
}

void MDrift::updateDP(const JsonValue& data) {
    const JsonValue& drift = data["piaoliu"];
    // Only members the reply really has are taken over, so other replies leave the old values
    // alone.
    if (drift.has("spmonster_time")) m_player.superBossTime = drift["spmonster_time"].asTime();
    if (drift.has("spmonster_share")) m_player.superBossShared = drift["spmonster_share"].asInt();
}

void MDrift::updateData(const JsonValue& data) {
    // Both are read before anything is merged. Without `isFirst`, the first data of a session
    // would announce every open area as new.
    const bool isFirst = m_player.areas.isNull();
    const std::size_t before[] = {openAreas(false).size(), openAreas(true).size()};
    mergeMember(m_player.areas, data["piaoliu"], "piaoliu_list");
    // Or-ed, so that news not yet shown survives later replies.
    for (const bool special : {false, true})
        m_player.hasNewArea[special] |= !isFirst && openAreas(special).size() > before[special];
    mergeMember(m_player.tasks, data["piaoliu"], "task");
    mergeMember(m_player.hours, data, "piaoliu_time");
    if (const std::string passed = data["pass_area"].asText(); !passed.empty()) {
        m_player.passed = passed;
        forgetPlaceIn(passed);
    }
    // Comes after `passed` has been set, since the award is filed under that area.
    if (data.has("pass_award")) updateData(m_player.passAwards.edit(m_player.passed), data["pass_award"]);
}

void MDrift::showLevelLimit() { toast(Gates::Drift.prompt()); }
