/*
 * Compares the opening of the tower's channel list with 20 and with 500 floors. Each reply is
 * built and enciphered once, outside the timing; each run then makes a new page, adds the list,
 * hands it the reply and lets time pass for the rows to show.
 */
#include "Classes/Modules/Competition/Tower/Lists/VWTowerDirectChannel.h"
#include "benchmarks/Bench.h"
#include "benchmarks/Stay.h"
#include "tests/support/Requests.h"

namespace {

// From the tap to the first frame with rows, the reply's reading included. Aim: at most 3 times as long for
// 500 floors as for 20.
Figures measureChannel() {
    Stay visit;
    std::string log;
    Requests requests(log);
    const auto openingMs = [&](int floors) {
        JsonValue reply;
        for (int floor = 1; floor <= floors; ++floor)
            reply.edit("data")
                .edit("tunnel_list")
                .set(std::to_string(floor),
                     JsonValue::object({{"_id", "7"}, {"occupy_time", 1704250000}, {"def_times", floor}}));
        reply.set("err_id", 0);
        const std::string body = HCCryptor(Requests::Key).encryptStringData(reply.write()).value();
        return shortestMs(20, [&] {
            const Ref<Node> page = make<Node>();
            visit.director.run(page);
            // The empty page gets its first pass before the list is added, yet within the timed
            // part, so both sizes carry the same extra cost.
            visit.pass(1);
            VWTowerDirectChannel::createFromCCB(1, {})->addTo(page);
            requests.answer(body);
            visit.pass(1);
        });
    };
    const double few = openingMs(20), many = openingMs(500);
    return {{"floors_20_ms", few}, {"floors_500_ms", many}, {"ratio", many / few}};
}

const Benchmark channel("tower_channel", measureChannel);

}  // namespace
