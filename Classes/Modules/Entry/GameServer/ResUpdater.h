#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "libs/download/CCHttpDownload.h"

// Something to fetch from the resource server: a zip, which is unpacked, or a plain file.
struct ResItem {
    enum Kind { Package, StageSound, Picture };

    std::string url;
    std::string tag;  // What is told once it has come.
    Kind kind = Package;
    std::string file;                         // The place of a picture, below the writable folder.
    std::function<void()> arrived = nullptr;  // Also when nobody waits for it any more.
};

// Fetches packages and brings their files into place; the news "SPRITE_UPDATE" carry the tag of each.
class ResUpdater : public Module {
public:
    static ResUpdater* instance();
    ~ResUpdater() override { CCHttpDownload::destroyInstance(); }

    // Nice to have: once in a session for each tag, unless it failed.
    void createDownloadThread(const ResItem& item);
    // Whoever waits for a list hears of that list alone, as long as they hold what they get here.
    struct ListNews {
        std::function<void(int done, int all)> progress;
        std::function<void(const std::vector<ResItem>& failed)> ended;
    };
    [[nodiscard]] CCHttpDownload::Awaited createDownloadThreadList(const std::vector<ResItem>& items,
                                                                   const ListNews& news);
    // What was fetched may be fetched again.
    void forgetDownloaded() { m_downloaded.clear(); }
    void onLogout() override { CCHttpDownload::endAwaited(); }

private:
    CCHttpDownload::File fileOf(const ResItem& item);

    std::set<std::string> m_downloaded;
};
