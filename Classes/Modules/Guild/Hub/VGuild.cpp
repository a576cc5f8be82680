/*
 * Shows a guild's hall and keeps it current. build() starts the lasting effects, fills the page
 * through load() and has it called again when the model changes; then it begins the lesson or goes
 * through the door the page was opened with. load() sorts the parts by who is looking and passes
 * on to the helpers for facts, signature and missions. A timer refreshes the event panel and the
 * missions each second. Whose data is shown hangs on m_visited, read through myGuild() and
 * guild(), and most menu handlers just hand over to MGuild or open a dialog on the page.
 */
#include "Classes/Modules/Guild/Hub/VGuild.h"

#include <algorithm>
#include <utility>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Guild/Hub/VWGuildChest.h"
#include "Classes/Modules/Guild/Joining/VWGuildRecruit.h"
#include "Classes/Modules/Guild/Joining/VWGuildSearch.h"
#include "Classes/Modules/Guild/Joining/VWGuildSearchApply.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/MGuildMission.h"
#include "Classes/Modules/Guild/Members/VGuildBadges.h"
#include "Classes/Modules/Guild/Members/VGuildHeroCollection.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/core/Text.h"
#include "engine/scene/Bindings.h"
#include "engine/scene/SceneFile.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UIMarquee.h"

namespace {

// Marks the light that build() hangs on the store's button, so that load() can find it again to
// show or hide it.
constexpr int StoreLightTag = 10;

}  // namespace

// The strings are the names used in guild.ccbi, so an odd spelling such as
// m_pMenuItemChangeManagaer cannot be changed on this side alone.
const ViewBindings<VGuild> VGuild::bindings = {
    {"m_pSpriteManager", &VGuild::m_pSpriteManager},
    {"m_pMenuItemBack", &VGuild::m_pMenuItemBack},
    {"m_pNodeHead", &VGuild::m_pNodeHead},
    {"m_pMenuItemChangeManagaer", &VGuild::m_pMenuItemChangeManagaer},
    {"m_pPlateSignature", &VGuild::m_pPlateSignature},
    {"m_pNodeSignature", &VGuild::m_pNodeSignature},
    {"m_pNodeInfo", &VGuild::m_pNodeInfo},
    {"m_pMenuItemBadge", &VGuild::m_pMenuItemBadge},
    {"m_pSpriteBadge", &VGuild::m_pSpriteBadge},
    {"m_pLabelLevel", &VGuild::m_pLabelLevel},
    {"m_pLabelName", &VGuild::m_pLabelName},
    {"m_pNodeChairman", &VGuild::m_pNodeChairman},
    {"m_pLabelChairman", &VGuild::m_pLabelChairman},
    {"m_pLabelRank", &VGuild::m_pLabelRank},
    {"m_pLabelMember", &VGuild::m_pLabelMember},
    {"m_pNodeLevel", &VGuild::m_pNodeLevel},
    {"m_pLabelGP", &VGuild::m_pLabelGP},
    {"m_pLabelGuildGP", &VGuild::m_pLabelGuildGP},
    {"m_pSpriteLevel", &VGuild::m_pSpriteLevel},
    {"m_pLabelExp", &VGuild::m_pLabelExp},
    {"m_pMenuItemShowAward", &VGuild::m_pMenuItemShowAward},
    {"m_pNodeMember", &VGuild::m_pNodeMember},
    {"m_pNodeGuard", &VGuild::m_pNodeGuard},
    {"m_pMenuItemGuard", &VGuild::m_pMenuItemGuard},
    {"m_pLabelGuardTitle", &VGuild::m_pLabelGuardTitle},
    {"m_pLabelGuardDay", &VGuild::m_pLabelGuardDay},
    {"m_pLabelGuardTime", &VGuild::m_pLabelGuardTime},
    {"m_pMenuItemGuardDetail", &VGuild::m_pMenuItemGuardDetail},
    {"m_pMenuItemVersus", &VGuild::m_pMenuItemVersus},
    {"m_pLabelVersusPhase", &VGuild::m_pLabelVersusPhase},
    {"m_pNodeVersusBuff", &VGuild::m_pNodeVersusBuff},
    {"m_pLabelVersusTime", &VGuild::m_pLabelVersusTime},
    {"m_pMenuItemMission", &VGuild::m_pMenuItemMission},
    {"m_pLabelMissions", &VGuild::m_pLabelMissions},
    {"m_pSpriteMissionLight", &VGuild::m_pSpriteMissionLight},
    {"m_pNodeApply", &VGuild::m_pNodeApply},
    {"m_pMenuItemApply", &VGuild::m_pMenuItemApply},
    {"m_pMenuItemRecruit", &VGuild::m_pMenuItemRecruit},
    {"m_pNodeVisit", &VGuild::m_pNodeVisit},
    {"m_pLabelJoin", &VGuild::m_pLabelJoin},
    {"m_pMenuItemJoin", &VGuild::m_pMenuItemJoin},
    {"m_pMenuItemManager", &VGuild::m_pMenuItemManager},
    {"m_pMenuItemMember", &VGuild::m_pMenuItemMember},
    {"m_pMenuItemForum", &VGuild::m_pMenuItemForum},
    {"m_pMenuItemStore", &VGuild::m_pMenuItemStore},
    {"m_pMenuItemRank", &VGuild::m_pMenuItemRank},
    {"m_pMenuItemSearch", &VGuild::m_pMenuItemSearch},
    {"m_pMenuItemRule", &VGuild::m_pMenuItemRule},
    {"onMenuBack", &VGuild::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuChangeManager", &VGuild::onMenuChangeManager},
    {"onMenuBadge", &VGuild::onMenuBadge},
    {"onMenuShowAward", &VGuild::onMenuShowAward},
    {"onMenuGuard", &VGuild::onMenuGuard},
    {"onMenuGuardDetail", &VGuild::onMenuGuardDetail},
    {"onMenuVersus", &VGuild::onMenuVersus},
    {"onMenuMission", &VGuild::onMenuMission},
    {"onMenuApply", &VGuild::onMenuApply},
    {"onMenuRecruit", &VGuild::onMenuRecruit},
    {"onMenuJoin", &VGuild::onMenuJoin},
    {"onMenuManager", &VGuild::onMenuManager},
    {"onMenuMember", &VGuild::onMenuMember},
    {"onMenuForum", &VGuild::onMenuForum},
    {"onMenuStore", &VGuild::onMenuStore},
    {"onMenuRank", &VGuild::onMenuRank},
    {"onMenuSearch", &VGuild::onMenuSearch},
    {"onMenuRule", &VGuild::onMenuRule},
};

void VGuild::build() {
    // Blinks from the start; updateMisson() just switches its visibility.
    at(m_pSpriteMissionLight).run(act::blink(0.5, 128));
    playEffect(
        at(m_pMenuItemStore, StoreLightTag).node(),
        {.folder = "download/animates/city/", .name = "challenges", .blend = LightBlend, .loops = true});
    // Has to come before load(), whose updateMisson() already asks about the guild's dungeon.
    MLevel::loadGuildScene();
    load();
    // load() runs again on changes of the model, so all it does must bear repeating on a page that
    // is already filled.
    followModel([this] { load(); });
    // showEvent() has no other caller, so a change of the model alone does not refresh the guard
    // and war panel.
    everySecond(*this, [this] { showEvent(), updateMisson(); });
    // A visitor gets neither the lesson nor a door.
    if (!myGuild()) return;
    // takeTry() is called only if the lesson is due. A lesson that starts goes before the door,
    // but m_opens keeps its value, so a later press on the missions still leads to the dungeons if
    // they were wanted.
    if (Lessons::Guild.isDue() && Lessons::Guild.takeTry("guild")) return startGuide();
    switch (m_opens) {
        case GuildHall::None:
            break;
        case GuildHall::Search:
            return onMenuSearch();
        // Both doors take the same path; onMenuMission() tells them apart by m_opens. A player
        // without a guild stays in the hall.
        case GuildHall::Missions:
        case GuildHall::Dungeons:  // Which lie behind them.
            if (MGuild::hasGuild()) onMenuMission();
    }
}

void VGuild::load() {
    // False for every visitor, even one who has a guild of his own. With myGuild() it gives the
    // three forms: both true for a member, only myGuild() for a player without a guild, neither
    // for a visitor.
    const bool isMember = myGuild() && MGuild::hasGuild();
    at(m_pNodeHead).onlyChild(isMember);
    at(m_pMenuItemBack).visible(!myGuild());
    at(m_pNodeVisit).visible(!myGuild());
    at(m_pNodeApply).visible(myGuild() && !isMember);
    // These describe a guild, so they need one to describe, the player's own or the visited one.
    for (Node* part : {m_pNodeInfo.get(), m_pPlateSignature.get()}) at(part).visible(isMember || !myGuild());
    for (Node* part : {m_pNodeMember.get(), m_pNodeLevel.get()}) at(part).visible(isMember);
    for (Node* door : {m_pMenuItemForum, m_pMenuItemStore, m_pMenuItemRank, m_pMenuItemSearch})
        at(door).visible(myGuild());
    // Here a visitor counts as ready too, though the forum and the store were hidden from him just
    // above; for him this matters only to the list of members.
    for (Node* door : {m_pMenuItemMember, m_pMenuItemForum, m_pMenuItemStore})
        at(door).ready(isMember || !myGuild());
    at(m_pMenuItemStore, StoreLightTag).visible(isMember);
    at(m_pMenuItemManager).visible(isMember);
    at(m_pMenuItemChangeManagaer).visible(isMember && MGuild::role() == MGuild::Chairman);
    at(m_pMenuItemBadge).enabled(isMember && MGuild::isOfficer());
    // Whoever is no officer gets 0, however many applications are waiting.
    showDotCount(at(m_pMenuItemManager), MGuild::isOfficer() ? MGuild::countOfApply() : 0);
    showDot(at(m_pMenuItemForum), isMember && MPlayerData::countOfGuildForum() > 0);

    // The manager of the own guild has a getter for the picture; for a visited guild it is found
    // through the hero's id.
    at(m_pSpriteManager)
        .picture(myGuild() ? MGuild::imageOfManager()
                           : HeroTypes::imageOfId(MGuild::managerOfGuild(guild())));
    showFacts();
    showSignature(wordsOfGuild(MGuild::signatureOfGuild(guild())));
    showJoinButton(at(m_pMenuItemJoin), guild(), "申请加入");
    // The timer does this too, but here a change of the model shows without waiting for the next
    // second.
    updateMisson();
}

void VGuild::showFacts() {
    const std::string id = guild();
    // Ranks count from 0, and a negative one means no rank: 0 is shown as 1, 4 as 5 and -1 as
    // "---".
    const int rank = myGuild() ? MGuild::rank() : MGuild::rankOfGuild(id);
    // The experience and both kinds of GP have no reader by guild id, unlike the name, level and
    // badge. They are the player's own, and load() shows m_pNodeLevel to members only.
    const Amount needed = MGuild::expOfUpgrade();
    showGuildBadge(at(m_pSpriteBadge), MGuild::badgeOfGuild(id));
    at(m_pLabelName).text(MGuild::nameOfGuild(id));
    at(m_pLabelLevel).text(MTool::toStringLevel(MGuild::levelOfGuild(id)));
    at(m_pLabelRank).text(rank < 0 ? "---" : std::to_string(rank + 1L));
    at(m_pLabelMember).text(formatText("%1%/%2%", {MGuild::numOfGuild(id), MGuild::maxNumOfGuild(id)}));
    at(m_pLabelJoin).text(MGuild::nameOfJoin(MGuild::joinConditionOfGuild(id)));
    at(m_pNodeChairman).visible(!myGuild());
    at(m_pLabelChairman).text(MGuild::chairmanNameOfGuild(id));
    at(m_pLabelGP).text(MGuild::GP());
    at(m_pLabelGuildGP).text(MPlayerData::guildPoint());
    // If no experience is needed, the bar is given 1 of 1 and stands full, with no text beside it.
    // With 30 of 120 it stands at a quarter. The maximum is kept at 1 or more, so the bar is never
    // measured against 0.
    at(m_pSpriteLevel).percent(needed > 0 ? MGuild::exp() : 1, std::max<Amount>(needed, 1));
    at(m_pLabelExp).text(needed > 0 ? formatText("%1%/%2%", {MGuild::exp(), needed}) : "");
}

void VGuild::showSignature(const std::string& signature) {
    // load() comes here often, and a new marquee would begin its run again, so an unchanged text
    // is left alone. exchange() stores the new text and gives back the old one in a single step.
    // The member starts as a line break, so even an empty first signature counts as new.
    if (!m_pNodeSignature || std::exchange(m_signature, signature) == signature) return;
    m_pNodeSignature->removeAllChildren();
    const auto marquee =
        UIMarquee::create(m_pNodeSignature->size(), signature, {.size = 26}, {255, 237, 187});
    // As large as the node, the marquee covers it exactly when anchored at the lower left corner.
    marquee->setAnchor({0, 0});
    m_pNodeSignature->addChild(marquee);
}

void VGuild::showEvent() {
    const bool isWar = MGuild::isVersusShown(), hasSeason = !MGuild::guardSeason().empty();
    // The war and the guard exclude each other: exactly one of the two panels is visible.
    at(m_pMenuItemVersus).visible(isWar);
    at(m_pNodeGuard).visible(!isWar);
    at(m_pMenuItemGuardDetail).visible(hasSeason);
    const auto [day, slot] = MGuild::dayTimeOfGuard();
    at(m_pLabelGuardTitle).text(MLanguage::getString(hasSeason ? "守卫赛季" : "守卫战"));
    // From day 2 on the weekday is named; day 1 and below take their wording from nameOfPastDay().
    at(m_pLabelGuardDay).text(day > 1 ? MLanguage::weekDay(MGuild::weekOfGuard()) : nameOfPastDay(day));
    at(m_pLabelGuardTime).text(MGuild::timeOfGuard(slot));
    // Enrolment is asked first, then the fight; whatever is neither of them counts as over.
    at(m_pLabelVersusPhase)
        .text(MLanguage::getString(MGuild::isVersusEnroll() ? "布阵中"
                                   : MGuild::isInVersus()   ? "激战中"
                                                            : "已结束"));
    at(m_pLabelVersusTime).text(MGuild::timeOfVersus());
    // This runs every second, so the icon is added only while the node is empty; otherwise icons
    // would pile up.
    if (isWar && m_pNodeVersusBuff && m_pNodeVersusBuff->children().empty())
        m_pNodeVersusBuff->addChild(MGuild::iconOfVersusBuff());
}

void VGuild::updateMisson() {
    // A final award that can be taken counts as 1 and stands in for the number of completed
    // missions.
    const int waiting = MGuildMission::canTakeFinalAward() ? 1 : MGuildMission::countOfCompletingMissions();
    showDotCount(at(m_pMenuItemMission), waiting);
    // The light gives way to the dot: it shows only when nothing waits to be collected but
    // missions or a dungeon are still open. With 2 completed missions there is a dot and no light.
    at(m_pSpriteMissionLight)
        .visible(waiting == 0 && (MGuildMission::countOfMissions() > 0 || MGuildMission::isDungeonWaiting()));
    at(m_pLabelMissions)
        .text(MLanguage::getString("今日 %1%/%2%",
                                   {MGuildMission::timesOfComplete(), MGuildMission::timesOfCompleteMax()}));
}

void VGuild::startGuide() {
    using Npc = VWTutorialNPC;
    // Built beforehand, as the second step shows this picture with the speaker on it instead of a
    // plain speech. The speaker's button is what moves the guide on from there.
    const Ref<Node> picture = make<Node>();
    picture->addChild(SceneFile::load("guild_guide_picture"));
    picture->addChild(
        Npc::createFromCCB("", {.ok = {1100, 90}, .then = [this] { m_guide.next(); }, .portrait = nullptr}));
    // Runs only from the button of the last step, so a guide that is broken off earlier does not
    // report the lesson as finished from here.
    const auto finish = [this] {
        m_guide.stop();
        MTutorial::finishTutorial("clan");
    };
    // The first step is left by pressing the lit rule button, which onMenuRule() turns into
    // next(); the second by the speaker's button in the picture; the third by finish.
    m_guide.start({
        {.lit = m_pMenuItemRule,
         .clickable = true,
         .pointer = GuideStep::Right,
         .seat = 1,
         .speech = guideSays("yd_gh_7", {.text = Npc::POS_TEXT_RIGHT})},
        {.light = GuideStep::Dark, .speech = picture},
        {.lit = m_pMenuItemRecruit, .speech = guideSays("yd_gh_5", {.ok = {640, 450}, .then = finish})},
    });
}

// During the guide a press answers its first step, so the rules themselves stay closed.
void VGuild::onMenuRule() { m_guide.isRunning() ? m_guide.next() : MGuild::showRule(); }

// An empty name with the widest conditions, the same search that the notice of a begun fight
// offers to players without a guild.
void VGuild::onMenuApply() { MGuild::search("", MGuild::AnyJoin, MGuild::Anyone); }

void VGuild::onMenuSearch() { addDialog<VWGuildSearch>(*this); }

void VGuild::onMenuRecruit() { addDialog<VWGuildRecruit>(*this); }

void VGuild::onMenuJoin() { VWGuildSearchApply::offer(guild(), *this); }

void VGuild::onMenuManager() { MGuild::showManager(); }

void VGuild::onMenuMember() {
    // Membership is checked only for the own guild, as a visitor needs none. The empty id tells
    // showMember() to open the player's own list.
    if (!myGuild() || MGuild::checkGuild()) MGuild::showMember(myGuild() ? "" : guild());
}

// No check is needed here: getNewThread() makes it before it asks for the messages.
void VGuild::onMenuForum() { MGuild::getNewThread(); }

void VGuild::onMenuStore() {
    if (MGuild::checkGuild()) MGuild::showStore();
}

void VGuild::onMenuRank() { MGuild::showRank(); }

// Opens from the data the hall already works with, without asking for it again.
void VGuild::onMenuGuard() { MGuild::showGuard(false); }

void VGuild::onMenuGuardDetail() { MGuild::showGuardSeasonAward(); }

void VGuild::onMenuVersus() { MGuild::showVersus(); }

void VGuild::onMenuBadge() { addDialog<VGuildBadges>(*this); }

void VGuild::onMenuShowAward() { addDialog<VWGuildChest>(*this); }

void VGuild::onMenuChangeManager() { runPage<VGuildHeroCollection>(JsonValue::object({{"chooses", true}})); }

void VGuild::onMenuMission() {
    // The door serves once. exchange() clears it, so the first call after entering by Dungeons
    // passes level as true and the later ones pass false.
    const bool toDungeons = std::exchange(m_opens, GuildHall::None) == GuildHall::Dungeons;
    MGuildMission::instance()->showView(JsonValue::object({{"level", toDungeons}}), this);
}
