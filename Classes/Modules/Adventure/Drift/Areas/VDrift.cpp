/*
 * Shows the open drift areas as a row of cells, either the ordinary ones or those of the special
 * event, and starts a drift in the chosen one. onEnter() loads m_areas and builds the table, whose
 * cells fill() draws. select() keeps m_selected, the details beside the table and the start button
 * in step, both for the area restored on entry and for a pressed one. onMenuAccept() checks the
 * choice again and opens the map. The tutorial runs alongside through m_guide, started by teach()
 * and carried on by onMenuSelect().
 */
#include "Classes/Modules/Adventure/Drift/Areas/VDrift.h"

#include <algorithm>

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Period.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Player/Config/MConfig.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Bars/VWDriftHead.h"
#include "engine/core/Text.h"
#include "engine/time/Actions.h"

namespace {

// The numbers by which fill() and teach() find a cell's children. They must agree with the layout
// "drift_cell"; 5 is skipped, so the last four are 6 to 9.
enum AreaCell {
    Scenery,
    ChosenFrame,
    Medal,
    Exploring,
    NewMark,
    Times = 6,
    LeastLevel,
    AreaTitle,
    AreaButton
};
constexpr int TimesOfGold = 10, TimesOfSilver = 5;
constexpr std::size_t DropsShown = 3;

}  // namespace

const ViewBindings<VDrift> VDrift::bindings = {
    {"m_pWDriftHead", &VDrift::m_pWDriftHead},
    {"m_pNodeTable", &VDrift::m_pNodeTable},
    {"m_pNodeMore", &VDrift::m_pNodeMore},
    {"m_pButtonLeft", &VDrift::m_pButtonLeft},
    {"m_pButtonRight", &VDrift::m_pButtonRight},
    {"m_pNodeInfo", &VDrift::m_pNodeInfo},
    {"m_pNodeDrop", &VDrift::m_pNodeDrop},
    {"m_pNodeSPDrop", &VDrift::m_pNodeSPDrop},
    {"m_pSpriteChoice", &VDrift::m_pSpriteChoice},
    {"m_pNodeChosen", &VDrift::m_pNodeChosen},
    {"m_pNodeSPDate", &VDrift::m_pNodeSPDate},
    {"m_pNodeSPInfo", &VDrift::m_pNodeSPInfo},
    {"m_pLabelTitle", &VDrift::m_pLabelTitle},
    {"m_pLabelName", &VDrift::m_pLabelName},
    {"m_pLabelDesc", &VDrift::m_pLabelDesc},
    {"m_pLabelSPDate", &VDrift::m_pLabelSPDate},
    {"m_pNodeSPDouble", &VDrift::m_pNodeSPDouble},
    {"m_pMenuItemDrift", &VDrift::m_pMenuItemDrift},
    {"m_pMenuItemSPExchange", &VDrift::m_pMenuItemSPExchange},
    {"onMenuAccept", &VDrift::onMenuAccept, PressSound{"enter.mp3"}},
    {"onMenuAward", &VDrift::onMenuAward},
    {"onMenuSPExchange", &VDrift::onMenuSPExchange},
    {"onButtonLeft", &VDrift::onButtonLeft},
    {"onButtonRight", &VDrift::onButtonRight},
    {"onMenuBack", &VDrift::onMenuBack, PressSound{"higher.mp3"}},
};

VDrift::VDrift() = default;
VDrift::~VDrift() = default;

void VDrift::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    m_areas = MDrift::openAreas(isSpecial());
    at(m_pNodeInfo).visible(!isSpecial());
    at(m_pNodeSPDate).visible(isSpecial());
    at(m_pMenuItemSPExchange).visible(isSpecial());
    if (isSpecial()) showEvent();
    m_glow = VWButton::layOn(m_pMenuItemDrift, "fighting");
    // The button stays off until select() finds the area open and the player's level high enough.
    // This has to come before the restored choice is selected below, or it would undo that.
    at(m_pMenuItemDrift).ready(false);
    m_table = UITable::create({.size = m_pNodeTable->size(),
                               .cell = {220, m_pNodeTable->size().height},
                               .columns = UITable::OneRow,
                               .count = [this] { return m_areas.size(); },
                               .file = "drift_cell",
                               .fill = [this](At cell, int index) { fill(cell, index); }});
    m_table->addTo(m_pNodeTable);
    // The arrows leave their place in the page before the table takes them over and sets them at
    // its own ends.
    for (const auto& arrow : {m_pButtonLeft, m_pButtonRight}) arrow->removeFromParent();
    constexpr float Below = -294;  // Side by side under its right end.
    m_table->setLeft(m_pButtonLeft, m_pNodeTable->size().width - 116, Below);
    m_table->setRight(m_pButtonRight, -32, Below);
    // Indices start at 0, so with 2 open areas this asks for the one at index 2, the next to be
    // unlocked. The hint about it is shown only while two areas or fewer leave room in the row.
    const bool hasMore = isSpecial() || !MDrift::areaAtIndex(static_cast<int>(m_areas.size())).empty();
    at(m_pNodeMore).visible(hasMore && m_areas.size() <= 2);
    at(m_pNodeMore, 1)
        .text(MLanguage::getString(isSpecial() ? "乱入BOSS就藏在这些岛上" : "完成关卡，开启新的航线"));

    // The stored area goes before the page's "area", which counts only when nothing is stored. If
    // the id is not among the open areas, nothing is selected and the start button stays off.
    const std::string explored = PlayerSettings::getStringForKey("drift");
    const auto chosen = std::ranges::find(m_areas, explored.empty() ? value()["area"].asText() : explored);
    if (chosen != m_areas.end()) {
        select(static_cast<int>(chosen - m_areas.begin()));
        // Negative steps move on to the right, as in onButtonRight(). Index 3 gives -2, which
        // keeps one cell to the left of the chosen one; indices 0 and 1 need no scrolling.
        if (m_selected > 1) m_table->forceScroll(0, 1 - m_selected, false);
    }
    teach();
    if (!m_guide.isRunning()) MDrift::showNewDrift(isSpecial());  // It would lie on the guide's words.
}

void VDrift::showEvent() {
    at(m_pLabelTitle).text(MLanguage::getString("特殊漂流"));
    at(m_pLabelSPDate).text(Period::textOf(MSPBoss::timeOfSPBoss()));
    const auto hours = split(Period::textOfHours(MConfig::activity("special_double")), "\n");
    // The hours come as one text with a line for each span. Lines after the fourth are dropped,
    // and with fewer lines the remaining labels are left untouched.
    for (int i = 0; i < std::min(4, int(std::ssize(hours))); ++i) at(m_pNodeSPDouble, i).text(hours[i]);
    SuperBossBlock::addTo(m_pNodeSPInfo, {});
    if (MSPBoss::shouldShowRule()) once(0.5, "rule", [] { MSPBoss::showRule(); });
}

void VDrift::fill(At cell, int index) {
    const std::string& area = m_areas[index];
    const int times = MDrift::timesOfDrift(area), level = MDrift::levelOfDrift(area);
    const bool isMarked = value()["mark"].asBool() && value()["area"].textView() == area;
    cell.child(Scenery).picture(MDrift::imageOfDrift(area)).opacity(MDrift::isAvailable(area) ? 255 : 128);
    // A blink may have left the frame half faded, so it is stopped and made opaque again before
    // the cell is reused. The area marked by the page's parameters keeps its frame even when
    // another one is selected.
    cell.child(ChosenFrame).stop().opacity(255).visible(index == m_selected || isMarked);
    if (isMarked) cell.child(ChosenFrame).run(act::blink(0.3));
    // 10 drifts or more give medal 1, 5 to 9 give medal 2 and 1 to 4 give medal 3. With none the
    // medal is hidden, so the 3 that results for 0 is not seen.
    const int medal = times >= TimesOfGold ? 1 : times >= TimesOfSilver ? 2 : 3;
    cell.child(Medal).visible(times > 0).pressed([this, area] { showAwardsOfArea(this, area); });
    cell.child(Medal, 0).picture("ui/drift/medal_" + std::to_string(medal) + ".png");
    cell.child(Exploring).visible(MDrift::isExploring(area)).stop().run(act::blink(1));
    cell.child(NewMark).visible(times == 0 && !MDrift::isExploring(area));
    cell.child(Times).text(times >= TimesOfGold ? MLanguage::getString("已完成")
                                                : MLanguage::getString("完成%1%次", {times}));
    showShortage(cell.child(LeastLevel).text(MLanguage::getString("开启等级:") + std::to_string(level)),
                 MPlayerData::level() < level);
    cell.child(AreaTitle).text(MDrift::titleOfDrift(area));
    cell.child(AreaButton).pressed("choose.mp3", [this, index] { onMenuSelect(index); });
}

void VDrift::select(int index) {
    // Stores the new index and compares the old one in a single step. Choosing the same area again
    // ends here, without building its drops anew.
    if (index == std::exchange(m_selected, index)) return;
    const std::string& area = m_areas[index];
    at(m_pLabelName).text(MDrift::nameOfDrift(area));
    constexpr float AboveHours = 88;
    // The event's hours stand below the description, so its box is made lower before the text is
    // fitted into it.
    if (isSpecial() && m_pLabelDesc) m_pLabelDesc->setBox({m_pLabelDesc->style().box.width, AboveHours});
    fitText(at(m_pLabelDesc), MDrift::descOfDrift(area), 22);
    at(m_pSpriteChoice).visible(false);
    at(m_pNodeChosen).visible(true);
    at(m_pMenuItemDrift)
        .ready(MDrift::isAvailable(area) && MPlayerData::level() >= MDrift::levelOfDrift(area));
    // The drops shown are those of the area's last boss: with 3 bosses it is the one at index 2.
    const JsonValue& lastBoss = MDrift::row(area)["area_boss"][MDrift::countOfBossOfArea(area) - 1];
    std::vector<Element> drops = MMonster::dropOfDriftInGroup(lastBoss.textView());
    // The smaller of the two sizes is taken because resize() would otherwise pad a list of 2 with
    // an empty element.
    drops.resize(std::min(drops.size(), DropsShown));
    showDrops(drops);
    // m_selected has already changed, so filling the cells again moves the frame from the old area
    // to the new one.
    m_table->refresh();
    if (m_glow) m_glow->highLight();
}

// Beside the event's hours there is less room.
void VDrift::showDrops(const std::vector<Element>& drops) {
    constexpr int DropTag = 50;
    Node* const holder = at(isSpecial() ? m_pNodeSPDrop : m_pNodeDrop).visible(true).node();
    // The row of the area chosen before is found by its tag and removed; without this the drops of
    // both would lie on top of each other.
    holder->removeChild(DropTag);
    const Ref<Node> row = make<Node>();
    holder->addChild(row, 0, DropTag);
    addCells(row, drops, {.step = isSpecial() ? 76.f : 112.f, .scale = isSpecial() ? 0.52f : 0.8f});
}

void VDrift::teach() {
    // The lesson for the end of the drift comes first and points to the city button. The other one
    // needs a first cell to point at, hence the test for an empty list.
    if (MTutorial::isDriftEnding())
        Lesson::teach("drift is over", m_pWDriftHead->menu().cityButton(), m_guide);
    else if (MTutorial::isDriftStart() && !m_areas.empty())
        Lesson::teach("drift areas", m_table->contentAt(0).child(AreaButton).node(), m_guide);
}

void VDrift::onMenuSelect(int index) {
    select(index);
    // This is reached even if the area was selected already, since select() returns early only for
    // itself. So pressing the restored area carries the lesson on too.
    if (!m_guide.isRunning()) return;
    Lessons::Drift.show("drift area chosen", this, m_guide);
    MTutorial::finishTutorial("start");
}

void VDrift::onMenuAccept() {
    m_guide.stop();  // It lights nothing but this button, whatever comes of that.
    if (m_selected < 0) return toast("请选择漂流关卡后点击漂流");
    const std::string& area = m_areas[m_selected];
    // An area can close while the page is open, so this is asked again on the press, and the
    // refresh dims its cell.
    if (!MDrift::isAvailable(area)) return m_table->refresh(), toast("该漂流版块已关闭");
    if (MPlayerData::level() < MDrift::levelOfDrift(area)) return toast("您的等级不足，请努力提升后再来吧");
    // The map's part of the lesson needs the eye, which comes with this report.
    if (Lessons::Drift.isDue() && MTutorial::isDriftStart())
        return MTutorial::finishTutorial("start",
                                         {this, [area](VDrift&) { MDrift::showMap(area, "", false); }});
    // "mark" is handed on, so that the map knows whether the player was led here to a marked area.
    MDrift::showMap(area, "", value()["mark"].asBool());
}

void VDrift::onButtonLeft() { m_table->forceScroll(0, 1, true); }

void VDrift::onButtonRight() { m_table->forceScroll(0, -1, true); }

void VDrift::onMenuAward() { showAwardsOfArea(this, m_areas[m_selected]); }

void VDrift::onMenuSPExchange() { MSPBoss::getStore(); }

void VDrift::onMenuBack() { goHome("drift"); }
