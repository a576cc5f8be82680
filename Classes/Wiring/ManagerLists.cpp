#include "Classes/Wiring/ManagerLists.h"

#include <algorithm>
#include <type_traits>

#include "Classes/Battle/Scene/MCondition.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Activities/Activity/MActivity.h"
#include "Classes/Modules/Activities/Activity/MAnnounce.h"
#include "Classes/Modules/Activities/Activity/Ranking/MCostRank.h"
#include "Classes/Modules/Activities/Turnplate/MTurnplate.h"
#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Campaign/Story/MStory.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/MGuildMission.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Collection/MCollection.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/Config/MConfig.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/Modules/Social/Exploration/MExploration.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/Modules/Social/Farm/MFarmKitchen.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/Modules/Tasks/ChallengeTask/MChallengeTask.h"
#include "Classes/Modules/Tasks/CheckIn/MCheckIn.h"
#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"
#include "Classes/Modules/Tasks/InviteCode/MInviteCode.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/Modules/Tasks/Title/MTitle.h"
#include "Classes/Modules/Town/Notice/MNotice.h"
#include "Classes/Modules/Town/Notification/Award/MAward.h"
#include "Classes/Modules/Town/Notification/MNotification.h"
#include "Classes/Modules/Town/Raiders/MRaiders.h"

namespace {

template <class... Managers>
struct List {};

// Drift takes only a little of every reply.
struct DriftPoints {
    static void updateData(const JsonValue& data) { MDrift::instance()->updateDP(data); }
};

// So does the campaign: the attempts on a guild's stages.
struct GuildAttempts {
    static void updateData(const JsonValue& data) { MLevel::mergeGuildProgress(data); }
};

// The guides ride in the player's record. They come first: a new level may begin one.
using Merging = List<MTutorial, OtherPlayers, MPlayerData, MFriend, MFormation, MNotification, MBag, MHero,
                     MEquip, MCollection, DriftPoints, GuildAttempts, MFarm, MFarmKitchen, MTask,
                     MGuildMission, MSPBoss, MActivity, MAnnounce, MNotice, MChallengeTask, MGoblin,
                     MExploration, MTitle, MTower, MChess, MArena>;

// These hear only of whole records, and of what they have asked for themselves.
using MergingRecords = List<MLevel, MDrift, MGuild>;

// The player sees these counted, also the one that has no table. MCondition first deletes what is out of
// date.
using LoadingTables =
    List<MCondition, MMonster, MLanguage, MPlayerData, MFriend, MConfig, MHero, MSkill, MLevel, MItem, MDrift,
         MEgg, MEquip, MFarm, MFarmKitchen, MGuild, MGuildMission, MCheckIn, MTask, MInviteCode, MTutorial,
         MNotice, MSPBoss, MActivity, MAward, MPayMentVip, MArena, MChallengeTask, MRaiders, MGoblin,
         MExploration, MTitle, MTower, MChess, MStory, MTrialArena>;

// First of all nobody answers the old player any more. Whoever isn't named here comes last.
using LoggingOut =
    List<MNetwork, MPlayerData, OtherPlayers, MLevel, MHero, MFormation, MNotification, MBag, MDrift, MEquip,
         MFarm, MFarmKitchen, MFriend, MCollection, MGuild, MGuildMission, MSPBoss, MGoblin, MTurnplate,
         MCostRank, MTutorial, MTask, MTitle, MExploration, MActivity, MCheckIn, MInviteCode, MPayMentVip,
         MRaiders, MAnnounce, MTower, MChess, MExtraTask>;

template <class Manager>
void mergeInto(const JsonValue& data) {
    if constexpr (std::is_base_of_v<Module, Manager>)
        static_cast<Module*>(Manager::instance())->updateData(data);
    else
        Manager::updateData(data);
}

template <class... Managers>
void mergeIntoAll(List<Managers...>, const JsonValue& data) {
    (mergeInto<Managers>(data), ...);
}

template <class Manager>
MUpdate::Dependency tablesOf() {
    if constexpr (std::is_base_of_v<MUpdateDependency, Manager>)
        return []() -> MUpdateDependency* { return Manager::instance(); };
    return nullptr;
}

// A server may answer a reload with no more than what has changed: that replaces nothing. After an hour of
// play it may well name most of these. In doubt they are changes: what has gone then stays until the next
// login, while a wrong yes would empty the bags. To ask for more would be wrong: others come and go, as a
// guild's missions do.
bool isComplete(const JsonValue& data) {
    constexpr std::pair<const char*, const char*> Lasting[] = {
        {"player", "leader_card"}, {"player", "guide"},     {"samurai", "lineup"}, {"bag", "data"},
        {"bag", "max_num"},        {"equip", "equip_list"}, {"equip", "max_num"},  {"task", "day_task"}};
    const auto isThere = [&](const auto& each) { return data[each.first].has(each.second); };
    // Changes say of few heroes and pieces what they are, a whole record of as many as it counts.
    const auto introduces = [](const JsonValue& things, const char* type, const JsonValue& count) {
        int introduced = 0;
        for (const auto& [key, thing] : things.members()) introduced += thing.has(type);
        return introduced >= count.toInt();
    };
    const JsonValue &heroes = data["samurai"], &equip = data["equip"], &bag = data["bag"];
    std::int64_t places = bag["jewel"].size();  // Of the bag: one for each stack.
    for (const auto& [id, count] : bag["data"].members())
        places += 1 + count.toInt() / MItem::overlayOfId(std::string(id));
    return std::ranges::all_of(Lasting, isThere) && heroes["used_num"].toInt() > 0 &&
           introduces(heroes["samurai"], "sid", heroes["used_num"]) &&
           introduces(equip["equip_list"], "eid", equip["used_num"]) && places >= bag["usedNum"].toInt();
}

}  // namespace

void ManagerLists::merge(const JsonValue& data, bool isWholeRecord) {
    const auto mergeAll = [&] {
        mergeIntoAll(Merging(), data);
        if (isWholeRecord) mergeIntoAll(MergingRecords(), data);
    };
    if (isWholeRecord && isComplete(data))
        Module::takeWholeRecord(mergeAll);
    else
        mergeAll();
}

std::vector<MUpdate::Dependency> ManagerLists::loading() {
    return []<class... Managers>(List<Managers...>) {
        return std::vector{tablesOf<Managers>()...};
    }(LoadingTables());
}

void ManagerLists::logOut() {
    auto managers = []<class... Managers>(List<Managers...>) {
        return std::vector<Module*>{Managers::instance()...};
    }(LoggingOut());
    for (Module* other : Session::managers())
        if (std::ranges::find(managers, other) == managers.end()) managers.push_back(other);
    for (Module* manager : managers) manager->onLogout();
}
