#include "Classes/Modules/Entry/GameServer/ResConfig.h"

#include <algorithm>
#include <mutex>

#include "Classes/ModuleBase/Session.h"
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

constexpr std::string_view Hero = "download/images/hero/", HeroFigure = "download/animates/hero/",
                           Effects = "download/animates/effects/";

// All that follows from a word in a file's name; the first that fits counts.
struct Kind {
    std::string_view word;
    std::vector<std::string_view> tagEnds;  // The tag goes up to the first of these; without any, to the end.
    std::string_view onServer;
    ResItem::Kind item;
    // What belongs to a tag here: folder, then what follows the tag.
    struct File {
        std::string_view folder, ending;
    };
    std::vector<File> files;
};

const std::vector<Kind>& kinds() {
    static const std::vector<Kind> all = {
        {"card_",
         {"_s", "_f", "_b", "."},
         "design/character/",
         ResItem::Package,
         {{Hero, ".png"},
          {Hero, "_s.png"},
          {HeroFigure, "_f.png"},
          {HeroFigure, "_f.hanims"},
          {HeroFigure, "_f.sprites"},
          {HeroFigure, "_b.png"},
          {HeroFigure, "_b.hanims"},
          {HeroFigure, "_b.sprites"}}},
        {"skill_",
         {"_a", "_b", "."},
         "design/skill_effect/",
         ResItem::Package,
         {{Effects, "_a.png"},
          {Effects, "_a.hanims"},
          {Effects, "_a.sprites"},
          {Effects, "_b.png"},
          {Effects, "_b.hanims"},
          {Effects, "_b.sprites"}}},
        {"bg_", {}, "design/bg/", ResItem::Picture, {{"download/background/", ""}}},
        {"help_", {}, "design/help/", ResItem::Picture, {{"download/images/help/", ""}}},
        {"word_", {}, "design/word/", ResItem::Picture, {{"download/images/level/", ""}}},
        {"buff_",
         {"."},
         "design/skill_effect/",
         ResItem::Package,
         {{Effects, ".png"}, {Effects, ".hanims"}, {Effects, ".sprites"}}},
    };
    return all;
}

const Kind* kindOf(std::string_view name) {
    for (const Kind& kind : kinds())
        if (contains(name, kind.word)) return &kind;
    return nullptr;
}

// The record is {"card_1012": {"ver": 3, "delete": false}}. Guarded, because packages are installed beside
// the main thread.
std::mutex recordMutex;
constexpr const char* Versions = "download/json/resource_version.json";  // The server's.

JsonValue readJson(const std::string& path) {
    const auto text = Files::read(path);
    return text ? JsonValue::parse(*text) : JsonValue();
}

JsonValue readRecord() {
    const JsonValue record = readJson(Files::writableDir() + ResConfig::Record);
    return record.isObject() ? record : JsonValue::object();
}

// Those that were fetched and are gone or spoilt, told of once: by now an update has brought back what it
// could.
std::vector<std::string> takeLostFiles() {
    std::vector<std::string> lost;
    for (const std::string& folder : {Files::writableDir(), Files::writableDir() + "download/"})
        for (const std::string& name : FetchedFiles::lackingIn(folder)) {
            Files::removeTree(folder + name);  // Without its note a spoilt one would count as whole.
            lost.push_back(name);
        }
    return lost;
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
        Director::instance().scheduler().start(*this, {.name = tag, .interval = 0.1, .times = 1},
                                               [tag](double) { Sprite::reloadMissing(tag); });
    });
}

void ResConfig::addResDownload(const std::string& file) {
    if (auto item = itemOf(file)) ResUpdater::instance()->createDownloadThread(std::move(*item));
}

std::optional<ResItem> ResConfig::itemOf(const std::string& file) const {
    const Kind* const kind = kindOf(file);
    const std::string tag = obtainTag(file);
    // Names come from tables and replies: none leads out of its folder.
    if (!kind || m_downloadUrl.empty() || !Files::safePath("download", tag)) return std::nullopt;
    ResItem item{.url = m_downloadUrl + std::string(kind->onServer) + tag, .tag = tag, .kind = kind->item};
    if (kind->item == ResItem::Package)
        item.url += ".zip";
    else
        item.file = std::string(kind->files.front().folder) + tag;
    return item;
}

std::optional<ResItem> ResConfig::itemOfEffect(const std::string& file) const {
    const std::string tag = obtainTag(file);
    if (tag.empty() || m_downloadUrl.empty() || !Files::safePath("download", tag)) return std::nullopt;
    return ResItem{.url = m_downloadUrl + std::string(kindOf("skill_")->onServer) + tag + ".zip",
                   .tag = tag,
                   .kind = ResItem::Package};
}

std::string ResConfig::obtainTag(const std::string& file) {
    const Kind* const kind = kindOf(file);
    if (!kind) return contains(file, "_") ? file.substr(0, file.find('_')) : "";
    const std::size_t start = file.find(kind->word), from = start + kind->word.size();
    for (const std::string_view end : kind->tagEnds)
        if (const std::size_t at = file.find(end, from); at != std::string::npos)
            return file.substr(start, at - start);
    return file.substr(start);
}

bool ResConfig::isBackgroundExist(const std::string& name) {
    return Files::exists(contains(name, ".png") ? name : name + ".png");
}

std::string ResConfig::loadDefaultTexture(const std::string& file) {
    if (contains(file, "card_")) return contains(file, "_s") ? "loading120t.png" : "loading512.png";
    if (contains(file, "help_") || contains(file, "bg_")) return "help.png";
    return contains(file, "word_") ? "loading512.png" : "item_lost.png";
}

std::string ResConfig::folderOf(const std::string& name) {
    if (contains(name, "card_"))
        return std::string(contains(name, "_f") || contains(name, "_b") ? HeroFigure : Hero);
    const bool isSound = !contains(name, "skill_") && contains(name, ".mp3");
    return isSound && (contains(name, "dungeon") || contains(name, "area_special")) ? "sound/"
                                                                                    : std::string(Effects);
}

void ResConfig::readVerJson() { m_versions = readJson(Files::writableDir() + Versions); }

int ResConfig::readNewResVer(const std::string& tag) {
    if (m_versions.isNull()) readVerJson();
    return leadingInt(m_versions[tag]["ver"].toText());
}

bool ResConfig::install(SafeFolder& files, const std::string& tag, int version) {
    const std::lock_guard lock(recordMutex);
    JsonValue record = readRecord();
    record.set(tag, JsonValue::object({{"ver", version}, {"delete", false}}));
    return Files::writeSafely(files.incoming() + Record, record.write(true)) && files.finish();
}

void ResConfig::noteUpdate(const std::vector<std::string>& files) {
    const JsonValue newest = readJson(Files::writableDir() + Versions);
    const std::lock_guard lock(recordMutex);
    JsonValue record = readRecord();
    for (const std::string& file : files)
        if (const std::string tag = obtainTag(file.substr(file.rfind('/') + 1)); newest.has(tag))
            record.set(tag, JsonValue::object({{"ver", newest[tag]["ver"]}, {"delete", false}}));
    if (!Files::writeSafely(Files::writableDir() + Record, record.write(true)))
        logError("can't note what the update has brought");
}

std::vector<std::string> ResConfig::detectResource() {
    ResUpdater::instance()->forgetDownloaded();
    readVerJson();

    const std::string folder = Files::writableDir();
    const std::lock_guard lock(recordMutex);
    JsonValue record = readRecord();
    const JsonValue before = record;
    const std::vector<std::string> lost = takeLostFiles();
    for (const std::string& file : lost)
        if (const std::string name = file.substr(file.rfind('/') + 1); record.has(obtainTag(name)))
            addResDownload(name);
    for (const auto& [name, newest] : m_versions.members()) {
        const std::string tag(name);
        const Kind* const kind = kindOf(tag);
        const JsonValue& here = record[tag];
        if (here["ver"].toInt() == newest["ver"].toInt() || !kind || !Files::safePath(folder, tag)) continue;
        if (!here["delete"].asBool()) {
            logInfo("delete tag %s", tag.c_str());
            for (const auto& [place, ending] : kind->files)
                Files::removeTree(folder + std::string(place) + tag + std::string(ending));
            JsonValue entry = here.isObject() ? here : JsonValue::object();
            entry.set("delete", true);
            record.set(tag, entry);
        }
        const auto& [place, ending] = kind->files.front();
        if (Files::exists(std::string(place) + tag + std::string(ending)))
            addResDownload(tag + std::string(ending));
    }
    if (record == before) return lost;
    Picture::dropAll();
    if (!Files::writeSafely(folder + Record, record.write(true)))
        logError("can't note which packages are out of date");
    return lost;
}
