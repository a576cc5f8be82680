#include "Classes/ManagerLists.h"

#include <algorithm>
#include <map>
#include <set>
#include <span>
#include <string_view>
#include <type_traits>

#include "Classes/Battle/Scene/MCondition.h"
#include "Classes/ModuleBase/MNetwork.h"
#include "Classes/Modules/Activity/MActivity.h"
#include "Classes/Modules/Activity/MAnnounce.h"
#include "Classes/Modules/Arena/MArena.h"
#include "Classes/Modules/Bag/MBag.h"
#include "Classes/Modules/ChallengeTask/MChallengeTask.h"
#include "Classes/Modules/Character/MHero.h"
#include "Classes/Modules/CheckIn/MCheckIn.h"
#include "Classes/Modules/Chess/MChess.h"
#include "Classes/Modules/Collection/MCollection.h"
#include "Classes/Modules/Config/MConfig.h"
#include "Classes/Modules/Drift/MDrift.h"
#include "Classes/Modules/Egg/MEgg.h"
#include "Classes/Modules/Equip/MEquip.h"
#include "Classes/Modules/Exploration/MExploration.h"
#include "Classes/Modules/ExtraTask/MExtraTask.h"
#include "Classes/Modules/Farm/MFarm.h"
#include "Classes/Modules/Farm/MFarmKitchen.h"
#include "Classes/Modules/Formation/MFormation.h"
#include "Classes/Modules/Friend/MFriend.h"
#include "Classes/Modules/Goblin/MGoblin.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/MGuildMission.h"
#include "Classes/Modules/InviteCode/MInviteCode.h"
#include "Classes/Modules/Item/MItem.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/Level/MLevel.h"
#include "Classes/Modules/Monster/MMonster.h"
#include "Classes/Modules/Notice/MNotice.h"
#include "Classes/Modules/Notification/Award/MAward.h"
#include "Classes/Modules/Notification/MNotification.h"
#include "Classes/Modules/PayMentVip/MPayMentVip.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "Classes/Modules/Raiders/MRaiders.h"
#include "Classes/Modules/SPBoss/MSPBoss.h"
#include "Classes/Modules/Skill/MSkill.h"
#include "Classes/Modules/Story/MStory.h"
#include "Classes/Modules/Task/MTask.h"
#include "Classes/Modules/Title/MTitle.h"
#include "Classes/Modules/Tower/MTower.h"
#include "Classes/Modules/TrialArena/MTrialArena.h"
#include "Classes/Modules/Turnplate/MTurnplate.h"
#include "Classes/Modules/Tutorial/MTutorial.h"
#include "engine/core/Log.h"

namespace {

struct Built {
    Module* (*manager)();
    void (*merge)(const JsonValue& data);
    MUpdate::Dependency tables;  // Null for those without.
};

template <class Manager>
void mergeAll(const JsonValue& data) {
    static_cast<Module*>(Manager::instance())->updateData(data);
}

template <class Manager>
Built the(void (*merge)(const JsonValue&) = mergeAll<Manager>) {
    Built built{[]() -> Module* { return Manager::instance(); }, merge, nullptr};
    if constexpr (std::is_base_of_v<MUpdateDependency, Manager>)
        built.tables = []() -> MUpdateDependency* { return Manager::instance(); };
    return built;
}

// Every manager that is built and has a place below.
// clang-format off
const std::map<std::string_view, Built> allBuilt = {
    {"MActivity", the<MActivity>()},
    {"MAnnounce", the<MAnnounce>()},
    {"MArena", the<MArena>()},
    {"MAward", the<MAward>()},
    {"MBag", the<MBag>()},
    {"MChallengeTask", the<MChallengeTask>()},
    {"MCheckIn", the<MCheckIn>()},
    {"MChess", the<MChess>()},
    {"MCollection", the<MCollection>()},
    {"MCondition", the<MCondition>()},
    {"MConfig", the<MConfig>()},
    {"MDrift", the<MDrift>([](const JsonValue& data) { MDrift::instance()->updateDP(data); })},
    {"MEgg", the<MEgg>()},
    {"MEquip", the<MEquip>()},
    {"MExploration", the<MExploration>()},
    {"MExtraTask", the<MExtraTask>()},
    {"MFarm", the<MFarm>()},
    {"MFarmKitchen", the<MFarmKitchen>()},
    {"MFormation", the<MFormation>()},
    {"MFriend", the<MFriend>()},
    {"MGoblin", the<MGoblin>()},
    {"MGuild", the<MGuild>()},
    {"MGuildMission", the<MGuildMission>()},
    {"MHero", the<MHero>()},
    {"MInviteCode", the<MInviteCode>()},
    {"MItem", the<MItem>()},
    {"MLanguage", the<MLanguage>()},
    {"MLevel", the<MLevel>()},
    {"MMonster", the<MMonster>()},
    {"MNetwork", the<MNetwork>()},
    {"MNotice", the<MNotice>()},
    {"MNotification", the<MNotification>()},
    {"MPayMentVip", the<MPayMentVip>()},
    {"MPlayerData", the<MPlayerData>()},
    {"MRaiders", the<MRaiders>()},
    {"MSPBoss", the<MSPBoss>()},
    {"MSkill", the<MSkill>()},
    {"MStory", the<MStory>()},
    {"MTask", the<MTask>()},
    {"MTitle", the<MTitle>()},
    {"MTower", the<MTower>()},
    {"MTrialArena", the<MTrialArena>()},
    {"MTurnplate", the<MTurnplate>()},
    {"MTutorial", the<MTutorial>()},
};
// clang-format on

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

// First of all nobody answers the old player any more. Whoever isn't named here comes last.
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

}  // namespace

void ManagerLists::merge(const JsonValue& data) {
    for (const char* name : mergeOrder)
        if (const Built built = find(name); built.manager) built.merge(data);
}

void ManagerLists::logOut() {
    std::set<Module*> done;
    for (const char* name : logoutOrder)
        if (const Built built = find(name); built.manager)
            built.manager()->onLogout(), done.insert(built.manager());
    for (Module* manager : Session::managers())
        if (!done.contains(manager)) manager->onLogout();
}

std::vector<MUpdate::Dependency> ManagerLists::loading() {
    std::vector<MUpdate::Dependency> tables;
    for (const char* name : loadOrder) tables.push_back(find(name).tables);
    return tables;
}
