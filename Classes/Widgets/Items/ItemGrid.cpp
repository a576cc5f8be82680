#include "Classes/Widgets/Items/ItemGrid.h"

#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "libs/UI/UITool.h"

namespace {
enum ItemPanelTag { PanelPicture, PanelPlate, PanelName, PanelPrice, PanelDesc };
enum ItemCellTag { ItemPicture, ItemCount };
}  // namespace

void ItemGrid::showItemGrid(Form form) {
    form.cellFile = "bag_cell";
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

void ItemGrid::reload() {
    relist();
    showCount(MBag::used(), MBag::max());
    select(std::max(0, m_selected));
}

void ItemGrid::onChoiceChanged() {
    relistFromTop();
    select(0);
}

void ItemGrid::select(int index) {
    m_selected = std::min(index, count() - 1);
    refresh();
    showSelected();
    const At facts = at(m_panel, 0).visible(m_selected >= 0);
    if (m_selected < 0) return;
    const std::string id = stackAt(m_selected).id;
    const std::string plate = MItem::backPicOfId(id);
    facts.child(PanelPicture).picture(MItem::pictureOfId(id));
    facts.child(PanelPlate).picture(plate.empty() ? plateOfQuality(1) : plate);
    facts.child(PanelName).text(MItem::nameOfId(id)).color(MItem::fontColorOfId(id));
    facts.child(PanelPrice).text(MItem::priceOfId(id));
    facts.child(PanelDesc).text(descAt(m_selected));
    UITool::appearWith(facts.node(), 0.2);
}

std::string ItemGrid::descAt(int index) const { return MItem::descOfId(stackAt(index).id); }

void ItemGrid::fill(At cell, int index) {
    const ItemStack stack = stackAt(index);
    cell.child(ItemPicture).picture(MItem::pictureOfId(stack.id));
    cell.child(ItemCount).text(stack.count);
}
