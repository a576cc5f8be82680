/*
 * Lists the places a player can go to as Feature objects, each pairing a caption with a function
 * that shows the page and, where needed, a gate, a count of news and a check for a running lesson.
 * A press through open sends a player under such a lesson to the city and otherwise calls enter,
 * which shows the page or the gate's prompt. The helpers before the table bring the managers'
 * differing calls to one form without parameters.
 */
#include "Classes/Modules/City/Features.h"

#include "Classes/Modules/Activity/MActivity.h"
#include "Classes/Modules/Activity/MAnnounce.h"
#include "Classes/Modules/Arena/MArena.h"
#include "Classes/Modules/Bag/MBag.h"
#include "Classes/Modules/Bathhouse/MBathhouse.h"
#include "Classes/Modules/BeStrong/MBeStrong.h"
#include "Classes/Modules/ChallengeTask/MChallengeTask.h"
#include "Classes/Modules/Character/MHero.h"
#include "Classes/Modules/City/MCity.h"
#include "Classes/Modules/Collection/MCollection.h"
#include "Classes/Modules/Drift/MDrift.h"
#include "Classes/Modules/Egg/MEgg.h"
#include "Classes/Modules/Equip/MEquip.h"
#include "Classes/Modules/Exploration/MExploration.h"
#include "Classes/Modules/ExtraTask/MExtraTask.h"
#include "Classes/Modules/Farm/MFarm.h"
#include "Classes/Modules/Formation/MFormation.h"
#include "Classes/Modules/Friend/MFriend.h"
#include "Classes/Modules/Goblin/MGoblin.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/MGuildMission.h"
#include "Classes/Modules/InviteCode/MInviteCode.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/MoneyTree/MMoneyTree.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "Classes/Modules/Raiders/MRaiders.h"
#include "Classes/Modules/SPBoss/MSPBoss.h"
#include "Classes/Modules/Store/MStore.h"
#include "Classes/Modules/Story/MStory.h"
#include "Classes/Modules/Task/MTask.h"
#include "Classes/Modules/Title/MTitle.h"
#include "Classes/Modules/Tower/MTower.h"
#include "Classes/Modules/Turnplate/MTurnplate.h"
#include "Classes/Modules/Tutorial/MTutorial.h"
#include "Classes/ViewBase/NotYet.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

// Serves as a plain function for Feature::show, for managers whose showView needs no parameters.
template <class Manager>
void mainPage() {
    Manager::instance()->showView({}, nullptr);
}

template <class Manager>
void pageWith(const char* name, const JsonValue& value) {
    // Sends one named parameter, such as "tab" with "gift" for the friends' gifts.
    Manager::instance()->showView(JsonValue::object({{name, value}}), nullptr);
}

JsonValue comingFrom(const char* page) { return JsonValue::object({{"from", page}}); }

// Back to the map where the player last was, if that is still to be had.
void showDrift() {
    if (MTutorial::isDriftStart()) return mainPage<MDrift>();
    const std::string area = MPlayerData::getStringForKey("drift");
    const bool hasSuperBosses = MSPBoss::instance()->isAvailable();
    // With no remembered area, the choice follows whether super bosses are available; otherwise it
    // follows the area's own kind.
    const bool isOfSuperBosses = area.empty() ? hasSuperBosses : MDrift::isSPDrift(area);
    // An ordinary area needs only to be available and open; one of the super bosses also needs
    // them to be available. An ordinary area that has closed falls through to the main page, and
    // an empty one, while super bosses are available, to the page with SP set.
    if (!area.empty() && (hasSuperBosses || !isOfSuperBosses) && MDrift::isAvailable(area) &&
        MDrift::isOpen(area))
        return MDrift::showMap(area, "", false);
    isOfSuperBosses ? pageWith<MDrift>("SP", true) : mainPage<MDrift>();
}

// The level is checked here and not through Feature::gate, so the closed case has its own text:
// with a gate at level 20, %1% becomes 20.
void showForge() {
    if (Gates::SmithyMerge.isOpen()) return MEquip::showEquipMergeList({}, true, false);
    toast(MLanguage::getString("锻造功能%1%级开放", {Gates::SmithyMerge.level()}));
}

// The order matters: the war is asked about only for a guild member. Without a war on show the
// guard page opens; with one, either the running war or its schedule.
void showGuardOrWar() {
    if (!MGuild::hasGuild()) return toast("您尚未加入公会，无法参加公会守城战");
    if (!MGuild::isVersusShown()) return MGuild::showGuard(true);
    MGuild::isInVersus() ? MGuild::showVersus() : MGuild::showVersusSchedule({});
}

int newsOfFriends() {
    return MPlayerData::countOfApply() + MPlayerData::countOfMessage() + MPlayerData::countOfGifts();
}

// Without a guild the counters are not asked at all, and the count is 0.
int newsOfGuild() {
    if (!MGuild::hasGuild()) return 0;
    return MPlayerData::countOfGuildForum() + MPlayerData::countOfGuildApply() +
           MGuildMission::canTakeFinalAward() + MGuildMission::countOfCompletingMissions();
}

int newsOfExpeditions() { return MExploration::get_explore_ex_time() != 0 && !MExploration::isExploring(); }

}  // namespace

// The closed branch reads gate, so a Feature without one has to count as open.
void Feature::enter() const { isOpen() ? show() : toast(gate->prompt()); }

// The lesson check may be empty, hence the test before the call. It comes ahead of the gate:
// during its lesson, a feature leads to the city even while its gate is shut.
void Feature::open() const { isTaughtInCity&& isTaughtInCity() ? MCity::show() : enter(); }

// The values follow the order name, show, gate, news, isTaughtInCity. Entries that skip a field in
// between name their fields; others go by position, so a field put into the middle of Feature
// would shift their values.
const Feature Features::PlayerCard{"信息", [] { MCity::show("playerDataWidget"); }};
const Feature Features::Friends{.name = "好友", .show = mainPage<MFriend>, .news = newsOfFriends};
const Feature Features::FriendRequests{"好友申请", [] { pageWith<MFriend>("tab", "apply"); }};
const Feature Features::FriendGifts{"好友礼物", [] { pageWith<MFriend>("tab", "gift"); }};
// The braces turn a yes or no into the count that news returns: 1 or 0.
const Feature Features::InviteCode{
    .name = "邀请", .show = mainPage<MInviteCode>, .news = [] { return int{MInviteCode::hasNewReward()}; }};
const Feature Features::BeStrong{"变强", mainPage<MBeStrong>};

const Feature Features::House{"居所", [] { MCity::show("house"); }};
const Feature Features::Heroes{"武将", [] { MHero::instance()->showHeroBag(); }};
const Feature Features::Strengthening{"强化", [] { MHero::instance()->enterStren(); }};
const Feature Features::Awakening{"觉醒", [] { MHero::instance()->showAwakeSelection(); }};
// Gates are held by address, so whether one is open is asked at the press and not when this table
// is built.
const Feature Features::Potential{"潜能", [] { MHero::instance()->showSelectPotentialHero(); },
                                  &Gates::Potential};
const Feature Features::Lineups{"阵容", [] { pageWith<MFormation>("show_all", true); }};
const Feature Features::Combinations{"组合技",
                                     [] { MFormation::instance()->showCombination(MFormation::NoTeam); }};

const Feature Features::Equipment{
    .name = "装备", .show = [] { MEquip::showEquipBag(); }, .isTaughtInCity = MTutorial::isForcing_forge_new};
const Feature Features::EquipStrengthening{.name = "装备强化",
                                           .show = [] { MEquip::enterStren(comingFrom("VWMenuPage")); },
                                           .isTaughtInCity = MTutorial::isForcing_forge_new};
const Feature Features::Forge{
    .name = "锻造", .show = showForge, .isTaughtInCity = MTutorial::isForcing_duanzao_hecheng};
const Feature Features::Inlay{"镶嵌", [] { MEquip::enterMosaic(comingFrom("vwmenupage")); }};
// The caption is the same as Inlay's though the call differs, so a caption can't be used to tell
// features apart.
const Feature Features::InlayChoice{"镶嵌", [] { MEquip::showSelMosaicEquip(); }};
const Feature Features::GemMerge{"宝石合成", MEquip::showGemMergeList};
const Feature Features::Spirits{"妖器", [] { MGoblin::showGoblinBag(); }, &Gates::Spirits};
const Feature Features::SpiritExchange{"妖器炼成", [] { MGoblin::showGoblinExchange(); }, &Gates::Spirits};
const Feature Features::Bag{"背包", mainPage<MBag>};
const Feature Features::Handbook{"图鉴", [] { MCollection::showHeroCollection(); }};
const Feature Features::Help{"攻略", mainPage<MRaiders>};
const Feature Features::Story{"剧情", [] { MStory::instance()->showView({}, nullptr); }};

const Feature Features::Summoning{.name = "召唤",
                                  .show = [] { MEgg::showSummon(); },
                                  .news = []() -> int { return MEgg::hasFreeOrJuanSummon(); }};
const Feature Features::PrestigeSummoning{"威望抽取", MTower::showEggView};
const Feature Features::Store{"商店", MStore::showStore};

const Feature Features::Campaign{"征战", MCity::showLevels};
const Feature Features::Drift{"漂流", showDrift, &Gates::Drift};
const Feature Features::Expeditions{"探索", mainPage<MExploration>, &Gates::Expeditions, newsOfExpeditions};
const Feature Features::Arena{.name = "竞技场",
                              .show = [] { MArena::showArenaMain({}); },
                              .gate = &Gates::Arena,
                              .isTaughtInCity = MTutorial::isForcingArena};
const Feature Features::ArenaExchange{"竞技场兑换", [] { MArena::showArenaChange({}); }};
const Feature Features::Tower{"无尽之塔", mainPage<MTower>};

const Feature Features::Guild{"公会", [] { MGuild::showGuild(true, {}); }, &Gates::Guild, newsOfGuild,
                              MTutorial::isForcingGuild};
const Feature Features::GuildForum{"公会留言", [] { MGuild::showMessage(true); }};
const Feature Features::GuildStore{"公会商店", MGuild::showStore};
// Has no gate; showGuardOrWar itself turns away a player without a guild. The lesson check is the
// same as the guild's.
const Feature Features::GuildGuard{
    .name = "公会守城战", .show = showGuardOrWar, .isTaughtInCity = MTutorial::isForcingGuild};

// The two are added, so ripeness and a possible search count separately.
const Feature Features::Farm{"农场", mainPage<MFarm>, &Gates::Farm,
                             [] { return MFarm::isRipe() + MFarm::canSearchResource(); },
                             MTutorial::isFarmStart};
const Feature Features::FarmHelp{"好友送水", MFarm::getHelp};
const Feature Features::Kitchen{"猫料理", [] { pageWith<MFarm>("sub", "kitchen"); }};
const Feature Features::Bathhouse{"温泉", [] { MBathhouse::enterBathhouse({}); }, &Gates::Bathhouse};

const Feature Features::Tasks{.name = "任务", .show = mainPage<MTask>, .news = [] {
                                  return MTask::numofDailyReward() + MTask::numofGrowReward();
                              }};
const Feature Features::Challenges{
    .name = "挑战", .show = mainPage<MChallengeTask>, .news = MChallengeTask::completeNum};
// The mark is a device setting with the player's UID in its name, so accounts on one device keep
// theirs apart.
const Feature Features::Titles{
    "称号", mainPage<MTitle>, &Gates::Titles,
    [] { return int{Settings::device().getBool(MPlayerData::UID() + "hasNew_title")}; }};
// Opens the page of the same manager as Welfare, but tells it where the player came from and takes
// its count from todaysGoalNum.
const Feature Features::SevenDays{"七日奖励", [] { pageWith<MExtraTask>("from", "city_qiri"); },
                                  &Gates::Event888, MExtraTask::todaysGoalNum};
const Feature Features::Welfare{.name = "福利", .show = mainPage<MExtraTask>, .news = MExtraTask::activeNum};
const Feature Features::Activities{
    .name = "活动", .show = MActivity::get_activity_client_data, .news = MActivity::numOfShortActiviy};
const Feature Features::Announcements{
    .name = "公告", .show = mainPage<MAnnounce>, .news = [] { return int{MAnnounce::hasNewAnnounce()}; }};
const Feature Features::LuckyWheel{
    .name = "转盘", .show = mainPage<MTurnplate>, .news = MActivity::timesForFreeTurnplate};
// Marked while no free use has been spent: 0 used gives 1, 1 used gives 0.
const Feature Features::MoneyTree{.name = "摇钱树", .show = mainPage<MMoneyTree>, .news = [] {
                                      return int{MMoneyTree::getActivityUsedFreeTime() <= 0};
                                  }};
