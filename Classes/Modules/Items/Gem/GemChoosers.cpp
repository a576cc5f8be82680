/*
 * Lets the player choose gems and materials: a bag of gems, a grid for picking materials, and a
 * dialog for the gems set in a piece. Both grids store the player's order in MGem and then fetch
 * the list that MGem makes of it, and their indices refer to that fetched copy. Material picks
 * stay with the page until they are confirmed. The choices lead on to the gem's detail page.
 */
#include "Classes/Modules/Items/Gem/GemChoosers.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Gem/MGem.h"
#include "Classes/Modules/Items/Gem/VGem.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "engine/At.h"
#include "engine/time/Actions.h"

namespace {

ListChoice::Form starsOfGems(int chosen) {
    return {.names = namesOf(HighestQuality, nameOfStars), .initial = chosen};
}

}  // namespace

const ViewBindings<VGemBag> VGemBag::bindings = {
    {"m_pNodeBelong", &VGemBag::m_pNodeBelong},
    {"m_pMenuItemUse", &VGemBag::m_pMenuItemUse},
    {"onMenuUse", &VGemBag::onMenuUse},
    {"onMenuSell", &VGemBag::onMenuSell},
};

void VGemBag::onEnter() {
    ItemGrid::onEnter();
    if (!isFirstEntry()) return;
    showItemGrid({.title = "宝石",
                  .filter = {.names = namesOf(2, MGem::nameOfGemFilter), .initial = MGem::getGemFilter()},
                  .order = starsOfGems(MGem::getGemOrder()),
                  .ordersByStars = true});
}

// The filter and order have to be stored first, because getShowGems takes no arguments and goes by
// what MGem holds. The count comes last, once m_gems is replaced.
int VGemBag::list() {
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
    // With nothing selected the index is negative, so an empty gem stands in and the button is
    // disabled whatever obstacleOf says of it.
    const Gem gem = selected() >= 0 ? m_gems[selected()] : Gem{};
    showWhereInlaid(m_pNodeBelong, gem);
    at(m_pMenuItemUse).enabled(selected() >= 0).ready(!MGem::obstacleOf(gem.id));
}

void VGemBag::onMenuUse() {
    if (selected() >= 0) MGem::showGemDetail(m_gems[selected()]);
}

void VGemBag::onMenuSell() { EquipPages::enterMosaic(); }

void VGemBag::onMenuBack() { EquipPages::backToCity(); }

const ViewBindings<VGemMaterialSelect> VGemMaterialSelect::bindings = {
    {"m_pNodeTip", &VGemMaterialSelect::m_pNodeTip},
    {"m_pMenuItemExpand", &VGemMaterialSelect::m_pMenuItemExpand},
    {"onMenuExpand", &VGemMaterialSelect::onMenuExpand},
    {"onMenuSell", &VGemMaterialSelect::onMenuSell},
};

void VGemMaterialSelect::onEnter() {
    ItemGrid::onEnter();
    if (!isFirstEntry()) return;
    // Starts from the picks confirmed earlier, and before the grid is built, since markOf reads
    // them for the ticks. It is a copy: leaving by the back button keeps the earlier choice.
    m_picked = MGem::getSelMaterials();
    showItemGrid(
        {.title = "选择材料", .order = starsOfGems(MGem::getMaterialOrder()), .ordersByStars = true});
    at(m_pNodeTip).run(act::blink(1, 100));
}

int VGemMaterialSelect::list() {
    MGem::setMaterialOrder(order());
    m_materials = MGem::getShowMaterials();
    return count();
}

// A pick the bag no longer covers is dropped whole, not cut down: 3 picked with 2 left removes the
// stack. This precedes the base's update so that its marks and buttons go by the remaining picks.
void VGemMaterialSelect::onModelChanged() {
    std::erase_if(m_picked,
                  [](const ItemStack& picked) { return MBag::countOfId(picked.id) < picked.count; });
    ItemGrid::onModelChanged();
}

void VGemMaterialSelect::tapped(int index) {
    const ItemStack& material = m_materials[index];
    // Tapping a picked material takes it off again, found by id because the list may have been
    // fetched anew since. Otherwise the whole stack is added if a slot is free; with all slots
    // taken the tap only selects the cell.
    const bool wasPicked =
        std::erase_if(m_picked, [&](const ItemStack& picked) { return picked.id == material.id; });
    if (!wasPicked && m_picked.size() < MGem::MaterialSlots) m_picked.push_back(material);
    select(index);
}

// To pick none is a choice only for whoever had some.
void VGemMaterialSelect::showSelected() {
    at(m_pMenuItemExpand).ready(!m_picked.empty() || !MGem::getSelMaterials().empty());
}

ChoiceGrid::Mark VGemMaterialSelect::markOf(int index) const {
    return std::ranges::count(m_picked, m_materials[index].id, &ItemStack::id) > 0 ? Ticked : Unmarked;
}

void VGemMaterialSelect::onMenuExpand() {
    // Stored before leaving, as this is the one place where the picks reach MGem.
    MGem::setSelMaterials(m_picked);
    onMenuBack();
}

void VGemMaterialSelect::onMenuSell() { EquipPages::enterMosaic(); }

// Returns to the gem whose materials are being chosen, which MGem remembers, as this page does not
// hold it.
void VGemMaterialSelect::onMenuBack() { MGem::showGemDetail(MGem::getSelGemData()); }

const ViewBindings<VWGemOnEquipSelect> VWGemOnEquipSelect::bindings = {
    {"m_spKuang1", &VWGemOnEquipSelect::m_spKuang1},
    {"m_spKuang2", &VWGemOnEquipSelect::m_spKuang2},
    {"m_spSelect1", &VWGemOnEquipSelect::m_spSelect1},
    {"m_spSelect2", &VWGemOnEquipSelect::m_spSelect2},
    {"m_labelName1", &VWGemOnEquipSelect::m_labelName1},
    {"m_labelName2", &VWGemOnEquipSelect::m_labelName2},
    {"m_labelValue1", &VWGemOnEquipSelect::m_labelValue1},
    {"m_labelValue2", &VWGemOnEquipSelect::m_labelValue2},
    {"onMenuGem", &VWGemOnEquipSelect::onMenuGem, PressSound{"choose.mp3"}},
    {"onMenuQiyue", &VWGemOnEquipSelect::onMenuQiyue},
    {"onMenuClose", &VWGemOnEquipSelect::exit},
};

// The gems are set after loading, so they are drawn from here and not by the loader. A layout that
// fails to load gives null.
Ref<VWGemOnEquipSelect> VWGemOnEquipSelect::createFromCCB(const Gems& gems) {
    const Ref<VWGemOnEquipSelect> dialog = loadView<VWGemOnEquipSelect>("equipment_10_t");
    if (!dialog) return nullptr;
    dialog->m_gems = gems;
    dialog->showGems();
    return dialog;
}

void VWGemOnEquipSelect::showGems() {
    const auto show = [](const Gem& gem, At picture, At name, At effect) {
        showFramed(picture.visible(true), MItem::pictureOfId(gem.id), MItem::qualityOfId(gem.id));
        name.text(MItem::nameOfId(gem.id)).color(MItem::fontColorOfId(gem.id));
        effect.text(gem.effect());
    };
    // The layout has two places, so a third gem would not be shown.
    if (m_gems.size() > 0) show(m_gems[0], at(m_spKuang1), at(m_labelName1), at(m_labelValue1));
    if (m_gems.size() > 1) show(m_gems[1], at(m_spKuang2), at(m_labelName2), at(m_labelValue2));
    // A lone gem moves to the middle of the dialog's width and keeps its height.
    if (m_gems.size() == 1 && m_spKuang1)
        m_spKuang1->setPosition(size().middle().x, m_spKuang1->position().y);
}

void VWGemOnEquipSelect::onMenuGem(Node& sender) {
    // The button's tag is the index into m_gems. Pressing the chosen gem again gives -1, which
    // clears both marks.
    m_selected = sender.tag() == m_selected ? -1 : sender.tag();
    at(m_spSelect1).visible(m_selected == 0);
    at(m_spSelect2).visible(m_selected == 1);
}

void VWGemOnEquipSelect::onMenuQiyue() {
    // The upper bound matters too: with a single gem, a press on the second place would leave 1
    // selected.
    if (m_selected < 0 || m_selected >= std::ssize(m_gems)) return toast("请选择宝石");
    MGem::showGemDetail(m_gems[m_selected]);
}
