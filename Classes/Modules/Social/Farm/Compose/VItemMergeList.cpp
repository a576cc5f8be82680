/*
 * Lists the farm's recipes, with a row for each that tells what the item does, how many are held
 * and whether it can be made. The ids are read once on first entry and showFarmRecipe fills the
 * rows from them. A row's button opens the detail page through MFarm, where the making itself
 * takes place.
 */
#include "Classes/Modules/Social/Farm/Compose/VItemMergeList.h"

#include "Classes/ModuleBase/Texts/Names.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/Forge/Recipes.h"
#include "Classes/Modules/Items/Equip/Model/Smithy.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"

namespace {

constexpr int FarmRecipes = 5;
enum MergeCellTag { MergeItem, MergeName, MergeStars, MergeGain, MergeHeld, MergeState, MergeButton };

void showFarmRecipe(At cell, const std::string& id) {
    // Null if the item can be made, otherwise the reason. The one pointer decides the grey
    // picture, the text and its style, so these three can't disagree.
    const char* shortage = shortageOf(id);
    if (auto* item = cell.child(MergeItem).as<VWElement>()) {
        item->setElement({.type = Element::Item, .id = id});
        item->setGray(shortage);
    }
    cell.child(MergeName).text(MItem::nameOfId(id)).color(MItem::fontColorOfId(id));
    showStars(cell.child(MergeStars), MItem::qualityOfId(id));
    cell.child(MergeGain).text(MItem::descOfId(id));
    cell.child(MergeHeld).text(wordsAnd("持有数", MBag::countOfId(id)));
    cell.child(MergeState)
        .text(MLanguage::getString(shortage ? shortage : "可以合成"))
        .style(shortage ? "bad" : "good");
    // The button keeps its own copy of the id, because the reference passed in need not outlive
    // this call.
    cell.child(MergeButton).pressed([id] { MFarm::showItemMergeDetail(id); });
}

}  // namespace

const ViewBindings<VItemMergeList> VItemMergeList::bindings = {
    {"m_pNodeList", &VItemMergeList::m_pNodeList},
    {"m_pNodeEmpty", &VItemMergeList::m_pNodeEmpty},
    {"onMenuBack", &VItemMergeList::onMenuBack, PressSound{"higher.mp3"}},
};

void VItemMergeList::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    const std::vector<std::string> ids = Smithy::curComposes(FarmRecipes);
    // Without recipes a notice takes the place of the rows.
    at(m_pNodeEmpty).visible(ids.empty());
    // Both lambdas hold copies of the list, since the local one ends with onEnter while rows are
    // still to be filled.
    listRows(m_pNodeList, {.cell = {1120, 160},
                           .count = [ids] { return std::ssize(ids); },
                           .file = "farmMerge_cell",
                           .fill = [ids](At cell, int index) { showFarmRecipe(cell, ids[index]); }});
}

void VItemMergeList::onMenuBack() { MFarm::instance()->showView(); }
