/*
 * Runs the page that strengthens one piece, named by m_key. Turning to a piece stores its key and
 * redraws the page, and the redraws read the model afresh, so first entry, re-entry, a model
 * change and the outcome of a step share them. The button's look and its press both ask
 * obstacleOf, which keeps them in agreement. A started step goes to Smithy, and its outcome comes
 * back through afterStren, which redraws first and then plays success or failure.
 */
#include "Classes/Modules/Items/Equip/Piece/VEquipStren.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/Names.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Equip/Model/Smithy.h"
#include "Classes/Modules/Items/Equip/Piece/EquipStand.h"
#include "Classes/Modules/Items/Equip/Piece/VAnvil.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Bars/VWMenu.h"
#include "Classes/Widgets/Items/SmithyShow.h"

const ViewBindings<VEquipStren> VEquipStren::bindings = {
    {"m_Equip_Pic", &VEquipStren::m_Equip_Pic},
    {"m_Equip_HeroBack", &VEquipStren::m_Equip_HeroBack},
    {"m_StoneBack", &VEquipStren::m_StoneBack},
    {"m_pLabelPerfectHint", &VEquipStren::m_pLabelPerfectHint},
    {"m_Sel_Normal", &VEquipStren::m_Sel_Normal},
    {"m_Sel_Perfect", &VEquipStren::m_Sel_Perfect},
    {"m_Equip_Old_lv", &VEquipStren::m_Equip_Old_lv},
    {"m_Equip_New_lv", &VEquipStren::m_Equip_New_lv},
    {"m_Equip_Old_inten", &VEquipStren::m_Equip_Old_inten},
    {"m_Equip_New_inten", &VEquipStren::m_Equip_New_inten},
    {"m_CurStrenMode", &VEquipStren::m_CurStrenMode},
    {"m_Probability", &VEquipStren::m_Probability},
    {"m_Smithy_lv", &VEquipStren::m_Smithy_lv},
    {"m_Equip_Maxlv", &VEquipStren::m_Equip_Maxlv},
    {"m_User_money", &VEquipStren::m_User_money},
    {"m_Equip_consume", &VEquipStren::m_Equip_consume},
    {"m_User_stone", &VEquipStren::m_User_stone},
    {"m_Stone_consume", &VEquipStren::m_Stone_consume},
    {"m_pMenuItemExpansion", &VEquipStren::m_pMenuItemExpansion},
    {"m_pMenuItemStren", &VEquipStren::m_pMenuItemStren},
    {"m_pWMenu", &VEquipStren::m_pWMenu},
    {"onMenuBack", &VEquipStren::onMenuBack, PressSound{"back.mp3"}},
    {"onMenuStartStren", &VEquipStren::onMenuStartStren, silent},
    {"onMenuSelEquip", &VEquipStren::onMenuSelEquip, PressSound{"choose.mp3"}},
    {"onMenuSelMode", &VEquipStren::onMenuSelMode},
    {"onMenuExpan", &VEquipStren::onMenuExpan},
};

// The first check that fails gives the message, so a piece without stars hears of that before its
// level or coins. Coins count in both modes, luck stones only in the perfect one. Holding exactly
// the fee passes: 500 coins for a fee of 500 is enough.
const char* VEquipStren::obstacleOf(const std::string& key, bool isPerfect) {
    if (MEquip::starnumOfKey(key) == 0) return UpdateFirst;
    if (MEquip::levelOfKey(key) >= MEquip::levelCap()) return "铁砧等级不足，请先改进铁砧";
    if (MPlayerData::coin() < Smithy::strenFeeOfKey(key)) return "金币不足";
    return isPerfect && MBag::countOfId(Smithy::LuckStone) < Smithy::strenStoneOfKey(key) ? "幸运石不足"
                                                                                          : nullptr;
}

void VEquipStren::onEnter() {
    EquipBench::onEnter();
    // The stand, lights, lesson and model follower are set up on the first entry only; later ones
    // just redraw.
    if (!isFirstEntry()) return loadEquipData();
    // Has to be made before turnTo, whose redraw ends in showSmithy and decides there whether this
    // light shows.
    if (m_pMenuItemExpansion)
        m_smithyLight =
            shine(m_pMenuItemExpansion, "animates/farm/farm_button", m_pMenuItemExpansion->size().middle());
    VWButton::layOn(m_pMenuItemStren, "strengthening");
    // Sets m_key, which the stand below takes as its current piece.
    turnTo(value()["equip"].asText());
    EquipStand::addTo(m_Equip_Pic, {.current = m_key,
                                    .entries = MEquip::getEquipsStrenArray(),
                                    .turned = [this](const std::string& key) { turnTo(key); }});
    m_isGuided = Lesson::teach("anvil", this, EquipPages::guide());
    // Leaves out the wearer and the idle light, which change only through loadEquipData.
    followModel([this] { showLevel(), showCosts(), showSmithy(); });
    // The test reads m_key when it runs, so it follows the piece the page has turned to since.
    leaveWithout([this] { return MEquip::isExist(m_key); }, EquipPages::backToCity);
}

void VEquipStren::turnTo(const std::string& key) {
    // The key goes first, because everything loadEquipData draws is looked up by it.
    m_key = key;
    EquipPages::selectEquip(key);
    loadEquipData();
}

// The star count picks the animation, held within the range from 1 to STAR_COUNT. A piece with 0
// stars thus takes the light whose name ends in 1.
std::string VEquipStren::lightOfGrade(const char* stem) const {
    const int grade = std::clamp(MEquip::starnumOfKey(m_key), 1, MEquip::STAR_COUNT);
    return std::string("animates/stren/") + stem + std::to_string(grade);
}

void VEquipStren::loadEquipData() {
    // The light depends on the stars of the piece, so it is replaced on each load; without the
    // removal the lights would pile up on the picture.
    if (m_idleLight) m_idleLight->removeFromParent();
    m_idleLight = shine(m_Equip_Pic, lightOfGrade("equip_intensify_nor"));
    showWearer(m_Equip_HeroBack, m_key);
    showLevel();
    showCosts();
    showSmithy();
}

void VEquipStren::showLevel() {
    const int level = MEquip::levelOfKey(m_key), value = MEquip::propValueOfKey(m_key);
    // The top is reached only when the smithy cannot be raised either. At level 20 with a cap of
    // 20 but a smithy that can still grow, the page shows 21 as the next level, though obstacleOf
    // refuses the step for now.
    const bool isAtTop = level >= MEquip::levelCap() && Smithy::playerLvOfNeed() == 0;
    at(m_Equip_Old_lv).text(wordsAnd("强化等级：", level));
    at(m_Equip_New_lv).text(isAtTop ? "MAX" : std::to_string(level + 1));
    at(m_Equip_Old_inten).text(wordsAnd("强度变化：", value));
    at(m_Equip_New_inten).text(isAtTop ? "MAX" : std::to_string(value + MEquip::propGrowthValueOfKey(m_key)));
}

// Redraws all that depends on the mode, so onMenuSelMode needs nothing else. The coin fee is the
// same in both modes; the perfect one adds the stones and shows a chance of 100%, the other shows
// 0 stones and the chance from Smithy.
void VEquipStren::showCosts() {
    const Amount fee = Smithy::strenFeeOfKey(m_key);
    const int held = MBag::countOfId(Smithy::LuckStone), stones = Smithy::strenStoneOfKey(m_key);
    const int chance = m_isPerfect ? 100 : Smithy::strenProbOfKey(m_key);
    showShortage(at(m_User_money).text(MPlayerData::coin()), MPlayerData::coin() < fee);
    showShortage(at(m_User_stone).text(held), held < stones);  // Also while coins are chosen.
    at(m_Equip_consume).text(fee);
    at(m_Stone_consume).text(m_isPerfect ? stones : 0);
    // A button that is not ready still takes presses, which lets onMenuStartStren name the
    // obstacle.
    at(m_pMenuItemStren).ready(!obstacleOf(m_key, m_isPerfect));
    showShortage(at(m_Probability).text(std::to_string(chance) + "%"), chance < 100, GoodColor);
    at(m_CurStrenMode).text(MLanguage::getString(m_isPerfect ? "完美强化" : "金币强化"));
    at(m_Sel_Normal).visible(!m_isPerfect);
    at(m_Sel_Perfect).visible(m_isPerfect);
    at(m_StoneBack).visible(m_isPerfect);
    at(m_pLabelPerfectHint)
        .text(MLanguage::getString(m_isPerfect ? "有幸运石相助，强化必定成功"
                                               : "失败会退级，用幸运石完美强化必定成功"));
}

void VEquipStren::showSmithy() {
    at(m_Smithy_lv).text(wordsAnd("铁砧等级：", MPlayerData::smithy()));
    at(m_Equip_Maxlv).text(wordsAnd("当前强化等级上限为", MEquip::levelCap()));
    // A needed player level of 0 means that the smithy is at its limit, as in showLevel and
    // onMenuExpan.
    at(m_pMenuItemExpansion).ready(Smithy::playerLvOfNeed() != 0);
    // Shines only while nothing stands in the way of raising the anvil. The light is missing if
    // the layout had no such button.
    if (m_smithyLight) m_smithyLight->setVisible(!VAnvil::obstacle());
}

void VEquipStren::onMenuStartStren() {
    // Comes before the check, so a refused press ends the guide's step too.
    EquipPages::endGuideStep();
    if (const char* obstacle = obstacleOf(m_key, m_isPerfect)) return toast(obstacle);
    Smithy::startStren(m_key, m_isPerfect,
                       {this, [](VEquipStren& page, bool succeeded) { page.afterStren(succeeded); }});
}

void VEquipStren::afterStren(bool succeeded) {
    // Has to precede showSuccess: it makes a new idle light, and that is the one to be hidden
    // during the flash.
    loadEquipData();
    if (succeeded) {
        showSuccess();
    } else {
        MSound::playSound("equip_fail.mp3");
        // The level is read after the step, so it is the one the piece has fallen back to.
        toast(MLanguage::getString("强化失败，退回%1%级", {MEquip::levelOfKey(m_key)}));
    }
    // The exchange clears the flag whatever the outcome, so the closing words of the lesson come
    // after the first result only, be it a success or a failure.
    if (std::exchange(m_isGuided, false) && m_pWMenu)
        Lessons::Forging.show("anvil, done", m_pWMenu->cityButton(), EquipPages::guide());
}

void VEquipStren::showSuccess() {
    MSound::playSound("equipstr.mp3");
    // A copy of the weak reference, since turning to another piece during the flash replaces
    // m_idleLight. The callbacks then find their own light gone and leave the new one alone.
    const Weak<Node> idle = m_idleLight;
    if (idle) idle->setVisible(false);
    // The flash is followed by the rising gain, and only then does the idle light return. The gain
    // is taken now, so a later change of m_key cannot alter the number.
    flash(m_Equip_Pic, lightOfGrade("equip_intensify_stren"), {},
          [this, idle, gain = MEquip::propGrowthValueOfKey(m_key)] {
              raiseGain(m_Equip_Pic, {}, gain, [idle] {
                  if (idle) idle->setVisible(true);
              });
          });
}

void VEquipStren::onMenuSelMode() {
    m_isPerfect = !m_isPerfect;
    showCosts();
}

void VEquipStren::onMenuSelEquip() { EquipPages::showSelectEquip(wayBack()); }

void VEquipStren::onMenuExpan() {
    if (Smithy::playerLvOfNeed() == 0) return tell("已经扩建到上限");
    EquipPages::showAnvil();
}

void VEquipStren::onMenuBack() { leaveFor(m_key); }
