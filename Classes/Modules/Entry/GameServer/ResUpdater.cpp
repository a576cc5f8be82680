#include "Classes/Modules/Entry/GameServer/ResUpdater.h"

#include <algorithm>
#include <cstdint>
#include <filesystem>
#include <utility>

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Entry/GameServer/ResConfig.h"
#include "engine/Notifications.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/SafeFolder.h"
#include "engine/core/Text.h"
#include "engine/core/Unzip.h"
#include "engine/work/Http.h"
#include "engine/work/Job.h"
#include "engine/work/MainQueue.h"

namespace {

// One piece of news a frame: a listener may build much on each.
void tell(const char* name, const std::string& text) {
    MainQueue::post([=] { Notifications::post(name, text); });
}

bool isZip(const ResItem& item) { return contains(item.url, ".zip"); }

// Some servers say so with the status of a good answer.
bool isErrorPage(const std::string& path) {
    std::error_code error;
    if (std::filesystem::file_size(path, error) > 399 || error) return false;
    const std::string page = Files::read(path).value_or("");
    return contains(page, "404") && contains(page, "Not Found");
}

// A package may have folders of its own; here each file has its place by its name.
std::string placeOf(const std::string& entry) {
    const std::string name = entry.substr(entry.rfind('/') + 1);
    return ResConfig::folderOf(name) + name;
}

}  // namespace

// Fetches one item at a time, whole or not at all.
class ResUpdater::Fetch {
public:
    ~Fetch() { Http::cancel(m_transfer); }
    bool isRunning() const { return m_done != nullptr; }

    void start(const ResItem& item, std::function<void(const ResItem& item, bool isComplete)> done) {
        m_item = item;
        m_done = std::move(done);
        m_folder = std::make_shared<SafeFolder>(Files::writableDir());
        logInfo("BEGIN DOWNLOAD ITEM is -> %s", item.url.c_str());
        if (!m_folder->isReady())
            return m_job.start([this](const Job::Worker& worker) { worker.post([this] { finish(false); }); });
        // The time keeps caches on the way from answering.
        const auto time = static_cast<std::int64_t>(Clock::now() * 1000);
        m_transfer = Http::send(
            {.url = item.url + "?time=" + std::to_string(time),
             .file = isZip(item) ? m_folder->aside("package.zip") : m_folder->incoming() + item.file,
             .timeout = 60},
            [this](const HttpAnswer& answer) { onDownloaded(answer); });
    }

private:
    void onDownloaded(const HttpAnswer& answer) {
        // Not every stage has voices.
        if (answer.status == 404 && m_item.kind == ResItem::StageSound) return finish(false);
        if (!answer.ok()) {
            logWarning("error when download package %s: status %d %s", m_item.url.c_str(), answer.status,
                       answer.error.c_str());
            return finish(false);
        }
        const int version = ResConfig::sharedResConfig()->readNewResVer(m_item.tag);
        m_job.start([this, folder = std::exchange(m_folder, nullptr), item = m_item,
                     version](const Job::Worker& worker) {
            const bool isInstalled = install(*folder, item, version, worker.isCancelled());
            worker.post([this, isInstalled] { finish(isInstalled); });
        });
    }

    static bool install(SafeFolder& folder, const ResItem& item, int version,
                        const std::atomic<bool>& isCancelled) {
        const bool isGood = isZip(item)
                                ? unzip(folder.aside("package.zip"), folder.incoming(),
                                        {.place = placeOf, .cancel = &isCancelled}) == UnzipResult::Done
                                : !isErrorPage(folder.incoming() + item.file);
        if (!isGood) {
            logWarning("%s is no package", item.url.c_str());
            return false;
        }
        if (isCancelled) return false;
        return item.kind == ResItem::StageSound ? folder.finish()
                                                : ResConfig::install(folder, item.tag, version);
    }

    void finish(bool isComplete) {
        m_folder = nullptr;
        // Free for the next one, which it may start.
        const auto done = std::exchange(m_done, nullptr);
        done(std::exchange(m_item, {}), isComplete);
    }

    ResItem m_item;
    std::function<void(const ResItem&, bool)> m_done;
    std::shared_ptr<SafeFolder> m_folder;
    Http::Id m_transfer = 0;
    Job m_job;
};

ResUpdater* ResUpdater::instance() { return Session::manager<ResUpdater>(); }
ResUpdater::ResUpdater() : m_single(std::make_unique<Fetch>()), m_list(std::make_unique<Fetch>()) {}
ResUpdater::~ResUpdater() = default;

void ResUpdater::createDownloadThread(ResItem item) {
    if (std::ranges::any_of(m_singleQueue, [&](const ResItem& other) { return other.tag == item.tag; }))
        return;
    m_singleQueue.push_back(std::move(item));
    if (!m_single->isRunning()) nextSingle();
}

void ResUpdater::nextSingle() {
    while (!m_singleQueue.empty() && m_downloaded.contains(m_singleQueue.front().tag))
        m_singleQueue.pop_front();
    if (m_singleQueue.empty()) return;
    const ResItem item = std::move(m_singleQueue.front());
    m_singleQueue.pop_front();
    m_single->start(item, [this](const ResItem& fetched, bool isComplete) {
        if (isComplete) {
            m_downloaded.insert(fetched.tag);
            tell("SPRITE_UPDATE", fetched.tag);
        }
        nextSingle();
    });
}

void ResUpdater::createDownloadThreadList(std::vector<ResItem> items, ListNews news) {
    m_lists.push_back({.items = std::move(items), .news = std::move(news)});
    if (m_lists.size() == 1) nextOfList();
}

void ResUpdater::nextOfList() {
    for (; !m_lists.empty(); m_lists.pop_front()) {
        const List& list = m_lists.front();
        if (list.done < std::ssize(list.items))
            return m_list->start(list.items[list.done], [this](const ResItem& fetched, bool isComplete) {
                onListItem(fetched, isComplete);
            });
        if (list.news.ended)
            MainQueue::post([ended = list.news.ended, failed = list.failed] { ended(failed); });
    }
}

void ResUpdater::onListItem(const ResItem& item, bool isComplete) {
    List& list = m_lists.front();
    ++list.done;
    if (!isComplete) list.failed.push_back(item);
    if (list.news.progress) list.news.progress(list.done, static_cast<int>(list.items.size()));
    if (isComplete && item.kind != ResItem::StageSound) tell("SPRITE_UPDATE", item.tag);
    nextOfList();
}
