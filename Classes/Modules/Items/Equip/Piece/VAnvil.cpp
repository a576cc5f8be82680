/*
 * Shows what the next level of the smithy brings and costs, and asks for it. obstacle() is the one
 * test for whether it can be raised: it governs the look of the button and is asked again on a
 * press. The figures are renewed whenever the model changes, while afterExpan only plays the
 * success.
 */
#include "Classes/Modules/Items/Equip/Piece/VAnvil.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/Names.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Equip/Model/Smithy.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Items/SmithyShow.h"

const ViewBindings<VAnvil> VAnvil::bindings = {
    {"m_EquipLv_Before", &VAnvil::m_EquipLv_Before},
    {"m_EquipLv_After", &VAnvil::m_EquipLv_After},
    {"m_Equip_Max", &VAnvil::m_Equip_Max},
    {"m_PlayerLv_Need", &VAnvil::m_PlayerLv_Need},
    {"m_User_money", &VAnvil::m_User_money},
    {"m_Equip_consume", &VAnvil::m_Equip_consume},
    {"m_pMenuItemRaise", &VAnvil::m_pMenuItemRaise},
    {"onMenuExpan", &VAnvil::onMenuExpan},
    {"onMenuClose", &VAnvil::exit},
};

// The order matters. A demanded level of 0 means the top and would pass the level test, so it is
// asked first; whoever lacks both level and coins hears of the level.
const char* VAnvil::obstacle() {
    if (Smithy::playerLvOfNeed() == 0) return "已经扩建到上限";
    if (MPlayerData::level() < Smithy::playerLvOfNeed()) return "角色等级不足";
    return MPlayerData::coin() < Smithy::feeOfNeed() ? "金币不足" : nullptr;
}

void VAnvil::loadAnvilData() {
    const int smithy = MPlayerData::smithy(), level = Smithy::playerLvOfNeed();
    const Amount fee = Smithy::feeOfNeed();
    at(m_EquipLv_Before).text(wordsAnd("LV.", smithy));
    at(m_EquipLv_After).text(wordsAnd("LV.", smithy + 1));
    // The cap shown is that of the next level: at smithy 3 it is LevelsPerSmithy times 4.
    at(m_Equip_Max)
        .text(MLanguage::getString("装备强化上限可到%1%级",
                                   {boundedProduct(MEquip::LevelsPerSmithy, smithy + 1)}));
    showShortage(at(m_PlayerLv_Need).text(wordsAnd("玩家LV.", level)), MPlayerData::level() < level);
    showShortage(at(m_User_money).text(wordsAnd("所持金币：", MPlayerData::coin())),
                 MPlayerData::coin() < fee);
    at(m_Equip_consume).text(wordsAnd("消耗金币：", fee));
    at(m_pMenuItemRaise).ready(!obstacle());
    // At the top there is no next level, so the lines just written for smithy + 1 and for the
    // player's level are overwritten.
    if (level != 0) return;
    at(m_EquipLv_After).text("MAX");
    at(m_Equip_Max).text(MLanguage::getString("已经扩建到上限"));
    at(m_PlayerLv_Need).text("—");
}

void VAnvil::onMenuExpan() {
    const char* reason = obstacle();
    if (!reason) return Smithy::startExpan({this, [](VAnvil& self) { self.afterExpan(); }});
    toast(reason);
    // Only at the top does the dialog close, since nothing more can be done in it. When level or
    // coins are short it stays open.
    if (Smithy::playerLvOfNeed() == 0) exit();
}

void VAnvil::afterExpan() {
    MSound::playSound("skill_lvup.mp3");
    flash(this, "animates/stren/upgrade_2", size().middle());
    // The toast waits for this second animation to end and reads the smithy's level only then.
    flash(this, "animates/stren/upgrade_1", size().middle(),
          [] { toast(MLanguage::getString("铁砧已成功升级到了%1%级", {MPlayerData::smithy()})); });
}
