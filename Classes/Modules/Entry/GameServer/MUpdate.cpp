#include "Classes/Modules/Entry/GameServer/MUpdate.h"

#include <algorithm>
#include <filesystem>
#include <utility>

#include "Classes/Battle/Field/BattleSettings.h"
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

// What is wrong with a table would show only after this login's update.
void readTables() {
    std::error_code error;
    for (const char* folder : {"json", "config", "formula"})
        for (std::filesystem::directory_iterator file(Files::writableDir() + "download/" + folder, error),
             end;
             !error && file != end; file.increment(error))
            FetchedFiles::isWhole(file->path());
}

// Which updates have brought, whole or not; 0: none.
int broughtVersion() {
    JsonValue checkFile;
    Table::read(Files::writableDir() + "download/check_file.json", checkFile);
    return leadingInt(MUpdate::greatestVersion(checkFile));
}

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
    ResConfig::sharedResConfig()->fetchNewerThanOwn();
}

const std::string& MUpdate::getHotversion() {
    if (m_hotVersion) return *m_hotVersion;
    JsonValue checkFile;
    Table::loadJsonFile("check_file.json", checkFile);
    m_hotVersion = greatestVersion(checkFile);
    // What an update brought and the disk has spoilt comes back with that update.
    readTables();
    const bool isWhole =
        m_isRepairPutOff || FetchedFiles::lackingIn(Files::writableDir() + "download/").empty();
    if ((m_hotVersion->empty() || !isWhole) &&
        Table::read(Files::packagedPath("download/check_file.json"), checkFile)) {
        logInfo("writeable version is not exit");
        m_hotVersion = greatestVersion(checkFile);
    }
    return *m_hotVersion;
}

std::string MUpdate::versionText(const std::string& ending) {
    constexpr int Unnumbered = 10000;
    const std::string& hot = getHotversion();
    return MDevice::getAppVersion() + "." + (leadingInt(hot) == Unnumbered ? "0" : hot + ending);
}

bool MUpdate::checkUpdate() {
    m_isRepairPutOff = false;
    // An update may have come to its end after its page had gone.
    if (const auto known = std::exchange(m_hotVersion, std::nullopt); known && *known != getHotversion())
        setUpdateIndex();
    Settings& settings = Settings::device();
    settings.set("current_version", getHotversion());
    settings.set("hot_version", m_serverHotVersion);
    const int wanted = leadingInt(m_serverHotVersion), brought = broughtVersion();
    // The client's own may be the right ones, and yet what another version has left of itself hides them.
    return leadingInt(getHotversion()) != wanted || (brought != 0 && brought != wanted);
}

bool MUpdate::isRepair() const {
    JsonValue checkFile;
    Table::loadJsonFile("check_file.json", checkFile);
    return leadingInt(greatestVersion(checkFile)) == leadingInt(m_serverHotVersion);
}

void MUpdate::putOffRepair() {
    m_isRepairPutOff = true;
    setUpdateIndex();
}

bool MUpdate::areUpdatesInTheWay(const JsonValue& checkFile) {
    const int newest = leadingInt(greatestVersion(checkFile)), brought = broughtVersion();
    if (newest == 0 || brought == 0 || newest == brought) return false;  // 0: that is no list, or not here.
    return newest < brought || leadingInt(Settings::device().getText("current_version")) != brought;
}

bool MUpdate::removeUpdates() {
    const std::string downloads = Files::writableDir() + "download/", list = "check_file.json";
    std::vector<std::string> names = FetchedFiles::movedInto(downloads);
    std::erase(names, list);
    names.push_back(list);  // Last: as long as it is there, the next try goes on with this.
    for (const std::string& name : names) {
        std::error_code error;
        std::filesystem::remove(downloads + name, error);
        if (!error) continue;
        logError("can't delete %s: %s", name.c_str(), error.message().c_str());
        return false;
    }
    // This strikes off their notes, and tells only once which voices the disk has lost.
    BattleSettings::forgetLostSounds(ResConfig::sharedResConfig()->detectResource());
    Picture::dropAll();
    SceneFile::forgetAll();
    return true;
}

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

void MUpdate::setUpdateIndex() {
    readTables();  // The first manager gives up what even a repair has left spoilt.
    m_index = notStarted;
    m_hotVersion.reset();
}

void MUpdate::loadDependencies(Node& page, std::function<void(int loaded)> progress) {
    const int count = getUpdateNums();
    if (m_index > count) return m_whenLoaded();

    if (m_index >= 0)
        if (const Dependency dependency = m_dependencies[static_cast<std::size_t>(m_index)])
            dependency()->onUpdateFinished();
    const int loaded = std::min(m_index + 1, count);
    m_index = loaded < count ? loaded : count + 1;
    progress(loaded);
    // In a later frame, so that this one is seen.
    page.nextFrame("tables", [=, this, &page] { loadDependencies(page, progress); });
}
