#pragma once

#include "tools/server/Turn.h"

namespace standin {

// How far the player has come with a task, a goal or a title. Its row names either "deeds", which are added
// up, or a "fact" of the player as they now are; Progress.cpp lists those.
struct Progress {
    enum Since { Ever, Today };
    enum Status { Open, Reached };

    static Progress of(const Turn& turn, const JsonValue& row, Since since = Ever);
    JsonValue record() const {
        return JsonValue::object({{"num", count}, {"status", isReached ? Reached : Open}});
    }

    int count = 0;
    bool isReached = false;
};

// 1 on the day of the player's creation; beyond FirstWeekDays once that week is over.
constexpr int FirstWeekDays = 7;
int dayOfPlayer(const Turn& turn);
// The stats that the worn title adds to each hero: {"hp": 50}.
const JsonValue& bonusOfTitle(const Turn& turn);

}  // namespace standin
