/*
 * Ties the places a player can enter to the managers that show them. Each row of the table holds a
 * function that shows a page and, where needed, a gate that keeps it shut, a count of news and a
 * test of whether a guide still waits in the city. Feature::open asks that test first, then hands
 * over to enter, which asks the gate and either shows the page or gives the gate's prompt. Calling
 * show directly passes over both checks. The rows are read-only; what changes is asked of the
 * managers at each call.
 */
#include "Classes/Modules/Town/City/Features.h"

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Activities/Activity/MActivity.h"
#include "Classes/Modules/Activities/Activity/MAnnounce.h"
#include "Classes/Modules/Activities/MoneyTree/MMoneyTree.h"
#include "Classes/Modules/Activities/Turnplate/MTurnplate.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/Modules/Campaign/Story/MStory.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/MGuildMission.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Collection/MCollection.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Shop/Store/MStore.h"
#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"
#include "Classes/Modules/Social/Exploration/MExploration.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/Modules/Tasks/BeStrong/MBeStrong.h"
#include "Classes/Modules/Tasks/ChallengeTask/MChallengeTask.h"
#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"
#include "Classes/Modules/Tasks/InviteCode/MInviteCode.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/Modules/Tasks/Title/MTitle.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/Modules/Town/Raiders/MRaiders.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

// Gives each manager a plain function of its own, so that a row can name mainPage<MBag> as it
// stands. The instance is fetched when the page is asked for, not while the table is being set up.
template <class Manager>
void mainPage() {
    Manager::instance()->showView();
}

// Opens a manager's view with one named parameter: pageWith<MFriend>("tab", "apply") passes on an
// object holding just "tab" with the value "apply".
template <class Manager>
void pageWith(const char* name, const JsonValue& value) {
    Manager::instance()->showView(JsonValue::object({{name, value}}), nullptr);
}

// The lesson is a template argument because a row keeps a function without parameters; it must
// therefore be an object with static storage.
template <const Lesson& lesson>
bool waitsInCity() {
    return lesson.holdsAt(InCity::Place);
}

// The lesson alone isn't enough: once isFarmStart() no longer holds, Feature::open goes on to the
// farm instead of back to the city.
bool farmWaitsInCity() { return MTutorial::isFarmStart() && waitsInCity<Lessons::Farm>(); }

// Back to the map where the player last was, if that is still to be had.
void showDrift() {
    // The guide's start comes before the remembered area, which could otherwise lead past the main
    // page.
    if (MTutorial::isDriftStart()) return mainPage<MDrift>();
    const std::string area = PlayerSettings::getStringForKey("drift");
    const bool hasSuperBosses = MSPBoss::instance()->isAvailable();
    // Without a remembered area the super bosses decide by being available; with one, the area
    // itself does.
    const bool isOfSuperBosses = area.empty() ? hasSuperBosses : MDrift::isSPDrift(area);
    // An ordinary area needs no super bosses, only to be available and open; one of theirs needs
    // them too. With nothing remembered the map is skipped: the SP page follows if the bosses are
    // available, the main page if not.
    if (!area.empty() && (hasSuperBosses || !isOfSuperBosses) && MDrift::isAvailable(area) &&
        MDrift::isOpen(area))
        MDrift::showMap(area, "", false);
    else
        isOfSuperBosses ? pageWith<MDrift>("SP", true) : mainPage<MDrift>();
}

// The row for the forge names no gate, so the level is tested here and the refusal can have its
// own words, with the level put in place of %1%.
void showForge() {
    if (Gates::SmithyMerge.isOpen()) return EquipPages::showEquipMergeList();
    toast(MLanguage::getString("锻造功能%1%级开放", {Gates::SmithyMerge.level()}));
}

// Membership is no gate, so it is tested here, before MGuild is asked to show a page.
void showGuardOrWar() {
    if (!MGuild::hasGuild()) return toast("您尚未加入公会，无法参加公会守城战");
    MGuild::showGuardOrVersus();
}

int newsOfFriends() {
    return MPlayerData::countOfApply() + MPlayerData::countOfMessage() + MPlayerData::countOfGifts();
}

// Without a guild the answer is 0 before the other counts are asked, so none of them can show.
int newsOfGuild() {
    if (!MGuild::hasGuild()) return 0;
    return MPlayerData::countOfGuildForum() + MPlayerData::countOfGuildApply() +
           MGuildMission::canTakeFinalAward() + MGuildMission::countOfCompletingMissions();
}

// A yes or no as a number: 1 while the time isn't 0 and no exploration is under way, else 0.
int newsOfExpeditions() { return MExploration::get_explore_ex_time() != 0 && !MExploration::isExploring(); }

}  // namespace

// The gate is read only when isOpen() says no, so isOpen() may do that just for a feature that has
// one.
void Feature::enter() const { isOpen() ? show() : toast(gate->prompt()); }

// The guide goes before the gate: while it waits in the city the player is sent there, and the
// gate isn't asked at all. Rows without such a test go straight on to enter.
void Feature::open() const {
    if (isTaughtInCity && isTaughtInCity()) return goHome();
    enter();
}

const Feature Features::PlayerCard{[] { goHome("playerDataWidget"); }};
const Feature Features::Friends{.show = mainPage<MFriend>, .news = newsOfFriends};
const Feature Features::FriendRequests{[] { pageWith<MFriend>("tab", "apply"); }};
const Feature Features::FriendGifts{[] { pageWith<MFriend>("tab", "gift"); }};
// int{} makes the yes or no a count of 0 or 1, as news is a number.
const Feature Features::InviteCode{.show = mainPage<MInviteCode>,
                                   .news = [] { return int{MInviteCode::hasNewReward()}; }};
const Feature Features::BeStrong{mainPage<MBeStrong>};

const Feature Features::House{[] { goHome("house"); }};
const Feature Features::Heroes{[] { MHero::instance()->showHeroBag(); }};
const Feature Features::Strengthening{[] { MHero::instance()->enterStren(); }};
const Feature Features::Awakening{[] { MHero::instance()->showAwakeSelection(); }};
const Feature Features::Potential{[] { MHero::instance()->showSelectPotentialHero(); }, &Gates::Potential};
const Feature Features::Lineups{[] { pageWith<MFormation>("show_all", true); }};
const Feature Features::Combinations{[] { MFormation::instance()->showCombination(MFormation::NoTeam); }};

// This row and the next wait for the same lesson, Forging, while the forge below waits for
// Merging.
const Feature Features::Equipment{.show = [] { EquipPages::showEquipBag(); },
                                  .isTaughtInCity = waitsInCity<Lessons::Forging>};
const Feature Features::EquipStrengthening{.show = EquipPages::chooseForStren,
                                           .isTaughtInCity = waitsInCity<Lessons::Forging>};
const Feature Features::Forge{.show = showForge, .isTaughtInCity = waitsInCity<Lessons::Merging>};
const Feature Features::Inlay{EquipPages::chooseForMosaic};
const Feature Features::InlayChoice{[] { EquipPages::showSelMosaicEquip(); }};
const Feature Features::GemMerge{EquipPages::showGemMergeList};
const Feature Features::Spirits{[] { MGoblin::showGoblinBag(); }, &Gates::Spirits};
const Feature Features::SpiritExchange{[] { MGoblin::showGoblinExchange(); }, &Gates::Spirits};
const Feature Features::Bag{mainPage<MBag>};
const Feature Features::Handbook{[] { MCollection::showHeroCollection(); }};
const Feature Features::Help{mainPage<MRaiders>};
const Feature Features::Story{[] { MStory::instance()->showView(); }};

const Feature Features::Summoning{.show = [] { MEgg::showSummon(); },
                                  .news = []() -> int { return MEgg::hasFreeOrJuanSummon(); }};
const Feature Features::PrestigeSummoning{MTower::showEggView};
const Feature Features::Store{MStore::showStore};

const Feature Features::Campaign{MCity::showLevels};
const Feature Features::Drift{showDrift, &Gates::Drift};
// Written without names, the members stand in the order show, gate, news, isTaughtInCity; a row
// that skips one in the middle has to name them, as the arena's does.
const Feature Features::Expeditions{mainPage<MExploration>, &Gates::Expeditions, newsOfExpeditions};
const Feature Features::Arena{.show = [] { MArena::showArenaMain({}); },
                              .gate = &Gates::Arena,
                              .isTaughtInCity = waitsInCity<Lessons::Arena>};
// Without a test for the guide, open leads here even while the arena's lesson waits in the city.
const Feature Features::ArenaExchange{MArena::showArenaChange, &Gates::Arena};
const Feature Features::Tower{mainPage<MTower>};

const Feature Features::Guild{[] { MGuild::showGuild(); }, &Gates::Guild, newsOfGuild,
                              waitsInCity<Lessons::Guild>};
const Feature Features::GuildForum{[] { MGuild::showMessage(true); }, &Gates::Guild};
const Feature Features::GuildStore{MGuild::showStore, &Gates::Guild};
const Feature Features::GuildGuard{.show = showGuardOrWar, .isTaughtInCity = waitsInCity<Lessons::Guild>};

const Feature Features::Farm{mainPage<MFarm>, &Gates::Farm,
                             [] { return MFarm::isRipe() + MFarm::canSearchResource(); }, farmWaitsInCity};
const Feature Features::FarmHelp{MFarm::getHelp, &Gates::Farm};
// The kitchen is reached through the farm's view and shares its gate but not its guide, so open
// doesn't turn back to the city for it.
const Feature Features::Kitchen{[] { pageWith<MFarm>("sub", "kitchen"); }, &Gates::Farm};
const Feature Features::Bathhouse{[] { MBathhouse::enterBathhouse(); }, &Gates::Bathhouse};

const Feature Features::Tasks{.show = mainPage<MTask>,
                              .news = [] { return MTask::numofDailyReward() + MTask::numofGrowReward(); }};
const Feature Features::Challenges{.show = mainPage<MChallengeTask>, .news = MChallengeTask::completeNum};
const Feature Features::Titles{mainPage<MTitle>, &Gates::Titles, [] { return int{MTitle::hasNewTitle()}; }};
// Shares its manager with Welfare below, but asks it for the goals, has a gate and counts news by
// another function.
const Feature Features::SevenDays{[] { pageWith<MExtraTask>("goals", true); }, &Gates::Event888,
                                  MExtraTask::todaysGoalNum};
const Feature Features::Welfare{.show = mainPage<MExtraTask>, .news = MExtraTask::activeNum};
const Feature Features::Activities{.show = MActivity::get_activity_client_data,
                                   .news = MActivity::numOfShortActiviy};
const Feature Features::Announcements{.show = mainPage<MAnnounce>,
                                      .news = [] { return int{MAnnounce::hasNewAnnounce()}; }};
const Feature Features::LuckyWheel{.show = mainPage<MTurnplate>, .news = MActivity::timesForFreeTurnplate};
// With a count of 0 the test 0 <= 0 gives 1 piece of news; with a count of 1 it gives 0.
const Feature Features::MoneyTree{.show = mainPage<MMoneyTree>,
                                  .news = [] { return int{MMoneyTree::getActivityUsedFreeTime() <= 0}; }};
