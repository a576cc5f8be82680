/*
 * Compares the version of the resources on the device with the one the server names, and has the
 * managers read their tables one a frame. setResources() must bring the server's version before
 * checkUpdate() or isRepair() can compare with it. The version here comes from check files and is
 * cached in m_hotVersion; setUpdateIndex() drops it together with the progress in m_index, so that
 * the tables load again from the first manager.
 */
#include "Classes/Modules/Entry/GameServer/MUpdate.h"

#include <algorithm>
#include <filesystem>
#include <utility>

#include "Classes/ModuleBase/MDevice.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Entry/GameServer/ResConfig.h"
#include "engine/Node.h"
#include "engine/core/FetchedFiles.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/SafeFolder.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"
#include "engine/draw/Picture.h"
#include "engine/scene/SceneFile.h"

namespace {

constexpr const char* UpdatedApp = "updated_app";

// What is wrong with a table would show only after this login's update.
void readTables() {
    std::error_code error;
    for (const char* folder : {"json", "config", "formula"})
        for (std::filesystem::directory_iterator file(Files::writableDir() + "download/" + folder, error),
             end;
             !error && file != end; file.increment(error))
            FetchedFiles::isWhole(file->path());
}

std::string versionIn(const std::string& path) {
    JsonValue checkFile;
    Table::read(path, checkFile);
    return MUpdate::greatestVersion(checkFile);
}

// The own version of the app that was last updated; with a "?" when the package was made for others.
std::string updatedApp() { return Settings::device().getText(UpdatedApp, MUpdate::ownVersion()); }

}  // namespace

MUpdate* MUpdate::instance() { return Session::manager<MUpdate>(); }

void MUpdate::finishInterrupted() {
    FetchedFiles::open(Files::writableDir());
    for (const std::string& folder : {Files::writableDir() + "download", Files::writableDir()})
        if (!SafeFolder::finishInterrupted(folder)) logError("resources in %s are mixed", folder.c_str());
}

void MUpdate::setResources(const JsonValue& resources) {
    m_serverHotVersion = resources["hot_version"].toText();
    m_checkFileUrl = resources["url_new"].asText();
    ResConfig::sharedResConfig()->setDownloadUrl(resources["url_sound"].asText());
    // Needs the address set just above: without one ResConfig finds no item for a file and nothing
    // is fetched.
    ResConfig::sharedResConfig()->fetchNewerThanOwn();
}

const std::string& MUpdate::getHotversion() {
    if (m_hotVersion) return *m_hotVersion;
    readTables();
    // Brought files count only when whole, or when the repair was put off. An empty version then
    // leads to the app's own, so an incomplete update 35 over an app of 30 reports 30.
    m_hotVersion = m_isRepairPutOff || isUpdateWhole() ? broughtVersion() : "";
    if (m_hotVersion->empty()) {
        logInfo("writeable version is not exit");
        m_hotVersion = ownVersion();
    }
    return *m_hotVersion;
}

std::string MUpdate::versionText(const std::string& ending) {
    constexpr int Unnumbered = 10000;
    const std::string& hot = getHotversion();
    return MDevice::getAppVersion() + "." + (leadingInt(hot) == Unnumbered ? "0" : hot + ending);
}

bool MUpdate::checkUpdate() {
    // Putting off lasts until this next check. If it were cleared later, getHotversion() below
    // would still accept incomplete files.
    m_isRepairPutOff = false;
    // An update may have come to its end after its page had gone.
    if (const auto known = std::exchange(m_hotVersion, std::nullopt); known && *known != getHotversion())
        setUpdateIndex();
    Settings& settings = Settings::device();
    settings.set("current_version", getHotversion());
    settings.set("hot_version", m_serverHotVersion);
    settings.keep(UpdatedApp, updatedApp());  // Older clients noted none.
    // Only the leading numbers count: "35.1" and "35.2" need no update.
    if (leadingInt(getHotversion()) != leadingInt(m_serverHotVersion)) return true;
    // uncoverOwnFiles() deletes, so it must stay last, reached only when the numbers agree and
    // what updates have left isn't whole. Here only its failure asks for an update.
    return getHotversion() == ownVersion() && !isUpdateWhole() && !uncoverOwnFiles();
}

bool MUpdate::uncoverOwnFiles() {
    if (broughtVersion().empty() && FetchedFiles::movedInto(Files::writableDir() + "download/").empty())
        return true;
    if (!ResConfig::removeUpdates()) return false;
    noteUpdate(true);
    setUpdateIndex();
    Picture::dropAll();
    SceneFile::forgetAll();
    return true;
}

bool MUpdate::isRepair() const {
    JsonValue checkFile;
    Table::loadJsonFile("check_file.json", checkFile);
    // With 35 on the server and a check file listing 35, lost files make getHotversion() report
    // the app's 30: checkUpdate() asks for an update, and this tells that it is a repair.
    return leadingInt(greatestVersion(checkFile)) == leadingInt(m_serverHotVersion);
}

void MUpdate::putOffRepair() {
    m_isRepairPutOff = true;
    setUpdateIndex();
}

std::string MUpdate::ownVersion() { return versionIn(Files::packagedPath("download/check_file.json")); }
std::string MUpdate::broughtVersion() { return versionIn(Files::writableDir() + "download/check_file.json"); }
void MUpdate::noteUpdate(bool isExact) {
    // The mark makes isUpdateExact() false, while isUpdateWhole() compares leading numbers and
    // still matches "30?" with "30".
    Settings::device().keep(UpdatedApp, ownVersion() + (isExact ? "" : "?"));
}
bool MUpdate::isUpdateExact() { return updatedApp() == ownVersion(); }

bool MUpdate::isUpdateWhole() {
    return leadingInt(updatedApp()) == leadingInt(ownVersion()) && !broughtVersion().empty() &&
           FetchedFiles::lackingIn(Files::writableDir() + "download/").empty();
}

std::string MUpdate::greatestVersion(const JsonValue& checkFile) {
    std::string_view greatest;
    // By number, not as text: of "9", "35" and "100" it is "100". The first of equals stays.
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

void MUpdate::setUpdateIndex() {
    readTables();  // The first manager gives up what even a repair has left spoilt.
    m_index = notStarted;
    m_hotVersion.reset();
}

void MUpdate::loadDependencies(Node& page, std::function<void(int loaded)> progress) {
    const int count = getUpdateNums();
    // With three managers m_index goes -1, 0, 1, 2, 4 while progress gets 0, 1, 2, 3. It skips 3,
    // which would index past the end, and 4 leads here.
    if (m_index > count) return m_whenLoaded();

    // The first pass loads nothing, so the page shows 0 first. A null place still counts as
    // loaded.
    if (m_index >= 0)
        if (const Dependency dependency = m_dependencies[static_cast<std::size_t>(m_index)])
            dependency()->onUpdateFinished();
    const int loaded = std::min(m_index + 1, count);
    m_index = loaded < count ? loaded : count + 1;
    progress(loaded);
    // In a later frame, so that this one is seen.
    page.nextFrame("tables", [=, this, &page] { loadDependencies(page, progress); });
}
