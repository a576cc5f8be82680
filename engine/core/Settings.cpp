#include "engine/core/Settings.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"

Settings& Settings::device() {
    static Settings settings(Files::writableDir() + "settings.json");
    return settings;
}

void Settings::open(std::string path) {
    m_path = std::move(path);
    m_values = m_written = JsonValue::object();
    if (!Files::exists(m_path)) return;

    std::string error = "can't be read";
    if (const auto text = Files::read(m_path)) {
        JsonValue values = JsonValue::parse(*text, &error);
        if (values.isObject()) {
            m_values = m_written = std::move(values);
            return;
        }
        if (error.empty()) error = "no object";
    }
    // Kept for whoever looks into it: the next flush writes a new file in its place.
    logError("settings %s: %s; set aside", m_path.c_str(), error.c_str());
    Files::setAside(m_path);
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
    if (!Files::keepForPlayer(m_path, m_values.write(true))) return false;
    m_written = m_values;
    return true;
}
