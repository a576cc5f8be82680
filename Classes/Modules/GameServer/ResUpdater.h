#pragma once

#include <deque>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "Classes/ModuleBase/Module.h"

// Something to fetch from the resource server: a zip, which is unpacked, or a plain file.
struct ResItem {
    enum Kind { Package, StageSound, Card, Skill, Background, Help, Word };

    std::string url;
    std::string tag;  // What is told once it has come.
    Kind kind = Package;
    std::string file;  // The place of a plain file, below the writable folder.
};

// Fetches packages and tells by notifications when they have come; a failure is only logged. There are two
// queues that move at the same time: one for what a missing picture asks for, one for whole lists.
//     "SPRITE_UPDATE"        the tag of a package
//     "RES_BATTLE_DOWNLOAD"  of a list: "3/7" after each item, the tag of a sound package ("SOUND_RECORD"
//                            without one), "success" at the end
class ResUpdater : public Module {
public:
    static ResUpdater* instance();
    ResUpdater();
    ~ResUpdater() override;

    // Once in a session for each tag, unless it failed.
    void createDownloadThread(ResItem item);
    void createDownloadThreadList(std::vector<ResItem> items);
    // What was fetched may be fetched again.
    void forgetDownloaded() { m_downloaded.clear(); }

    static std::string getSkillResPath() { return "/skill_effect"; }
    static std::string getCardResPath() { return "/character"; }

private:
    class Fetch;

    void nextSingle();
    void nextOfList();
    void onListItem(const ResItem& item, bool isComplete);

    std::unique_ptr<Fetch> m_single, m_list;
    std::deque<ResItem> m_singleQueue, m_listQueue;
    int m_listDone = 0;
    std::set<std::string> m_downloaded;
};
