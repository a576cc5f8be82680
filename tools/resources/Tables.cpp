/*
 * Reads a JSON table from one file, or from a folder whose files are parts of one table; a name
 * may stand in several parts only if its values are equal or are objects, which are merged in
 * turn.
 */
#include "Tables.h"

#include <fstream>
#include <iterator>
#include <stdexcept>

namespace fs = std::filesystem;

namespace {

void addPart(JsonValue& table, const JsonValue& part, const std::string& origin) {
    // {"a":{"x":1}} and {"a":{"y":2}} become {"a":{"x":1,"y":2}}.
    for (const auto& [name, value] : part.members()) {
        if (!table.has(name))
            table.set(name, value);
        else if (table[name].isObject() && value.isObject())
            addPart(table.edit(name), value, origin);
        else if (table[name] != value)
            throw std::runtime_error(origin + ": another part has a different \"" + std::string(name) + '"');
    }
}

}  // namespace

std::string contentOf(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

// The set sorts the paths, as a directory is listed in no fixed order.
std::set<fs::path> filesIn(const fs::path& folder) { return {fs::directory_iterator(folder), {}}; }

JsonValue readTable(const fs::path& path) {
    JsonValue table = JsonValue::object();
    for (const fs::path& file : fs::is_directory(path) ? filesIn(path) : std::set{path}) {
        std::string error;
        const JsonValue part = JsonValue::parse(contentOf(file), &error);
        if (!part.isObject()) throw std::runtime_error(file.string() + ": no table; " + error);
        addPart(table, part, file.string());
    }
    return table;
}
