// The lucky wheel: a ladder of eight prizes, of which n lit slots open the first n. A cycle ends with the
// day, or when a prize is taken; the free rolls come with the day alone.
#include <algorithm>

#include "tools/server/Commands.h"
#include "tools/server/commands/Activities/Timetable.h"

namespace standin {

namespace {

constexpr int WheelSlots = 8, SecondSpinChance = 15;

JsonValue openWheel(const Turn& turn) { return activities::running(turn, "lucky_table"); }

JsonValue& editCycle(Turn& turn, const JsonValue& wheel) {
    return activities::editEntryOfDay(turn, wheel["id"].textView());
}

// A closed one is told as null.
void tellWheel(Turn& turn) {
    const JsonValue wheel = openWheel(turn);
    if (wheel.isNull()) return turn.tell("lucky_table_data", nullptr);
    turn.tell("lucky_table", JsonValue::object({{"cost", wheel["cost"]}}));
    JsonValue cycle = JsonValue::object({{"refresh", calendar::Daily.at().end}});
    for (const char* member : {"free_time", "roll_num", "award", "last_pos", "list"})
        cycle.set(member, wheel[member]);
    if (!wheel["refresh"].isNull()) cycle.set("refresh", wheel["refresh"]);  // A script's.
    turn.tell("lucky_table_data", cycle);
}

void payForRoll(Turn& turn, const JsonValue& wheel) {
    if (const int free = Turn::bounded(wheel["free_time"]); free > 0)
        return editCycle(turn, wheel).set("free_time", free - 1);
    const int bought = Turn::bounded(wheel["roll_num"]);
    turn.pay("gold", wheel["cost"][std::min(bought, wheel["cost"].size() - 1)]);
    editCycle(turn, wheel).set("roll_num", bought + 1);
}

// A roll that lights nothing new gives a small consolation.
void roll(Turn& turn) {
    const JsonValue wheel = openWheel(turn);
    if (wheel.isNull()) return tellWheel(turn);
    JsonValue lit = wheel["award"];
    Turn::require(lit.size() < WheelSlots, "已经点亮了所有奖励");
    payForRoll(turn, wheel);
    const int spins = turn.chance("second_spin", SecondSpinChance) ? 2 : 1;
    for (int spin = 0; spin < spins && lit.size() < WheelSlots; ++spin) {
        const int slot = turn.random("wheel", 0, WheelSlots - 1);
        if (std::ranges::count(lit.items(), slot, &JsonValue::toInt) == 0) lit.append(slot);
        turn.told.edit("log").append(slot);
        editCycle(turn, wheel).set("last_pos", slot);
    }
    editCycle(turn, wheel).set("award", lit);
    if (lit.size() == wheel["award"].size()) {
        turn.give(wheel["consolation"]);
        turn.tell("award", wheel["consolation"]);
    }
    tellWheel(turn);
}

void takePrize(Turn& turn) {
    const JsonValue wheel = openWheel(turn);
    if (wheel.isNull()) return tellWheel(turn);
    const int cell = turn.number(1);
    Turn::require(cell >= 0 && cell < wheel["award"].size(), "这份奖励还没有点亮");
    turn.give(wheel["list"][cell]);
    turn.tell("award", wheel["list"][cell]);
    editCycle(turn, wheel).set("award", JsonValue::list());
    editCycle(turn, wheel).set("roll_num", 0);
    tellWheel(turn);
}

const Commands wheelCommands = {{"Activity.lucky_table", tellWheel},
                                {"Activity.roll", roll},
                                {"Activity.get_lucky_table_award", takePrize}};

}  // namespace

}  // namespace standin
