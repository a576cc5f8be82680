/*
 * Each button of the ring first closes it through close() and goes on only if that was the first
 * tap. The flag given to close() tells the hero's page whether to open the ring again on return.
 * Pages that are opened receive the way back stored in the slot.
 */
#include "Classes/Modules/Heroes/Character/Detail/VEquipMenu.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "engine/time/Actions.h"

const ViewBindings<VEquipMenu> VEquipMenu::bindings = {
    {"m_turntable_Circle", &VEquipMenu::m_turntable_Circle},
    {"m_pMenuItemStren", &VEquipMenu::m_pMenuItemStren},
    {"onMenuClose", &VEquipMenu::onMenuClose, silent},
    {"onMenuDetail", &VEquipMenu::onMenuDetail},
    {"onMenuChange", &VEquipMenu::onMenuChange},
    {"onMenuStren", &VEquipMenu::onMenuStren},
    {"onMenuMosic", &VEquipMenu::onMenuMosic},
    {"onMenuUnload", &VEquipMenu::onMenuUnload},
};

Ref<VEquipMenu> VEquipMenu::createFromCCB(Slot slot, ForView<bool> close, ForView<> unloaded) {
    const auto menu = loadView<VEquipMenu>("char_EquipMenu.ccbi");
    if (!menu) return nullptr;
    menu->m_slot = std::move(slot);
    menu->m_close = std::move(close);
    menu->m_unloaded = std::move(unloaded);
    // A treasure has no level, so it can't be strengthened.
    at(menu->m_pMenuItemStren).visible(MEquip::typeOfKey(menu->piece()) != MEquip::Treasure);
    if (menu->m_turntable_Circle) menu->m_turntable_Circle->run(act::forever(act::rotateBy(1, -60)));
    MSound::playSound("iron_mat.mp3");
    return menu;
}

// Looked up on each call by hero and slot, so it follows a change of the worn piece while the ring
// is open.
std::string VEquipMenu::piece() const { return MHero::usedEquipOfKey(m_slot.hero, m_slot.number); }

bool VEquipMenu::close(bool comesBack) {
    // The callback is moved out before it is called. A second tap finds m_close empty, gets false
    // and opens nothing twice.
    const ForView<bool> tell = std::exchange(m_close, {});
    tell(comesBack);
    return !tell.isEmpty();
}

void VEquipMenu::onMenuDetail() {
    if (close(true)) EquipPages::quickEquipDetail(piece());
}

void VEquipMenu::onMenuChange() {
    if (close(true)) MHero::instance()->showSelection(m_slot.hero, m_slot.number, m_slot.heroPage);
}

void VEquipMenu::onMenuStren() {
    // With the gate closed the ring isn't asked to come back. The request to strengthen is made
    // either way.
    if (close(Gates::EquipMerge.isOpen())) EquipPages::quickEquipStren(piece(), m_slot.heroPage);
}

void VEquipMenu::onMenuMosic() {
    if (close(Gates::EquipMerge.isOpen())) EquipPages::quickEquipMosaic(piece(), m_slot.heroPage);
}

void VEquipMenu::onMenuUnload() {
    // The slot will be empty afterwards, so there is no ring to come back to. The hero's page
    // hears of the result through m_unloaded.
    if (close(false)) MHero::instance()->quickUnload(m_slot.hero, piece(), m_unloaded);
}
