#include "Classes/Modules/GameServer/MUpdate.h"

#include <algorithm>

#include "Classes/ModuleBase/Session.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"

namespace {

bool read(const std::string& path, JsonValue& table) {
    const auto text = Files::read(path);
    if (!text) return false;
    std::string error;
    JsonValue content = JsonValue::parse(*text, &error);
    if (!error.empty()) {
        logError("table %s: %s", path.c_str(), error.c_str());
        return false;
    }
    table = std::move(content);
    return true;
}

}  // namespace

MUpdate* MUpdate::instance() { return Session::manager<MUpdate>(); }

void MUpdate::registDependencies(std::vector<Dependency> dependencies, std::function<void()> whenLoaded) {
    m_dependencies = std::move(dependencies);
    m_whenLoaded = std::move(whenLoaded);
}

void MUpdate::loadDependencies() {
    const int count = getUpdateNums();
    if (m_index > count) return m_whenLoaded();

    if (m_index >= 0)
        if (const Dependency dependency = m_dependencies[static_cast<std::size_t>(m_index)])
            dependency()->onUpdateFinished();
    const int loaded = std::min(m_index + 1, count);
    m_index = loaded < count ? loaded : count + 1;
    if (m_delegate) m_delegate->onProgress_update(loaded);
}

bool MUpdate::loadJsonFile(const std::string& path, JsonValue& table) {
    const std::string place = "download/" + path;
    return read(Files::writableDir() + place, table) || read(Files::packagedPath(place), table);
}

bool MUpdate::loadNativeJsonFile(const std::string& path, JsonValue& table) {
    return read(Files::fullPath(path), table);
}
