// The announcements and the forecast of json/board.json. A script puts others in their place with
// {"kept": {"board": […], "forecast": […]}}.
#include <algorithm>
#include <vector>

#include "tools/server/Commands.h"
#include "tools/server/commands/Activities/Timetable.h"

namespace standin {

namespace {

// A kept list wins as soon as the member exists, even when it is empty; only without it does the
// table's own list count.
const JsonValue& postedRows(const Turn& turn, const char* name) {
    return turn.kept.has(name) ? turn.kept[name] : turn.table("json/board.json")[name];
}

void tellRows(Turn& turn, const char* name, const JsonValue& rows) {
    // The list sits three levels down, the name twice and then "base": the board goes out as
    // {"board": {"board": {"base": […]}}}.
    turn.told.edit(name).edit(name).edit("base").set("base", rows);
}

void tellBoard(Turn& turn) {
    tellRows(turn, "board", postedRows(turn, "board"));
    turn.edit({"board_new"}) = 0;
}

std::string dayAfterMonday(int days) {
    // Cutting at the first space keeps the date and drops the time of day.
    const std::string moment = calendar::textOf(calendar::Weekly.at().begin + days * calendar::day);
    return moment.substr(0, moment.find(' '));
}

// Each is announced all through this week, with the next one in which it runs.
void tellForecast(Turn& turn) {
    const auto& posted = postedRows(turn, "forecast").items();
    std::vector<JsonValue> soonestFirst(posted.begin(), posted.end());
    std::ranges::stable_sort(soonestFirst, {}, activities::weeksUntilNext);
    JsonValue rows = JsonValue::list();
    // Taken by value, so the dates filled in below go to the reply and leave the posted rows
    // alone.
    for (JsonValue row : soonestFirst) {
        // With two weeks to wait, first is 14: shown from day 14 to day 20, counted from the start
        // of this week, and announced from day 0 to day 8. A date the row already has is kept.
        const int first = 7 * activities::weeksUntilNext(row);
        const std::pair<const char*, int> dates[] = {{"forecast_start_time", 0},
                                                     {"forecast_end_time", 8},
                                                     {"show_start_time", first},
                                                     {"show_end_time", first + 6}};
        for (const auto& [member, days] : dates)
            if (row.isObject() && !row.has(member)) row.set(member, dayAfterMonday(days));
        rows.append(row);
    }
    tellRows(turn, "forecast", rows);
}

const Commands boardCommands = {{"Player.board", tellBoard}, {"Player.forecast", tellForecast}};

}  // namespace

}  // namespace standin
