/*
 * Shows a filtered and ordered list as a grid of cells inside a frame with buttons, a count and a
 * note for an empty list. showGrid() takes the form and must come first: it builds the frame,
 * takes the list and makes the table, which asks back for the count and for cells to make and
 * fill. A new filter or order leads to onChoiceChanged(), a change in the model to
 * onModelChanged(). Picks, at the end, keeps a limited set of chosen keys.
 */
#include "Classes/ViewBase/Pieces/ChoiceGrid.h"

#include <algorithm>

#include "Classes/ModuleBase/Above.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"
#include "libs/UI/CCLabelCountTo.h"
#include "libs/UI/UIHold.h"
#include "libs/UI/UITouchableItem.h"

namespace {

// These tags are the contract with the scene file choice_grid: at() finds the frame's parts by
// them, so both must change together.
enum GridFrameTag { GridGround, GridPanel, GridTitle, GridButtons, GridCount, GridCoins, GridEmpty };
enum GridButtonTag { BackButton, FilterButton, OrderButton };
enum GridCellTag { CellContent, CellMarks, CellArea };
constexpr Size PanelMargin{54, 16};
constexpr Vec2 CountAlone{108, 664};  // Level with the way back.

}  // namespace

void ChoiceGrid::showGrid(Form form) {
    m_form = std::move(form);
    // Both choices must be ready before showFrame(), which asks them whether their buttons are
    // offered. takeList() then writes into that frame and sets the m_count that the table reads.
    m_filter = ListChoice(m_form.filter);
    m_order = ListChoice(m_form.order);
    showFrame();
    takeList();
    m_table = UITable::create({.size = {m_form.area.width, m_form.area.height},
                               .cell = m_form.cell,
                               .columns = m_form.columns,
                               .count = [this] { return m_count; },
                               .make = [this] { return makeCell(); },
                               .fill = [this](At cell, int index) { fillCell(cell, index); },
                               .style = 1,
                               .bar = "ui/common/gundongtiao.png",
                               .barOffset = -6});
    m_table->setAnchor({0, 0});
    m_table->setPosition(m_form.area.x, m_form.area.y);
    m_table->notes().member = "m_pNodeList";
    m_frame->addChild(m_table);
    followModel([this] { onModelChanged(); });
}

void ChoiceGrid::showFrame() {
    // The table is a child of the frame, so showing the grid again takes the old table off with
    // it.
    if (m_frame) m_frame->removeFromParent();
    m_frame = SceneFile::load("choice_grid");
    // Without the scene file a bare node stands in, so that the table still has a parent.
    if (!m_frame) m_frame = make<Node>();
    addChild(m_frame, -1);
    const Rect& area = m_form.area;
    // The panel shares the middle of the list's area and is larger by the margin: an area of 600
    // by 500 gets a panel of 654 by 516.
    if (Node* panel = at(m_frame, GridPanel).place(area.middle()).node())
        panel->setSize({area.width + PanelMargin.width, area.height + PanelMargin.height});
    at(m_frame, GridGround).picture("ui/grounds/" + m_form.ground + ".png");
    at(m_frame, GridEmpty).place(area.middle()).child(0).picture("ui/empty/" + m_form.emptyPicture + ".png");
    at(m_frame, GridEmpty, 1).text(MLanguage::getString(m_form.emptyText));
    at(m_frame, GridTitle).text(MLanguage::getString(m_form.title));
    const At buttons = at(m_frame, GridButtons);
    buttons.child(BackButton).pressed(m_form.backSound, [this] { onMenuBack(); });
    buttons.child(FilterButton).pressed(m_form.choiceSound, [this] { onMenuFilter(); });
    buttons.child(OrderButton).pressed(m_form.choiceSound, [this] { onMenuOrder(); });
    // With fewer than two names there is nothing to pick, so the filter button is disabled; the
    // order button has no such check.
    buttons.child(FilterButton).visible(m_filter.isOffered()).enabled(m_form.filter.names.size() > 1);
    buttons.child(OrderButton).visible(m_order.isOffered());
    if (m_form.ordersByStars) showFitted(at(m_frame, GridButtons, OrderButton, 10), "ui/kit/star.png", 32);
    at(m_frame, GridCoins).visible(m_form.showsCoins);
    if (!m_form.showsCoins) at(m_frame, GridCount).place(CountAlone);
    if (auto* coins = at(m_frame, GridCoins, 0).text(Above::coins()).as<Label>(); coins && m_form.showsCoins)
        everySecond(*coins, [coins] { countTo(coins, Above::coins()); });
}

void ChoiceGrid::onMenuFilter() {
    m_filter.ask(*this, [this] { onChoiceChanged(); });
}

void ChoiceGrid::onMenuOrder() {
    m_order.ask(*this, [this] { onChoiceChanged(); });
}

void ChoiceGrid::takeList() {
    m_count = list();
    fitText(at(m_frame, GridButtons, FilterButton, 0), m_filter.name(), 24);
    fitText(at(m_frame, GridButtons, OrderButton, 0), m_order.name(), 24);
    at(m_frame, GridEmpty).visible(m_count == 0);
}

void ChoiceGrid::relist() {
    if (!m_table) return;
    // The new count must be in place before the table refreshes, as it reads m_count through its
    // callback. relistFromTop() keeps the same order.
    takeList();
    m_table->setStyle(0);
    m_table->refresh();
}

void ChoiceGrid::relistFromTop() {
    if (!m_table) return;
    takeList();
    m_table->setStyle(1);
    m_table->revalidate(false);
}

void ChoiceGrid::refresh() {
    if (m_table) m_table->refresh();
}

void ChoiceGrid::showCount(const std::string& text) { at(m_frame, GridCount).text(text); }

void ChoiceGrid::showCount(int held, int places) {
    // Only the word in front is translated; 12 held of 50 places adds "12／50" to it.
    showCount(MLanguage::getString("持有: ") + formatText("%1%／%2%", {held, places}));
}

void ChoiceGrid::chooseForNow(int filter, int order) {
    // Both are set before the one relisting, so list() never runs with the new filter and the old
    // order.
    m_filter.chooseForNow(filter);
    m_order.chooseForNow(order);
    relistFromTop();
}

// Null before the grid is shown, for an index outside the list and for a row that the table gives
// no content for. The result is the cell's touch area, not the cell itself.
Node* ChoiceGrid::buttonAt(int index) const {
    const At cell = m_table && index >= 0 && index < m_count ? m_table->contentAt(index) : At();
    return cell ? cell.node()->child(CellArea) : nullptr;
}

void ChoiceGrid::setScrolling(bool scrolls) {
    if (m_table) m_table->enableScrollY(scrolls);
}

void ChoiceGrid::guideOnceSettled(std::function<void()> guide) {
    constexpr double Settling = 0.3;
    // Touches are blocked for the same 0.3 seconds that the guide waits.
    blockTouchesFor(*this, Settling);
    once(Settling, "guide", std::move(guide));
}

// A cell keeps the index that it shows in its notes, so that its touches are wired only once.
Ref<Node> ChoiceGrid::makeCell() {
    const Ref<Node> cell = make<Node>();
    cell->addChild(m_form.makeCell ? m_form.makeCell() : SceneFile::load(m_form.cellFile), 0, CellContent);
    // The index is captured by reference because a cell is made before it has a row. Filled with
    // row 3 and later with row 12, it reports 12 when tapped. The area is the cell's child and
    // must not outlive it, since the number lives in the cell's notes.
    const auto tap = [this, &index = cell->notes().number](UITouchableItem&) {
        MSound::playSound("choose.mp3");
        tapped(index);
    };
    const Ref<UITouchableItem> area = UITouchableItem::createArea(m_form.cell, {.tapped = tap});
    area->setPosition(m_form.cell.middle());
    cell->addChild(area, 2, CellArea);
    if (m_form.canHold) onLongPress(area, [this, &index = cell->notes().number] { held(index); });
    return cell;
}

void ChoiceGrid::fillCell(At cell, int index) {
    Node& node = *cell.node();
    node.notes().number = index;
    fill(cell.child(CellContent), index);
    const Mark mark = markOf(index);
    // The marks are loaded when a cell first needs them and then stay with it, so a grid without
    // marks never pays for them.
    if (mark != Unmarked && !node.child(CellMarks)) {
        node.addChild(SceneFile::load("choice_grid_marks"), 1, CellMarks);
        if (Node* frame = cell.child(CellMarks, 0).place(m_form.cell.middle()).node())
            frame->setSize(m_form.cell);
        // The tick sits 26 inside both far edges: at 94, 114 in a cell of 120 by 140.
        cell.child(CellMarks, 1).place({m_form.cell.width - 26, m_form.cell.height - 26});
    }
    // This runs for unmarked rows too, since a reused cell may still carry the marks of its last
    // row. A mark other than Ticked shows the frame without the tick.
    if (node.child(CellMarks))
        cell.child(CellMarks).visible(mark != Unmarked).child(1).visible(mark == Ticked);
}

// Removal comes first, so a key can be taken out even when the set is full. With a most of 3 and
// a, b, c held, toggling b leaves a, c; d is then added, and e is refused with false.
bool Picks::toggle(const std::string& key) {
    if (std::erase(m_keys, key) > 0) return true;
    if (count() >= m_most) return false;
    m_keys.push_back(key);
    return true;
}

bool Picks::has(const std::string& key) const { return std::ranges::find(m_keys, key) != m_keys.end(); }
