/*
 * Measures how a large roster of heroes weighs on the data and on the hero bag. The first
 * benchmark times parsing, merging a small change and listing, without a stage. The second opens
 * the bag and reorders it, with 20 heroes and with 1000. Its ratios compare the two sizes, while
 * those of the first compare with the parsing time, which makes them depend less on the machine's
 * speed.
 */
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Heroes/Character/Bag/VHeroBag.h"
#include "Classes/Wiring/ManagerLists.h"
#include "benchmarks/Bench.h"
#include "benchmarks/GameStage.h"
#include "benchmarks/Roster.h"
#include "benchmarks/Tables.h"

namespace {

constexpr int LargeRoster = 1000, SmallRoster = 20;

// Beside the time that parsing the roster takes: a reply that changes one hero, and the slowest list right
// after such a reply, when nothing of an earlier list is left to use.
const Benchmark roster("roster", [] {
    const Session session;
    loadPackagedTables();
    const std::string text = rosterOf(LargeRoster);
    const double parsing = shortestMs(20, [&] { JsonValue::parse(text); });
    ManagerLists::merge(JsonValue::parse(text));

    const JsonValue change = JsonValue::parse(R"({"samurai": {"samurai": {"hero_100500": {"lock": 1}}}})");
    const double merging = shortestMs(20, [&] { ManagerLists::merge(change); });
    // The shortest of five runs stands for each pair of filter and order, and the largest of these
    // is kept.
    double listing = 0;
    for (int filter = 0; filter < MHero::FilterCount; ++filter)
        for (int order = 0; order < MHero::OrderCount; ++order) {
            // The merge is timed along with the list, so the figure holds both.
            const auto listAfterChange = [&] { ManagerLists::merge(change), MHero::myHeros(filter, order); };
            listing = std::max(listing, shortestMs(5, listAfterChange));
        }
    return Figures{{"parse_ms", parsing},
                   {"merge_one_ms", merging},
                   {"merge_per_parse", merging / parsing},
                   {"slowest_list_ms", listing},
                   {"list_per_parse", listing / parsing}};
});

// The using-declaration makes chooseForNow public here, so that heroBagMs can call it.
struct ReorderedBag : VHeroBag {
    using VHeroBag::chooseForNow;
};

// To the first frame: {opening, another order}.
std::pair<double, double> heroBagMs(int heroes) {
    GameStage stage;
    ManagerLists::merge(JsonValue::parse(rosterOf(heroes)));
    // Declared outside the timed code, because the ordering below works on the page that the last
    // opening left here.
    Ref<ReorderedBag> bag;
    const double opening = shortestMs(20, [&] {
        bag = loadView<ReorderedBag>("heroBag.ccbi");
        stage.director.run(bag);
        stage.showFrame();
    });
    const double ordering = shortestMs(20, [&] {
        bag->chooseForNow(MHero::AllHeroes, MHero::AttackDesc);
        stage.showFrame();
    });
    return {opening, ordering};
}

const Benchmark heroBag("hero_bag", [] {
    const auto [openFew, orderFew] = heroBagMs(SmallRoster);
    const auto [openMany, orderMany] = heroBagMs(LargeRoster);
    return Figures{
        {"open_20_ms", openFew},   {"open_1000_ms", openMany},   {"open_ratio", openMany / openFew},
        {"order_20_ms", orderFew}, {"order_1000_ms", orderMany}, {"order_ratio", orderMany / orderFew}};
});

}  // namespace
