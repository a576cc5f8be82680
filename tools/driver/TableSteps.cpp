/*
 * Two driver steps for trying out broken tables: one writes a spoilt copy of a packaged table
 * among the downloads, the other reads every file lying there. Both do their work as the step is
 * started, so the run they hand back is done at its first call.
 */
#include "tools/driver/TableSteps.h"

#include <filesystem>

#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "engine/core/Files.h"
#include "engine/core/JsonValue.h"
#include "tools/driver/Driver.h"

namespace {

// From `depth` on down, and wherever it ends earlier, each value is of a kind that nobody expects there.
JsonValue spoilt(const JsonValue& value, int depth) {
    // Kinds are swapped: a number or an object becomes text, a list becomes 0.5, and text or
    // anything else becomes 7. At depth 1 an object of rows stays an object, but each row in it is
    // spoilt.
    if (depth == 0 || !(value.isObject() || value.isList()))
        return value.isNumber() || value.isObject() ? JsonValue("oops") : JsonValue(value.isList() ? 0.5 : 7);
    JsonValue copy = value.isList() ? JsonValue::list() : JsonValue::object({});
    for (const JsonValue& item : value.items()) copy.append(spoilt(item, depth - 1));
    for (const auto& [name, member] : value.members()) copy.set(name, spoilt(member, depth - 1));
    return copy;
}

Driver::Run damage(Driver& driver, const Driver::Arguments& words) {
    constexpr int Deepest = 100;
    const std::string how = words.size() >= 2 ? words[1] : "";
    const bool lacksRows = how == "without" && words.size() > 2;
    if (!lacksRows && (words.size() != 2 || (how != "empty" && how != "rows" && how != "values")))
        return driver.failing("damage TABLE empty|rows|values, or: damage TABLE without ID...");
    const std::string place = "download/" + words[0];
    // The source is the packaged table and not the download, so damage done twice doesn't add up.
    const auto good = Files::read(Files::packagedPath(place));
    if (!good) return driver.failing("there is no table " + words[0]);
    JsonValue table = JsonValue::parse(*good);
    if (lacksRows) {
        // An unknown ID ends the step before anything is written.
        for (std::size_t i = 2; i < words.size(); ++i)
            if (!table.remove(words[i])) return driver.failing("the table has no " + words[i]);
    } else {
        table = how == "empty" ? JsonValue::object({}) : spoilt(table, how == "rows" ? 1 : Deepest);
    }
    if (!Files::writeSafely(Files::writableDir() + place, table.write()))
        return driver.failing("it can't be written");
    GameTerms::loadHintJson();  // The one table that was read before any script began.
    return [](double) { return Driver::State::Done; };
}

// As pages would in time: a damaged one is found out as it is read.
Driver::Run readDownloads(Driver&, const Driver::Arguments&) {
    std::vector<std::string> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(Files::writableDir() + "download"))
        if (entry.is_regular_file()) files.push_back(entry.path());
    // The walk over the folder has ended before the first read, so a read that changes the folder
    // can't upset the iterator.
    for (const std::string& file : files) Files::read(file);
    return [](double) { return Driver::State::Done; };
}

}  // namespace

void addTableSteps() {
    Driver::addStep("damage", damage);
    Driver::addStep("read_downloads", readDownloads);
}
