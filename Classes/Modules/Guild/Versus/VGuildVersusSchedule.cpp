/*
 * Shows two guilds facing each other in a war and lets the player step between yesterday's,
 * today's and tomorrow's. A tab goes through turnTo, which picks the war, and lookUp, which asks
 * for its data; load then stores it in m_war and fills both panels. The strategy button follows
 * the same path when the next fight is not the war on show. Later presses read m_war, so load has
 * to run before they mean anything.
 */
#include "Classes/Modules/Guild/Versus/VGuildVersusSchedule.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/Modules/Guild/Shared/GuildRow.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Text.h"
#include "engine/scene/Bindings.h"
#include "libs/UI/UITool.h"

const ViewBindings<VGuildVersusSchedule> VGuildVersusSchedule::bindings = {
    {"m_pNodeTabs", &VGuildVersusSchedule::m_pNodeTabs},
    {"m_pLabelDate", &VGuildVersusSchedule::m_pLabelDate},
    {"m_pLabelTime", &VGuildVersusSchedule::m_pLabelTime},
    {"m_pNodeSides", &VGuildVersusSchedule::m_pNodeSides},
    {"m_pMenuItemStrategy", &VGuildVersusSchedule::m_pMenuItemStrategy},
    {"onMenuBack", &VGuildVersusSchedule::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuRule", &VGuildVersusSchedule::onMenuRule},
    {"onMenuAward", &VGuildVersusSchedule::onMenuAward},
    {"onMenuFormation", &VGuildVersusSchedule::onMenuFormation},
    {"onMenuStrategy", &VGuildVersusSchedule::onMenuStrategy},
};

// The tabs are made before load, which dereferences m_tabs. The first war is drawn at once from
// what the model has, without the request that lookUp makes.
void VGuildVersusSchedule::build() {
    m_tabs = addDayTabs(m_pNodeTabs, [this](int side) { turnTo(side); });
    at(m_pLabelTime).text(MGuild::timeOfVersus());
    load(MGuild::versusOfDay(value()["day"].asInt()));
    // The day is read from m_war when the callback runs, so the repeated request is for the war
    // then on show, not the one the page opened with.
    askAgain(
        *this, [this] { lookUp(MGuild::versusOfDay(m_war.day)); }, MGuild::nextPhaseOfVersus);
    everySecond(*this, [this] { at(m_pMenuItemStrategy).visible(!MGuild::isVersusStart()); });
}

// Takes the sign of side: -1 is yesterday, 0 today, 1 tomorrow. A war with an empty id does not
// exist, so a toast says so and the page keeps the war it had.
void VGuildVersusSchedule::turnTo(int side) {
    const MGuild::War war = side < 0   ? MGuild::versusOfYesterday()
                            : side > 0 ? MGuild::versusOfTomorrow()
                                       : MGuild::versusOfToday();
    if (war.id.empty())
        return toast(side < 0 ? "暂无历史作战表" : side > 0 ? "暂无预告作战表" : "暂无今日作战表");
    lookUp(war);
}

// The page loads the war in the reply, not before, because fill reads opponent, ranks and scores
// from calls that take no war. An empty id sends nothing.
void VGuildVersusSchedule::lookUp(const MGuild::War& war) {
    if (!war.id.empty())
        MGuild::getVersusList(war.id, ForView<>(this, [war](VGuildVersusSchedule& page) { page.load(war); }));
}

void VGuildVersusSchedule::load(const MGuild::War& war) {
    m_war = war;
    selectDayTab(*m_tabs, war.day);
    // Day 2 reads "2天后"; 1, 0 and negative days have names of their own from nameOfPastDay.
    at(m_pLabelDate).text(war.day > 1 ? MLanguage::getString("%1%天后", {war.day}) : nameOfPastDay(war.day));
    fill(at(m_pNodeSides, 0), MGuild::Us);
    fill(at(m_pNodeSides, 1), MGuild::Enemy);
    UITool::appearWith(m_pNodeSides, 0.1);
}

void VGuildVersusSchedule::fill(At panel, MGuild::Winner side) {
    enum { Guild, Portrait, Caption, Figure, Standing, Members, Grade, GradeTitle, Outcome };
    // Scores count for a past war and for today's once it has begun. Day -1 has them, day 0 before
    // the start and day 1 do not, and then the week's points and their caption stand in.
    const bool isUs = side == MGuild::Us,
               hasScore = m_war.day < 0 || (m_war.day == 0 && MGuild::isVersusStart());
    const std::string guild = isUs ? MGuild::guildId() : MGuild::guildOfVersus();
    const int rank = MGuild::rankOfGuild(guild),
              grade = isUs ? MGuild::rankOfVersus() : MGuild::rankOfEnemy();
    const MGuild::Winner winner = MGuild::winerOfVersus(m_war.day);
    // The comma keeps both calls under the if. The row's own portrait is hidden because the panel
    // shows the guild manager's picture itself.
    if (auto* row = panel.child(Guild).as<GuildRow>()) row->show(guild), row->hidePortrait();
    panel.child(Portrait).picture(HeroTypes::imageOfId(MGuild::managerOfGuild(guild)));
    panel.child(Caption).text(MLanguage::getString(hasScore ? "本场得分" : "本周战点"));
    panel.child(Figure).text(!hasScore ? MGuild::GPOfGuild(guild, MGuild::Week)
                             : isUs    ? MGuild::scoreOfUs()
                                       : MGuild::scoreOfEnemy());
    // Ranks count from zero, so 0 is shown as 1, and a negative rank, meaning none, as dashes.
    panel.child(Standing).text(MLanguage::getString(
        "%1%服  排名 %2%", {MGuild::serverIdOfGuild(guild), rank < 0 ? "---" : std::to_string(rank + 1L)}));
    // The guild id is copied into the handler, while the day is read from m_war at the press.
    panel.child(Members).pressed([=, this] { showStrategyOf(guild); });
    if (panel.child(Grade).visible(grade > 0); grade > 0)
        panel.child(Grade).picture(formatText("ui/guild/guild_by_lv%1%.png", {grade}));
    showWarGrade(panel.child(GradeTitle), grade);
    // The winner is compared with this panel's side: if it is Us, the first panel shows won and
    // the second lost, while a draw shows the same picture in both. An undecided war hides the
    // node, whatever picture the chain ends on.
    panel.child(Outcome)
        .visible(winner != MGuild::Undecided)
        .picture(winner == side           ? "ui/guild/won.png"
                 : winner == MGuild::Draw ? "ui/guild/draw.png"
                                          : "ui/guild/lost.png");
}

void VGuildVersusSchedule::showStrategyOf(const std::string& guild) {
    // The last argument is the way back: leaving the strategy page opens the schedule again.
    MGuild::showVersusStrategy(guild, m_war.day, [] { MGuild::showVersusSchedule({}); });
}

// It leads to where the defence can be set, whichever war is shown.
void VGuildVersusSchedule::onMenuStrategy() {
    const MGuild::War next = MGuild::versusOfNextFight();
    if (next.id.empty()) return toast("暂无预告作战表");
    // The war on show needs no new request. For another one the list is fetched and loaded first,
    // since showStrategyOf passes on the day in m_war.
    if (next.id == m_war.id) return showStrategyOf(MGuild::guildId());
    MGuild::getVersusList(next.id, ForView<>(this, [next](VGuildVersusSchedule& page) {
                              page.load(next);
                              page.showStrategyOf(MGuild::guildId());
                          }));
}

void VGuildVersusSchedule::onMenuFormation() { MGuild::showVersusFormation(); }

void VGuildVersusSchedule::onMenuAward() { MGuild::showVersusAward(); }

void VGuildVersusSchedule::onMenuRule() { MGuild::showVersusRule(); }

// Without a lineup the war's page would refuse to open.
void VGuildVersusSchedule::onMenuBack() {
    // orBackToHub follows whichever of the two pages was asked for.
    MGuild::isInVersus() && MGuild::hasVersusLineup() ? MGuild::showVersus() : MGuild::showGuild();
    orBackToHub();
}
