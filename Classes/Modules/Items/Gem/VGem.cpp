/*
 * Runs the page on which the gem in hand is contracted and the energy for it is charged. setUp()
 * fills what stays the same during a visit, while reload() reads the rest again from MGem, the bag
 * and the player's points, and passes it to the show methods. Holding the charge button burns
 * materials in m_charge on a timer, and letting go reports them to the server in one request. The
 * answer to a contract leads to afterContract(), which shifts the old and new values and counts
 * from one to the other.
 */
#include "Classes/Modules/Items/Gem/VGem.h"

#include <array>

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Gem/MGem.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "Classes/Widgets/Items/SmithyShow.h"
#include "engine/At.h"
#include "engine/time/Actions.h"
#include "libs/UI/CCLabelCountTo.h"
#include "libs/UI/UIBar.h"
#include "libs/UI/UITouchableItem.h"

namespace {

constexpr double BurnTick = 0.125, HumTick = 1.2, VesselGlide = 0.8;
constexpr float VesselHeight = 170;
constexpr int GoodRate = 20;
enum MaterialSlotTag { MaterialPlus, MaterialCount = 10 };
enum BelongTag { BelongPicture, BelongName, BelongWearer };

// A rate of 25 or more takes the colour of quality 5, 20 to 24 that of quality 4, and anything
// lower that of quality 1.
Color colorOfRate(int rate) { return colorOfQuality(rate >= MGem::BestRate ? 5 : rate >= GoodRate ? 4 : 1); }

}  // namespace

const ViewBindings<VGem> VGem::bindings = {
    {"m_pNodeBelong", &VGem::m_pNodeBelong},
    {"m_pLabelBelong", &VGem::m_pLabelBelong},
    {"m_pNodeGemPic", &VGem::m_pNodeGemPic},
    {"m_pNodeBless", &VGem::m_pNodeBless},
    {"m_pNodeTip", &VGem::m_pNodeTip},
    {"m_pNodeMaterial1", &VGem::m_pNodeMaterial1},
    {"m_pNodeMaterial2", &VGem::m_pNodeMaterial2},
    {"m_pNodeMaterial3", &VGem::m_pNodeMaterial3},
    {"m_pSpPercent", &VGem::m_pSpPercent},
    {"m_pLabelGemName", &VGem::m_pLabelGemName},
    {"m_pLabelStat", &VGem::m_pLabelStat},
    {"m_pLabelValueOld", &VGem::m_pLabelValueOld},
    {"m_pLabelValueNew", &VGem::m_pLabelValueNew},
    {"m_pLabelValueAdd", &VGem::m_pLabelValueAdd},
    {"m_pLabelCurEnergy", &VGem::m_pLabelCurEnergy},
    {"m_pLabelCurEnergyAdd", &VGem::m_pLabelCurEnergyAdd},
    {"m_pLabelCostEnergy", &VGem::m_pLabelCostEnergy},
    {"m_pLabelItemNum", &VGem::m_pLabelItemNum},
    {"m_pLabelProbabilityBestAdd", &VGem::m_pLabelProbabilityBestAdd},
    {"m_pSpJT", &VGem::m_pSpJT},
    {"m_pMenuContract", &VGem::m_pMenuContract},
    {"m_pMenuCharge", &VGem::m_pMenuCharge},
    {"m_pMenuBless", &VGem::m_pMenuBless},
    {"onMenuBack", &VGem::onMenuBack, PressSound{"back.mp3"}},
    {"onMenuBless", &VGem::onMenuBless},
    {"onMenuContract", &VGem::onMenuContract},
    {"onMenuMaterial", &VGem::onMenuMaterial},
    {"onMenuOneKeySelect", &VGem::onMenuOneKeySelect, PressSound{"back.mp3"}},
};

void VGem::onEnter() {
    VScene::onEnter();
    if (isFirstEntry()) setUp();
    // Runs on later entries too, as other materials may have been picked on another page.
    reload();
}

void VGem::onExit() {
    // The page can be left with the button still held, and the timers, sound and flames must not
    // outlast it.
    stopBurning();
    VScene::onExit();
}

void VGem::setUp() {
    const Gem& gem = MGem::getSelGemData();
    // The value on arrival is what the first contract is compared with.
    m_oldValue = gem.value();
    showWhereInlaid(m_pNodeBelong, gem);
    at(m_pLabelBelong).visible(gem.isInlaid());
    at(m_pLabelStat).text(EquipGem::nameOfType(MItem::outputOfGem(gem.id).type));
    at(m_pLabelGemName).text(MItem::nameOfId(gem.id)).color(MItem::fontColorOfId(gem.id));
    showFramed(at(m_pNodeGemPic, 0).run(act::bob(0.5, {0, 5})), MItem::pictureOfId(gem.id),
               MItem::qualityOfId(gem.id));
    for (Node* blinking :
         std::initializer_list<Node*>{m_pLabelCurEnergyAdd, m_pLabelProbabilityBestAdd, m_pNodeTip})
        at(blinking).run(act::blink());
    m_level = shine(m_pSpPercent, "gem_contract");
    VWButton::layOn(m_pMenuContract, "contract");
    // The layout may lack this button. All that follows belongs to it, so other set-up must go
    // above this line.
    if (!m_pMenuCharge) return;
    // Charging lasts as long as the press, so the button gets an area of its own size that reports
    // the press and the release separately.
    const Ref<UITouchableItem> area = UITouchableItem::createArea(
        m_pMenuCharge->size(), {.began = [this](UITouchableItem&) { beginCharge(); },
                                .ended = [this](UITouchableItem&) { endCharge(); }});
    area->setPosition(m_pMenuCharge->size().middle());
    m_pMenuCharge->addChild(area, 1);
}

void VGem::reload() {
    MGem::setSelMaterials(MGem::getSelMaterials());  // Some may have left the bag since they were picked.
    // Replaces the page's running count, which burnOne() changes ahead of the server, with the
    // slots and energy as now known.
    m_charge = {MGem::getSelMaterials(), PlayerPoints::jewelEnergy(), PlayerPoints::jewelEnergyMax()};
    if (MBag::countOfId(MGem::Charm) <= 0) m_isBlessed = false;  // The last one was just spent.
    showGem();
    showBless();
    showCharge(VesselGlide);
}

void VGem::showGem() {
    const Gem& gem = MGem::getSelGemData();
    // A value of 120 on a base of 100 shows 20.
    const std::string bonus = std::to_string(gem.value() - gem.baseValue());
    at(m_pLabelValueOld).text(m_oldValue);
    // A new contract may turn out worse than the last.
    showShortage(at(m_pLabelValueNew).visible(m_newValue > 0), m_newValue < m_oldValue, GoodColor);
    at(m_pSpJT).visible(m_newValue > 0);
    at(m_pLabelValueAdd)
        .text(gem.rate >= MGem::BestRate ? bonus + " (MAX)" : bonus)
        .color(colorOfRate(gem.rate));
}

void VGem::showBless() {
    const int charms = MBag::countOfId(MGem::Charm);
    at(m_pLabelItemNum).text(charms);
    at(m_pMenuBless).ready(charms > 0);
    at(m_pNodeBless).visible(m_isBlessed);
    at(m_pLabelProbabilityBestAdd).visible(m_isBlessed);
}

void VGem::showCharge(double seconds) {
    const int cost = MItem::jewelEnergyOfId(MGem::getSelGemData().id), coming = m_charge.pendingEnergy();
    // Energy 50 of 200 gives 0.25 and puts the light at 42.5 of 170. The 1.f keeps the division
    // from being cut to a whole number, a maximum of 0 gives an empty vessel, and energy above the
    // maximum stops at the top.
    const float share = m_charge.maximum > 0 ? std::min(1.f, 1.f * m_charge.energy / m_charge.maximum) : 0;
    at(m_pLabelCurEnergy).text(m_charge.energy);
    at(m_pLabelCurEnergyAdd).text("+" + std::to_string(coming)).visible(coming > 0);
    showShortage(at(m_pLabelCostEnergy).text(cost), m_charge.energy < cost);
    at(m_pMenuContract).ready(m_charge.energy >= cost);
    fillBar(at(m_pSpPercent, 0).as<Bar>(), share, 1, seconds);
    at(m_level).run(act::moveTo(seconds, {0, VesselHeight * share}));
    for (int slot = 0; slot < MGem::MaterialSlots; ++slot) {
        // There may be fewer stacks than slots; the slots left over show the hole and the plus.
        const bool isFilled = slot < std::ssize(m_charge.pending);
        const At button = materialSlot(slot);
        button.picture(isFilled ? MItem::pictureOfId(m_charge.pending[slot].id) : "ui/equip/hole.png");
        button.child(MaterialPlus).visible(!isFilled);
        button.child(MaterialCount).text(isFilled ? std::to_string(m_charge.pending[slot].count) : "");
    }
}

// The slot counts from 0 and must stay below MaterialSlots, as the index isn't checked.
Node* VGem::materialSlot(int slot) const {
    return std::array{m_pNodeMaterial1, m_pNodeMaterial2, m_pNodeMaterial3}[slot];
}

void VGem::beginCharge() {
    // Fresh figures first, since both tests below depend on them. If either returns, no timer
    // starts.
    reload();
    if (m_charge.isFull()) return toast("能量已达到最大值");
    if (m_charge.pending.empty()) return toast("请选择材料");
    constexpr const char* Flames[] = {"gem_light", "gem_light_1", "gem_light_2"};
    // Flames has an entry for each possible stack, because setSelMaterials() keeps at most three.
    // Raising MaterialSlots means extending this array and materialSlot() as well.
    for (int slot = 0; slot < std::ssize(m_charge.pending); ++slot)
        if (const Node* button = materialSlot(slot))
            m_flames.push_back(shine(this, Flames[slot], button->position()));
    MSound::playSound("contract.mp3");
    every(HumTick, "hum", [] { MSound::playSound("contract.mp3"); });
    // Eight calls a second.
    every(BurnTick, "burn", [this] { burnOne(); });
}

void VGem::burnOne() {
    m_charge.burnOne();
    showCharge(0.33);
    if (m_charge.isFull()) toast("能量已达到最大值");
    // This ends the burning while the button may still be held; the request waits for the release
    // in endCharge().
    if (m_charge.isOver()) stopBurning();
}

void VGem::stopBurning() {
    stopTimer("burn");
    stopTimer("hum");
    MSound::stopSound("contract.mp3");
    // The list is emptied as it is read, so a second call finds nothing to remove: burnOne() may
    // have stopped the burning before endCharge() does. The references are weak because a flame
    // may already be gone.
    for (const Weak<Node>& flame : std::exchange(m_flames, {}))
        if (flame) flame->removeFromParent();
}

void VGem::endCharge() {
    stopBurning();
    // Taken out of m_charge, so that the same materials can't be reported twice.
    const ItemStacks used = std::exchange(m_charge.used, {});
    // The reload follows a failure too, and then brings back the slots that only the page had
    // counted as burnt.
    if (!used.empty()) MGem::ExplodeMaterial(used, {this, [](VGem& page) { page.reload(); }});
}

void VGem::onMenuContract() {
    // Asks the player's points rather than m_charge, which is the page's own working copy.
    if (PlayerPoints::jewelEnergy() < MItem::jewelEnergyOfId(MGem::getSelGemData().id))
        return toast("契约能量不足，可以充能获得契约能量");
    // The charm may have gone since the blessing was switched on. The contract then carries on
    // without it.
    if (m_isBlessed && MBag::countOfId(MGem::Charm) <= 0) {
        toast("没有契约符");
        m_isBlessed = false;
        showBless();
    }
    // The next result takes the place of this one, and can't be better.
    if (MGem::getSelGemData().rate >= MGem::BestRate)
        confirm("契约加成已经达到最大，重新契约可能降低，是否继续？", {this, std::mem_fn(&VGem::contract)});
    else
        contract();
}

void VGem::contract() {
    MGem::JewelContract(m_isBlessed, {this, [](VGem& page) { page.afterContract(); }});
}

void VGem::afterContract() {
    // Arriving at 120 and drawing 130 shows 120 and 130; drawing 125 next shows 130 and 125. A new
    // value of 0 means that this is the first contract, and the value on arrival stays as the old
    // one.
    if (m_newValue > 0) m_oldValue = m_newValue;
    m_newValue = MGem::getSelGemData().value();
    // A count from the contract before may still be running and would write over the text set
    // next.
    at(m_pLabelValueNew).stop();
    at(m_pLabelValueNew).text(m_oldValue);
    // Only after both values are set, since showGem() reads them.
    reload();
    // Waits as long as the energy takes to sink in reload().
    once(VesselGlide, "contracted", [this] {
        MSound::playSound("equipstr.mp3");
        flash(m_pNodeGemPic, "animates/stren/equip_intensify_stren5", {});
        // One frame for each point and one more: from 120 to 130 takes 11 frames, and an equal
        // value still takes one. The difference is absolute because the value may fall.
        const double frames = std::abs(m_newValue - m_oldValue) + 1;
        if (m_pLabelValueNew) m_pLabelValueNew->run(CCLabelCountTo::create(frames / 60, m_newValue));
    });
}

void VGem::onMenuBless() {
    // A charm is needed only to switch the blessing on; switching it off is always possible.
    if (!m_isBlessed && MBag::countOfId(MGem::Charm) <= 0) return toast("没有契约符");
    m_isBlessed = !m_isBlessed;
    showBless();
}

void VGem::onMenuOneKeySelect() {
    MGem::autoSelect();
    reload();
}

void VGem::onMenuMaterial() { MGem::showGemMaterialSelect(); }

void VGem::onMenuBack() { MGem::showGemBag(); }

void showWhereInlaid(Node* holder, const Gem& gem) {
    if (!holder) return;
    // Cleared before the test below, so that a plate from an earlier call doesn't stay for a gem
    // of the bag.
    holder->removeAllChildren();
    if (!gem.isInlaid()) return;
    // The status of a piece serves as the key of the hero wearing it; when it is empty, the
    // wearer's line stays blank.
    const std::string id = MEquip::idOfKey(gem.equipKey), hero = MEquip::statusOfKey(gem.equipKey);
    const Ref<Node> plate = SceneFile::load("gem_belong");
    holder->addChild(plate);
    showFramed(at(plate, BelongPicture), MEquip::pictureOfId(id), MEquip::starnumOfId(id));
    at(plate, BelongName).text(MEquip::nameOfId(id)).color(MEquip::fontColorOfId(id));
    at(plate, BelongWearer)
        .text(hero.empty()
                  ? ""
                  : MLanguage::getString("%1%星 %2%", {MHero::gradeOfKey(hero), MHero::nameOfKey(hero)}));
}
