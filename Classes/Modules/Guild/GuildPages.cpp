// The ways into the guild's pages.

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Guild/Forum/VGuildForum.h"
#include "Classes/Modules/Guild/Forum/VGuildForumPost.h"
#include "Classes/Modules/Guild/Guard/VGuildGuard.h"
#include "Classes/Modules/Guild/Guard/VGuildGuardGuild.h"
#include "Classes/Modules/Guild/Guard/VGuildGuardSchedule.h"
#include "Classes/Modules/Guild/Guard/VWGuildGuardGP.h"
#include "Classes/Modules/Guild/Guard/VWGuildGuardGuild.h"
#include "Classes/Modules/Guild/Guard/VWGuildGuardSeasonAward.h"
#include "Classes/Modules/Guild/Guard/VWGuildGuardStart.h"
#include "Classes/Modules/Guild/Hub/VGuild.h"
#include "Classes/Modules/Guild/Hub/VGuildRank.h"
#include "Classes/Modules/Guild/Hub/VGuildStore.h"
#include "Classes/Modules/Guild/Hub/VWGuildAward.h"
#include "Classes/Modules/Guild/Joining/VGuildSearchResult.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/MGuildMission.h"
#include "Classes/Modules/Guild/Members/VGuildApply.h"
#include "Classes/Modules/Guild/Members/VGuildManager.h"
#include "Classes/Modules/Guild/Members/VGuildMember.h"
#include "Classes/Modules/Guild/Members/VWGuildLog.h"
#include "Classes/Modules/Guild/Mission/VGuildSceneStage.h"
#include "Classes/Modules/Guild/Mission/VWGuildMission.h"
#include "Classes/Modules/Guild/Model/GuildState.h"
#include "Classes/Modules/Guild/Shared/VWGuildPrizes.h"
#include "Classes/Modules/Guild/Versus/VGuildVersus.h"
#include "Classes/Modules/Guild/Versus/VGuildVersusSchedule.h"
#include "Classes/Modules/Guild/Versus/VGuildVersusStrategy.h"
#include "Classes/Modules/Guild/Versus/VWGuildVersusEnemy.h"
#include "Classes/Modules/Guild/Versus/VWGuildVersusLog.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Awards/AwardTabs.h"
#include "Classes/Widgets/Prices/VWSubmitCurrency.h"
#include "Classes/Widgets/Prices/VWSubmitItem.h"
#include "engine/Director.h"

namespace {

// Tells the player the reason itself when the gate is shut, so callers just return on false and
// add no message.
bool isGuildGateOpen() {
    if (!Gates::Guild.isOpen()) toast(Gates::Guild.prompt());
    return Gates::Guild.isOpen();
}

JsonValue ofGuild(const std::string& guild) { return JsonValue::object({{"guild_id", guild}}); }

// The reply's JSON is not passed on, so a page opened by then has to read its data from the model.
// The function is moved into the callback, which may run after this call has returned.
void afterGuildReply(const MNetwork::Command& command, std::function<void()> then) {
    GuildState::ask(command, [then = std::move(then)](const JsonValue&) { then(); });
}

// Makes one tab for each prize, in the order given. The prize's earnedBy fills the caption:
// "击杀%1%只" with 50 reads "击杀50只".
std::vector<AwardTabs::Page> tabsOfPrizes(const char* caption, const std::vector<MGuild::Prize>& prizes) {
    std::vector<AwardTabs::Page> tabs;
    for (const MGuild::Prize& prize : prizes)
        tabs.push_back({MLanguage::getString(caption, {prize.earnedBy}), prize.awards});
    return tabs;
}

}  // namespace

void MGuild::showGuild(const GuildHall& hall) {
    if (!isGuildGateOpen()) return;
    // Copies just the door out of hall, since hall is a reference and may be gone by the time the
    // reply comes.
    const auto open = [door = hall.opens] { runPage<VGuild>({}, door); };
    hall.refresh ? afterGuildReply({"Clan.get_clan_data"}, open) : open();
}

void MGuild::showLostGuild() {
    // The answer is dropped: the hall opens whatever checkGuild() returns, and without a refresh.
    checkGuild();
    showGuild({.refresh = false});
}

// The guild must not be empty, because VGuild takes an empty visited guild for the player's own
// hall.
void MGuild::visitGuild(Id guild) {
    if (isGuildGateOpen()) pushPage<VGuild>({}, true, GuildHall::None, guild);
}

void MGuild::search(Id name, int join, int request) {
    // A negative join condition is sent as an empty JsonValue instead of a number: -1 goes out
    // empty, while 0 and 2 go out as they are.
    const JsonValue wanted = JsonValue::object(
        {{"name", name}, {"join_cdt", join < 0 ? JsonValue() : JsonValue(join)}, {"user_cdt", request}});
    afterGuildReply({"Clan.search", wanted}, [] { runPage<VGuildSearchResult>(); });
}

// An empty guild stands for the player's own. That page is run with the way back; another guild's
// is pushed, with its id as parameter, and back plays no part. Both are copied into the callback
// for use after the reply.
void MGuild::showMember(Id guild, const WayBack& back) {
    afterGuildReply({"Clan.show_clan_user", guild.empty() ? guildId() : guild}, [=] {
        guild.empty() ? runPage<VGuildMember>({}, back) : pushPage<VGuildMember>(ofGuild(guild), true);
    });
}

void MGuild::showManager() {
    afterGuildReply({"clan.show_clan_request", guildId()}, [] { runPage<VGuildManager>(); });
}

// Nothing is requested here. The count is the one already held, and at zero a toast takes the
// page's place.
void MGuild::showApply() { countOfApply() > 0 ? runPage<VGuildApply>() : toast("没有人申请加入公会"); }

void MGuild::showLog() {
    // The log is kept like the threads of a forum post, under the id LogPost. Whether it is empty
    // can be judged only after the reply, so the toast is chosen in the callback.
    afterGuildReply(MNetwork::Command(commandFor(LogPost, Page::Newer)), [] {
        threadsOfPost(LogPost).empty() ? toast("公会没有任何日志") : showDialog<VWGuildLog>();
    });
}

void MGuild::showRule() { VWRule::showRule({"公会规则", {"text/gz_gh.png"}}); }

void MGuild::showAward() {
    if (checkGuild()) showDialog<VWGuildAward>();
}

void MGuild::showRank() { runPage<VGuildRank>(); }

void MGuild::showStore() {
    // With the gate shut, && stops before checkGuild() is called.
    if (isGuildGateOpen() && checkGuild()) runPage<VGuildStore>();
}

// With refresh this is a chain: the guild's data, then getNewThread() for the messages, which
// comes back here with false and opens the forum. Were it to come back with true, the chain would
// start over without end.
void MGuild::showMessage(bool refresh) {
    if (!isGuildGateOpen()) return;
    if (refresh) return afterGuildReply({"Clan.get_clan_data"}, getNewThread);
    if (checkGuild()) runPage<VGuildForum>();
}

void MGuild::getNewThread() {
    // Asked here and again in showMessage(false), because the membership may have changed with
    // each reply.
    if (checkGuild()) afterGuildReply({"Clan.get_new_message"}, [] { showMessage(false); });
}

void MGuild::showPost(Id post) { runPage<VGuildForumPost>(JsonValue::object({{"post", post}})); }

void MGuild::showGuard(bool refresh) {
    if (!isGuildGateOpen()) return;
    // Done before the request and the membership test, so the guard counts as noticed whichever
    // page follows.
    markGuardNoticed();
    // The membership is checked inside, so that after a refresh the test sees the fresh data.
    const auto open = [] {
        if (checkGuild()) runPage<VGuildGuard>();
    };
    if (refresh) return afterGuildReply({"Clan.get_clan_data"}, open);
    // Without a refresh a player who has no guild is led to the hall, where one can be found,
    // instead of being stopped inside open.
    hasGuild() ? open() : showGuild();
}

void MGuild::showGuardStart() {
    // The next call finds this notice by its tag, so no other child of the overlay may use the
    // same number.
    constexpr int NoticeTag = 1129;
    // The notice hangs on the Director's overlay and not on the running page.
    Node* const overlay = Director::instance().overlay();
    overlay->removeChild(NoticeTag);  // Of an earlier fight, if nobody has answered it.
    if (const auto notice = VWGuildGuardStart::createFromCCB())
        notice->addTo(overlay, {}, {.tag = NoticeTag, .delay = 0.5});
}

void MGuild::showGuardSchedule(int day) { runPage<VGuildGuardSchedule>(JsonValue::object({{"day", day}})); }

void MGuild::showGuardGuild(Window window) {
    // Built before the request and copied into the callback, so the page gets the day and guard
    // that were asked for.
    const JsonValue parameters = JsonValue::object({{"day", window.day}, {"guard", idOfGuard(window)}});
    getGuardGuild(window, {VScene::running(), [=](VScene&) { runPage<VGuildGuardGuild>(parameters); }});
}

void MGuild::showGuardRule() {
    VWRule::showRule({"守卫战规则", {"text/gz_ghzpic1.png", "text/gz_ghzpic2.png", "text/gz_ghz.png"}});
}

void MGuild::showGuardAward() {
    VWGuildPrizes::List ranks{.explanation = "guild_guard_rank"};
    // Places count from 0 in the model and from 1 on the tabs: place 0 becomes "第1名", and the last
    // tab is number RanksWithAward.
    for (int place = 0; place < RanksWithAward; ++place)
        ranks.tabs.push_back({MLanguage::getString("第%1%名", {place + 1}), awardOfGuardRank(place)});
    showDialog<VWGuildPrizes>({}, VWGuildPrizes::Form{.title = "排名奖励", .lists = {ranks}});
}

void MGuild::showGuardBossAward() {
    // A list is given as caption, explanation and tabs, in that order. Both lists share the
    // wording of their tabs but take their prizes from different tables.
    showDialog<VWGuildPrizes>(
        {}, VWGuildPrizes::Form{
                .title = "击杀奖励",
                .lists = {{"个人击杀", "guild_kill", tabsOfPrizes("击杀%1%只", awardsOfGuardPersonalKill())},
                          {"公会击杀", "guild_all_k", tabsOfPrizes("击杀%1%只", awardsOfGuardAllKill())}}});
}

void MGuild::showGuardSeasonAward() {
    // The player's own standing in the season is asked for first, because the dialog shows it
    // beside the prizes.
    afterGuildReply({"Clan.clan_rank", "only_my", typeOfRank(Season)},
                    [] { showDialog<VWGuildGuardSeasonAward>(); });
}

void MGuild::showGuardRanking(Window window, ForView<int> ranked) {
    showDialog<VWGuildGuardGuild>({}, window, ranked);
}

void MGuild::showGuardMembers(Window window) { showDialog<VWGuildGuardGP>({}, idOfGuard(window)); }

// The guard is opened with a refresh here, while the button in the hall passes false.
void MGuild::showGuardOrVersus() { isVersusShown() ? showVersus() : showGuard(true); }

void MGuild::showVersusRule() {
    constexpr int RulesOfWar = 10;
    // Given by number, where the rules of the guild and of the guard hand over a title and
    // pictures.
    VWRule::showRule(RulesOfWar);
}

// Once the fight is over its page gives way to the schedule, whoever leads there.
void MGuild::showVersus() {
    // Asked before the lineup, so a player without heroes in the team can still see the schedule
    // when no war is on.
    if (!isInVersus()) return showVersusSchedule({});
    if (!hasVersusLineup()) return toast("阵容没有武将，本次霸业战无法参战。");
    // The running war is looked up as day 0.
    getVersusList(versusOfDay(0).id, [] { runPage<VGuildVersus>(); });
}

// The day is read from the parameters, which are then copied whole for the page. showVersus() and
// showVersusFormation() pass them empty and so name no day.
void MGuild::showVersusSchedule(const JsonValue& parameters) {
    getVersusList(versusOfDay(parameters["day"].asInt()).id,
                  [=] { runPage<VGuildVersusSchedule>(parameters); });
}

void MGuild::showVersusStrategy(Id guild, int day, const WayBack& back) {
    const JsonValue parameters = JsonValue::object({{"guild_id", guild}, {"day", day}});
    // The same request that showMember() makes: the strategy page needs the members of that guild
    // loaded.
    afterGuildReply({"Clan.show_clan_user", guild}, [=] { runPage<VGuildVersusStrategy>(parameters, back); });
}

void MGuild::showVersusEnemy(Id uid) {
    afterGuildReply({"clan.get_battle_lineup", guildOfVersus(), uid}, [uid] {
        // Of one who has gone meanwhile nothing is told, and the one before would be challenged.
        if (UIDOfEnemy() == uid) showDialog<VWGuildVersusEnemy>();
    });
}

void MGuild::showVersusLog(Log log, Id guild, Id uid) {
    // Read once, so the test for emptiness and the dialog work on the same bouts. No request is
    // made.
    const std::vector<Bout> bouts = logOfMember(log, guild, uid);
    bouts.empty() ? toast("暂无记录") : showDialog<VWGuildVersusLog>({}, log, bouts);
}

void MGuild::showVersusAward() {
    // The first two lists have a tab for each prize in their table, the third just two, for
    // victory and defeat. Only this form sets a grade; the two of the guard leave it at its
    // default.
    showDialog<VWGuildPrizes>(
        {},
        VWGuildPrizes::Form{
            .title = "霸业战奖励",
            .lists = {{"个人胜场", "guild_pk_kill", tabsOfPrizes("讨伐 %1% 胜", awardsOfVersusPersonal())},
                      {"公会胜场", "guild_pk_all_k", tabsOfPrizes("讨伐 %1% 胜", awardsOfVersusGuild())},
                      {"胜负奖励",
                       "guild_pk_rank",
                       {{"胜利", awardsOfVersusWin()}, {"失败", awardsOfVersusLose()}}}},
            .grade = rankOfVersus()});
}

void MGuild::showVersusFormation() {
    // The same rule and text as whyNoOtherWarTeam() in GuildBattles.cpp, so a change to one
    // belongs in both.
    if (isInVersus()) return toast("霸业战已开始，不能再更换阵型");
    MFormation::show(JsonValue::object({{"team", MFormation::GuildTeam}}), [] { showVersusSchedule({}); });
}

void MGuildMission::openPage(const JsonValue& parameters, View* owner) {
    // Comes before the dialog is made; VGuild::build() likewise loads the scene before it fills
    // the hall.
    MLevel::loadGuildScene();
    if (const auto dialog = VWGuildMission::createFromCCB())
        dialog->addTo(owner ? owner : VScene::running(), parameters);
}

// Also the way back from a stage fight, which passes an empty stage if there was no loot.
void MGuildMission::showGuildLevel(Id scene, Id stage, int team) {
    runPage<VGuildSceneStage>({}, scene, stage, team);
}

// A mission that wants nothing handed in, or cannot be submitted yet, is left to task_goto(),
// whose answer is returned. Otherwise a dialog asks first, and true is returned before the player
// has answered.
bool MGuildMission::go(Id mission) {
    const std::vector<Element> wanted = wantedBy(mission);
    if (wanted.empty() || !canSubmitMission(mission))
        return MTask::task_goto(row(mission), [] { instance()->showView(); });
    const ForView<> reopen{VScene::running(), [](VScene&) { instance()->showView(); }};
    // Both answers lead back to the missions: on yes reopen goes along to submitForMission(), on
    // no it is called at once.
    const auto answer = [=](bool agreed) { agreed ? submitForMission(mission, reopen) : reopen(); };
    // The list is not empty here, so wanted[0] exists. The first element alone decides the dialog:
    // a currency is passed by itself, items as the whole list.
    wanted[0].isCurrency() ? showDialog<VWSubmitCurrency>({}, answer, wanted[0])
                           : showDialog<VWSubmitItem>({}, answer, wanted);
    return true;
}
