#pragma once

#include <string>
#include <string_view>

#include "engine/core/JsonValue.h"

// Settings kept in one JSON file: texts, integers and switches by name. A name that is absent, or holds
// another kind, reads as the default. A broken file is set aside and reads as empty. One that can't be read
// for the moment is left alone; once it can be, it counts before what was set meanwhile. Main thread.
class Settings {
public:
    // Those of this device: "settings.json" in the writable directory, read at the first use.
    static Settings& device();

    explicit Settings(std::string path) { open(std::move(path)); }
    // Goes over to another file; what was not flushed is forgotten.
    void open(std::string path);

    // As it stands; null when absent. Valid until the next change.
    const JsonValue& get(std::string_view name) const { return m_values[name]; }
    std::string getText(std::string_view name, std::string_view otherwise = "") const;
    int getInt(std::string_view name, int otherwise = 0) const;
    bool getBool(std::string_view name, bool otherwise = false) const;

    void set(std::string_view name, JsonValue value) { m_values.set(name, std::move(value)); }
    void remove(std::string_view name) { m_values.remove(name); }
    // Writes the file, if anything changed. False when it could not be written.
    bool flush();
    // Both at once.
    bool keep(std::string_view name, JsonValue value) { return set(name, std::move(value)), flush(); }

private:
    void read();

    std::string m_path;
    JsonValue m_values;
    JsonValue m_written;
    bool m_isLocked = false;  // There, though it can't be read.
};
