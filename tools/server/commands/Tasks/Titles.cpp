// Titles are won by themselves and never lost. The one that is worn strengthens every hero.
#include "tools/server/Commands.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/commands/Tasks/Progress.h"

namespace standin {

namespace {

bool hasWonTitle(const Turn& turn, std::string_view id) {
    return turn.state["task"]["title_task"][id]["status"].asInt() == Progress::Reached;
}

void awardTitles(Turn& turn) {
    for (const auto& [id, row] : turn.table("json/title.json").members())
        if (!hasWonTitle(turn, id)) turn.edit({"task", "title_task", id}) = Progress::of(turn, row).record();
}

void wearTitle(Turn& turn) {
    turn.require(hasWonTitle(turn, turn.text(1)), "尚未获得这个称号");
    turn.edit({"player", "title"}) = turn.text(1);
    if (turn.argument(2).toBool()) finishGuide(turn, "title");
}

const Routine titlesWon(Routine::Finally, awardTitles);
const Commands titleCommands = {{"task.set_title", wearTitle}};

}  // namespace

}  // namespace standin
