/*
 * Lets the player look through gems, pick materials and choose among the gems on a piece. The two
 * grids store their order in MGem, the bag its filter too, and then fetch what they show from
 * there. Picked materials stay in the page until they are confirmed. The dialog works on its own
 * copy of the gems and redraws its buttons after each tap. All three lead on to MGem's detail
 * page.
 */
#include "Classes/Modules/Gem/GemChoosers.h"

#include <algorithm>

#include "Classes/Models/Quality.h"
#include "Classes/Modules/Equip/MEquip.h"
#include "Classes/Modules/Gem/MGem.h"
#include "Classes/Modules/Gem/VGem.h"
#include "Classes/Modules/Item/MItem.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/Actions.h"

namespace {

ListChoice::Form starsOfGems(int chosen) {
    return {.names = namesOf(HighestQuality, nameOfStars), .initial = chosen};
}

}  // namespace

const ViewBindings<VGemBag> VGemBag::bindings = {
    {"m_pNodeBelong", &VGemBag::m_pNodeBelong},
    {"m_pMenuItemUse", &VGemBag::m_pMenuItemUse},
    {"onMenuContract", &VGemBag::onMenuContract},
    {"onMenuInlay", &VGemBag::onMenuInlay},
};

void VGemBag::onEnter() {
    ItemGrid::onEnter();
    // The grid is set up once, at the first entry; coming back only reloads it.
    if (!isFirstEntry()) return reload();
    showItemGrid({.title = "宝石",
                  .filter = {.names = namesOf(2, MGem::nameOfGemFilter), .initial = MGem::getGemFilter()},
                  .order = starsOfGems(MGem::getGemOrder()),
                  .ordersByStars = true});
}

int VGemBag::list() {
    // getShowGems takes no arguments, so filter and order have to be in MGem before it is called.
    MGem::setGemFilter(filter());
    MGem::setGemOrder(order());
    m_gems = MGem::getShowGems();
    return count();
}

std::string VGemBag::descAt(int index) const {
    return MItem::descOfGem(m_gems[index].id, m_gems[index].value());
}

void VGemBag::fill(At cell, int index) {
    ItemGrid::fill(cell, index);
    cell.child(BadgeTag).visible(m_gems[index].isInlaid());
}

void VGemBag::showSelected() {
    // A negative selection means none; an empty Gem then stands in for the selected one, and the
    // button for using it is disabled.
    showWhereInlaid(m_pNodeBelong, selected() >= 0 ? m_gems[selected()] : Gem{});
    at(m_pMenuItemUse).enabled(selected() >= 0);
}

void VGemBag::onMenuContract() {
    if (selected() >= 0) MGem::showGemDetail(m_gems[selected()]);
}

void VGemBag::onMenuInlay() { MEquip::enterMosaic(); }

void VGemBag::onMenuBack() { MEquip::backToCity(); }

const ViewBindings<VGemMaterialSelect> VGemMaterialSelect::bindings = {
    {"m_pNodeTip", &VGemMaterialSelect::m_pNodeTip},
    {"onMenuConfirm", &VGemMaterialSelect::onMenuConfirm},
};

void VGemMaterialSelect::onEnter() {
    ItemGrid::onEnter();
    if (!isFirstEntry()) return;
    // Starts from the materials confirmed last. This has to come before the grid is shown, because
    // markOf reads m_picked for the ticks.
    m_picked = MGem::getSelMaterials();
    showItemGrid(
        {.title = "选择材料", .order = starsOfGems(MGem::getMaterialOrder()), .ordersByStars = true});
    if (m_pNodeTip) m_pNodeTip->run(act::blink(1, 100));
}

int VGemMaterialSelect::list() {
    MGem::setMaterialOrder(order());
    m_materials = MGem::getShowMaterials();
    return count();
}

// Tapping toggles: a material already picked is taken out, another is added while a slot is free.
// With all slots taken a new one is not picked, but it is still selected.
void VGemMaterialSelect::tapped(int index) {
    const ItemStack& material = m_materials[index];
    const bool wasPicked =
        std::erase_if(m_picked, [&](const ItemStack& picked) { return picked.id == material.id; });
    if (!wasPicked && m_picked.size() < MGem::MaterialSlots) m_picked.push_back(material);
    select(index);
}

ChoiceGrid::Mark VGemMaterialSelect::markOf(int index) const {
    // Compares ids and not positions, so the ticks stay with their materials when the order
    // changes.
    return std::ranges::count(m_picked, m_materials[index].id, &ItemStack::id) > 0 ? Ticked : Unmarked;
}

// Only here do the picks reach MGem; leaving by onMenuBack alone drops them and keeps the earlier
// choice.
void VGemMaterialSelect::onMenuConfirm() {
    MGem::setSelMaterials(m_picked);
    onMenuBack();
}

void VGemMaterialSelect::onMenuBack() { MGem::showGemDetail(MGem::getSelGemData()); }

const ViewBindings<VWGemOnEquipSelect> VWGemOnEquipSelect::bindings = {
    {"m_pNodeGems", &VWGemOnEquipSelect::m_pNodeGems},
    {"onMenuGem", &VWGemOnEquipSelect::onMenuGem, PressSound{"choose.mp3"}},
    {"onMenuQiyue", &VWGemOnEquipSelect::onMenuQiyue},
    {"onMenuClose", &VWGemOnEquipSelect::exit},
};

// The gems must be set before showGems draws them. Null when the layout can't be loaded.
Ref<VWGemOnEquipSelect> VWGemOnEquipSelect::createFromCCB(const Gems& gems) {
    const Ref<VWGemOnEquipSelect> dialog = loadView<VWGemOnEquipSelect>("equipment_10_t");
    if (!dialog) return nullptr;
    dialog->m_gems = gems;
    dialog->showGems();
    return dialog;
}

// Draws all holes anew, so it can be called after any change. With two gems, places 0 and 1 are
// filled and the buttons of the others hidden; child 0 is seen only at the selected place.
void VWGemOnEquipSelect::showGems() {
    for (int place = 0; place < MEquip::HoleCount; ++place) {
        const At button = at(m_pNodeGems, place).visible(place < std::ssize(m_gems));
        if (place >= std::ssize(m_gems)) continue;
        const Gem& gem = m_gems[place];
        button.picture(MItem::pictureOfId(gem.id));
        button.child(0).visible(place == m_selected);
        button.child(10).text(MItem::nameOfId(gem.id)).color(MItem::fontColorOfId(gem.id));
        button.child(11).text(gem.effect());
    }
}

void VWGemOnEquipSelect::onMenuGem(Node& sender) {
    // The button's tag is the place of its gem. With 1 selected, tapping 2 selects 2, and tapping
    // 1 again gives -1, no selection.
    m_selected = sender.tag() == m_selected ? -1 : sender.tag();
    showGems();
}

void VWGemOnEquipSelect::onMenuQiyue() {
    // The range is tested at both ends, as the selection may be -1 or lie beyond the gems given.
    if (m_selected < 0 || m_selected >= std::ssize(m_gems)) return toast("请选择宝石");
    MGem::showGemDetail(m_gems[m_selected]);
}
