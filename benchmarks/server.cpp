#include <filesystem>

#include "benchmarks/Bench.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "tools/server/Commands.h"
#include "tools/server/Players.h"
#include "tools/server/world/Ranking.h"

using namespace standin;

namespace {

// The stand-in server's own work, without envelope and disk. The last two may take five times a plain login.
const Benchmark server("server", [] {
    const auto here = std::filesystem::canonical("/proc/self/exe").parent_path();
    Files::setPackageRoots({(here / "../resources").lexically_normal().string()});
    Files::setSearchPaths({"general"});
    Clock::takeOver(1799202600);
    Players players(SERVER_PLAYERS, {});
    players.create({"1", "甲", "card_4101"}, "veteran");
    const auto ask = [&](const Commands::Answer& answer) { players.play("1", {}, answer).write(); };
    const auto logIn = [&] { ask(*Commands::find("Player.user_init")); };
    const auto rankAll = [&] {
        ask([](Turn& turn) {
            const Ranking ranking =
                Ranking::ofPlayers(turn, turn.state["player"]["strength"].asInt(),
                                   [&](const Other& other) { return others::strengthOf(turn, other); });
            for (const Ranking::Place& place : ranking.top(20)) others::introduce(turn, place.id);
        });
    };

    const double login = shortestMs(20, logIn);
    // Declarators are initialized from left to right, so the first ranking is timed before the
    // repeated ones.
    const double firstRanking = cpuMs(rankAll), ranking = shortestMs(20, rankAll);
    double afterAbsence = 1e300;
    for (int run = 0; run < 20; ++run) {
        // A fresh player for each run, made before the clock moves, so that each timed login
        // follows 30 days of absence and not an earlier login at the same time. Only the login is
        // timed.
        players.create({"1", "甲", "card_4101"}, "veteran");
        Clock::advance(30 * calendar::day);
        afterAbsence = std::min(afterAbsence, shortestMs(1, logIn));
    }
    Clock::giveBack();
    return Figures{{"login_ms", login},
                   {"first_ranking_ms", firstRanking},
                   {"ranking_ratio", ranking / login},
                   {"after_30_days_ratio", afterAbsence / login}};
});

}  // namespace
