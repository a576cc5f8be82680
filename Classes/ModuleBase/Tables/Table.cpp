#include "Classes/ModuleBase/Tables/Table.h"

#include <algorithm>

#include "Classes/ModuleBase/Tables/TableCheck.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace {

// A name that was cut in the middle of a character must not cost the whole table. A table in another encoding
// would be nothing but question marks, so the client's own is better.
bool isMostlyLegible(const std::string& text, const std::string& repaired) {
    constexpr std::ptrdiff_t OfOneCharacter = 3;
    const auto foreign = [](char c) { return (c & 0x80) != 0; };
    const auto legible = std::ranges::count_if(repaired, foreign);
    return std::ranges::count_if(text, foreign) - legible <= std::max(legible, OfOneCharacter);
}

}  // namespace

bool Table::load() { return loadJsonFile(m_file, m_rows); }

const JsonValue& Table::operator[](int id) const {
    return m_rows.isList() ? m_rows[id] : m_rows[std::to_string(id)];
}

bool Table::loadJsonFile(const std::string& path, JsonValue& table) {
    const std::string place = "download/" + path;
    JsonValue downloaded, shipped;
    const bool isDownloaded = read(Files::writableDir() + place, downloaded);
    if (!read(Files::packagedPath(place), shipped) && !isDownloaded) {
        logWarning("The table %s can't be read", path.c_str());
        return false;
    }
    table = isDownloaded ? downloaded : shipped;
    const std::string flaw = table.empty()  ? "it has no rows"
                             : isDownloaded ? flawOfTable(table, shipped)
                                            : "";
    if (!flaw.empty()) logWarning("The table %s: %s", path.c_str(), flaw.c_str());
    return true;
}

bool Table::loadNativeJsonFile(const std::string& path, JsonValue& table) {
    if (read(path, table)) return true;
    logWarning("The table %s can't be read", path.c_str());
    return false;
}

bool Table::read(const std::string& path, JsonValue& table) {
    const auto text = Files::read(path);
    if (!text) return false;
    std::string error;
    JsonValue content = JsonValue::parse(*text, &error);
    if (!error.empty())
        if (const std::string repaired = repairUtf8(*text); isMostlyLegible(*text, repaired))
            content = JsonValue::parse(repaired, &error);
    if (error.empty() && !content.isObject() && !content.isList()) error = "neither an object nor a list";
    if (!error.empty()) {
        logError("table %s: %s", path.c_str(), error.c_str());
        return false;
    }
    table = std::move(content);
    return true;
}
