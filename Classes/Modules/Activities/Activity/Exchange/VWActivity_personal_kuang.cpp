/*
 * Runs the dialog of one exchange offer: its award, a slot for each of the goods it costs, and the
 * exchanges left. The activity and its price are looked up again by key and step at every use, so
 * the dialog keeps no copy that could go stale. onEnter sets up what stays, and updateUI redraws
 * the rest when the model changes or the dialog is entered again. A press goes through onMenuDh,
 * which may refuse or ask first, and ends in gotoDH, which sends the order.
 */
#include "Classes/Modules/Activities/Activity/Exchange/VWActivity_personal_kuang.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Activities/Activity/Exchange/ExchangeFormula.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/ClaimRow.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "engine/Row.h"
#include "engine/core/Text.h"
#include "engine/text/Label.h"

const ViewBindings<VWActivity_personal_kuang> VWActivity_personal_kuang::bindings = {
    {"m_pAward", &VWActivity_personal_kuang::m_pAward},
    {"m_pLabelAward", &VWActivity_personal_kuang::m_pLabelAward},
    {"m_pNodeMaterials", &VWActivity_personal_kuang::m_pNodeMaterials},
    {"m_pLabelLeft", &VWActivity_personal_kuang::m_pLabelLeft},
    {"m_pMenuItemDh", &VWActivity_personal_kuang::m_pMenuItemDh},
    {"onMenuDh", &VWActivity_personal_kuang::onMenuDh},
    {"onMenuClose", &VWActivity_personal_kuang::exit},
};

void VWActivity_personal_kuang::onEnter() {
    VWidget::onEnter();
    if (isFirstEntry()) {
        // order() returns a temporary, so the goods that were named live outside it. They are
        // dropped on the first entry alone: a return from a bag must keep what was just picked
        // there.
        order().forgetNamed();
        const Element award = Element::elementOfData(exchange().awardOf(step()));
        m_pAward->setElement(award);
        at(m_pLabelAward).text(award.name()).color(award.fontColorOfName());
        followModel([this] { updateUI(); });
        leaveWithout([this] { return exchange().kind() == Activity::Exchange; }, [this] { exit(); });
    }
    updateUI();  // Also back from a bag.
}

void VWActivity_personal_kuang::updateUI() {
    const ExchangeOrder goods = order();
    const int left = exchange().exchangesLeft(step());
    at(m_pLabelLeft).text(left);
    at(m_pMenuItemDh).ready(left > 0 && !goods.refusal());
    standCloser(goods.costs().size());
    // Walks all slots, so that those beyond the price are hidden; the costs are read just for the
    // used ones.
    for (int place = 0; place < MostExchangeCosts; ++place) {
        const bool isUsed = place < std::ssize(goods.costs());
        const At slot = at(m_pNodeMaterials, place).visible(isUsed);
        if (isUsed) showMaterial(slot, goods.costs()[place]);
    }
}

// More than three materials share the room of three.
void VWActivity_personal_kuang::standCloser(std::size_t count) {
    enum { Holdings = 2, Sign = 4 };
    constexpr float Slot = 220, Room = 748;
    auto* materials = dynamic_cast<Row*>(m_pNodeMaterials.get());
    if (!materials || count <= 3) return;
    // With four costs the step is 748 / 4 = 187: the gap becomes 187 - 220 = -33, so the slots
    // overlap, and a label gets 179.
    const float step = Room / static_cast<float>(std::min<std::size_t>(count, MostExchangeCosts));
    materials->setGap(step - Slot);
    for (int place = 0; place < MostExchangeCosts; ++place) {
        const At slot = at(materials, place);
        slot.child(Holdings).as<Label>()->setRoom(step - 8);
        // Half of the overlap, 16.5 for four costs, puts the sign midway between two neighbours.
        // The first slot has none before it.
        if (place > 0) slot.child(Sign).place({(Slot - step) / 2, 176});
    }
}

// The cost is a copy, so the touch action that is chosen here does not reach the order.
void VWActivity_personal_kuang::showMaterial(At slot, Element cost) {
    enum { Cell, Plus, Holdings, Terms };
    const bool isHero = cost.type == Element::Card, needsNaming = ExchangeOrder::needsNaming(cost);
    const bool isWanting = needsNaming && ExchangeOrder::namedKey(cost).empty();
    if (needsNaming) cost.touchAction = isHero ? Element::ToHeroBag : Element::ToEquipBag;
    if (cost.type == Element::Item && cost.owned() < cost.count) cost.touchAction = Element::ToDropSources;
    if (auto* cell = slot.child(Cell).as<VWElement>()) {
        cell->setElement(cost);
        cell->setOwner(this);
        cell->setWayBack(MActivity::show_VWActivity_personal_kuang);
        cell->setSpriteIconVisible(!isWanting);
    }
    slot.child(Plus).visible(isWanting);
    slot.child(Terms).visible(isHero).text(
        formatText("%1%%2%  %3%%4%",
                   {MLanguage::getString("武将LV"), cost.level, MLanguage::getString("觉醒LV"), cost.awake}));
    // Goods that must be named show a name here, the others how many are owned of those needed.
    if (!needsNaming) return void(showNeed(slot.child(Holdings), cost.owned(), cost.count));
    showShortage(slot.child(Holdings).text(cost.name()), isWanting);
}

void VWActivity_personal_kuang::onMenuDh() {
    // The order is built anew for the press, so its refusal is asked again here and does not rest
    // on how the button looked.
    if (const char* refusal = order().refusal()) return toast(refusal);
    if (!order().losesGems()) return gotoDH();
    confirm("装备包含宝石，是否兑换？", {this, [](VWActivity_personal_kuang& dialog) { dialog.gotoDH(); }});
}

void VWActivity_personal_kuang::gotoDH() {
    const Activity activity = exchange();
    MActivity::complete_activity(gainOf(activity.awardOf(step())), activity, step(), order().goods());
}
