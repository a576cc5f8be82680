#include "Classes/ManagerLists.h"

#include <algorithm>
#include <map>
#include <set>
#include <span>
#include <string_view>
#include <type_traits>

#include "Classes/ModuleBase/MNetwork.h"
#include "Classes/Modules/Character/MHero.h"
#include "Classes/Modules/Formation/MFormation.h"
#include "Classes/Modules/Config/MConfig.h"
#include "Classes/Modules/Friend/MFriend.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/Level/MLevel.h"
#include "Classes/Modules/Monster/MMonster.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "Classes/Modules/Skill/MSkill.h"
#include "Classes/Modules/Tutorial/MTutorial.h"
#include "engine/core/Log.h"

namespace {

struct Built {
    Module* (*manager)();
    MUpdate::Dependency tables;  // Null for those without.
};

template <class Manager>
Built the() {
    Built built{[]() -> Module* { return Manager::instance(); }, nullptr};
    if constexpr (std::is_base_of_v<MUpdateDependency, Manager>)
        built.tables = []() -> MUpdateDependency* { return Manager::instance(); };
    return built;
}

// Every manager that is built and has a place below.
const std::map<std::string_view, Built> allBuilt = {
    {"MFormation", the<MFormation>()}, {"MHero", the<MHero>()},       {"MMonster", the<MMonster>()},
    {"MSkill", the<MSkill>()},         {"MFriend", the<MFriend>()},   {"MLanguage", the<MLanguage>()},
    {"MLevel", the<MLevel>()},         {"MNetwork", the<MNetwork>()}, {"MPlayerData", the<MPlayerData>()},
    {"MConfig", the<MConfig>()},         {"MTutorial", the<MTutorial>()}, {"MFriend", the<MFriend>()},
    {"MLanguage", the<MLanguage>()},     {"MLevel", the<MLevel>()},       {"MNetwork", the<MNetwork>()},
    {"MPlayerData", the<MPlayerData>()},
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
    return std::ranges::all_of(allBuilt, [&](const auto& manager) { return placed.contains(manager.first); });
}

Built find(const char* name) {
    static const bool isSpeltRight = areAllPlaced();
    CHECK(isSpeltRight);
    const auto found = allBuilt.find(name);
    return found == allBuilt.end() ? Built{} : found->second;
}

std::vector<Module*> managers(std::span<const char* const> names) {
    std::vector<Module*> found;
    for (const char* name : names)
        if (const Built built = find(name); built.manager) found.push_back(built.manager());
    return found;
}

}  // namespace

std::vector<Module*> ManagerLists::merging() { return managers(mergeOrder); }

std::vector<Module*> ManagerLists::loggingOut() { return managers(logoutOrder); }

std::vector<MUpdate::Dependency> ManagerLists::loading() {
    std::vector<MUpdate::Dependency> tables;
    for (const char* name : loadOrder) tables.push_back(find(name).tables);
    return tables;
}
