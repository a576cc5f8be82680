/*
 * Lets the player pick how many of one item to sell and shows what they bring. The stepper reports
 * each count to showCount, which keeps it for the sale. Common items are sold at once; for others
 * the dialog leaves first and a question on its parent does the selling.
 */
#include "Classes/Modules/Items/Bag/VWBagSell.h"

#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "engine/core/Text.h"
#include "libs/UI/UIHold.h"

namespace {
constexpr int LeastRareQuality = 3;
}

const ViewBindings<VWBagSell> VWBagSell::bindings = {
    {"m_pSpriteImage", &VWBagSell::m_pSpriteImage}, {"m_pLabelName", &VWBagSell::m_pLabelName},
    {"m_pLabelCount", &VWBagSell::m_pLabelCount},   {"m_pLabelCoin", &VWBagSell::m_pLabelCoin},
    {"m_pMenuItemSub", &VWBagSell::m_pMenuItemSub}, {"m_pMenuItemAdd", &VWBagSell::m_pMenuItemAdd},
    {"onMenuSell", &VWBagSell::onMenuSell},         {"onMenuCancel", &VWBagSell::exit},
};

Ref<VWBagSell> VWBagSell::createFromCCB(const std::string& id) {
    const Ref<VWBagSell> dialog = loadView<VWBagSell>("bag_sell");
    if (!dialog) return nullptr;
    dialog->m_id = id;
    dialog->showItem();
    // Tied to the item being held: the test asks MBag for the current count, and the dialog exits
    // once none is left.
    dialog->leaveWithout([id] { return MBag::countOfId(id) > 0; }, [self = dialog.get()] { self->exit(); });
    return dialog;
}

void VWBagSell::showItem() {
    showFramed(at(m_pSpriteImage), MItem::pictureOfId(m_id), MItem::qualityOfId(m_id));
    at(m_pLabelName).text(MItem::nameOfId(m_id)).color(MItem::fontColorOfId(m_id));
    // The upper limit is a function, so it follows the count held rather than the count at
    // opening.
    UIStepper::create(
        m_pMenuItemSub, m_pMenuItemAdd,
        [id = m_id] { return UIStepper::Range{.highest = MBag::countOfId(id)}; },
        [this](int count) { showCount(count); });
}

void VWBagSell::showCount(int count) {
    m_count = count;
    at(m_pLabelCount).text(formatText("%1%/%2%", {count, MBag::countOfId(m_id)}));
    at(m_pLabelCoin).text(amountTimes(MItem::priceOfId(m_id), count));
}

void VWBagSell::onMenuSell() {
    if (isLeaving()) return;
    // Id and count are copied because the question may be answered after this dialog is gone. An
    // item of quality 2 is sold straight away, one of quality 3 only after a yes.
    const auto sell = [id = m_id, count = m_count] { MBag::sell(id, count); };
    // One without a name, that only a newer table knows, may be rare.
    if (!MItem::nameOfId(m_id).empty() && MItem::qualityOfId(m_id) < LeastRareQuality)
        sell();
    else
        tellWhenLeft(ForView<>(
            parent(), [sell](Node&) { confirm("您出售的物品中包含了稀有物品，确定卖出吗？", sell); }));
    exit();
}
