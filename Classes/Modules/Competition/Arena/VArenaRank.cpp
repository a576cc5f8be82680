/*
 * Shows the arena's ladder under two tabs, the top and the ranks around the player, in one table
 * that both share. Choosing a tab empties the list, then asks for its ranks; the answer goes into
 * m_ranks, from which the table's callbacks read. m_tab remembers the current choice, so that an
 * answer for the other tab is dropped.
 */
#include "Classes/Modules/Competition/Arena/VArenaRank.h"

#include <algorithm>
#include <utility>

#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Competition/Arena/VArenaFighter.h"
#include "Classes/Modules/Competition/Duels/RivalCards.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/Widgets/Players/PlayerRow.h"

namespace {

void fillLadderRow(At row, const Rival& rival) {
    // showRankRow fills tags 0 to 2 of the same row, so these start at FirstRankRowTag to keep
    // clear of them.
    enum { Strength = FirstRankRowTag, Preview };
    // A robot has no uid to look up, so its line is made from the entry itself; anybody else's
    // comes from their uid and guild.
    PlayerLine line = rival.uid.empty()
                          ? PlayerLine{.name = rival.name, .leader = rival.leader, .level = rival.level}
                          : PlayerLine::of(rival.uid, rival.guild);
    line.leaderLevel = rival.leaderLevel;
    showRankRow(row, rival.rank, line);
    row.child(Strength).text(rival.strength);
    // Opened as Ladder, the board keeps its challenge button hidden, even for a rival who is also
    // on offer.
    row.child(Preview).pressed([rival] { VArenaFighter::showFighterDetail(rival, VArenaFighter::Ladder); });
}

}  // namespace

const ViewBindings<VArenaRank> VArenaRank::bindings = {
    {"m_pMenuBase", &VArenaRank::m_pMenuBase},
    {"m_pNodeList", &VArenaRank::m_pNodeList},
    {"m_pNodeEmpty", &VArenaRank::m_pNodeEmpty},
    {"onMenuBack", &VArenaRank::fadeAndPop, PressSound{"higher.mp3"}},
};

void VArenaRank::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry() || !m_pMenuBase) return;
    m_pMenuBase->addChild(Tabs::create(
        {.names = {"群雄榜", "我的排名"}, .step = {0, -84}, .chosen = [this](int tab) { onMenuSel(tab); }}));
    m_table =
        listRows(m_pNodeList, {.cell = {980, 114},
                               .count = [this] { return m_ranks.size(); },
                               .file = "bettle_arena_qzb_cell",
                               .fill = [this](At row, int index) { fillLadderRow(row, m_ranks[index]); }});
    // Comes after the table is made, because loadRankData uses m_table without a check.
    onMenuSel(MArena::Top);
}

void VArenaRank::onMenuSel(int tab) {
    m_tab = tab;
    // Clears the other tab's rows at once. It also makes the coming answer find an empty list,
    // which is what allows the scroll to the player's own row.
    loadRankData({});
    awaitList(m_pNodeEmpty);
    keepAsking(*this, [this, tab] {
        MArena::requestArenaRank(static_cast<MArena::RankType>(tab),
                                 {this, [tab](VArenaRank& page, const auto& ranks) {
                                      // One that was asked for again may come under the other tab.
                                      if (tab == page.m_tab)
                                          page.loadRankData(ranks, tab == MArena::AroundPlayer);
                                  }});
    });
}

void VArenaRank::loadRankData(std::vector<Rival> ranks, bool seeksOwn) {
    // exchange hands back the old list, so this tells whether there were rows before the new ones
    // moved in.
    const bool wasEmpty = std::exchange(m_ranks, std::move(ranks)).empty();
    m_table->revalidate(!m_ranks.empty());  // A list that is only renewed stays where it is.
    const auto own = std::ranges::find_if(m_ranks, &Rival::isOwn);
    // Only when the list was empty before, so a renewal does not pull the player away from where
    // they have scrolled. With their own entry at index 7 the table is sent to row 6, which leaves
    // the rank above in view.
    if (seeksOwn && wasEmpty && own != m_ranks.end())
        m_table->forceScroll(static_cast<int>(own - m_ranks.begin()) - 1, 0, false);
    showEmpty(m_pNodeEmpty, m_ranks.empty());
}
