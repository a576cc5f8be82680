// The days on which the player has come, and what they bring.
#include <algorithm>

#include "tools/server/Commands.h"
#include "tools/server/commands/Tasks/Progress.h"
#include "tools/server/world/Mail.h"

namespace standin {

namespace {

// The values are those of the command's first argument.
enum LoginAward { OfFirstWeek = 1, OfMonth };

// The month is taken from the start of the current daily period and not from the present moment,
// so it doesn't change in the middle of one.
const JsonValue& rowOfLoginDay(const Turn& turn, int day) {
    const int month = calendar::dateOf(calendar::Daily.at().begin).month;
    return turn.table("json/entry.json")[std::to_string(month)][std::to_string(day)];
}

// Both counts are put to 0 if their chain is broken and then raised, so a new chain starts at 1.
// The run of days goes on only if the last command fell in the period before this one; the month's
// count only if it fell in this month.
void countDay(Turn& turn) {
    if (!calendar::Daily.at(Turn::now(), -1).contains(turn.lastCommand()))
        turn.edit({"player", "continue_login"}) = 0;
    if (!calendar::Monthly.at().contains(turn.lastCommand())) turn.edit({"player", "accumulate_login"}) = 0;
    turn.add({"player", "continue_login"}, 1);
    turn.add({"player", "accumulate_login"}, 1);
}

// False when it was taken before.
bool markLoginAward(Turn& turn, int day) {
    const int taken = Turn::bounded(turn.state["player"]["continue_login_reward"]);
    // Each day has its own bit: with day 1 taken the field is 2, and day 3 makes it 2 | 8 = 10.
    turn.edit({"player", "continue_login_reward"}) = taken | 1 << day;
    return (taken & 1 << day) == 0;
}

// Runs before each command, and the day's bit lets the mail out once. The day here counts from the
// creation, in claimLoginDay() from the run of logins, but both share the bits, so an award comes
// by one way or the other. The test of the week comes first, so later days set no bit.
void mailLoginAward(Turn& turn) {
    const int day = dayOfPlayer(turn);
    if (day > FirstWeekDays || !markLoginAward(turn, day)) return;
    sendMail(turn, {.text = "mail_login_day",
                    .values = JsonValue::list({day}),
                    .award = rowOfLoginDay(turn, day)["continuity_award"],
                    .from = Mail::Fox});
}

void claimLoginDay(Turn& turn) {
    const int day = turn.count(2, FirstWeekDays);
    turn.require(day <= turn.state["player"]["continue_login"].asInt(), "登录天数不足");
    turn.require(markLoginAward(turn, day), "奖励已经领取");
    turn.give(rowOfLoginDay(turn, day)["continuity_award"]);
}

// Also for the days on which the player came and didn't sign in.
void signIn(Turn& turn) {
    constexpr int LongestMonth = 31;
    const int days = Turn::bounded(turn.state["player"]["accumulate_login"], LongestMonth);
    const int signedDays = Turn::bounded(turn.kept["this_month"]["days_signed"]);
    // The award depends on the player's leader card, which names the column.
    const std::string column = turn.state["player"]["leader_card"].asText() + "_award";
    JsonValue granted = JsonValue::list();
    for (int day = signedDays + 1; day <= days; ++day) {
        turn.give(rowOfLoginDay(turn, day)[column]);
        granted.append(day);
    }
    // The larger value is kept, so the mark never falls and no day is granted twice within
    // "this_month".
    turn.kept.edit("this_month").set("days_signed", std::max(days, signedDays));
    turn.tell("al_reward_log", granted);
}

const Routine loginRoutines[] = {{Routine::NewDay, countDay}, {Routine::BeforeCommand, mailLoginAward}};

const Commands loginCommands = {
    {"Player.get_login_reward",
     [](Turn& turn) { turn.count(1, OfMonth) == OfMonth ? signIn(turn) : claimLoginDay(turn); }},
};

}  // namespace

}  // namespace standin
