#include "Classes/ManagerLists.h"

#include <algorithm>
#include <map>
#include <set>
#include <span>
#include <string_view>

#include "Classes/ModuleBase/MNetwork.h"
#include "engine/core/Log.h"

namespace {

template <class Manager>
Module* the() {
    return Manager::instance();
}

// Every manager that is built and has a place below.
const std::map<std::string_view, Module* (*)()> built = {
    {"MNetwork", the<MNetwork>},
};

// MDrift takes its points here, no more: its updateData() is updateDP().
const char* const mergeOrder[] = {
    "MPlayerData",   "MFriend",      "MFormation", "MNotification", "MBag",         "MHero",
    "MEquip",        "MCollection",  "MDrift",     "MFarm",         "MFarmKitchen", "MTask",
    "MGuildMission", "MSPBoss",      "MActivity",  "MAnnounce",     "MNotice",      "MChallengeTask",
    "MGoblin",       "MExploration", "MTitle",     "MTower",        "MChess",       "MArena"};

const char* const loadOrder[] = {
    "MMonster",     "MLanguage",   "MPlayerData",  "MFriend",        "MConfig",       "MHero",
    "MSkill",       "MLevel",      "MItem",        "MDrift",         "MCondition",    "MEgg",
    "MEquip",       "MFarm",       "MFarmKitchen", "MGuild",         "MGuildMission", "MCheckIn",
    "MTask",        "MInviteCode", "MTutorial",    "MNotice",        "MSPBoss",       "MActivity",
    "MAward",       "MPayMentVip", "MArena",       "MChallengeTask", "MRaiders",      "MGoblin",
    "MExploration", "MTitle",      "MTitle",       "MTower",         "MChess",        "MStory",
    "MTrialArena"};

// First of all nobody answers the old player any more.
const char* const logoutOrder[] = {
    "MNetwork",      "MPlayerData", "MLevel",    "MHero",        "MFormation",  "MNotification", "MBag",
    "MDrift",        "MEquip",      "MFarm",     "MFarmKitchen", "MFriend",     "MCollection",   "MGuild",
    "MGuildMission", "MSPBoss",     "MGoblin",   "MTurnplate",   "MTutorial",   "MTask",         "MTitle",
    "MExploration",  "MActivity",   "MCheckIn",  "MInviteCode",  "MPayMentVip", "MRaiders",      "MAnnounce",
    "MTower",        "MChess",      "MExtraTask"};

bool areAllPlaced() {
    std::set<std::string_view> placed(std::begin(mergeOrder), std::end(mergeOrder));
    placed.insert(std::begin(loadOrder), std::end(loadOrder));
    placed.insert(std::begin(logoutOrder), std::end(logoutOrder));
    return std::ranges::all_of(built, [&](const auto& manager) { return placed.contains(manager.first); });
}

std::vector<Module*> find(std::span<const char* const> names) {
    static const bool isSpeltRight = areAllPlaced();
    CHECK(isSpeltRight);
    std::vector<Module*> managers;
    for (const char* name : names) {
        const auto found = built.find(name);
        managers.push_back(found == built.end() ? nullptr : found->second());
    }
    return managers;
}

}  // namespace

std::vector<Module*> ManagerLists::merging() { return find(mergeOrder); }
std::vector<Module*> ManagerLists::loading() { return find(loadOrder); }
std::vector<Module*> ManagerLists::loggingOut() { return find(logoutOrder); }
