/*
 * Runs the page of titles: tabs choose a group, its titles are copied into m_titles, and the table
 * draws its rows from that copy. Choosing a tab fetches and sorts the group anew, while a change
 * of the model only replaces the entries already shown. Drawing a row also takes its title off the
 * list of new ones, which the dots on the tabs follow every second. When the lesson on titles is
 * due, it guides the player to the first row's button.
 */
#include "Classes/Modules/Tasks/Title/VTitle.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

// These are the positions of the children in the row's scene file, so the order here must match
// it.
enum TitleRowPart {
    TitleLight,
    TitlePicture,
    TitleName,
    TitleCondition,
    TitleReward,
    TitleProgress,
    TitleReached,
    TitleWear,
    TitleWorn,
    TitleNotYet,
    TitleNew,
};

}  // namespace

const ViewBindings<VTitle> VTitle::bindings = {
    {"m_pNodeTabs", &VTitle::m_pNodeTabs},   {"m_pNodeList", &VTitle::m_pNodeList},
    {"m_pNodeEmpty", &VTitle::m_pNodeEmpty}, {"m_pSpriteWorn", &VTitle::m_pSpriteWorn},
    {"m_pLabelWorn", &VTitle::m_pLabelWorn}, {"m_pUIMenuItemClose", &VTitle::m_pUIMenuItemClose},
    {"onMenuClose", &VTitle::onMenuClose},
};

VTitle::VTitle() : VWidget(modalDialog()) {}

VTitle::~VTitle() = default;

void VTitle::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    m_tabs = Tabs::create(
        {.names = {"成长", "战斗", "阅历"}, .step = {0, -80}, .chosen = [this](int) { showGroup(); }});
    m_pNodeTabs->addChild(m_tabs);
    // Both callbacks read m_titles anew at each call, so a change there needs only a refresh of
    // the table.
    m_table = listRows(m_pNodeList, {.cell = {0, 140},
                                     .count = [this] { return std::ssize(m_titles); },
                                     .file = "title_cell_new",
                                     .fill = [this](At row, int index) { fill(row, m_titles[index]); }});
    // Needs both the tabs and the table, so it comes after they are made.
    showGroup();
    showWorn();
    everySecond(*this, [this] { showDots(); });
    followModel([this] { showProgress(); });
    if (Lessons::Titles.isDue()) {
        // Keeps the player from pressing anything in the half second before the lesson starts.
        blockTouchesFor(*this, 0.5);
        once(0.5, "lesson", [this] { teach(); });
    }
}

void VTitle::showGroup() {
    // Tabs count from 0, groups from 1.
    m_titles = MTitle::titlesOfGroup(m_tabs->current() + 1);
    at(m_pNodeEmpty).visible(m_titles.empty());
    m_table->revalidate(false);
}

// The rows keep their places under the player's finger.
void VTitle::showProgress() {
    // Matches by id, not by position: a title won while it stands third stays third until its
    // group is chosen again. Titles that the group has gained meanwhile are not added here.
    for (const MTitle::Entry& title : MTitle::titlesOfGroup(m_tabs->current() + 1))
        if (const auto shown = std::ranges::find(m_titles, title.id, &MTitle::Entry::id);
            shown != m_titles.end())
            *shown = title;
    m_table->refresh();
    showWorn();
}

void VTitle::showDots() {
    for (int group = 1; group <= MTitle::Groups; ++group)
        showDot(m_tabs->buttonAt(group - 1), MTitle::isHasNew_MODULE(group));
}

void VTitle::showWorn() {
    const std::string id = MPlayerData::getPlayerTitle(), name = MTitle::nameOfId(id);
    at(m_pSpriteWorn).picture(MTitle::pathOfId(id));
    at(m_pLabelWorn).text(name.empty() ? MLanguage::getString("尚未佩戴") : name);
}

void VTitle::fill(At row, const MTitle::Entry& title) {
    const std::string& id = title.id;
    const Amount target = MTitle::targetOfId(id);
    // The count can reach the target before the server calls the title won. Such a row shows as
    // reached, yet offers no button to wear it.
    const bool isReached = title.isWon || title.count >= target;
    // While the lesson is due no title shows as worn, so even the worn one, if won, has the button
    // that teach points at.
    const bool isWorn = id == MPlayerData::getPlayerTitle() && !Lessons::Titles.isDue();
    // Must come before the removal below, which makes the title no longer new. The set keeps the
    // mark when the row is drawn again.
    if (MTitle::isNewTitle_native(id)) m_markedNew.insert(id);
    MTitle::removeNewTitle_native(id);

    row.child(TitleLight).visible(isWorn);
    row.child(TitlePicture).picture(MTitle::pathOfId(id)).opacity(title.isWon ? 255 : 130);
    row.child(TitleName).text(MTitle::nameOfId(id)).color(MTitle::fontColorOfId(id));
    row.child(TitleCondition).text(MTitle::conditionOfId(id)).style(title.isWon ? "plain" : "bad");
    row.child(TitleReward).text(MTitle::reward_descOfId(id));
    row.child(TitleProgress).visible(!isReached).child(0).percent(title.count, target);
    row.child(TitleProgress, 1).text(formatText("%1%/%2%", {title.count, target}));
    row.child(TitleReached).visible(isReached);
    // Of this button, the worn mark and the not-yet mark, exactly one is visible.
    row.child(TitleWear).visible(title.isWon && !isWorn).pressed([this, id] { wear(id); });
    row.child(TitleWorn).visible(isWorn);
    row.child(TitleNotYet).visible(!title.isWon && !isWorn);
    row.child(TitleNew).visible(m_markedNew.contains(id));
}

void VTitle::wear(const std::string& id) {
    m_guide.stop();
    MTitle::title_setTitle(
        id, {this, [id, isTaught = Lessons::Titles.isDue()](VTitle& page) {
                 toast(formatPrintf(MLanguage::getString("已使用称号%s"), {MTitle::nameOfId(id)}));
                 if (isTaught) Lessons::Titles.show("titles, worn", &page, page.m_guide);
             }});
}

void VTitle::teach() {
    // Sorting puts the worn and won titles first, so looking at the first row is enough.
    if (!m_titles.empty() && m_titles[0].isWon)
        Lesson::teach("titles", m_table->contentAt(0).child(TitleWear).node(), m_guide);
}

void VTitle::onMenuClose() {
    if (isLeaving()) return;
    m_guide.stop();
    // Bound to the parent instead of this page, and registered before the exit begins.
    tellWhenLeft(ForView<>(parent(), [](Node&) { MCity::setTitleTutorial(); }));
    exit();
}
