/*
 * Builds the record of each activity by laying a player's kept entries over the rows of the
 * timetable. The order is the table, the script's changes, the week's entry and then the day's, so
 * a later one wins. The records are built anew on each call: what is written through the edit
 * functions shows in the next call, not in a record already fetched. After a command the client's
 * two lists are derived from the same records.
 */
#include "tools/server/commands/Activities/Timetable.h"

#include <algorithm>

#include "Classes/ModuleBase/Module.h"
#include "tools/server/Commands.h"

namespace standin {

namespace activities {
namespace {

constexpr int RotaWeeks = 3;

void mergeObject(JsonValue& record, const JsonValue& change) {
    if (change.isObject()) Module::updateData(record, change);
}

// 1: next week's, -1: last week's.
int weekOf(const JsonValue& row) {
    if (!row.has("turn")) return std::clamp(row["week"].toInt(), -1, 1);
    // A row with turn 0 has 1 week left in week 5, 3 in week 6 and 2 in week 7, which gives 1, 0
    // and -1.
    const int weeks = weeksUntilNext(row);
    return weeks == 1 ? 1 : weeks - RotaWeeks;
}

JsonValue recordOf(const Turn& turn, std::string_view id, JsonValue record) {
    // This merge comes before weekOf so that a script's "week" or "turn" also moves the key and
    // the dates below.
    mergeObject(record, turn.kept["activities"][id]);
    const int later = weekOf(record);
    record.set("id", id);
    // The key names the week in which the row runs. The row with turn 0 keeps the number 6 through
    // weeks 5, 6 and 7, so claims stay under one key.
    record.set("special_key", std::string(id) + "_" + std::to_string(calendar::Weekly.numberAt() + later));
    if (!record.has("expired_time"))
        record.set("expired_time", calendar::datesOf(calendar::Weekly.at(Turn::now(), later)));
    mergeObject(record, turn.kept["this_week"]["activities"][id]);
    mergeObject(record, turn.kept["today"]["activities"][id]);
    return record;
}

// The client replaces its list by each one that it is told.
void keepClientTold(Turn& turn) {
    JsonValue list = JsonValue::object(), claims = JsonValue::object();
    for (const auto& [id, whole] : all(turn).members()) {
        const std::string_view tid = whole["tid"].textView(), key = whole["special_key"].textView();
        JsonValue record = whole;
        for (const char* ours : {"id", "claims", "week", "turn", "counts"}) record.remove(ours);
        list.edit(tid).set(key, record);
        claims.edit(tid).set(key, whole["claims"]);  // Also a null: the client merges them.
    }
    // The comparison must come before the state is set, or the two would be equal.
    if (list != turn.state["activity_list"]) turn.tellWhole({"activity_list"});
    turn.state.set("activity_list", list);
    turn.state.set("activity", claims);
}

const Routine telling(Routine::Finally, keepClientTold);

const Commands commands = {{"activity.get_client_data", [](Turn& turn) {
                                turn.tellWhole({"activity_list"});
                                turn.tellWhole({"activity"});
                            }}};

}  // namespace

int weeksUntilNext(const JsonValue& row) {
    if (!row.has("turn")) return 1;
    const std::int64_t since = calendar::Weekly.numberAt() - row["turn"].toInt();
    // The second remainder keeps the result in range when since is negative: -1 becomes 2, which
    // leaves 1 week.
    return RotaWeeks - static_cast<int>((since % RotaWeeks + RotaWeeks) % RotaWeeks);
}

JsonValue all(const Turn& turn) {
    JsonValue records;
    if (turn.kept["activities_off"].toBool()) return records;
    for (const auto& [id, row] : turn.table("json/timetable.json").members())
        if (row.isObject() && !turn.kept["activities"][id]["off"].toBool())
            records.set(id, recordOf(turn, id, row));
    return records;
}

JsonValue running(const Turn& turn, std::string_view tid) {
    for (const auto& [id, record] : all(turn).members())
        if (record["tid"].textView() == tid && calendar::isOpen(record)) return record;
    return {};
}

JsonValue named(const Turn& turn, int place) {
    // The time is not checked, so a row listed for last week or next week is found as well.
    for (const auto& [id, record] : all(turn).members())
        if (record["tid"] == turn.argument(place) && record["special_key"] == turn.argument(place + 1))
            return record;
    Turn::refuse("活动已结束");
}

JsonValue& editEntry(Turn& turn, std::string_view id) {
    return turn.kept.edit("this_week").edit("activities").edit(id);
}

JsonValue& editEntryOfDay(Turn& turn, std::string_view id) {
    return turn.kept.edit("today").edit("activities").edit(id);
}

}  // namespace activities

}  // namespace standin
