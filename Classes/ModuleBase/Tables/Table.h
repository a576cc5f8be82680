#pragma once

#include <string>
#include <string_view>

#include "engine/core/JsonValue.h"

// A manager with tables of its own. They are read after the login, when an update has brought the newest.
class MUpdateDependency {
public:
    virtual ~MUpdateDependency() = default;
    virtual void onUpdateFinished() = 0;
};

// One of the game's tables: rows by their id, read from a JSON file once the newest resources are here.
// A row or column that isn't there reads as null, so a query is one line and needs no check:
//     Amount MItem::priceOfId(std::string_view id) { return m_items[id]["sell"].asAmount(); }
class Table {
public:
    explicit Table(std::string file) : m_file(std::move(file)) {}

    // A file that is missing or broken costs a line in the log, and the rows stay as they were. One without
    // rows takes them away: an update may take back the last.
    bool load();

    const JsonValue& operator[](std::string_view id) const { return m_rows[id]; }
    // The row of a level or another number.
    const JsonValue& operator[](int id) const;
    bool has(std::string_view id) const { return m_rows.has(id); }
    const JsonValue& rows() const { return m_rows; }
    // For the few tables that get rows beside those of their file.
    JsonValue& editRows() { return m_rows; }

    // The downloaded copy of a table, else the packaged one. False, and `table` as it was, when neither can
    // be read.
    static bool loadJsonFile(const std::string& path, JsonValue& table);
    // A file by its place in the search paths.
    static bool loadNativeJsonFile(const std::string& path, JsonValue& table);
    static bool read(const std::string& fullPath, JsonValue& table);

private:
    std::string m_file;
    JsonValue m_rows;
};
