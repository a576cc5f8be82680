/*
 * Sets up a grid of equipment cards and the button that switches their caption. A derived page
 * gives the keys through listKeys; list stores them in m_keys, where fill and held find a piece by
 * the index of its cell. The chosen caption is kept by MEquip and not here.
 */
#include "Classes/Widgets/Items/EquipGrid.h"

#include "Classes/ModuleBase/Texts/Names.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Widgets/Items/EquipCard.h"

// The last type is itself a choice, so a lastType of 3 asks for four names.
EquipGrid::Form EquipGrid::formOf(const Choices& choices) {
    return {.title = choices.title,
            .emptyText = "没有这样的装备，铁匠铺可以锻造新的装备",
            .filter = {.key = choices.filterKey,
                       .names = namesOf(choices.lastType + 1, MEquip::nameOfFilter),
                       .ofDevice = true},
            .order = {.key = choices.orderKey,
                      .names = namesOf(MEquip::OrderCount, MEquip::nameOfOrder),
                      .initial = choices.initialOrder,
                      .ofDevice = true},
            .showsCoins = true};
}

void EquipGrid::showEquipGrid(Form form) {
    form.cellFile = EquipCardFile;
    showGrid(std::move(form));
    m_captionSwitch = SceneFile::load("equip_caption_switch");
    addChild(m_captionSwitch);
    at(m_captionSwitch, 0).pressed([this] { onMenuSwitchSel(); });
    showCaptionSwitch();
}

void EquipGrid::showCaptionSwitch() {
    // The texts are picked by the value of SelPropType(), so their order has to follow that of the
    // captions.
    at(m_captionSwitch, 0, 0)
        .text(nameAmong({"显示：属性", "显示：等级", "显示：宝石"}, MEquip::SelPropType()));
}

void EquipGrid::onMenuSwitchSel() {
    MEquip::switchSelPropType();
    showCaptionSwitch();
    refresh();
}

int EquipGrid::list() {
    m_keys = listKeys();
    showCount(MEquip::curNum(), MEquip::maxNum());
    return static_cast<int>(m_keys.size());
}

void EquipGrid::fill(At cell, int index) { fillEquipCard(cell, m_keys[index]); }

void EquipGrid::held(int index) {
    // A copy, because erasing from m_keys would shift the indices by which the cells find their
    // pieces.
    std::vector<std::string> pieces = m_keys;
    std::erase(pieces, "");  // The card that takes the present piece off.
    EquipPages::quickEquipDetail(m_keys[index], JsonValue::object({{"equips", JsonValue::listOf(pieces)}}));
}
