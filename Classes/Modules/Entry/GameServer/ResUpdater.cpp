/*
 * Fetches packages, pictures and stage sounds and brings them into place. fileOf() describes one
 * download: its keep step stores the bytes through install(), its arrived step remembers the tag
 * and tells listeners. A single request skips tags that have arrived, while a list asks for all
 * its items again. Files are prepared in a SafeFolder and take their place only in the last step
 * of install().
 */
#include "Classes/Modules/Entry/GameServer/ResUpdater.h"

#include <memory>
#include <utility>

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Entry/GameServer/ResConfig.h"
#include "Classes/Modules/Entry/GameServer/ResKind.h"
#include "engine/Notifications.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/SafeFolder.h"
#include "engine/core/Unzip.h"
#include "engine/work/MainQueue.h"

namespace {

// A package may have folders of its own; here each file has its place by its name.
std::string placeOf(const std::string& entry) {
    // Without a slash rfind() gives npos, and npos + 1 is 0, so the whole name stays.
    // "a/card_7_f.png" becomes "download/animates/hero/card_7_f.png".
    const std::string name = entry.substr(entry.rfind('/') + 1);
    return ResKind::folderOf(name) + name;
}

bool unpack(const std::string& zip, const SafeFolder& folder, const std::atomic<bool>& isCancelled) {
    const std::string file = folder.aside("package.zip");
    return Files::writeSafely(file, zip) &&
           unzip(file, folder.incoming(), {.place = placeOf, .cancel = &isCancelled}) == UnzipResult::Done;
}

bool install(const ResItem& item, int version, const std::string& bytes,
             const std::atomic<bool>& isCancelled) {
    SafeFolder folder(Files::writableDir());
    if (!folder.isReady()) return false;
    const bool isGood = item.kind == ResItem::Picture
                            ? CCHttpDownload::keepPicture(folder.incoming() + item.file, bytes)
                            : unpack(bytes, folder, isCancelled);
    // Comes before the check of isGood, since a cancelled unzip also ends in false and would be
    // logged as a bad package.
    if (isCancelled) return false;
    if (!isGood) {
        logWarning("%s is no package", item.url.c_str());
        return false;
    }
    // A stage's sounds get no entry in ResConfig's record, so only their files are brought into
    // place.
    return item.kind == ResItem::StageSound ? folder.finish() : ResConfig::install(folder, item.tag, version);
}

}  // namespace

ResUpdater* ResUpdater::instance() { return Session::manager<ResUpdater>(); }

CCHttpDownload::File ResUpdater::fileOf(const ResItem& item) {
    // Read here and copied into keep: readNewResVer() may fill ResConfig's list of versions, which
    // it does without a lock.
    const int version = ResConfig::sharedResConfig()->readNewResVer(item.tag);
    const auto keep = [item, version](const std::string& bytes, const std::atomic<bool>& isCancelled) {
        return install(item, version, bytes, isCancelled);
    };
    const auto arrived = [this, item] {
        if (item.arrived) item.arrived();
        m_downloaded.insert(item.tag);
        if (item.kind == ResItem::StageSound) return;
        // One piece of news a frame: a listener may build much on each.
        MainQueue::post([tag = item.tag] { Notifications::post("SPRITE_UPDATE", tag); });
    };
    // Not every stage has voices.
    return {.url = item.url,
            .keep = keep,
            .arrived = arrived,
            .isOften404 = item.kind == ResItem::StageSound,
            .passesCaches = true};
}

void ResUpdater::createDownloadThread(const ResItem& item) {
    // The tag is noted on arrival only, so a failed download may be tried again.
    if (!m_downloaded.contains(item.tag)) CCHttpDownload::fetchAside(fileOf(item));
}

CCHttpDownload::Awaited ResUpdater::createDownloadThreadList(const std::vector<ResItem>& items,
                                                             const ListNews& news) {
    std::vector<CCHttpDownload::File> files;
    // Same order as items, so that the indexes of failures below find their items.
    for (const ResItem& item : items) files.push_back(fileOf(item));
    const auto end = [tell = news.ended, items](const std::vector<std::size_t>& failed) {
        std::vector<ResItem> missing;
        for (const std::size_t index : failed) missing.push_back(items[index]);
        if (tell) tell(missing);
    };
    return CCHttpDownload::fetch(std::move(files), {.progress = news.progress, .ended = end});
}
