/*
 * Lists super bosses under three tabs, page by page, from the ids that MSPBoss::reports()
 * delivers. select() empties the list and starts asking the server; an answer for the present tab
 * calls list(), which fetches the ids, and this calls turnTo(), which sets the page and redraws
 * the table. m_bosses holds the ids of the whole tab and m_page picks the slice that countOfRows()
 * and the row callback show, so both must be set before the table is revalidated. open() leads
 * from a row to the boss or its award.
 */
#include "Classes/Modules/Adventure/SPBoss/Lists/VSPBossReport.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Players/PlayerRow.h"

namespace {

// The values serve fill() as child indexes, so their order must be that of the children in the
// row's file.
enum ReportPart { Finder, BossHead, BossName, HealthBar, HealthFigures, ComboMark, BPMark, ToBoss, ToAward };

const std::vector<std::string> ReportFilters = {"全部", "讨伐成功"};
// Indexed by SuperBoss::Status, so it must keep that order. The statuses for which fill() hides
// the button have an empty caption.
constexpr const char* CaptionOfStatus[] = {"讨伐中", "讨伐中", "协助中", "协助", "", "讨伐失败", ""};

}  // namespace

const ViewBindings<VSPBossReport> VSPBossReport::bindings = {
    {"m_pNodeTabs", &VSPBossReport::m_pNodeTabs},
    {"m_pNodeTable", &VSPBossReport::m_pNodeTable},
    {"m_pLabelNull", &VSPBossReport::m_pLabelNull},
    {"m_pLabelRank", &VSPBossReport::m_pLabelRank},
    {"m_pLabelSpecialPoint", &VSPBossReport::m_pLabelSpecialPoint},
    {"m_pLabelFilter", &VSPBossReport::m_pLabelFilter},
    {"m_pLabelPages", &VSPBossReport::m_pLabelPages},
    {"m_pMenuItemFilter", &VSPBossReport::m_pMenuItemFilter},
    {"m_pMenuItemPrevious", &VSPBossReport::m_pMenuItemPrevious},
    {"m_pMenuItemNext", &VSPBossReport::m_pMenuItemNext},
    {"onMenuFilter", &VSPBossReport::onMenuFilter, PressSound{"slide.mp3"}},
    {"onMenuPrevious", &VSPBossReport::onMenuPrevious, silent},
    {"onMenuNext", &VSPBossReport::onMenuNext, silent},
    {"onMenuBack", &VSPBossReport::onMenuBack, PressSound{"higher.mp3"}},
};

void VSPBossReport::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    const auto fillRow = [this](At row, int index) {
        // Row 3 of page 2 is the boss at 2 * 20 + 3 = 43.
        fill(row, SuperBoss::of(m_bosses[m_page * RowsOfPage + index]));
    };
    m_table = listRows(m_pNodeTable, {.cell = {0, 130},
                                      .count = [this] { return countOfRows(); },
                                      .file = "spboss_report_cell",
                                      .fill = fillRow});
    int tab = std::clamp<int>(value()["tab"].asInt(), MSPBoss::OwnReports, MSPBoss::WorldReports);
    // The guild's calls held so far decide, before anything is asked: without any, the page starts
    // on the world's.
    if (tab == MSPBoss::GuildReports && MSPBoss::reports(tab).empty()) tab = MSPBoss::WorldReports;
    m_pNodeTabs->addChild(Tabs::create({.names = {"个人战报", "公会求助", "世界求助"},
                                        .step = {0, -80},
                                        .current = tab,
                                        .chosen = [this](int chosen) { select(chosen); }}));
    select(tab);
}

void VSPBossReport::select(int tab) {
    m_tab = tab;
    const bool lacksGuild = tab == MSPBoss::GuildReports && !MGuild::hasGuild();
    at(m_pLabelNull, 1).text(MLanguage::getString(lacksGuild ? "您尚未加入公会" : "尚无数据"));
    awaitList(m_pLabelNull);
    at(m_pMenuItemFilter).visible(tab == MSPBoss::OwnReports);
    m_bosses.clear();
    turnTo(0);
    const auto ask = [=, this] {
        MSPBoss::getReports(tab, {this, [tab](VSPBossReport& page) {
                                      if (tab == page.m_tab) page.list(true);
                                  }});
    };
    keepAsking(*this, ask, [this](long asked) { return firstEscapeAfter(asked); });
}

long VSPBossReport::firstEscapeAfter(long time) const {
    long first = 0;
    // Finds the earliest end after the given time: of 100, 250 and 180 it gives 180 at time 120.
    // The strict comparison keeps an end that has just been asked for from being returned again.
    for (const std::string& boss : m_bosses)
        if (const long end = SuperBoss::of(boss).timeOfExpiring(); end > time && (first == 0 || end < first))
            first = end;
    return first;
}

void VSPBossReport::list(bool keepsPlace) {
    m_bosses = MSPBoss::reports(m_tab, m_showsKilledOnly);
    showEmpty(m_pLabelNull, m_bosses.empty());
    // The list may have shrunk: page 2 needs more than 40 bosses, and with just 40 the view falls
    // back to page 0.
    const bool isPageLeft = m_page * RowsOfPage < std::ssize(m_bosses);
    turnTo(keepsPlace && isPageLeft ? m_page : 0, keepsPlace);
}

void VSPBossReport::turnTo(int page, bool keepsPlace) {
    // Rounds up: 41 bosses give 60 / 20 = 3 pages, 40 give 59 / 20 = 2. An empty list gives 0, and
    // the min() below then makes the label "0/0".
    const int pages = static_cast<int>(m_bosses.size() + RowsOfPage - 1) / RowsOfPage;
    m_page = page;
    at(m_pLabelRank).text(MSPBoss::textOfRank());
    at(m_pLabelSpecialPoint).text(MSPBoss::specialPoint());
    at(m_pLabelFilter).text(MLanguage::getString(ReportFilters[m_showsKilledOnly]));
    at(m_pLabelPages).text(std::to_string(std::min(page + 1, pages)) + '/' + std::to_string(pages));
    // These two keep the page within its range, as the handlers of the buttons step without a
    // check.
    at(m_pMenuItemPrevious).enabled(page > 0);
    at(m_pMenuItemNext).enabled(page + 1 < pages);
    m_table->revalidate(keepsPlace);
}

int VSPBossReport::countOfRows() const {
    // With 45 bosses page 0 has 45 left, cut to 20, and page 2 has 5.
    return std::clamp(static_cast<int>(m_bosses.size()) - m_page * RowsOfPage, 0, RowsOfPage);
}

void VSPBossReport::fill(At row, const SuperBoss& boss) {
    const SuperBoss::Status status = boss.status();
    const bool isKilled = status == SuperBoss::Killed;
    const std::string date = isKilled          ? ServerClock::formatMonthDateTime(boss.timeOfDeath())
                             : boss.isShared() ? ServerClock::formatMonthDateTime(boss.timeOfSharing())
                                               : "";
    showPlayer(row.child(Finder), PlayerLine::of(boss.owner(), date));
    row.child(BossHead).picture(MMonster::headOfId(boss.monster()));
    row.child(BossName).text(MMonster::nameOfId(boss.monster()) + ' ' + MTool::toStringLevel(boss.level()));
    row.child(HealthBar).percent(boss.hp(), boss.hpMax());
    row.child(HealthFigures).text(std::to_string(boss.hp()) + '/' + std::to_string(boss.hpMax()));
    row.child(ComboMark).visible(status < SuperBoss::Killed && boss.combo() > 0);
    row.child(BPMark).visible(boss.hasBPAward());
    row.child(ToBoss).visible(!isKilled && status != SuperBoss::Gone).ready(status != SuperBoss::Escaped);
    row.child(ToBoss, 0).text(MLanguage::getString(CaptionOfStatus[status]));
    row.child(ToAward).visible(isKilled);
    // The id is kept in the callback, because the boss itself is a temporary of the row callback
    // and is gone when the button is pressed.
    for (const int button : {ToBoss, ToAward}) row.child(button).pressed([this, id = boss.id] { open(id); });
}

void VSPBossReport::open(const std::string& boss) {
    // The status is read at the press, since the boss may have been killed after the row was
    // drawn.
    if (SuperBoss::of(boss).status() == SuperBoss::Killed)
        return MSPBoss::showAward(
            boss, {this, [](VSPBossReport& page) { toast("奖励已发往收件箱"), page.list(true); }});
    MSPBoss::showBoss(boss, JsonValue::object({{"from", "report"},
                                               {"tab", m_tab},
                                               {"area", value()["area"]},
                                               {"subArea", value()["subArea"]}}));
}

void VSPBossReport::onMenuFilter() {
    // Filters the data already held, without a new request, and starts again at the first page.
    const ForView<int> chosen{
        this, [](VSPBossReport& page, int row) { page.m_showsKilledOnly = row == 1, page.list(); }};
    ::select(ReportFilters, m_showsKilledOnly, chosen, this);
}

void VSPBossReport::onMenuBack() {
    const JsonValue place = JsonValue::object({{"area", value()["area"]}, {"subArea", value()["subArea"]}});
    // The way back is the page of the player's own boss while the event runs and there is such a
    // boss, be it killed or escaped; otherwise it is the drift.
    const bool hasOwnBoss =
        MSPBoss::instance()->isAvailable() && SuperBoss::own().status() != SuperBoss::Gone;
    leaveBy([=] { hasOwnBoss ? MSPBoss::showMyBoss(place) : MDrift::returnTo(place); });
}
