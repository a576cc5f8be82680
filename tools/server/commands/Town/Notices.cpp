// What passes over the stage: the notices under "notices" in `kept`, and those reminders of
// json/reminders.json that concern the player now.
#include "tools/server/Commands.h"
#include "tools/server/commands/Guild/Guilds.h"

namespace standin {

namespace {

constexpr int FreeStep = 6;  // The first steps of a new player lead past the tasks.
constexpr calendar::Time Validity = 5 * calendar::minute;

bool canClaim(const Turn& turn, std::string_view task) {
    return calendar::isOpen(turn.row("json/task.json", task)) && !turn.kept["today"]["tasks"].has(task);
}

bool concernsPlayer(const Turn& turn, const JsonValue& reminder) {
    if (reminder.has("task") && !canClaim(turn, reminder["task"].textView())) return false;
    if (reminder.has("guild") && guilds::ownId(turn).empty()) return false;
    return calendar::isOpen(reminder);
}

// The client forgets them with any reply that lacks them.
void tellNotices(Turn& turn) {
    JsonValue notices = turn.kept["notices"].isNull() ? JsonValue::list() : turn.kept["notices"];
    if (turn.state["player"]["guide"]["step"].asInt() >= FreeStep)
        for (const auto& [id, reminder] : turn.table("json/reminders.json").members())
            if (concernsPlayer(turn, reminder))
                notices.append(JsonValue::object({{"id", id},
                                                  {"content", reminder["word"]},
                                                  {"times", reminder["times"]},
                                                  {"interval", reminder["interval"]},
                                                  {"expire_t", Turn::now() + Validity}}));
    if (!notices.empty()) turn.tell("notice", notices);
}

const Routine notices(Routine::AfterCommand, tellNotices);

}  // namespace

}  // namespace standin
