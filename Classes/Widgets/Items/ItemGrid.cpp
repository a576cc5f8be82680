/*
 * Runs a grid of item stacks with one of them selected and described on a panel. Taps, changed
 * filters and changed data end in select, which stores index and key, has the marks redrawn and
 * fills the panel. The key is kept beside the index because stacks move when the data changes.
 */
#include "Classes/Widgets/Items/ItemGrid.h"

#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/Widgets/Cards/CountTab.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "libs/UI/UITool.h"

namespace {
enum ItemPanelTag { PanelPicture, PanelPlate, PanelName, PanelPrice, PanelDesc };
enum ItemCellTag { ItemPicture, ItemCount };
}  // namespace

void ItemGrid::showItemGrid(Form form) {
    form.emptyText = "没有这样的物品，征战的战利品会放在这里";
    form.cellFile = "bag_cell";
    // Eight columns of 140 fill the width of 1120, and three rows of 145 the height of 435.
    form.area = {80, 184, 1120, 435};
    form.cell = {140, 145};
    form.columns = 8;
    form.showsCoins = true;
    showGrid(std::move(form));
    m_panel = SceneFile::load("item_panel");
    addChild(m_panel, -1);
    showCount(MBag::used(), MBag::max());
    select(0);
}

void ItemGrid::onModelChanged() {
    // Has to come first: findSelected searches the new list for the old key.
    relist();
    showCount(MBag::used(), MBag::max());
    select(findSelected());
}

// The nearest stack of what was selected; when none is left, what has moved into its place.
int ItemGrid::findSelected() const {
    // Stands at 0 when nothing was selected. With 5 selected and the same key now at 2 and 6, the
    // result is 6; of two equally near the earlier one wins.
    const int before = std::max(0, m_selected);
    int nearest = -1;
    for (int index = 0; index < count(); ++index)
        if (keyAt(index) == m_selectedKey &&
            (nearest < 0 || std::abs(index - before) < std::abs(nearest - before)))
            nearest = index;
    return nearest < 0 ? before : nearest;
}

void ItemGrid::onChoiceChanged() {
    relistFromTop();
    select(0);
}

void ItemGrid::select(int index) {
    // With five stacks an index of 7 becomes 4; with none the result is -1, which the panel takes
    // as nothing selected.
    m_selected = std::min(index, count() - 1);
    const std::string key = m_selected < 0 ? "" : keyAt(m_selected);
    // Stores the new key and compares the old one with it, so the panel doesn't appear anew when
    // only the count or the place of the same item has changed.
    const bool isAnother = std::exchange(m_selectedKey, key) != key;
    refresh();
    showSelected();
    showPanel();
    if (isAnother && m_selected >= 0) UITool::appearWith(at(m_panel, 0).node(), 0.2);
}

void ItemGrid::showPanel() {
    const At facts = at(m_panel, 0).visible(m_selected >= 0);
    // Must precede stackAt, which has no stack for -1.
    if (m_selected < 0) return;
    const std::string id = stackAt(m_selected).id;
    const std::string plate = MItem::backPicOfId(id);
    showFramed(facts.child(PanelPicture), MItem::pictureOfId(id), MItem::qualityOfId(id));
    facts.child(PanelPlate).picture(plate.empty() ? plateOfQuality(1) : plate);
    facts.child(PanelName).text(MItem::nameOfId(id)).color(MItem::fontColorOfId(id));
    facts.child(PanelPrice).text(MItem::priceOfId(id));
    fitText(facts.child(PanelDesc), descAt(m_selected), 24);
}

std::string ItemGrid::descAt(int index) const { return MItem::descOfId(stackAt(index).id); }

void ItemGrid::fill(At cell, int index) {
    const ItemStack stack = stackAt(index);
    showFramed(cell.child(ItemPicture), MItem::pictureOfId(stack.id), MItem::qualityOfId(stack.id));
    showCountTab(cell.child(ItemCount), stack.count);
}
