/*
 * Shows pieces of equipment as a grid of cards, with a count of the store and a button that
 * switches what the cards say. list() keeps the keys it fetched, and fill() and held() look pieces
 * up in them by index, so list() has to run before either.
 */
#include "Classes/Modules/Equip/Lists/EquipGrid.h"

#include "Classes/Modules/Equip/Lists/EquipCard.h"
#include "Classes/Modules/Equip/MEquip.h"
#include "Classes/Modules/Equip/Piece/EquipStand.h"
#include "Classes/Modules/Item/Names.h"

EquipGrid::Form EquipGrid::formOf(const std::string& title, const std::string& stem, int lastType,
                                  int initialOrder) {
    return {.title = title,
            .filter = {.key = stem + "_filter",
                       .names = namesOf(lastType + 1, MEquip::nameOfFilter),
                       .ofDevice = true},
            .order = {.key = stem + "_order",
                      .names = namesOf(MEquip::OrderCount, MEquip::nameOfOrder),
                      .initial = initialOrder,
                      .ofDevice = true},
            .showsCoins = true};
}

void EquipGrid::showEquipGrid(Form form) {
    form.cellFile = EquipCardFile;
    showGrid(std::move(form));
    showHoldings();
    const Ref<Node> menu = SceneFile::load("equip_caption_switch");
    addChild(menu);
    const auto showCaption = [button = at(menu, 0)] {
        // The texts stand in the order of MEquip::Caption, whose value picks one.
        button.child(0).text(nameAmong({"显示：属性", "显示：等级", "显示：宝石"}, MEquip::SelPropType()));
    };
    showCaption();
    at(menu, 0).pressed([=, this] {
        MEquip::switchSelPropType();
        showCaption();
        // The cards already on show still carry the old caption until they are filled again.
        refresh();
    });
}

void EquipGrid::showHoldings() { showCount(MEquip::curNum(), MEquip::maxNum()); }

int EquipGrid::list() {
    m_keys = listKeys();
    return static_cast<int>(m_keys.size());
}

void EquipGrid::fill(At cell, int index) { fillEquipCard(cell, m_keys[index]); }

void EquipGrid::held(int index) { MEquip::quickEquipDetail(m_keys[index], withEquips({}, m_keys)); }
