/*
 * Three pages on which the player picks something: a piece to strengthen, a piece to inlay, or a
 * gem for a hole. The two for equipment set up a form, supply the keys for the present filter and
 * order, and pass the tapped piece on together with the way back they were given. The one for gems
 * hands the pick to Inlay and returns to the inlay page.
 */
#include "Classes/Modules/Items/Equip/Lists/EquipChoosers.h"

#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Equip/Model/Inlay.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Widgets/Cards/CountTab.h"
#include "Classes/Widgets/Cards/GradeCard.h"

namespace {

// The numbers are child tags in the cell's layout, so they must follow it, the jump to 3 included.
enum GemCellTag { GemCard, GemNone = 3 };
enum GemCardTag { GemFace, GemStat, GemCount, GemValue, GemContracted };

}  // namespace

const ViewBindings<VStrenEquipSelection> VStrenEquipSelection::bindings = {};

void VStrenEquipSelection::onEnter() {
    EquipGrid::onEnter();
    if (!isFirstEntry()) return;
    Form form = formOf({.title = "选择强化装备",
                        .filterKey = "stren_equip_filter",
                        .orderKey = "stren_equip_order",
                        .lastType = MEquip::Helmet,
                        .initialOrder = MEquip::GradeDown});
    // Has to be set before the form is handed to the grid.
    form.canHold = true;
    showEquipGrid(form);
}

std::vector<std::string> VStrenEquipSelection::listKeys() { return MEquip::strenEquips(filter(), order()); }

// The index counts within the keys as last listed by filter and order.
void VStrenEquipSelection::tapped(int index) { EquipPages::didSelectEquip(keys()[index], wayBack()); }

void VStrenEquipSelection::onMenuBack() { EquipPages::backToCity(); }

const ViewBindings<VMosaicEquipSelection> VMosaicEquipSelection::bindings = {};

void VMosaicEquipSelection::onEnter() {
    EquipGrid::onEnter();
    if (!isFirstEntry()) return;
    Form form = formOf({.title = "选择镶嵌装备",
                        .filterKey = "mosaic_equip_filter",
                        .orderKey = "mosaic_equip_order",
                        .lastType = MEquip::Treasure,
                        .initialOrder = MEquip::GradeDown});
    form.canHold = true;
    showEquipGrid(form);
}

std::vector<std::string> VMosaicEquipSelection::listKeys() { return MEquip::myEquips(filter(), order()); }

void VMosaicEquipSelection::tapped(int index) { EquipPages::didSelectMosaicEquip(keys()[index], wayBack()); }

void VMosaicEquipSelection::onMenuBack() { EquipPages::backToCity(); }

const ViewBindings<VGemSelection> VGemSelection::bindings = {};

void VGemSelection::onEnter() {
    ChoiceGrid::onEnter();
    if (isFirstEntry())
        showGrid({.title = "选择宝石",
                  .ground = "gems",
                  .emptyText = "没有合适的宝石，铁匠铺可以合成宝石",
                  .cellFile = "gemSelection_cell"});
}

int VGemSelection::list() {
    m_gems = Inlay::gemsForHole(hole());
    // When the hole already has a gem in the inlay in hand, an empty Gem goes first as the choice
    // of none. With 3 fitting gems that makes 4 cells, and the gems start at index 1.
    if (!Inlay::newAddGem(hole()).empty()) m_gems.insert(m_gems.begin(), Gem{});
    return static_cast<int>(m_gems.size());
}

void VGemSelection::fill(At cell, int index) {
    const Gem& gem = m_gems[index];
    // Either this or the card is visible, and both are set each time, so a cell filled anew keeps
    // nothing of its former state.
    cell.child(GemNone).visible(gem.id.empty());
    const At card = cell.child(GemCard).visible(!gem.id.empty());
    if (gem.id.empty()) return;
    const int type = MItem::outputOfGem(gem.id).type;
    showFace(card.child(GemFace),
             {MItem::nameOfId(gem.id), MItem::pictureOfId(gem.id), MItem::qualityOfId(gem.id)});
    // A skill is told by its description and has no number; other gems show the name of their stat
    // and its value.
    card.child(GemStat).text(type == EquipGem::Skill ? MItem::bzDescOfId(gem.id)
                                                     : EquipGem::nameOfType(type));
    showCountTab(card.child(GemCount), gem.count);
    card.child(GemValue).text(type == EquipGem::Skill ? "" : std::to_string(gem.value()));
    card.child(GemContracted).visible(gem.isContracted());
}

void VGemSelection::tapped(int index) {
    // Index 0 may be the empty Gem, which is passed on like the others. The pick has to reach
    // Inlay before the page that shows it opens.
    Inlay::didSelectGem(hole(), m_gems[index]);
    EquipPages::showEquipMosaic();
}

// Leaves without a pick, so nothing is passed to Inlay.
void VGemSelection::onMenuBack() { EquipPages::showEquipMosaic(); }
