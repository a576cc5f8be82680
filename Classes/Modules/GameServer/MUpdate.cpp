/*
 * Tells whether the resources on the device differ from the server's, reads the game's tables and
 * runs the registered loading steps one by one. setResources brings the server's version, which
 * checkUpdate compares with the one named in check_file.json. That local version is kept in
 * m_hotVersion until setUpdateIndex drops it, and the loading steps then begin anew. Downloaded
 * tables go before those shipped with the app.
 */
#include "Classes/Modules/GameServer/MUpdate.h"

#include <algorithm>
#include <utility>

#include "Classes/ModuleBase/MDevice.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/GameServer/ResConfig.h"
#include "Classes/Modules/GameServer/TableCheck.h"
#include "Classes/Modules/GameServer/VUpdateLayer.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/SafeFolder.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"

namespace {

// Touches `table` only on success, so callers may pass one that already holds something. A bare
// number or text is valid JSON but is refused here, because a table has to be an object or a list.
bool read(const std::string& path, JsonValue& table) {
    const auto text = Files::read(path);
    if (!text) return false;
    std::string error;
    JsonValue content = JsonValue::parse(*text, &error);
    if (error.empty() && !content.isObject() && !content.isList()) error = "neither an object nor a list";
    if (!error.empty()) {
        logError("table %s: %s", path.c_str(), error.c_str());
        return false;
    }
    table = std::move(content);
    return true;
}

}  // namespace

MUpdate* MUpdate::instance() { return Session::manager<MUpdate>(); }

void MUpdate::finishInterrupted() {
    for (const std::string& folder : {Files::writableDir() + "download", Files::writableDir()})
        if (!SafeFolder::finishInterrupted(folder)) logError("resources in %s are mixed", folder.c_str());
}

// Has to run before checkUpdate, which compares against the version kept here.
void MUpdate::setResources(const JsonValue& resources) {
    m_serverHotVersion = resources["hot_version"].toText();
    m_checkFileUrl = resources["url_new"].asText();
    ResConfig::sharedResConfig()->setDownloadUrl(resources["url_sound"].asText());
}

// The reference points into m_hotVersion and so holds only until setUpdateIndex or checkUpdate
// resets it.
const std::string& MUpdate::getHotversion() {
    if (m_hotVersion) return *m_hotVersion;
    JsonValue checkFile;
    loadJsonFile("check_file.json", checkFile);
    m_hotVersion = greatestVersion(checkFile);
    // loadJsonFile has already turned to the shipped file if no downloaded one could be read. This
    // second read matters when the downloaded one is readable but names no version.
    if (m_hotVersion->empty() && read(Files::packagedPath("download/check_file.json"), checkFile)) {
        logInfo("writeable version is not exit");
        m_hotVersion = greatestVersion(checkFile);
    }
    return *m_hotVersion;
}

// With app version "1.2", hot version "35" and the ending "b" this gives "1.2.35b"; a hot version
// of 10000 gives "1.2.0", without the ending.
std::string MUpdate::versionText(const std::string& ending) {
    constexpr int Unnumbered = 10000;
    const std::string& hot = getHotversion();
    return MDevice::getAppVersion() + "." + (leadingInt(hot) == Unnumbered ? "0" : hot + ending);
}

bool MUpdate::checkUpdate() {
    // An update may have come to its end after its page had gone.
    if (const auto known = std::exchange(m_hotVersion, std::nullopt); known && *known != getHotversion())
        setUpdateIndex();
    Settings& settings = Settings::device();
    settings.set("current_version", getHotversion());
    settings.set("hot_version", m_serverHotVersion);
    // Only the leading numbers count, and any difference asks for an update, also a server version
    // below the local one.
    return leadingInt(getHotversion()) != leadingInt(m_serverHotVersion);
}

void MUpdate::showView(const JsonValue&, View* owner) {
    if (const auto page = VUpdateLayer::createFromCCB()) page->addTo(owner);
}

// Compares as numbers, since as text "9" would come after "10". Of equal numbers the first stays;
// without members the result is empty.
std::string MUpdate::greatestVersion(const JsonValue& checkFile) {
    std::string_view greatest;
    for (const auto& [version, package] : checkFile.members())
        if (greatest.empty() || leadingInt(version) > leadingInt(greatest)) greatest = version;
    return std::string(greatest);
}

void MUpdate::registDependencies(std::vector<Dependency> dependencies, std::function<void()> whenLoaded) {
    m_dependencies = std::move(dependencies);
    m_whenLoaded = std::move(whenLoaded);
}

std::string MUpdate::progressText(int loaded) const {
    if (loaded == 0) return MLanguage::getString("加载中...");
    return formatPrintf(MLanguage::getString("加载中: %d/%d"), {loaded, getUpdateNums()});
}

// Both belong together: new files mean a new version to read and tables to load again.
void MUpdate::setUpdateIndex() {
    m_index = notStarted;
    m_hotVersion.reset();
}

// Each call runs at most one step and then reports, so whoever listens has to call again to go on.
// With three steps and m_index 2, the last step runs, 3 is reported and m_index becomes 4; the
// next call ends in m_whenLoaded, which must be registered by then.
void MUpdate::loadDependencies() {
    const int count = getUpdateNums();
    if (m_index > count) return m_whenLoaded();

    if (m_index >= 0)
        if (const Dependency dependency = m_dependencies[static_cast<std::size_t>(m_index)])
            dependency()->onUpdateFinished();
    const int loaded = std::min(m_index + 1, count);
    // Skips the value `count` itself, which would pass the test at the top and then reach behind
    // the last dependency.
    m_index = loaded < count ? loaded : count + 1;
    // Comes last, with m_index already moved on, so the delegate may call loadDependencies from
    // inside this call.
    if (m_delegate) m_delegate->onProgress_update(loaded);
}

bool MUpdate::loadJsonFile(const std::string& path, JsonValue& table) {
    const std::string place = "download/" + path;
    JsonValue downloaded, shipped;
    const bool isDownloaded = read(Files::writableDir() + place, downloaded);
    if (!read(Files::packagedPath(place), shipped) && !isDownloaded) {
        logWarning("The table %s can't be read", path.c_str());
        return false;
    }
    // The shipped table is read even when a downloaded one exists, because flawOfTable needs it as
    // the pattern. A flaw is only logged: the table is handed out all the same and the result
    // stays true.
    table = isDownloaded ? downloaded : shipped;
    const std::string flaw = table.empty()  ? "it has no rows"
                             : isDownloaded ? flawOfTable(table, shipped)
                                            : "";
    if (!flaw.empty()) logWarning("The table %s: %s", path.c_str(), flaw.c_str());
    return true;
}

bool MUpdate::loadNativeJsonFile(const std::string& path, JsonValue& table) {
    if (read(Files::fullPath(path), table)) return true;
    logWarning("The table %s can't be read", path.c_str());
    return false;
}
