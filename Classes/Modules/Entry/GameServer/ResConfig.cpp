#include "Classes/Modules/Entry/GameServer/ResConfig.h"

#include <algorithm>
#include <filesystem>
#include <mutex>

#include "Classes/ModuleBase/MDevice.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Entry/GameServer/ResKind.h"
#include "Classes/Modules/Entry/GameServer/ResUpdater.h"
#include "engine/Director.h"
#include "engine/Notifications.h"
#include "engine/Sprite.h"
#include "engine/core/FetchedFiles.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/SafeFolder.h"
#include "engine/core/Text.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

namespace {

// The record is {"card_1012": {"ver": 3, "delete": false}}. Guarded, because packages are installed beside
// the main thread.
std::mutex recordMutex;
// What the server has; and in the app, what came with it.
constexpr const char* Versions = "download/json/resource_version.json";
constexpr const char* VersionsInUpdate = "json/resource_version.json";
// Comes with an update: the record's entries for what that brings, until the record itself is written again.
constexpr const char* Brought = "brought.json";

std::string downloads() { return Files::writableDir() + "download/"; }

JsonValue readJson(const std::string& path) {
    const auto text = Files::read(path);
    return text ? JsonValue::parse(*text) : JsonValue();
}

JsonValue readRecord() {
    JsonValue record = readJson(Files::writableDir() + ResConfig::Record);
    if (!record.isObject()) record = JsonValue::object();
    for (const auto& [tag, entry] : readJson(downloads() + Brought).members()) record.set(tag, entry);
    return record;
}

JsonValue readVersions() {
    JsonValue versions = readJson(Files::writableDir() + Versions);
    // Art that was fetched for an older app would hide what this one brought along. A list that the disk has
    // lost is still to come again.
    if (versions.isNull() && !std::ranges::count(FetchedFiles::movedInto(downloads()), VersionsInUpdate))
        versions = readJson(Files::packagedPath(Versions));
    return versions;
}

void writeRecord(const JsonValue& record) {
    if (!Files::writeSafely(Files::writableDir() + ResConfig::Record, record.write(true)))
        return logError("can't note which packages are out of date");
    Files::removeTree(downloads() + Brought);
}

// Those that were fetched and are gone or spoilt, told of once: by now an update has brought back what it
// could, unless that is still to come.
std::vector<std::string> takeLostFiles(bool awaitsUpdate) {
    std::vector<std::string> folders = {Files::writableDir()}, lost;
    if (!awaitsUpdate) folders.push_back(downloads());
    for (const std::string& folder : folders)
        for (const std::string& name : FetchedFiles::lackingIn(folder)) {
            Files::removeTree(folder + name);  // Without its note a spoilt one would count as whole.
            lost.push_back(name);
        }
    return lost;
}

// 0 when it isn't known. May be a date, which is larger than an amount.
int versionIn(const JsonValue& list, std::string_view tag) { return leadingInt(list[tag]["ver"].toText()); }

// Those that were fetched and lack one of these files. The rest of them would mix with the client's own.
std::vector<std::string> lackingTags(const std::vector<std::string>& lost, const JsonValue& record) {
    std::vector<std::string> tags;
    for (const std::string& file : lost)
        if (const std::string tag = ResKind::obtainTag(file.substr(file.rfind('/') + 1));
            record.has(tag) && ResKind::of(tag))
            tags.push_back(tag);
    return tags;
}

// Those of which the server has another version than what was fetched, or else than the app's own.
std::vector<std::string> outdatedTags(const JsonValue& versions, const JsonValue& record,
                                      const JsonValue& own) {
    std::vector<std::string> tags;
    for (const auto& [tag, entry] : versions.members())
        if (versionIn(record.has(tag) ? record : own, tag) != versionIn(versions, tag) && ResKind::of(tag) &&
            Files::safePath("download", tag))
            tags.emplace_back(tag);
    return tags;
}

void deleteFetched(const std::vector<std::string>& tags, JsonValue& record) {
    const JsonValue before = record;
    for (const std::string& tag : tags) {
        if (record[tag]["delete"].asBool()) continue;
        logInfo("delete tag %s", tag.c_str());
        bool isGone = true;  // Or the next login tries again.
        for (const auto& [folder, ending] : ResKind::of(tag)->files) {
            const std::string file = Files::writableDir() + std::string(folder) + tag + std::string(ending);
            FetchedFiles::forget(file);  // For a tree, all notes would be gone through each time.
            std::error_code error;
            std::filesystem::remove(file, error);
            if (!error) continue;
            logError("can't delete %s: %s", file.c_str(), error.message().c_str());
            isGone = false;
        }
        record.set(tag, JsonValue::object({{"delete", isGone}}));
    }
    if (record != before) writeRecord(record);
}

}  // namespace

ResConfig* ResConfig::sharedResConfig() { return Session::manager<ResConfig>(); }

ResConfig::~ResConfig() {
    Sprite::onMissing = nullptr;
    CCHierarchiesSprite::onMissing = nullptr;
}

void ResConfig::fetchWhatIsMissing() {
    Sprite::onMissing = [this](const std::string& file) {
        addResDownload(file);
        return loadDefaultTexture(file);
    };
    CCHierarchiesSprite::onMissing = [this](const std::string& file) { addResDownload(file); };
    Notifications::observe(this, "SPRITE_UPDATE", [this](const std::string& tag) {
        CCHierarchiesSprite::drop(tag);  // Older art of the client's own may have been seen by now.
        Director::instance().scheduler().start(*this, {.name = tag, .interval = 0.1, .times = 1},
                                               [tag](double) { Sprite::reloadMissing(tag); });
    });
}

void ResConfig::addResDownload(const std::string& file) {
    if (auto item = itemOf(file)) ResUpdater::instance()->createDownloadThread(std::move(*item));
}

std::optional<ResItem> ResConfig::itemOf(const std::string& file) const {
    const ResKind* const kind = ResKind::of(file);
    const std::string tag = ResKind::obtainTag(file);
    // Names come from tables and replies: none leads out of its folder.
    if (!kind || m_downloadUrl.empty() || !Files::safePath("download", tag)) return std::nullopt;
    const std::string url = m_downloadUrl + std::string(kind->onServer) + tag;
    if (kind->isZip()) return ResItem{.url = url + ".zip", .tag = tag, .kind = ResItem::Package};
    const std::string place = std::string(kind->files.front().folder) + tag;
    return ResItem{.url = url, .tag = tag, .kind = ResItem::Picture, .file = place};
}

std::optional<ResItem> ResConfig::itemOfEffect(const std::string& file) const {
    const std::string tag = ResKind::obtainTag(file);
    if (tag.empty() || m_downloadUrl.empty() || !Files::safePath("download", tag)) return std::nullopt;
    return ResItem{.url = m_downloadUrl + std::string(ResKind::of("skill_")->onServer) + tag + ".zip",
                   .tag = tag,
                   .kind = ResItem::Package};
}

bool ResConfig::isBackgroundExist(const std::string& name) {
    return Files::exists(contains(name, ".png") ? name : name + ".png");
}

std::string ResConfig::loadDefaultTexture(const std::string& file) {
    if (contains(file, "card_")) return contains(file, "_s") ? "loading120t.png" : "loading512.png";
    if (contains(file, "help_") || contains(file, "bg_")) return "help.png";
    return contains(file, "word_") ? "loading512.png" : "item_lost.png";
}

void ResConfig::readVerJson() { m_versions = readVersions(); }

int ResConfig::readNewResVer(const std::string& tag) {
    if (m_versions.isNull()) readVerJson();
    return versionIn(m_versions, tag);
}

bool ResConfig::install(SafeFolder& files, const std::string& tag, int version) {
    const std::lock_guard lock(recordMutex);
    JsonValue record = readRecord();
    record.set(tag, JsonValue::object({{"ver", version}, {"delete", false}}));
    if (!Files::writeSafely(files.incoming() + Record, record.write(true)) || !files.finish()) return false;
    // It is written so often that a power cut may keep an older note, by which it would be spoilt.
    FetchedFiles::forget(Files::writableDir() + Record);
    Files::removeTree(downloads() + Brought);
    return true;
}

bool ResConfig::removeUpdates() {
    const std::lock_guard lock(recordMutex);
    const std::string list = "check_file.json";
    std::vector<std::string> names = FetchedFiles::movedInto(downloads());
    // Older clients noted none, and the disk may lose the notes: what hides the client's own files goes, too.
    const std::vector<std::string> packages = FetchedFiles::movedInto(Files::writableDir());
    std::error_code error;
    for (std::filesystem::recursive_directory_iterator file(downloads(), error), end; !error && file != end;
         file.increment(error)) {
        const std::string name = file->path().string().substr(downloads().size()), path = "download/" + name;
        if (!std::ranges::binary_search(packages, path) && !Files::packagedPath(path).empty())
            names.push_back(name);
    }
    std::erase(names, list);
    names.push_back(list);  // Last: as long as it is there, the next try goes on with this.
    for (const std::string& name : names) {
        std::filesystem::remove(downloads() + name, error);
        if (!error) continue;
        logError("can't delete %s: %s", name.c_str(), error.message().c_str());
        return false;
    }
    JsonValue record = readRecord();
    deleteFetched(lackingTags(names, record), record);
    for (const std::string& name : names) FetchedFiles::forget(downloads() + name);
    return true;
}

bool ResConfig::installUpdate(SafeFolder& update, const std::vector<std::string>& files) {
    JsonValue newest = readJson(update.incoming() + VersionsInUpdate);
    if (newest.isNull()) newest = readVersions();
    const std::lock_guard lock(recordMutex);
    JsonValue brought = readJson(downloads() + Brought);
    for (const std::string& file : files)
        if (const std::string tag = ResKind::obtainTag(file.substr(file.rfind('/') + 1)); newest.has(tag))
            brought.set(tag, JsonValue::object({{"ver", newest[tag]["ver"]}, {"delete", false}}));
    if (!brought.isNull() && !Files::writeSafely(update.incoming() + Brought, brought.write())) return false;
    return update.finish();  // A package that came meanwhile would strike off a note that it hasn't read.
}

void ResConfig::detectResource(bool awaitsUpdate) {
    ResUpdater::instance()->forgetDownloaded();

    const std::lock_guard lock(recordMutex);
    readVerJson();
    JsonValue record = readRecord();
    // Without an entry, which the disk may have lost, it is of no known version.
    for (const std::string& file : FetchedFiles::movedInto(Files::writableDir()))
        if (const std::string tag = ResKind::obtainTag(file.substr(file.rfind('/') + 1));
            ResKind::of(tag) && !record.has(tag))
            record.set(tag, JsonValue::object());
    const JsonValue before = record;
    if (Files::exists(downloads() + Brought)) writeRecord(record);
    const std::vector<std::string> lost = takeLostFiles(awaitsUpdate);
    deleteFetched(lackingTags(lost, record), record);
    const std::vector<std::string> outdated =
        outdatedTags(m_versions, record, readJson(Files::packagedPath(Versions)));
    deleteFetched(outdated, record);
    if (record != before) Picture::dropAll();
    listNewerThanOwn(outdated);
    fetchNewerThanOwn();
    if (tellLostFiles) tellLostFiles(lost);
}

void ResConfig::listNewerThanOwn(const std::vector<std::string>& outdated) {
    m_newerThanOwn.clear();
    const JsonValue own = readJson(Files::packagedPath(Versions));
    for (const std::string& tag : outdated) {
        const auto& [folder, ending] = ResKind::of(tag)->files.front();
        const std::string file = tag + std::string(ending);
        if (versionIn(own, tag) != versionIn(m_versions, tag) && Files::exists(std::string(folder) + file))
            m_newerThanOwn.push_back(file);
    }
}

void ResConfig::fetchNewerThanOwn() {
    if (!MDevice::isWiFiActive()) return;
    for (const std::string& file : m_newerThanOwn) addResDownload(file);
}
