/*
 * Shows guild rankings, with a tab for each period and a menu for the stretch of the list. Both
 * choices make up the pair in listShown(). revalidate() draws that list if its reply has come;
 * otherwise it empties the table, marks the list as awaited and asks. A reply marks its own pair
 * as loaded and redraws the page only if that pair is still on show.
 */
#include "Classes/Modules/Guild/Hub/VGuildRank.h"

#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/Modules/Guild/Shared/GuildRow.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/Widgets/Players/RankMedal.h"
#include "engine/scene/Bindings.h"

const ViewBindings<VGuildRank> VGuildRank::bindings = {
    {"m_pMenuItemOrder", &VGuildRank::m_pMenuItemOrder},
    {"m_pNodeTabs", &VGuildRank::m_pNodeTabs},
    {"m_pNodeTable", &VGuildRank::m_pNodeTable},
    {"m_pNodeEmpty", &VGuildRank::m_pNodeEmpty},
    {"onMenuBack", &VGuildRank::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuOrder", &VGuildRank::onMenuOrder},
};

void VGuildRank::build() {
    // The tab's index is cast straight to the period, so the names must keep the order of
    // MGuild::Rank.
    Tabs::Form tabs{.names = {"日榜", "周榜"}, .step = {0, -78}, .chosen = [this](int tab) {
                        m_period = static_cast<MGuild::Rank>(tab);
                        revalidate();
                    }};
    // The season stands last, so that leaving it out shifts no other tab's index.
    if (!MGuild::guardSeason().empty()) tabs.names.push_back("赛季榜");
    m_pNodeTabs->addChild(Tabs::create(std::move(tabs)));
    at(m_pMenuItemOrder).visible(MGuild::hasGuild());
    m_table =
        addGuildList(m_pNodeTable, {"guild_rank_cell", 128, [this] { return std::ssize(m_ranking.guilds); },
                                    [this](At row, int i) { fill(row, i); }});
    revalidate();
    // A new day, or a new season, has new lists.
    askAgain(*this, [this] {
        // The list on show still counts as loaded, so it stays up until its new reply comes. The
        // others are asked for again when they are next chosen.
        m_loaded = {listShown()};
        ask();
    });
}

// A list that hasn't come is empty, so that no other stands under its tab.
void VGuildRank::revalidate(bool keepsPlace) {
    const auto stretch = static_cast<MGuild::Stretch>(m_stretch.value());
    m_ranking = isLoaded() ? MGuild::ranking(m_period, stretch) : MGuild::Ranking{};
    m_table->revalidate(keepsPlace);
    at(m_pMenuItemOrder, 0).text(m_stretch.name());
    if (isLoaded()) return showEmpty(m_pNodeEmpty, m_ranking.guilds.empty());
    awaitList(m_pNodeEmpty);
    askUntilAnswered(*this, [this] { ask(); });
}

void VGuildRank::ask() {
    MGuild::getRank(m_period, static_cast<MGuild::Stretch>(m_stretch.value()),
                    {this, [list = listShown()](VGuildRank& page) {
                         // The pair was captured when asking: a reply that comes after a change of
                         // tab is noted for later but leaves the page as it is.
                         page.m_loaded.insert(list);
                         if (list == page.listShown()) page.revalidate(true);
                     }});
}

void VGuildRank::fill(At row, int index) {
    enum { Guild, Medal, Visit, Server, PK, Points };
    const std::string guild = m_ranking.guilds[index];
    showGuildRow(row.child(Guild), guild);
    // Ranks count from 1 and begin is the offset of the first row: with begin 10, the row at index
    // 2 shows 13.
    showRank(row.child(Medal), m_ranking.begin + index + 1);
    row.child(Visit).pressed([guild] { MGuild::visitGuild(guild); });
    row.child(Server).text(MLanguage::getString("%1%服", {MGuild::serverIdOfGuild(guild)}));
    row.child(PK).text(MLanguage::getString("对战 %1%", {MGuild::PKOfGuild(guild)}));
    row.child(Points).text(MGuild::GPOfGuild(guild, m_period));
}

void VGuildRank::onMenuOrder() {
    m_stretch.ask(*this, [this] { revalidate(); });
}
