/*
 * Shows one of three rankings and renews it by repeated requests. A chosen tab goes through
 * select(), which clears the list and starts the asking; an answer ends in list(true), which takes
 * the rows from MSPBoss::ranking() into m_rows and has the table draw them. The table reads m_rows
 * through its callbacks and is redrawn by list(), so it has to exist before the first select().
 */
#include "Classes/Modules/Adventure/SPBoss/Lists/VSPBossRank.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Period.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/Widgets/Players/PlayerRow.h"
#include "Classes/Widgets/Players/RankMedal.h"

const ViewBindings<VSPBossRank> VSPBossRank::bindings = {
    {"m_pNodeTabs", &VSPBossRank::m_pNodeTabs},
    {"m_pNodeTable", &VSPBossRank::m_pNodeTable},
    {"m_pLabelNull", &VSPBossRank::m_pLabelNull},
    {"m_pLabelAwardTime", &VSPBossRank::m_pLabelAwardTime},
    {"onMenuAward", &VSPBossRank::onMenuAward},
    {"onMenuBack", &VSPBossRank::onMenuBack, PressSound{"higher.mp3"}},
};

void VSPBossRank::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    const auto fill = [this](At row, int index) {
        const MSPBoss::Ranked& ranked = m_rows[index];
        row.child(8).visible(ranked.uid == MPlayerData::UID());
        showPlayer(row.child(0), PlayerLine::of(ranked.uid));
        row.child(3).text(ranked.points);
        row.child(4).text(OtherPlayers::strengthOfUID(ranked.uid));
        // Ranks are counted from 0 and shown from 1; a guild member without a known rank has -1
        // and so gives 0.
        showRank(row.child(5), ranked.rank + 1);
    };
    m_table = listRows(m_pNodeTable, {.cell = {0, 130},
                                      .count = [this] { return m_rows.size(); },
                                      .file = "spboss_rank_cell",
                                      .fill = fill});
    const int tab = std::clamp<int>(value()["tab"].asInt(), MSPBoss::TopRanks, MSPBoss::GuildRanks);
    m_pNodeTabs->addChild(Tabs::create({.names = {"总排名", "个人排名", "公会排名"},
                                        .step = {0, -80},
                                        .current = tab,
                                        .chosen = [this](int chosen) { select(chosen); }}));
    select(tab);
}

void VSPBossRank::select(int tab) {
    m_tab = tab;
    list(false);
    keepAsking(*this, [=, this] {
        MSPBoss::getRank(tab, {this, [tab](VSPBossRank& page) {
                                   // An answer for a tab that the player has left is dropped, or
                                   // list(true) would present the new tab's list as known before
                                   // its own answer has come.
                                   if (tab == page.m_tab) page.list(true);
                               }});
    });
}

void VSPBossRank::list(bool isKnown) {
    const std::optional<Period> event = Period::of(MSPBoss::timeOfSPBoss());
    at(m_pLabelAwardTime).visible(event.has_value());
    if (event)
        at(m_pLabelAwardTime)
            .text(MLanguage::getString("发放时间: %1%", {ServerClock::formatYearMonthDateWord(event->end)}));
    m_rows = isKnown ? MSPBoss::ranking(m_tab) : decltype(m_rows)();
    // An empty list counts as having no data only once an answer has come; until then the label
    // tells that the list is awaited.
    isKnown ? showEmpty(m_pLabelNull, m_rows.empty()) : awaitList(m_pLabelNull);
    m_table->revalidate(isKnown);  // It stays where it is when it is renewed.
}

void VSPBossRank::onMenuBack() {
    const std::string area = value()["area"].asText();
    // Unless the page was opened from the drift, the parameters kept under "boss" reopen the boss
    // that it was called from.
    if (value()["from"].textView() != "drift")
        return leaveBy([boss = value()["boss"]] { MSPBoss::showBoss(boss["boss_id"].asText(), boss); });
    area.empty() ? MDrift::returnTo({}) : void(MDrift::showMap(area, value()["subArea"].asText(), false));
}
