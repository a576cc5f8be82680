/*
 * Fetches files over HTTP, each URL once however many lists want it, and tells each list of its
 * progress and end. An entry goes from queued to in transfer to having its bytes, which a job then
 * puts into place by the file's own function; end() takes it out and tells those who wait. Lists
 * belong to their holders, and entries refer to them weakly, so letting go of a list is what makes
 * its files unwanted. The bookkeeping changes in calls and callbacks that may lead into one
 * another, hence the copies and the lookups by URL.
 */
#include "libs/download/CCHttpDownload.h"

#include <algorithm>
#include <cstdint>
#include <list>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/draw/Image.h"
#include "engine/work/Http.h"
#include "engine/work/Job.h"
#include "engine/work/MainQueue.h"

namespace {

// Counted apart, so that files fetched aside never take a place from awaited ones: up to six
// transfers in all.
constexpr int MostAwaited = 4, MostAside = 2;

class Downloads;
Downloads* downloads = nullptr;  // Stays when the process ends in the middle of the game.

class Downloads {
public:
    ~Downloads() {
        for (const Entry& entry : m_entries) Http::cancel(entry.transfer);
    }

    CCHttpDownload::Awaited fetch(std::vector<CCHttpDownload::File> files, CCHttpDownload::News news) {
        const auto list = std::make_shared<List>(List{std::move(news), static_cast<int>(files.size())});
        // With no files endPart() never runs, so the end is told from here. It is posted, so the
        // caller gets its Awaited first.
        if (files.empty()) tellEnd(list);
        std::erase_if(m_lists, [](const auto& other) { return other.expired(); });
        m_lists.push_back(list);
        // The index is the file's position in the request; `failed` reports these positions.
        for (std::size_t i = 0; i < files.size(); ++i)
            entryOf(std::move(files[i])).waiting.push_back({list, i});
        startNext();
        // The list may be in use when its holder lets go, and its holder may stay longer than all this.
        return {list.get(), [list = std::shared_ptr(list)](const void*) mutable {
                    // Order matters: the news go first, as a running callback may still hold the
                    // list; then the list is released, so that its entries no longer count as
                    // awaited when forgetUnwanted() looks.
                    list->news = {};
                    list = nullptr;
                    if (downloads) downloads->forgetUnwanted();
                }};
    }

    void fetchAside(CCHttpDownload::File file) {
        entryOf(std::move(file)).isNiceToHave = true;
        startNext();
    }

    void endAwaited() {
        // Emptying the news also silences an end that is already posted but not yet told.
        for (const auto& weak : std::exchange(m_lists, {}))
            if (const auto list = weak.lock()) list->news = {};
        for (Entry& entry : m_entries) entry.waiting.clear();
        forgetUnwanted();
    }

private:
    struct List {
        CCHttpDownload::News news;
        int all = 0;
        int done = 0;
        std::vector<std::size_t> failed = {};
    };
    struct Waiting {
        std::weak_ptr<List> list;
        std::size_t index;
    };
    // What is wanted, once for all who want it.
    struct Entry {
        CCHttpDownload::File file;
        std::vector<Waiting> waiting = {};
        bool isNiceToHave = false;
        Http::Id transfer = 0;
        std::shared_ptr<const std::string> bytes = nullptr;  // They have come, and are put into their place.

        bool isAwaited() const {
            return std::ranges::any_of(waiting, [](const Waiting& each) { return !each.list.expired(); });
        }
        bool isQueued() const { return !transfer && !bytes; }
    };
    using Place = std::list<Entry>::iterator;

    Place find(const std::string& url) {
        return std::ranges::find(m_entries, url, [](const Entry& entry) { return entry.file.url; });
    }

    // For a known URL the entry stays as it is, with the File of whoever asked first. References
    // and iterators stay good while others come and go, as this is a std::list.
    Entry& entryOf(CCHttpDownload::File file) {
        const Place found = find(file.url);
        return found != m_entries.end() ? *found : m_entries.emplace_back(Entry{.file = std::move(file)});
    }

    // Fills the free places in the order asked for, awaited files first. The count rises only for
    // an entry that could start: with three awaited in transfer and two queued, the first sees 3
    // and starts, the second sees 4 and waits.
    void startNext() {
        for (const bool awaited : {true, false}) {
            const auto isOne = [=](const Entry& entry) { return entry.isAwaited() == awaited; };
            auto running =
                std::ranges::count_if(m_entries, [&](const Entry& e) { return e.transfer && isOne(e); });
            for (Entry& entry : m_entries)
                if (entry.isQueued() && isOne(entry) && running++ < (awaited ? MostAwaited : MostAside))
                    start(entry);
        }
    }

    void start(Entry& entry) {
        std::string url = entry.file.url;
        logInfo("Fetching %s", url.c_str());
        // The changing number makes each address a new one for caches. The entry is still looked
        // up by the plain URL.
        if (entry.file.passesCaches)
            url += "?time=" + std::to_string(static_cast<std::int64_t>(Clock::now() * 1000));
        entry.transfer = Http::send({.url = url, .isDownload = true},
                                    [this, key = entry.file.url](const HttpAnswer& answer) {
                                        // Looked up again rather than captured, since the entry
                                        // may be gone by the time of the answer.
                                        if (const Place place = find(key); place != m_entries.end())
                                            onAnswer(place, answer);
                                    });
    }

    void onAnswer(Place place, const HttpAnswer& answer) {
        // Cleared first, so that the entry no longer counts as running when startNext() fills the
        // places.
        place->transfer = 0;
        if (answer.ok()) {
            place->bytes = std::make_shared<const std::string>(answer.body);
            keepNext();
            return startNext();
        }
        if (answer.status != 404 || !place->file.isOften404)
            logWarning("%s did not come: status %d %s", place->file.url.c_str(), answer.status,
                       answer.error.c_str());
        end(place, false, answer.wasSilent());
    }

    // One after the other, so that they are told of in the same order in each run.
    void keepNext() {
        if (m_isKeeping) return;
        const Place place =
            std::ranges::find_if(m_entries, [](const Entry& e) { return e.bytes != nullptr; });
        if (place == m_entries.end()) return;
        m_isKeeping = true;
        // The worker gets its own copies and a share of the bytes, so it doesn't touch the
        // entries. The result is posted back, and only then is the next file taken.
        m_job.start([this, url = place->file.url, bytes = place->bytes,
                     keep = place->file.keep](const Job::Worker& worker) {
            const bool isKept = keep(*bytes, worker.isCancelled());
            worker.post([this, url, isKept] {
                m_isKeeping = false;
                if (const Place kept = find(url); kept != m_entries.end()) end(kept, isKept, false);
                keepNext();
            });
        });
    }

    void end(Place place, bool isHere, bool wasSilent) {
        const std::string host = Http::serverOf(place->file.url);
        std::list<Entry> ended;
        // Moved out before anyone is told: callbacks may fetch or let go and so change m_entries.
        // `place` stays valid in the local list, and the same URL asked for again gets a new
        // entry.
        ended.splice(ended.end(), m_entries, place);
        if (isHere && place->file.arrived) place->file.arrived();
        for (const auto& [weak, index] : place->waiting) {
            const auto list = weak.lock();
            if (!list) continue;
            endPart(list, index, isHere);
            if (wasSilent) giveUp(list, host);
        }
        forgetUnwanted();
    }

    // Who kept silent once isn't waited for again by the same player's list.
    void giveUp(const std::shared_ptr<List>& list, const std::string& host) {
        std::vector<std::size_t> hopeless;
        for (Entry& entry : m_entries)
            if (entry.isQueued() && Http::serverOf(entry.file.url) == host)
                std::erase_if(entry.waiting, [&](const Waiting& each) {
                    const bool isOne = each.list.lock() == list;
                    if (isOne) hopeless.push_back(each.index);
                    return isOne;
                });
        // Told after the loop, because a progress callback may change the entries it walks.
        for (const std::size_t index : hopeless) endPart(list, index, false);
    }

    // A failed file counts as done too, so three files with one failure still go 1, 2, 3 of 3 and
    // reach the end.
    static void endPart(const std::shared_ptr<List>& list, std::size_t index, bool isHere) {
        if (!isHere) list->failed.push_back(index);
        const int done = ++list->done;
        // A copy is called, as the callback may let go of the list, which empties `news`.
        if (const auto tell = list->news.progress) tell(done, list->all);
        if (done == list->all) tellEnd(list);
    }

    static void tellEnd(const std::shared_ptr<List>& list) {
        // Held weakly, so that nothing is told if the holder lets go before the post runs.
        MainQueue::post([weak = std::weak_ptr(list)] {
            const auto kept = weak.lock();
            if (!kept) return;
            if (const auto tell = kept->news.ended) tell(kept->failed);
        });
    }

    void forgetUnwanted() {
        std::erase_if(m_entries, [](const Entry& entry) {
            // An entry whose bytes have come stays even if nobody waits any more: it is put into
            // place and leaves through end().
            const bool isUnwanted = !entry.isNiceToHave && !entry.isAwaited() && !entry.bytes;
            if (isUnwanted) Http::cancel(entry.transfer);
            return isUnwanted;
        });
        startNext();
    }

    std::list<Entry> m_entries;  // In the order asked for.
    std::vector<std::weak_ptr<List>> m_lists;
    Job m_job;
    bool m_isKeeping = false;
};

Downloads& instance() {
    if (!downloads) downloads = new Downloads;
    return *downloads;
}

}  // namespace

CCHttpDownload::Awaited CCHttpDownload::fetch(std::vector<File> files, News news) {
    return instance().fetch(std::move(files), std::move(news));
}

void CCHttpDownload::fetchAside(File file) { instance().fetchAside(std::move(file)); }

void CCHttpDownload::endAwaited() {
    if (downloads) downloads->endAwaited();
}

// The pointer is null before the destructor runs, so an Awaited let go then or later finds nothing
// to tidy.
void CCHttpDownload::destroyInstance() { delete std::exchange(downloads, nullptr); }

bool CCHttpDownload::keepPicture(const std::string& path, const std::string& bytes) {
    // Decoded before anything is written, so that an answer which is no picture doesn't replace
    // the file at `path`.
    const auto picture = Image::decode(bytes, path);
    return picture && picture->pixels.size() > 1 && Files::writeSafely(path, bytes);
}
