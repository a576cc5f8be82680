#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "Classes/ModuleBase/Module.h"

// Something to fetch from the resource server: a zip, which is unpacked, or a plain file.
struct ResItem {
    enum Kind { Package, StageSound, Picture };

    std::string url;
    std::string tag;  // What is told once it has come.
    Kind kind = Package;
    std::string file;  // The place of a plain file, below the writable folder.
};

// Fetches packages; the news "SPRITE_UPDATE" carry the tag of each that has come. There are two queues that
// move at the same time: one for what a missing picture asks for, one for whole lists.
class ResUpdater : public Module {
public:
    static ResUpdater* instance();
    ResUpdater();
    ~ResUpdater() override;

    // Once in a session for each tag, unless it failed.
    void createDownloadThread(ResItem item);
    // Whoever asks for a list hears of that list alone.
    struct ListNews {
        std::function<void(int done, int all)> progress;
        std::function<void(const std::vector<ResItem>& failed)> ended;
    };
    void createDownloadThreadList(std::vector<ResItem> items, ListNews news);
    // What was fetched may be fetched again.
    void forgetDownloaded() { m_downloaded.clear(); }

private:
    class Fetch;
    struct List {
        std::vector<ResItem> items, failed;
        ListNews news;
        int done = 0;
    };

    void nextSingle();
    void nextOfList();
    void onListItem(const ResItem& item, bool isComplete);

    std::unique_ptr<Fetch> m_single, m_list;
    std::deque<ResItem> m_singleQueue;
    std::deque<List> m_lists;
    std::set<std::string> m_downloaded;
};
