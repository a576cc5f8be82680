/*
 * Shows the player's stacks in a grid and starts what can be done with them. The grid's filter and
 * order go to MBag, which works out the list; counts, stacks and the selected index all refer to
 * that list. A use goes to the summoning page, the rename dialog or the general use dialog,
 * depending on the item, and an award in the reply is shown here afterwards.
 */
#include "Classes/Modules/Items/Bag/VBag.h"

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Items/Bag/BagRoom.h"
#include "Classes/Modules/Items/Bag/VWBagSell.h"
#include "Classes/Modules/Items/Bag/VWBagUseRename.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWGain.h"

namespace {
constexpr int Chairman = 1;
}

const ViewBindings<VBag> VBag::bindings = {
    {"m_pMenuItemUse", &VBag::m_pMenuItemUse}, {"m_pMenuItemSell", &VBag::m_pMenuItemSell},
    {"onMenuUse", &VBag::onMenuUse},           {"onMenuSell", &VBag::onMenuSell},
    {"onMenuExpand", &VBag::onMenuExpand},
};

void VBag::onEnter() {
    ItemGrid::onEnter();
    // The grid is set up once. Its first filter and order come from MBag, so a new page opens with
    // the last choice.
    if (!isFirstEntry()) return;
    showItemGrid(
        {.title = "背包",
         .filter = {.names = namesOf(MItem::EquipMaterial + 1, MBag::nameOfFilter),
                    .initial = MBag::filter()},
         .order = {.names = namesOf(MBag::OrderCount, MBag::nameOfOrder), .initial = MBag::order()}});
}

// Filter and order must reach MBag before the count is taken, because count() and stackAt() read
// the list that they shape.
int VBag::list() {
    MBag::filterBy(filter());
    MBag::sortBy(order());
    return count();
}

int VBag::count() const { return MBag::size(); }

ItemStack VBag::stackAt(int index) const { return {MBag::idAtIndex(index), MBag::countAtIndex(index)}; }

void VBag::showSelected() {
    const bool hasChoice = selected() >= 0;
    // Without a selection the button stays visible but disabled; it is hidden only for a selected
    // item that can't be used.
    at(m_pMenuItemUse)
        .visible(!hasChoice || MItem::usageOfId(MBag::idAtIndex(selected())) != MItem::Unusable)
        .enabled(hasChoice);
    at(m_pMenuItemSell).enabled(hasChoice);
}

void VBag::onMenuBack() { goHome(); }

void VBag::onMenuUse() {
    const std::string id = MBag::idAtIndex(selected());
    const int type = MItem::typeOfId(id);
    if (id.empty()) return;
    if (MItem::usageOfId(id) == MItem::Summons) return MEgg::showSummon();
    // Tested before any dialog opens, so a member who isn't chairman never gets to type a guild
    // name.
    if (type == MItem::GuildRenameCard && MGuild::role() != Chairman) return toast("非会长不能更改公会名");
    const MBagUseDelegate delegate{.used = {this, [](VBag& page, const std::string&, const JsonValue& data) {
                                                page.showWhatWasUsed(data);
                                            }}};
    Ref<VWidget> dialog;
    if (type == MItem::PlayerRenameCard || type == MItem::GuildRenameCard)
        dialog = VWBagUseRename::createFromCCB(id, delegate);
    else
        dialog = VWBagUse::createFromCCB(selected(), delegate);
    if (dialog) dialog->addTo(this);
}

// A reply without awards opens no window.
void VBag::showWhatWasUsed(const JsonValue& data) {
    if (Element::elementsOfData(data["award"]).empty()) return;
    if (const auto gain = VWGain::createFromCCB(VWGain::Award)) gain->show(data["award"]);
}

void VBag::onMenuSell() {
    if (selected() < 0) return;
    const auto dialog = VWBagSell::createFromCCB(MBag::idAtIndex(selected()));
    if (dialog) dialog->addTo(this);
}

void VBag::onMenuExpand() { askToExpand(Store::Items, {}); }
