/*
 * Runs the flow that both rerolls share: on entry it prices the reroll, lets the subclass fill the
 * dialog through setUp(), and prices it again whenever the model changes. A press goes through
 * onMenuReroll(), which hands over to the subclass's reroll() once quality and cost allow it.
 */
#include "Classes/Modules/Heroes/Goblin/Raise/RerollDialog.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"

const ViewBindings<RerollDialog> RerollDialog::bindings = {
    {"m_pSpriteCost", &RerollDialog::m_pSpriteCost},
    {"m_pLabelCost", &RerollDialog::m_pLabelCost},
    {"onMenuClose", &RerollDialog::exit},
};

void RerollDialog::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry() || m_key.empty()) return;
    updateCost();
    setUp();
    followModel([this] { updateCost(); });
}

void RerollDialog::updateCost() {
    const Element items = cost();
    at(m_pSpriteCost).picture(MItem::pictureOfId(items.id));
    at(m_pMenuItemReroll).ready(showNeed(at(m_pLabelCost), items.owned(), items.count));
}

void RerollDialog::setRolling(bool isRolling) {
    at(m_pMenuItemReroll).enabled(!isRolling);
    setShowingResult(isRolling);
}

void RerollDialog::onMenuReroll() {
    if (isLeaving()) return;
    if (MGoblin::qualityOfKey(m_key) == 0) return toast(UpdateFirst);
    const Element items = cost();
    // Owning exactly the needed count is enough; the toast names the item that falls short.
    items.owned() < items.count ? toast(MLanguage::getString("%1%数量不足", {items.name()})) : reroll();
}
