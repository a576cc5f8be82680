/*
 * Keeps one area's exploration in the player's state and moves it from step to step. Construction
 * finds the area's sub-areas and fills in missing state, and asked adds the checks on entry. After
 * that, advance is the centre: it moves the player towards the flag, and there either lets a boss
 * appear or completes the sub-area. Which boss may appear, and where, is worked out by hiddenBoss
 * and lairOf from the stored bosses and the count of passes. A null area marks a hidden boss, and
 * no health a beaten one.
 */
#include "tools/server/commands/Adventure/DriftArea.h"

#include <algorithm>

#include "tools/server/commands/Adventure/Adventure.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/world/Dice.h"

namespace standin {

// The row is looked up with id, so id must stay declared before row in the class. The parts keep
// the table's order, on which lairOf relies.
DriftArea::DriftArea(Turn& turn, std::string area)
    : id(std::move(area)), row(turn.row("json/piaoliu.json", id)), m_turn(turn) {
    for (const auto& [part, partRow] : turn.table("json/piaoliu_area.json").members())
        if (partRow["drift_id"].textView() == id) parts.emplace_back(part);
    lay();
    turn.tellWhole({"piaoliu", "piaoliu_list", id});
}

DriftArea DriftArea::asked(Turn& turn) {
    requireGate(turn, "gn_drift");
    DriftArea area(turn, turn.text(1));
    const int level = area.row["lv"].asInt();
    Turn::require(levelOf(turn) >= level, "您的等级不足");
    // A special area depends on the event and on its own opening time. Others with a condition
    // need one pass of every ordinary area of a lower level.
    if (area.row["special_quest"].toBool()) {
        requireSuperBossEvent(turn);
        Turn::require(calendar::isOpen(turn.state["piaoliu_time"][area.id]), "该漂流版块已关闭");
    } else if (area.row["condition"].toBool()) {
        for (const auto& [other, otherRow] : turn.table("json/piaoliu.json").members())
            if (!otherRow["special_quest"].toBool() && otherRow["lv"].asInt() < level)
                Turn::require(turn.state["piaoliu"]["piaoliu_list"][other]["finish_times"].toBool(),
                              "请先完成前面的漂流关卡");
    }
    return area;
}

// Writes only what is missing, so it can run at each construction without undoing progress.
void DriftArea::lay() {
    for (const char* count : {"finish_times", "fever", "seal"})
        if (!state().has(count)) edit(count) = 0;
    const JsonValue fresh = JsonValue::object(
        {{"current_num", 1}, {"complete", 0}, {"over", 0}, {"award", 0}, {"chest", ""}, {"game", nullptr}});
    for (Id part : parts)
        for (const auto& [member, value] : fresh.members())
            if (!stateOf(part).has(member)) edit(part, member) = value;
    // Starts after the bosses already stored, so their wounds and places stay; new ones begin
    // hidden and at full health.
    for (int boss = state()["boss"].size(); boss < row["area_boss"].size(); ++boss) {
        const int health = healthOfGroup(m_turn, row["area_boss"][boss].textView());
        editBoss(boss) = JsonValue::object({{"area", nullptr}, {"hp", health}});
    }
}

void DriftArea::reset() {
    // Kept outcomes lie outside the area's state and would otherwise show up again in the next
    // exploration's games.
    for (const std::string& part : parts) m_turn.kept.edit("box_games").remove(part);
    edit("area") = JsonValue::object();
    edit("boss") = JsonValue::list();
    lay();
}

std::string DriftArea::partAt(int place) const {
    const std::string part = m_turn.text(place);
    Turn::require(std::ranges::count(parts, part) > 0, "没有这个板块");
    return part;
}

int DriftArea::stepsLeft(Id part) const {
    // The flag stands one past linear: with 10, position 1 has 10 steps left and position 11 has
    // none.
    const int flag = rowOf(part)["linear"].asInt() + 1;
    return flag - std::max(1, Turn::bounded(stateOf(part)["current_num"], flag));
}

bool DriftArea::isHeldUp(Id part) const {
    const JsonValue& spot = stateOf(part);
    // A boss counts only at the flag, so one revealed by the eye doesn't stop the walk towards it.
    return !spot["chest"].textView().empty() || !spot["game"].isNull() || spot["award"].toBool() ||
           (stepsLeft(part) == 0 && bossIn(part) >= 0);
}

void DriftArea::advance(Id part, int steps) {
    // Steps beyond the flag are lost: three steps with one left still end at 0.
    const int left = std::max(0, stepsLeft(part) - steps);
    edit(part, "current_num") = rowOf(part)["linear"].asInt() + 1 - left;
    // With a living boss here the player stays at the flag, where isHeldUp blocks further steps
    // until the fight is settled.
    if (left > 0 || bossIn(part) >= 0) return;
    // One whose lair was searched too early comes to meet the player.
    const int boss = hiddenBoss();
    if (boss >= 0 && (lairOf(boss) == part || stateOf(lairOf(boss))["complete"].toBool()))
        editBoss(boss).set("area", part);
    else
        complete(part);
}

void DriftArea::complete(Id part) {
    // Read before the loop sets complete, so walking a sub-area again brings no second award. The
    // position returns to 1 for that next walk.
    if (!stateOf(part)["complete"].toBool()) edit(part, "award") = 1;
    for (const char* member : {"current_num", "complete", "over"}) edit(part, member) = 1;
}

int DriftArea::bossIn(Id part) const {
    const JsonValue& bosses = state()["boss"];
    for (int boss = 0; boss < bosses.size(); ++boss)
        if (bosses[boss]["area"].textView() == part && bosses[boss]["hp"].asInt64() > 0) return boss;
    return -1;
}

int DriftArea::hiddenBoss() const {
    const JsonValue& bosses = state()["boss"];
    bool isAnyAlive = false;
    for (int boss = 0; boss < bosses.size(); ++boss) {
        // Of three bosses, the third stays hidden while the first or second lives. A lone boss has
        // none before it and may show itself at once.
        if (bosses[boss]["area"].isNull()) return boss + 1 == bosses.size() && isAnyAlive ? -1 : boss;
        isAnyAlive |= bosses[boss]["hp"].asInt64() > 0;
    }
    return -1;
}

// In a first exploration the bosses wait in the last sub-areas.
std::string DriftArea::lairOf(int boss) const {
    std::vector<std::string> lairs = parts;
    // Later passes shuffle with dice made from the area's id and the pass count, so the lairs
    // needn't be stored.
    if (const int passes = Turn::bounded(state()["finish_times"])) Dice(id, passes).shuffle(lairs);
    // With five sub-areas and two bosses, the lairs are the fourth and fifth in the list. If the
    // bosses outnumber the sub-areas, the remainder wraps round.
    const int first = std::max(0, static_cast<int>(lairs.size()) - row["area_boss"].size());
    return lairs[(first + boss) % lairs.size()];
}

// Hidden bosses count as unbeaten too, since they are laid with full health.
bool DriftArea::areBossesBeaten() const {
    return std::ranges::none_of(state()["boss"].items(),
                                [](const JsonValue& boss) { return boss["hp"].asInt64() > 0; });
}

}  // namespace standin
