// The lists of tasks and goals, and the boxes for the day's activity. What was claimed stands under "tasks"
// in `kept`, of daily tasks in its "today"; the lists follow from that after each command.
#include "tools/server/Commands.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/commands/Tasks/Progress.h"

namespace standin {

namespace {

constexpr const char *TaskFile = "json/task.json", *BoxFile = "json/task_active.json";
// The numbers are those of the table's "pattern" and index ListOfPattern, whose first name is
// blank because patterns start at 1.
enum Pattern { DailyTask = 1, GrowthTask, FirstWeekGoal, Challenge };
constexpr const char* ListOfPattern[] = {"", "day_task", "grow_task", "guide_task", "new_task"};
constexpr const char* LessonOfClaim[] = {"", "growup_task", "guide_task"};

// Null while the task isn't on its list.
JsonValue entryOfTask(const Turn& turn, std::string_view id, const JsonValue& row) {
    const int pattern = row["pattern"].toInt();
    // Claims of daily tasks stand in "today", the others' stay for good. claimTask() must write to
    // the same place, or a claimed task would stay on its list.
    const JsonValue& claimed = pattern == DailyTask ? turn.kept["today"]["tasks"] : turn.kept["tasks"];
    // A follower appears once its forerunner is claimed, not merely reached. Both are sought among
    // the same claims, so a daily task can only follow a daily one.
    const bool isNext = !row.has("after") || claimed.has(row["after"].textView());
    if (claimed.has(id) || !isNext || levelOf(turn) < row["lv"].asInt()) return {};
    if (pattern == FirstWeekGoal && dayOfPlayer(turn) > FirstWeekDays) return {};

    Progress progress = Progress::of(turn, row, pattern == DailyTask ? Progress::Today : Progress::Ever);
    if (row["fact"].textView().ends_with("_vip") && !progress.isReached) return {};  // No such card.
    // A goal of a later day is listed with its count but can't be claimed yet: on day 2, one with
    // "effect_day" 3 stays open even when its count is full.
    if (pattern == FirstWeekGoal && row["effect_day"].toInt() > dayOfPlayer(turn)) progress.isReached = false;
    return progress.record();
}

// The last row in the table's order whose level is reached wins, so the rows have to come by
// rising "lv": with 1, 20 and 40, a player of level 25 gets the row of 20. Empty when none is
// reached.
std::string keyOfBoxes(const Turn& turn) {
    std::string reached;
    for (const auto& [key, row] : turn.table(BoxFile).members())
        if (row["lv"].asInt() <= levelOf(turn)) reached = key;
    return reached;
}

// Builds all lists anew instead of changing them, so a claimed or expired task drops out and its
// follower comes in without further care.
void listTasks(Turn& turn) {
    JsonValue lists[std::size(ListOfPattern)];
    // A list without tasks thus goes out as an empty object and not as null.
    for (JsonValue& list : lists) list = JsonValue::object();
    for (const auto& [id, row] : turn.table(TaskFile).members()) {
        const int pattern = row["pattern"].toInt();
        // The pattern is used as an index below, so others must be left out here.
        if (pattern < DailyTask || pattern > Challenge) continue;
        if (JsonValue entry = entryOfTask(turn, id, row); !entry.isNull())
            lists[pattern].set(id, std::move(entry));
    }
    for (int pattern = DailyTask; pattern <= Challenge; ++pattern)
        turn.edit({"task", ListOfPattern[pattern]}) = lists[pattern];

    JsonValue opened = JsonValue::list();
    for (const auto& [box, mark] : turn.kept["today"]["boxes"].members()) opened.append(box);
    turn.edit({"task", "active_task"}) = JsonValue::object({{"id", JsonValue(keyOfBoxes(turn)).toInt()},
                                                            {"point", usedToday(turn, "activity")},
                                                            {"award", opened}});
}

void claimTask(Turn& turn) {
    const std::string id = turn.text(1);
    const JsonValue& row = turn.row(TaskFile, id);
    // The test that fills the lists also decides the claim, so an id that is claimed, expired or
    // still waiting for its forerunner is refused whatever the client shows.
    const JsonValue entry = entryOfTask(turn, id, row);
    turn.require(!entry.isNull(), "这个任务已经领取或已经过期");
    turn.require(entry["status"].asInt() == Progress::Reached,
                 row.has("hours") ? "时间未到" : "任务尚未完成");
    turn.give(row["reward"]);
    const bool isDaily = row["pattern"].toInt() == DailyTask;
    (isDaily ? turn.kept.edit("today") : turn.kept).edit("tasks").set(id, 1);
    // Only daily tasks bring activity, the points that openActivityBox() asks for.
    if (isDaily) Turn::addTo(turn.kept.edit("today").edit("activity"), row["point"].asInt());
    // Lesson 0 means none, and a number beyond the list is ignored.
    if (const int lesson = turn.number(2); lesson > 0 && lesson < std::ssize(LessonOfClaim))
        finishGuide(turn, LessonOfClaim[lesson]);
}

void openActivityBox(Turn& turn) {
    const std::string box = turn.text(1);  // "cost2"
    // The row follows the present level, but the mark of an opened box holds just its name. After
    // a rise to another row, "cost2" counts as opened for that day all the same.
    const JsonValue& boxes = turn.row(BoxFile, keyOfBoxes(turn));
    // The prefix matters, as the row also has members such as "lv" that aren't boxes, and the cut
    // at four characters below relies on it.
    turn.require(box.starts_with("cost") && boxes.has(box), "数据不存在");
    turn.require(!turn.kept["today"]["boxes"].has(box), "这个宝箱已经打开了");
    // Activity is a threshold and isn't spent: 120 points open the boxes at 40, 80 and 120.
    turn.require(usedToday(turn, "activity") >= boxes[box].asInt(), "活跃度不足");
    // The number after "cost" picks the reward: "cost2" leads to "reward2".
    const JsonValue& award = boxes["reward" + box.substr(4)];
    turn.kept.edit("today").edit("boxes").set(box, 1);
    turn.give(award);
    turn.tell("award", award);
}

const Routine taskLists(Routine::Finally, listTasks);

const Commands taskCommands = {
    {"Task.get_client_data", [](Turn& turn) { turn.tellWhole({"task"}); }},
    {"Task.complete_task", claimTask},
    {"Task.get_active_award", openActivityBox},
};

}  // namespace

}  // namespace standin
