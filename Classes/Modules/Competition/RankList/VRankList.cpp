/*
 * Shows the rankings behind two sets of tabs, one for the kind and one for the group. Either tab
 * leads to choose(), which clears the list, requests the data and builds the table once the answer
 * belongs to the pair still chosen. The choice itself lives in MRankList, not in the page, and the
 * table reads its rows from there each time it counts or fills. A press on a hero's row fetches
 * that hero's details before showing them.
 */
#include "Classes/Modules/Competition/RankList/VRankList.h"

#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Competition/Duels/RivalCards.h"
#include "Classes/Modules/Heroes/Character/Best/BestHeroPages.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Players/PlayerRow.h"

namespace {

constexpr int LevelOfOwnRank = 20;
constexpr const char* RankCells[] = {"top_lineup_cell", "top_guanka_cell", "top_hero_cell"};

// Gate of the group tabs: All passes at any level, My from level 20. The message spells out the 20
// itself, so it has to change together with LevelOfOwnRank.
bool mayShowGroup(int group) {
    const bool may = group == MRankList::All || MPlayerData::level() >= LevelOfOwnRank;
    if (!may) toast("排行榜个人排名20级开启");
    return may;
}

// The row's own children follow the shared ones, so the scene, stage and stars have tags 3, 4 and
// 5. An empty sequence skips the lookup by sequence and leaves the stage id empty.
void showProgress(At cell, const RankRow& row) {
    enum { Scene = FirstRankRowTag, Stage, Stars };
    const std::string stage = row.stageSequence.empty() ? "" : MLevel::stageIdBySequence(row.stageSequence);
    cell.child(Scene).text(MLevel::nameOfScene(MLevel::sceneOfStage(stage)));
    cell.child(Stage).text(MLevel::nameOfStage(stage));
    cell.child(Stars).firstChildren(row.stars);
}

}  // namespace

const ViewBindings<VRankList> VRankList::bindings = {
    {"m_pNodeKinds", &VRankList::m_pNodeKinds},
    {"m_pNodeGroups", &VRankList::m_pNodeGroups},
    {"m_pNodeList", &VRankList::m_pNodeList},
    {"m_pNodeEmpty", &VRankList::m_pNodeEmpty},
    {"onMenuBack", &VRankList::onMenuBack, PressSound{"higher.mp3"}},
};

void VRankList::onEnter() {
    VScene::onEnter();
    // The tabs are added once; a later entry keeps them and the list as they are.
    if (!isFirstEntry() || !m_pNodeKinds || !m_pNodeGroups || !m_pNodeList) return;
    m_pNodeKinds->addChild(Tabs::create({.names = {"阵容榜", "关卡榜", "武将榜"},
                                         .step = {0, -84},
                                         .current = MRankList::typeOfRank(),
                                         .chosen = [this](int tab) {
                                             // The tab's index is cast straight to Kind, so the
                                             // names above must keep the order of the enum. The
                                             // other half of the choice is read at the press, as
                                             // the group may have changed since the tabs were
                                             // made.
                                             choose(static_cast<MRankList::Kind>(tab),
                                                    MRankList::typeOfGroup());
                                         }}));
    m_pNodeGroups->addChild(Tabs::create({.names = {"全服排名", "个人排名"},
                                          .current = MRankList::typeOfGroup(),
                                          .allows = mayShowGroup,
                                          .chosen = [this](int tab) {
                                              choose(MRankList::typeOfRank(),
                                                     static_cast<MRankList::Group>(tab));
                                          }}));
    choose(MRankList::typeOfRank(), MRankList::typeOfGroup());
}

// The old rows must go before the request changes the choice: their callbacks read the current
// kind and rows, and would otherwise fill cells of one kind with the data of another.
void VRankList::choose(MRankList::Kind kind, MRankList::Group group) {
    m_pNodeList->removeAllChildren();
    awaitList(m_pNodeEmpty);
    askUntilAnswered(*this, [=, this] {
        MRankList::requestInfo(kind, group,
                               {this, [=](VRankList& page) {
                                    // Another may have been chosen by then.
                                    if (kind == MRankList::typeOfRank() && group == MRankList::typeOfGroup())
                                        page.loadRankCell();
                                }});
    });
}

// Clears the list once more because two answers can arrive for one choice. Going from one tab to
// another and back before the first reply sends a second request, and both replies pass the check
// in choose().
void VRankList::loadRankCell() {
    m_pNodeList->removeAllChildren();
    showEmpty(m_pNodeEmpty, MRankList::rows().empty());
    listRows(m_pNodeList, {.cell = {980, 114},
                           .count = [] { return MRankList::rows().size(); },
                           .file = RankCells[MRankList::typeOfRank()],
                           .fill = [this](At cell, int index) { fill(cell, MRankList::rows().at(index)); }});
}

// Fills what is special to the kind first and the common part last, because the case for heroes
// changes the line that showRankRow draws. Strength has tag 3 and the heads or the button tag 4.
void VRankList::fill(At cell, const RankRow& row) {
    enum { Strength = FirstRankRowTag, HeadsOrButton };
    PlayerLine line = PlayerLine::of(row.uid, guildNameOfPlayer(row.uid));
    switch (MRankList::typeOfRank()) {
        case MRankList::Stages:
            showProgress(cell, row);
            break;
        case MRankList::Lineups:
            cell.child(Strength).text(row.strength);
            showHeads(cell.child(HeadsOrButton), row.heroes, 5);
            break;
        case MRankList::Heroes:
            // The hero's name takes the place of the player's, which moves down into the note.
            // front() relies on heroRow, which puts exactly one entry into the list.
            line.note = std::exchange(line.name, HeroTypes::orignalNameOfId(row.heroes.front()));
            line.leader = row.heroes.front();
            line.level = line.leaderLevel = row.heroLevel;
            // The row is captured by value, since the press comes long after this call. The plate
            // and the button share the same handler.
            line.pressed = [this, row] { onMenuHeroInfo(row); };
            cell.child(Strength).text(row.strength);
            cell.child(HeadsOrButton).pressed(line.pressed);
    }
    showRankRow(cell, row.rank, line);
}

// Only the key is kept for the answer, as the reply already covers the owner. If the server does
// not know the hero, nothing opens.
void VRankList::onMenuHeroInfo(const RankRow& row) {
    MRankList::requestHeroInfo(
        row.uid, row.heroKey,
        {this, [key = row.heroKey](VRankList&, const JsonValue& info) { showBestHero(info, key); }});
}

void VRankList::onMenuBack() { goHome("arena"); }
