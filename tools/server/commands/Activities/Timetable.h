#pragma once

#include "tools/server/Turn.h"

namespace standin {

// The activities of json/timetable.json. Each row begins anew on Monday at 5:00, under a key of that week;
// one with a "turn", 0 to 2, runs every third week, and is listed also in the weeks before and after. The
// client's "activity_list" and "activity" follow from the rows and the player's entries after each command.
//
// A script changes a row with {"kept": {"activities": {ID: {…}}}}, where "off": true takes it away and "week"
// makes it next week's (1) or last week's (-1); "activities_off" takes all away. Its sums are set in
// {"kept": {"this_week": {"activities": {ID: {…}}}}}.
namespace activities {

// As the client gets them, by their rows' ids. Each also has its "id" and its "claims".
JsonValue all(const Turn& turn);
// The first of this kind that is open now; null when there is none.
JsonValue running(const Turn& turn, std::string_view tid);
// Refuses unless the command's arguments from `place` on are the kind and the key of one.
JsonValue named(const Turn& turn, int place);

// Until a row begins again, by its "turn": 1 to 3.
int weeksUntilNext(const JsonValue& row);

// What is written there is merged into the record, until the week or the day ends.
JsonValue& editEntry(Turn& turn, std::string_view id);
JsonValue& editEntryOfDay(Turn& turn, std::string_view id);

// "Activity.complete_activity" for a threshold of the spend ranking.
void claimSpendingStep(Turn& turn);

}  // namespace activities

}  // namespace standin
