/*
 * Times how long one more message takes to reach a guild board that already shows 20 or 1000 of
 * them. The same receive first fills the board and is then timed, so the board goes on growing by
 * a row with each timed run.
 */
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/ThreadList.h"
#include "benchmarks/Bench.h"
#include "benchmarks/GameStage.h"

namespace {

// From the reply's data to the new row, on a board that shows so many.
double msForOneMoreMessage(int shown) {
    const GameStage stage;
    ManagerLists::merge(JsonValue::parse(R"({"player": {"uid": "7", "clan": {"clan_id": "us"}}})"));

    const auto list = make<ThreadList>(
        Size{1008, 488}, "guild_forum_post_cell",
        [](At row, const std::string& thread) { row.child(3).text(MGuild::contentOfThread(thread)); });
    list->showPost("natter");
    // Every id has eight digits, so ids sort alike as texts and as numbers, and no message
    // replaces an earlier one.
    int id = 10'000'000;
    const auto receive = [&] {
        JsonValue data;
        data.edit("clan")
            .edit("message_list")
            .set(std::to_string(++id),
                 JsonValue::object({{"forum_id", "natter"}, {"content", "今晚七点守城"}}));
        MGuild::instance()->updateData(data);
        list->catchUp();
    };
    for (int i = 0; i < shown; ++i) receive();
    return shortestMs(10, receive);
}

const Benchmark guildBoard("guild_board", [] {
    const double few = msForOneMoreMessage(20), many = msForOneMoreMessage(1000);
    return Figures{{"at_20_ms", few}, {"at_1000_ms", many}, {"ratio", many / few}};
});

}  // namespace
