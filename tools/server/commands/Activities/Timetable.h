#pragma once

#include "tools/server/Turn.h"

// The activities of json/timetable.json. Each row begins anew on Monday at 5:00, under a key of that week;
// one with "week": 1 is always next week's, one with -1 last week's. The client's "activity_list" and
// "activity" follow from the rows and the player's entries after each command.
//
// A script changes a row with {"kept": {"activities": {ID: {…}}}}, where "off": true takes it away, and takes
// all away with "activities_off". Its sums are set in {"kept": {"this_week": {"activities": {ID: {…}}}}}.
namespace activities {

// As the client gets them, by their rows' ids. Each also has its "id" and its "claims".
JsonValue all(const Turn& turn);
// The first of this kind that is open now; null when there is none.
JsonValue running(const Turn& turn, std::string_view tid);
// Refuses unless the command's arguments from `place` on are the kind and the key of one.
JsonValue named(const Turn& turn, int place);

// What is written there is merged into the record, until the week or the day ends.
JsonValue& editEntry(Turn& turn, std::string_view id);
JsonValue& editEntryOfDay(Turn& turn, std::string_view id);

// "Activity.complete_activity" for a threshold of the spend ranking.
void claimSpendingStep(Turn& turn);

}  // namespace activities
