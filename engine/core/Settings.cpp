/*
 * Keeps the current values and, apart from them, the values last read from or written to the file.
 * Changes stay in memory until flush(), which writes only when the two differ.
 */
#include "engine/core/Settings.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"

Settings& Settings::device() {
    static Settings settings(Files::writableDir() + "settings.json");
    return settings;
}

void Settings::open(std::string path) {
    m_path = std::move(path);
    // Emptied first, or read() would merge the former file's values into the new one's.
    m_values = m_written = JsonValue::object();
    read();
}

void Settings::read() {
    const bool wasLocked = Files::isLocked(m_path);
    const auto text = Files::read(m_path);
    m_isLocked = wasLocked && !text;  // A second try may do.
    if (!text) return;

    std::string error;
    JsonValue values = JsonValue::parse(*text, &error);
    if (!values.isObject()) {
        // Kept for whoever looks into it: the next flush writes a new file in its place.
        logError("settings %s: %s; set aside", m_path.c_str(), error.empty() ? "no object" : error.c_str());
        Files::setAside(m_path);
        return;
    }
    m_written = values;
    // What the file holds wins, and the rest is added: {a:1} in the file and {a:2, b:3} in memory
    // give {a:1, b:3}. Since m_written is only {a:1}, b still counts as unsaved.
    for (const auto& [name, value] : m_values.members())
        if (!values.has(name)) values.set(name, value);
    m_values = std::move(values);
}

std::string Settings::getText(std::string_view name, std::string_view otherwise) const {
    const JsonValue& value = m_values[name];
    return value.isText() ? value.asText() : std::string(otherwise);
}

int Settings::getInt(std::string_view name, int otherwise) const {
    const JsonValue& value = m_values[name];
    return value.isInt() ? value.asInt32() : otherwise;
}

bool Settings::getBool(std::string_view name, bool otherwise) const {
    const JsonValue& value = m_values[name];
    return value.isBool() ? value.asBool() : otherwise;
}

bool Settings::flush() {
    if (m_values == m_written) return true;
    // May merge the file's values into m_values, so the write below keeps both.
    if (m_isLocked) read();  // Perhaps by now.
    if (m_isLocked) {
        if (Files::tellUnkept) Files::tellUnkept();
        return false;
    }
    if (!Files::keepForPlayer(m_path, m_values.write(true))) return false;
    m_written = m_values;
    return true;
}
