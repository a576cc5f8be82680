/*
 * Fills three grids with the player's heroes, equipment and items, and reports the id behind the
 * tapped cell before the page closes. The grids are set up at the first entry, and later entries
 * keep them. Heroes and equipment are listed by keys that are turned into ids when picked, while
 * the item page works with indices into the bag's own list.
 */
#include "Classes/Modules/Social/Bathhouse/Pickers/BathhousePickers.h"

#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Widgets/Cards/CountTab.h"
#include "Classes/Widgets/Cards/Frames.h"

const ViewBindings<VBathhouseHero> VBathhouseHero::bindings = {};
const ViewBindings<VBathhouseEquip> VBathhouseEquip::bindings = {};
const ViewBindings<VBathhouseItem> VBathhouseItem::bindings = {};

void VBathhouseHero::onEnter() {
    HeroGrid::onEnter();
    if (!isFirstEntry()) return;
    Form form = formOf("展示武将", "hero", OrdersWithoutAwakening, MHero::ByDefault);
    form.order.values = OrdersWithoutAwakening;  // As the bag stores it.
    // There is nothing to do here but pick, so holding a cell is switched off.
    form.canHold = false;
    showHeroGrid(form);
}

void VBathhouseHero::onMenuSelect(Key key) {
    picked(MHero::idOfKey(key));
    popScene();
}

void VBathhouseEquip::onEnter() {
    EquipGrid::onEnter();
    if (!isFirstEntry()) return;
    Form form = formOf({.title = "展示装备",
                        .filterKey = MEquip::BagFilterKey,
                        .orderKey = MEquip::BagOrderKey,
                        .lastType = MEquip::Helmet,
                        .initialOrder = MEquip::GradeDown});
    form.canHold = false;
    showEquipGrid(form);
}

// Asked with the grid's present filter and order; `tapped` relies on its index pointing into the
// same keys.
std::vector<std::string> VBathhouseEquip::listKeys() { return MEquip::strenEquips(filter(), order()); }

void VBathhouseEquip::tapped(int index) {
    // The key names the player's own piece, the id its kind, and the chat shows kinds.
    picked(MEquip::idOfKey(keys()[index]));
    popScene();
}

void VBathhouseItem::onEnter() {
    ChoiceGrid::onEnter();
    if (!isFirstEntry()) return;
    showGrid({.title = "展示物品",
              .cellFile = "bag_cell",
              .filter = {.names = namesOf(MItem::EquipMaterial + 1, MBag::nameOfFilter),
                         .initial = MBag::filter()},
              .order = {.names = namesOf(MBag::OrderCount, MBag::nameOfOrder), .initial = MBag::order()},
              .area = {80, 50, 1120, 565},
              .cell = {140, 145},
              .columns = 8});
    showCount(MBag::used(), MBag::max());
}

// Writes the choice into the bag itself, which then filters and sorts. It has to run before `fill`
// and `tapped`, whose indices count in the bag's resulting list.
int VBathhouseItem::list() {
    MBag::filterBy(filter());
    MBag::sortBy(order());
    return MBag::size();
}

void VBathhouseItem::fill(At cell, int index) {
    const std::string id = MBag::idAtIndex(index);
    showFramed(cell.child(0), MItem::pictureOfId(id), MItem::qualityOfId(id));
    showCountTab(cell.child(1), MBag::countAtIndex(index));
}

// Looks the id up at the time of the tap, so the bag's list must not have been rearranged since
// the cells were filled.
void VBathhouseItem::tapped(int index) {
    picked(MBag::idAtIndex(index));
    popScene();
}
