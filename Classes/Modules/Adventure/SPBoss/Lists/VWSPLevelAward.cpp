/*
 * Fills one dialog with two kinds of awards, those of the ranking and those of the boss levels,
 * and shows one kind at a time. onEnter() builds the level list once and then opens the ranks;
 * from then on showMode() switches between them. selectType() refills m_levels for the chosen type
 * of boss, and the table reads them through its callbacks.
 */
#include "Classes/Modules/Adventure/SPBoss/Lists/VWSPLevelAward.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/Widgets/Awards/AwardTabs.h"
#include "Classes/Widgets/Awards/VWElement.h"

const ViewBindings<VWSPLevelAward> VWSPLevelAward::bindings = {
    {"m_pRankAwards", &VWSPLevelAward::m_pRankAwards},
    {"m_pNodeLevels", &VWSPLevelAward::m_pNodeLevels},
    {"m_pNodeBoss", &VWSPLevelAward::m_pNodeBoss},
    {"m_pNodeTable", &VWSPLevelAward::m_pNodeTable},
    {"m_pLabelTitle", &VWSPLevelAward::m_pLabelTitle},
    {"m_pLabelLevel", &VWSPLevelAward::m_pLabelLevel},
    {"m_pMenuItemRank", &VWSPLevelAward::m_pMenuItemRank},
    {"m_pMenuItemBoss", &VWSPLevelAward::m_pMenuItemBoss},
    {"onMenuRank", &VWSPLevelAward::onMenuRank},
    {"onMenuBoss", &VWSPLevelAward::onMenuBoss},
    {"onMenuClose", &VWSPLevelAward::exit},
};

VWSPLevelAward::VWSPLevelAward() : VWidget(heard(modalDialog())) {}
VWSPLevelAward::~VWSPLevelAward() = default;

void VWSPLevelAward::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    showLevels();
    showMode(true);
}

void VWSPLevelAward::showRanks() {
    std::vector<AwardTabs::Page> pages;
    int own = -1;
    for (const MSPBoss::RankAward& bracket : MSPBoss::rankAwards()) {
        // The size before the page is added is the index that the page will get. The first own
        // bracket wins, and own stays -1 if there is none.
        if (bracket.isOwn && own < 0) own = static_cast<int>(pages.size());
        pages.push_back({bracket.ranks, Element::elementsOfData(bracket.award)});
    }
    // Back from the levels the player finds the bracket that they had chosen.
    m_pRankAwards->show(std::move(pages), std::exchange(m_hasRanks, true) ? m_pRankAwards->current() : own);
}

void VWSPLevelAward::showLevels() {
    const auto fill = [this](At row, int index) {
        const LevelAward& line = m_levels[index];
        showAward(row, line.award);
        row.child(4).text(MTool::toStringLevel(line.level) +
                          (line.isPassed ? MLanguage::getString(" 已达成") : ""));
        row.child(4).style(line.isPassed ? "good" : "gold");
    };
    m_table = UITable::create({.size = m_pNodeTable->size(),
                               .cell = {m_pNodeTable->size().width, 130},
                               .count = [this] { return m_levels.size(); },
                               .file = "spboss_award_cell",
                               .fill = fill,
                               .bar = "ui/common/tdt.png"});
    m_table->addTo(m_pNodeTable);
    // Both lists run in the same order, so the index of a tab finds its type. The callback keeps
    // its own copy of types, as this one ends with the method.
    std::vector<std::string> types, names;
    for (const auto& [type, row] : MSPBoss::bossTypes().members()) {
        types.emplace_back(type);
        names.push_back(MMonster::nameOfId(MMonster::bossOfSPInGroup(row["monster"].textView())));
    }
    // Without types there is nothing to choose from, and types.front() would have no element to
    // give.
    if (types.empty()) return;
    m_pNodeBoss->addChild(Tabs::create(
        {.names = names, .room = 620, .chosen = [this, types](int tab) { selectType(types[tab]); }}));
    selectType(types.front());
}

void VWSPLevelAward::selectType(const std::string& type) {
    const int reached = MSPBoss::levelOfBossType(type);
    at(m_pLabelLevel).text(MLanguage::getString("当前 %1%", {MTool::toStringLevel(reached)}));
    // A level counts as passed once the boss has gone beyond it: with 10 reached, 5 is passed and
    // 10 is not. Levels that bring nothing for this type are left out.
    m_levels.clear();
    for (const int level : MSPBoss::awardLevels())
        if (const Element award = Element::elementOfData(MSPBoss::awardOfLevel(level, type));
            award.type != Element::None)
            m_levels.push_back({award, level, reached > level});
    m_table->revalidate(false);
}

void VWSPLevelAward::showMode(bool ranks) {
    constexpr float RoomOfLevels = 460;
    ranks ? showRanks() : fitDialog(m_pRankAwards, RoomOfLevels);
    at(m_pLabelTitle).text(MLanguage::getString(ranks ? "排名奖励" : "等级奖励"));
    at(m_pRankAwards).visible(ranks);
    at(m_pNodeLevels).visible(!ranks);
    // Each button leads to the mode that is not shown, so the two take turns.
    at(m_pMenuItemRank).visible(!ranks);
    at(m_pMenuItemBoss).visible(ranks);
}
