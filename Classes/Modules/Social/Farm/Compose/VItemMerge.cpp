/*
 * Shows one farm recipe and carries it out. loadItemInfo fills the page from Smithy, MItem, MBag
 * and MPlayerData, on every entry and again whenever the followed model changes. onMenuMerge
 * checks bag space and shortages, hands the item to MFarm, and afterMerge plays the effects once
 * the callback arrives.
 */
#include "Classes/Modules/Social/Farm/Compose/VItemMerge.h"

#include "Classes/ModuleBase/Texts/Names.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/Forge/Recipes.h"
#include "Classes/Modules/Items/Equip/Model/Smithy.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Social/Farm/Compose/VItemMergeList.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Items/SmithyShow.h"

const ViewBindings<VItemMerge> VItemMerge::bindings = {
    {"m_Item_Pic", &VItemMerge::m_Item_Pic},
    {"m_Material_Back", &VItemMerge::m_Material_Back},
    {"m_pMenuItemMerge", &VItemMerge::m_pMenuItemMerge},
    {"m_Item_name", &VItemMerge::m_Item_name},
    {"m_Item_desc", &VItemMerge::m_Item_desc},
    {"m_Cur_FarmPoint", &VItemMerge::m_Cur_FarmPoint},
    {"m_Con_FarmPoint", &VItemMerge::m_Con_FarmPoint},
    {"onMenuMerge", &VItemMerge::onMenuMerge},
    {"onMenuBack", &VItemMerge::onMenuBack},
};

// Defined here, where VWElement is complete, since the header only declares it.
VItemMerge::VItemMerge() = default;
VItemMerge::~VItemMerge() = default;

void VItemMerge::onEnter() {
    VScene::onEnter();
    // Stands before the first-entry test, so the amounts are fresh after a return, for instance
    // from tidying the bag.
    loadItemInfo();
    if (!isFirstEntry()) return;
    VWButton::layOn(m_pMenuItemMerge, "making");
    followModel([this] { loadItemInfo(); });
}

void VItemMerge::loadItemInfo() {
    const Amount cost = Smithy::farmPointOfCompose(id());
    m_Item_Pic->setElement({.type = Element::Item, .id = id()});
    at(m_Item_name)
        .text(formatText("%1%x%2%", {MItem::nameOfId(id()), MBag::countOfId(id())}))
        .color(MItem::fontColorOfId(id()));
    at(m_Item_desc).text(MItem::descOfId(id()));
    // Points equal to the cost are enough: 100 held against a cost of 100 is no shortage, 99 is.
    showShortage(at(m_Cur_FarmPoint).text(MPlayerData::farmPoint()), MPlayerData::farmPoint() < cost);
    at(m_Con_FarmPoint).text(wordsAnd("消耗农场点: ", cost));
    at(m_pMenuItemMerge).ready(!shortageOf(id()));
    // Recipe slots count from 1 and double as child tags. A slot without a need is hidden and
    // skipped, so a recipe of two materials leaves the remaining places invisible.
    for (int slot = 1; slot <= Smithy::MaterialCount; ++slot) {
        const ItemStack needed = Smithy::materialOfCompose(id(), slot);
        const At place = at(m_Material_Back, slot).visible(needed.count > 0);
        if (needed.count <= 0) continue;
        if (auto* material = place.child(0).as<VWElement>())
            material->setElement({.type = Element::Item, .id = needed.id});
        showNeed(place.child(1), MBag::countOfId(needed.id), needed.count);
    }
}

void VItemMerge::onMenuMerge() {
    // A full bag is dealt with first, as the new item needs room; the player can go straight to
    // the bag from the question.
    if (MBag::isFull())
        return ask({.body = "物品包裹已满，请先整理", .cancel = "确定", .ok = "整理"}, [](bool tidies) {
            if (tidies) MBag::instance()->showView();
        });
    // Null means that nothing is short; otherwise the text itself is the message.
    if (const char* shortage = shortageOf(id())) return toast(shortage);
    MFarm::startItemCompose(id(), {this, [](VItemMerge& page) { page.afterMerge(); }});
}

// The effects run in a chain: 1, 3 and 4 start together, 2 follows when 4 ends, and after it the
// touches are freed and the success is announced. The cover has to last to the end of that chain.
void VItemMerge::afterMerge() {
    const Weak<Node> cover = blockTouches(*this);
    MSound::playSound("ore.mp3", 0.1);
    // Visible places are the slots this recipe uses, as left by loadItemInfo.
    for (const Ref<Node>& place : m_Material_Back->children())
        if (place->isVisible()) flash(place, "animates/forge/forging_1", {});
    flash(m_Material_Back, "animates/forge/forging_3", {});
    flash(m_Material_Back, "animates/forge/forging_4", {}, [=, this] {
        flash(m_Material_Back, "animates/forge/forging_2", {}, [=, this] {
            if (cover) cover->removeFromParent();
            toast(MLanguage::getString("恭喜你成功合成了“%1%”", {MItem::nameOfId(id())}));
        });
    });
}

void VItemMerge::onMenuBack() { runPage<VItemMergeList>(); }
