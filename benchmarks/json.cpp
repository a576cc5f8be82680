/*
 * Compares the program's own JSON reader with two libraries on one large text, then times what
 * else JsonValue does: writing, copying and changing. heroTable builds the value, and its written
 * text is what all three readers get. The times are in milliseconds, apart from those for copies,
 * which are in nanoseconds.
 */
#include <rapidjson/document.h>

#include <nlohmann/json.hpp>

#include "benchmarks/Bench.h"
#include "engine/core/JsonValue.h"

namespace {

// Rows as the game's tables have them: numbers, short texts, a description, small lists and objects.
JsonValue heroTable(int rows) {
    JsonValue table;
    // The values follow from the id alone, so each run gets the same text. Row 10000 has quality 4
    // and is open, since 10000 % 7 is 4. The ids go on to 25999 for 16000 rows, and measureJson
    // relies on 12000 being among them.
    for (int id = 10000; id < 10000 + rows; ++id) {
        JsonValue hero = JsonValue::object({
            {"id", id},
            {"name", "Hero " + std::to_string(id)},
            {"icon", "general/head/" + std::to_string(id) + ".png"},
            {"describe", "Strikes all enemies of the front row and heals the weakest friend. 攻击前排"},
            {"quality", id % 6},
            {"country", id % 4},
            {"attack", 300 + id % 977},
            {"defense", 120 + id % 499},
            {"hp", 2000 + id % 7919},
            {"critical", 0.05 + id % 10 * 0.015},
            {"growth", 1.0 + id % 100 * 0.01},
            {"isOpen", id % 7 != 0},
            {"skills", JsonValue::list({id * 10 + 1, id * 10 + 2, id * 10 + 3})},
            {"cost", JsonValue::object({{"coin", id * 3}, {"soul", id % 80}, {"item", nullptr}})},
        });
        table.set(std::to_string(id), std::move(hero));
    }
    return table;
}

Figures measureJson() {
    constexpr int runs = 15;
    const JsonValue table = heroTable(16000);
    const std::string text = table.write();

    // Taken in turns, so that a disturbance hits all three alike. Letting go of the value counts too.
    double own = 1e300, rapid = 1e300, nlohmann = 1e300;
    for (int i = 0; i < runs; ++i) {
        own = std::min(own, shortestMs(1, [&] { JsonValue::parse(text); }));
        rapid =
            std::min(rapid, shortestMs(1, [&] { rapidjson::Document().Parse(text.data(), text.size()); }));
        // This one takes part in every third round, so in 5 of the 15.
        if (i % 3 == 0)
            nlohmann =
                std::min(nlohmann, shortestMs(1, [&] { nlohmann::json read = nlohmann::json::parse(text); }));
    }

    // One run fills 1000 places. Milliseconds for 1000 copies, times 1000, are nanoseconds for
    // one: 0.02 ms gives 20 ns. From the second run on, each place also lets go of its earlier
    // copy.
    const auto copyNs = [](const JsonValue& value) {
        std::vector<JsonValue> copies(1000);
        return 1000 * shortestMs(runs, [&] { std::fill(copies.begin(), copies.end(), value); });
    };
    // The table still holds the same content while its copy is changed, and must keep its own coin
    // of 36000. Copying and letting go of the changed value count as well.
    const double writeOne = shortestMs(runs, [&] {
        JsonValue changed = table;
        changed.edit("12000").edit("cost").set("coin", 1);
    });
    return {
        {"text_mb", text.size() / 1e6},
        {"read_ms", own},
        {"rapidjson_ms", rapid},
        {"nlohmann_ms", nlohmann},
        {"write_ms", shortestMs(runs, [&] { table.write(); })},
        {"copy_table_ns", copyNs(table)},
        {"copy_row_ns", copyNs(table["12000"])},
        {"write_member_of_shared_ms", writeOne},
        {"deep_copy_ms", shortestMs(runs, [&] { table.detached(); })},
    };
}

const Benchmark json("json", measureJson);

}  // namespace
