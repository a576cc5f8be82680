/*
 * Lets the player pick gems for a piece's holes, send them together, or take a set gem out for
 * coins or at a risk. What is really set comes from MEquip and what is only picked from Inlay;
 * showHole lays the second over the first. The page keeps neither, so it redraws on each entry and
 * whenever the model changes. Inlay::begin must have named the piece before the page opens. A
 * removal runs from the GemUnload dialog through a question to the request, and then to the
 * animation.
 */
#include "Classes/Modules/Items/Equip/Piece/VEquipMosaic.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/Piece/EquipStand.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Dialogs/VWConfirmExt.h"
#include "Classes/ViewBase/Dialogs/VWPopup.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Items/EquipCard.h"
#include "Classes/Widgets/Items/SmithyShow.h"

namespace {

enum HoleTag { HolePlus = 10, HoleInlaid };
enum HoleFactsTag { HolePicture, HoleName, HoleCaption, HoleEffect };

const char* wordOfHole(EquipHole::State state) {
    return state == EquipHole::Absent ? "没有这个孔" : state == EquipHole::Locked ? "未开启" : "未镶嵌";
}

// The fee follows the gem that is set in the hole at the time of asking; a gem merely picked has
// no part in it.
Amount feeOf(int hole) { return MEquip::gemUnloadFee(MEquip::holeOfKey(Inlay::inlayKey(), hole).gem.id); }

}  // namespace

const ViewBindings<VEquipMosaic> VEquipMosaic::bindings = {
    {"m_Equip_Pic", &VEquipMosaic::m_Equip_Pic},
    {"m_Equip_HeroBack", &VEquipMosaic::m_Equip_HeroBack},
    {"m_Gem_Back", &VEquipMosaic::m_Gem_Back},
    {"m_Gem_PropBack", &VEquipMosaic::m_Gem_PropBack},
    {"m_Equip_prop", &VEquipMosaic::m_Equip_prop},
    {"m_pLabelHint", &VEquipMosaic::m_pLabelHint},
    {"m_pMenuItemMosaic", &VEquipMosaic::m_pMenuItemMosaic},
    {"onMenuBack", &VEquipMosaic::onMenuBack, PressSound{"back.mp3"}},
    {"onMenuSelEquip", &VEquipMosaic::onMenuSelEquip},
    {"onMenuSelGem", &VEquipMosaic::onMenuSelGem},
    {"onMenuStartMosaic", &VEquipMosaic::onMenuStartMosaic},
};

void VEquipMosaic::onEnter() {
    EquipBench::onEnter();
    const std::string& key = Inlay::inlayKey();
    if (isFirstEntry()) {
        EquipStand::addTo(m_Equip_Pic, {.current = key});
        // The key is read from Inlay at each test and not captured. Once that piece no longer
        // exists the page goes to the city.
        leaveWithout([] { return MEquip::isExist(Inlay::inlayKey()); }, EquipPages::backToCity);
        followModel([this] { loadGemData(); });
        m_sheen = VWButton::layOn(m_pMenuItemMosaic, "mosaic");
        letShine(at(m_pLabelHint));
    }
    const std::string id = MEquip::idOfKey(key);
    at(m_Equip_prop).text(MEquip::propTextOfId(id, MEquip::propValueAtLevel(id, MEquip::levelOfKey(key))));
    showWearer(m_Equip_HeroBack, key);
    // This runs on every entry, because the gem chooser leads back here with a new pick to show.
    loadGemData();
}

void VEquipMosaic::loadGemData() {
    // One pick is enough to start, as startMosaic sends only the holes that have one.
    bool isAnyPicked = false;
    for (int hole = 1; hole <= MEquip::HoleCount; ++hole) {
        showHole(hole);
        isAnyPicked |= !Inlay::newAddGem(hole).empty();
    }
    at(m_pMenuItemMosaic).enabled(isAnyPicked);
    if (m_sheen) m_sheen->setVisible(isAnyPicked);
}

void VEquipMosaic::showHole(int number) {
    EquipHole hole = MEquip::holeOfKey(Inlay::inlayKey(), number);
    const At button = at(m_Gem_Back, number), facts = at(m_Gem_PropBack, number);
    // This mark must be set before the pick is laid over the hole below, or a gem that is only
    // picked would pass for one already set.
    button.child(HoleInlaid).visible(hole.state == EquipHole::Filled);
    // Only an empty hole takes on the look of its pick. From here on `hole` says Filled, so the
    // socket, name and effect are drawn as if the gem were set.
    if (const Gem picked = Inlay::pickedFor(number); hole.state == EquipHole::Empty && !picked.id.empty())
        hole = {EquipHole::Filled, picked};
    showSocket(button.ready(hole.state != EquipHole::Absent), hole);
    // The state is read after the pick was laid in, so the plus disappears as soon as a gem is
    // picked.
    button.child(HolePlus).visible(hole.state == EquipHole::Empty);

    const std::string& id = hole.gem.id;
    // Skill gems are described by their skill and other gems by their effect; without a gem the
    // name's place tells the state of the hole instead.
    const bool isFilled = hole.state == EquipHole::Filled,
               isSkill = MItem::outputOfGem(id).type == EquipGem::Skill;
    showSocket(facts.child(HolePicture), hole);
    facts.child(HoleName).text(isFilled ? MItem::nameOfId(id) : MLanguage::getString(wordOfHole(hole.state)));
    facts.child(HoleName).color(MItem::fontColorOfId(id));
    const char* caption = !isFilled ? "点击宝石孔，选一颗宝石" : isSkill ? "宝石技能：" : "宝石属性：";
    // A hole that isn't open has no caption, so the invitation to choose a gem appears only where
    // one can go in.
    facts.child(HoleCaption).visible(hole.isOpen()).text(MLanguage::getString(caption));
    facts.child(HoleEffect).visible(isFilled).text(isSkill ? MItem::skill_descOfId(id) : hole.gem.effect());
}

void VEquipMosaic::onMenuSelGem(Node& sender) {
    const int hole = sender.tag();
    // The buttons are tagged with their hole's number. The state asked here is the real one, so a
    // hole with a mere pick still counts as empty and opens the chooser again. Locked and absent
    // holes do nothing.
    const EquipHole::State state = MEquip::holeOfKey(Inlay::inlayKey(), hole).state;
    if (state == EquipHole::Empty) EquipPages::showSelGems(hole);
    if (state != EquipHole::Filled) return;
    const auto dialog = GemUnload::createFromCCB(
        feeOf(hole),
        {this, [hole](VEquipMosaic& page, Inlay::Removal removal) { page.askToRemove(hole, removal); }});
    // The dialog is null if its view couldn't be loaded, and then the press has no effect.
    if (dialog) dialog->addTo(this, {}, {.zOrder = 101});
}

// Both ways ask before anything is sent. The risky one warns that the gem may break; the paid one
// names the fee and the coins at hand.
void VEquipMosaic::askToRemove(int hole, Inlay::Removal removal) {
    const ForView<> agreed{this, [=](VEquipMosaic& page) { page.remove(hole, removal); }};
    if (removal == Inlay::Risky)
        return confirm("直接取出会有有概率将宝石损坏而消失，确定要直接取出吗？", agreed);
    // A gem without a name isn't known to this client's tables, so the player is told to update
    // and no price is quoted.
    if (MItem::nameOfId(MEquip::holeOfKey(Inlay::inlayKey(), hole).gem.id).empty()) return toast(UpdateFirst);
    const Amount fee = feeOf(hole);
    const auto question = VWConfirmExt::createFromCCB(
        agreed, {.body = MLanguage::getString(
                     "金币取出需要消耗%1%金币，但宝石必然完好取下，确定要金币取出吗？", {fee}),
                 .cancel = MLanguage::getString("取消"),
                 .currency = "ui/kit/coin.png",
                 .amount = formatPrintf(MLanguage::getString("所持金币%d"), {MPlayerData::coin()})});
    if (question) question->show();
}

void VEquipMosaic::remove(int hole, Inlay::Removal removal) {
    // The coins are compared only after the player has agreed, with the amount held at that
    // moment. The risky way costs nothing and skips this.
    if (removal == Inlay::Paid && MPlayerData::coin() < feeOf(hole)) return toast("金币不足");
    Inlay::startRemoveGem(hole, removal,
                          {this, [](VEquipMosaic& page, bool isWhole) { page.unloadEff(isWhole); }});
}

void VEquipMosaic::unloadEff(bool isWhole) {
    MSound::playSound(isWhole ? "gem_suc.mp3" : "gem_failed.mp3");
    // The animation is the same for both outcomes; only the sound before it and the message after
    // it tell them apart.
    flash(m_Equip_Pic, "animates/mosaic/gem_1", {}, [isWhole] {
        if (isWhole) return toast("恭喜你成功取出了宝石");
        VWPopup::showPopup(MLanguage::getString("您在取出时不小心手抖了一下，宝石已损坏……"), ShortageColor,
                           2);
    });
}

void VEquipMosaic::onMenuStartMosaic() {
    Inlay::startMosaic({this, [](VEquipMosaic& page, const Picked& picked) { page.mosaicEff(picked); }});
}

// The picks come as an argument because Inlay has already emptied its own when this runs.
void VEquipMosaic::mosaicEff(const Picked& picked) {
    MSound::playSound("gemon.mp3");
    int gain = 0;
    for (int hole = 1; hole <= MEquip::HoleCount; ++hole) {
        const Node* button = at(m_Gem_Back, hole).node();
        if (picked[hole - 1].id.empty() || !button) continue;
        // Each gem that was set adds its value: 120 in one hole and 80 in another raise 200 over
        // the piece. A hole without a pick gets neither a share nor a flash.
        gain += picked[hole - 1].value();
        flash(this, "animates/mosaic/gem_2", button->position());
    }
    flash(m_Equip_Pic, "animates/mosaic/gem_1", {}, [this, gain] {
        // Gems whose values add up to 0 show no number.
        if (gain > 0) raiseGain(m_Equip_Pic, {}, gain);
    });
}

void VEquipMosaic::onMenuSelEquip() { EquipPages::showSelMosaicEquip(wayBack()); }

void VEquipMosaic::onMenuBack() {
    // This empties the picks but leaves the key, which leaveFor still needs.
    Inlay::clearAddGems();
    leaveFor(Inlay::inlayKey());
}

const ViewBindings<GemUnload> GemUnload::bindings = {
    {"m_pPrice", &GemUnload::m_pPrice},
    {"onMenuNorUnload", &GemUnload::onMenuNorUnload},
    {"onMenuSpeUnload", &GemUnload::onMenuSpeUnload},
    {"onMenuClose", &GemUnload::exit},
};

Ref<GemUnload> GemUnload::createFromCCB(Amount fee, ForView<Inlay::Removal> chosen) {
    const Ref<GemUnload> dialog = loadView<GemUnload>("tc_bsqc");
    if (!dialog) return nullptr;
    dialog->m_chosen = std::move(chosen);
    showPrice(at(dialog->m_pPrice), {.type = Element::Coin, .count = fee});
    return dialog;
}

void GemUnload::choose(Inlay::Removal removal) {
    // m_chosen is emptied before the call, so the choice is handed on once. The page puts its
    // question first, and then this dialog closes.
    std::exchange(m_chosen, {})(removal);
    exit();
}
