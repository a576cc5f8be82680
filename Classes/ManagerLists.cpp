/*
 * Keeps the managers' orders as lists of types and walks them for three jobs: handing a reply to
 * the managers, collecting who has tables to load, and telling managers that the player logs out.
 * The lists exist at compile time only. Templates unfold them from left to right, so the order in
 * a list is the order of the calls. Merging and logging out call the managers at once, while
 * loading() returns functions for its caller to run.
 */
#include "Classes/ManagerLists.h"

#include <algorithm>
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

namespace {

// Carries types and no data, so that a lambda can deduce the managers from an empty object passed
// to it.
template <class... Managers>
struct List {};

// Drift takes only a little of every reply.
struct DriftPoints {
    // Having no Module base, this type takes the static branch of mergeInto() and so gets its turn
    // in the list like a manager.
    static void updateData(const JsonValue& data) { MDrift::instance()->updateDP(data); }
};

using Merging = List<MPlayerData, MFriend, MFormation, MNotification, MBag, MHero, MEquip, MCollection,
                     DriftPoints, MFarm, MFarmKitchen, MTask, MGuildMission, MSPBoss, MActivity, MAnnounce,
                     MNotice, MChallengeTask, MGoblin, MExploration, MTitle, MTower, MChess, MArena>;

// The player sees these counted; some have no table so far, and keep their place.
using LoadingTables =
    List<MMonster, MLanguage, MPlayerData, MFriend, MConfig, MHero, MSkill, MLevel, MItem, MDrift, MCondition,
         MEgg, MEquip, MFarm, MFarmKitchen, MGuild, MGuildMission, MCheckIn, MTask, MInviteCode, MTutorial,
         MNotice, MSPBoss, MActivity, MAward, MPayMentVip, MArena, MChallengeTask, MRaiders, MGoblin,
         MExploration, MTitle, MTitle, MTower, MChess, MStory, MTrialArena>;

// First of all nobody answers the old player any more. Whoever isn't named here comes last.
using LoggingOut = List<MNetwork, MPlayerData, MLevel, MHero, MFormation, MNotification, MBag, MDrift, MEquip,
                        MFarm, MFarmKitchen, MFriend, MCollection, MGuild, MGuildMission, MSPBoss, MGoblin,
                        MTurnplate, MTutorial, MTask, MTitle, MExploration, MActivity, MCheckIn, MInviteCode,
                        MPayMentVip, MRaiders, MAnnounce, MTower, MChess, MExtraTask>;

// A type derived from Module is reached through its instance; another one must offer a static
// updateData(). The cast picks the base's function even where a manager hides that name with an
// overload of its own.
template <class Manager>
void mergeInto(const JsonValue& data) {
    if constexpr (std::is_base_of_v<Module, Manager>)
        static_cast<Module*>(Manager::instance())->updateData(data);
    else
        Manager::updateData(data);
}

// Gives a function and not the object, so building the list asks no manager for its instance; that
// happens when the entry is called.
template <class Manager>
MUpdate::Dependency tablesOf() {
    // The return type is written out above because a lambda and nullptr share no type that could
    // be deduced.
    if constexpr (std::is_base_of_v<MUpdateDependency, Manager>)
        return []() -> MUpdateDependency* { return Manager::instance(); };
    return nullptr;
}

}  // namespace

void ManagerLists::merge(const JsonValue& data) {
    // The comma fold finishes one manager before it starts the next, so a later one can build on
    // what an earlier one took from the same data: MPlayerData is done before MHero.
    [&]<class... Managers>(List<Managers...>) { (mergeInto<Managers>(data), ...); }(Merging());
}

std::vector<MUpdate::Dependency> ManagerLists::loading() {
    return []<class... Managers>(List<Managers...>) {
        // Nulls stay in, so an entry's position in the vector is its place in the list.
        return std::vector{tablesOf<Managers>()...};
    }(LoadingTables());
}

void ManagerLists::logOut() {
    auto managers = []<class... Managers>(List<Managers...>) {
        return std::vector<Module*>{Managers::instance()...};
    }(LoggingOut());
    // Appends what the session knows beyond the list. The search covers the appended ones as well,
    // so a manager that the session names twice is still told once.
    for (Module* other : Session::managers())
        if (std::ranges::find(managers, other) == managers.end()) managers.push_back(other);
    // Starts only when the vector is complete, so an onLogout() that changes the session's
    // managers can't disturb the loop above.
    for (Module* manager : managers) manager->onLogout();
}
