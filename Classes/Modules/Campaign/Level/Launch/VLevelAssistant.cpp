/*
 * Lists the possible helpers for a battle and, if the launch names a stage, shows its name and
 * drops as well. The first entry builds everything; the table then asks fillRow() for its rows,
 * which are read from MFriend by index. A press on a row writes the helper into m_launch and hands
 * it to MLevel::showAttack(). Going back ends the launch through its own kind, as a battle that
 * was not fought.
 */
#include "Classes/Modules/Campaign/Level/Launch/VLevelAssistant.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/Launch/StageGuide.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Heroes/VWHero.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/time/Actions.h"
#include "libs/UI/UITool.h"

namespace {

// Child tags in the row's layout. The jump to 4 is deliberate in effect: the tags from
// AssistantRelation to AssistantName run from 4 to 9, and a new entry put between would have to
// keep them there.
enum AssistantTag {
    AssistantHero,
    AssistantMenu,
    AssistantRelation = 4,
    AssistantAmity,
    AssistantPoints,
    AssistantAttack,
    AssistantLevel,
    AssistantName
};
// Shown in the row as the points for choosing this helper; this page does not grant them.
constexpr int pointsForFriend = 10, pointsForStranger = 5;

}  // namespace

void VLevelAssistant::onEnter() {
    VScene::onEnter();
    // On a later entry the table and the drops are already there, and building them again would
    // put a second set on top.
    if (!isFirstEntry()) return;

    UITool::runActionWith(m_pNodePrompt, act::blink(1));
    showStage();
    at(m_pNodeEmpty).visible(MFriend::countOfAssistants() == 0);
    constexpr Vec2 Margin{16, 10};
    const float width = m_pNodeList->size().width, height = m_pNodeList->size().height;
    // Without a stage the list also takes the room of its strip.
    if (m_launch.text("stage").empty()) m_pNodeList->setSize({width, height + 102});
    // The height is read anew because setSize() may just have raised it. The margins take 32 off
    // the width and 20 off the height, and the position set below centres the table in its node.
    m_list = UITable::create({.size = {width - 2 * Margin.x, m_pNodeList->size().height - 2 * Margin.y},
                              .cell = {width - 2 * Margin.x, 146},
                              .count = MFriend::countOfAssistants,
                              .file = "level_assistant_cell",
                              .fill = [this](At row, int index) { fillRow(row, index); },
                              .style = 1,
                              .bar = "ui/common/tdt.png"});
    m_list->addTo(m_pNodeList);
    m_list->setPosition(Margin);
    // The guide points at the first row, which must not be scrolled away from under the pointer.
    if (StageGuide::isDue()) {
        m_list->enableScrollY(false);
        once(0.2, "guide", [this] { showTutorial(); });
    }
}

void VLevelAssistant::showStage() {
    const std::string id = m_launch.text("stage");
    at(m_pNodeDrop).parent().visible(!id.empty());
    if (id.empty()) return;

    // Limited stages have a lookup of their own, and the launch's kind tells which one the id
    // belongs to.
    const bool isLimited = m_launch.kind == &MLevel::LimitFight;
    const MLevel::Stage stage = isLimited ? MLevel::limitStageOfId(id) : MLevel::stageOfId(id);
    at(m_pLabelName).text(stage.name);
    // Kept in a member because the strip's callbacks read the drops after this function has
    // returned.
    m_drops = Element::elementsOfData(stage.drop);
    const Ref<UITable> strip = UITable::create({
        .size = {360, 88},
        .cell = {90, 88},
        .columns = UITable::OneRow,
        .count = [this] { return m_drops.size(); },
        .file = "level_assistant_drop",
        .fill = [this](At cell, int i) { cell.child(0).as<VWElement>()->setElement(m_drops[i]); },
    });
    // Four cells of 90 fill the width of 360 exactly, so scrolling starts with the fifth drop.
    strip->enableScrollX(m_drops.size() > 4);
    strip->addTo(m_pNodeDrop);
}

void VLevelAssistant::fillRow(At row, int index) {
    const std::string uid = MFriend::assistantAtIndex(index);
    const bool isFriend = MFriend::isAssistantFriend(uid);
    if (auto* leader = row.child(AssistantHero).as<VWHero>()) {
        leader->setUID(uid);
        leader->setLevelVisible(false);
    }
    row.child(AssistantName).text(OtherPlayers::nameOfUID(uid));
    row.child(AssistantLevel).text(formatText("Lv.%1%", {OtherPlayers::levelOfUID(uid)}));
    row.child(AssistantAttack).text(OtherPlayers::attackOfUID(uid));
    // The relation node has two children, 0 for friends and 1 for strangers. The text has to go
    // into the same one that is made visible.
    row.child(AssistantRelation).onlyChild(isFriend ? 0 : 1);
    row.child(AssistantRelation, isFriend ? 0 : 1).text(MLanguage::getString(isFriend ? "好友" : "陌生人"));
    row.child(AssistantAmity).text(MFriend::amityOfAssistant(uid));
    row.child(AssistantPoints).text(isFriend ? pointsForFriend : pointsForStranger);
    // The index is captured by value since the press comes long after this call; onMenuSelect()
    // looks the helper up by it again.
    row.child(AssistantMenu, 0).pressed("stage_bot.MP3", [=, this] { onMenuSelect(index); });
}

void VLevelAssistant::showTutorial() {
    const At first = m_list->contentAt(0);
    // With no helpers there is no first row to light up, so no guide starts.
    if (!first) return;
    m_guide.start({{.lit = first.child(AssistantMenu, 0).node(),
                    .clickable = true,
                    .pointer = GuideStep::Up,
                    .seat = 8,
                    .speech = guideSays(StageGuide::textKey("yd_zc1_4", "yd_zc2_4", "yd_zc2_7"),
                                        {.text = VWTutorialNPC::POS_TEXT_RIGHT_UP})}});
}

void VLevelAssistant::onMenuSelect(int row) {
    m_guide.stop();
    m_launch.assistant = MFriend::assistantAtIndex(row);
    MLevel::showAttack(m_launch);
}

// Unfought tells the kind that it is being left without a result.
void VLevelAssistant::onMenuBack() {
    leaveBy([this] { m_launch.kind->leave(m_launch, {BattleEnd::Unfought}); });
}

const ViewBindings<VLevelAssistant> VLevelAssistant::bindings = {
    {"m_pNodePrompt", &VLevelAssistant::m_pNodePrompt}, {"m_pNodeDrop", &VLevelAssistant::m_pNodeDrop},
    {"m_pNodeEmpty", &VLevelAssistant::m_pNodeEmpty},   {"m_pNodeList", &VLevelAssistant::m_pNodeList},
    {"m_pLabelName", &VLevelAssistant::m_pLabelName},   {"onMenuBack", &VLevelAssistant::onMenuBack},
};
