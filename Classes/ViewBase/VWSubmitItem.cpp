/*
 * Shows the things to hand in as a table and reports whether the player agreed. The factory stores
 * the elements and registers the answer, and the first entry builds the table, whose callbacks
 * read m_elements by index. Both buttons lead to exit(); only the deliver button sets m_confirmed,
 * which the answer reads when the dialog has gone.
 */
#include "Classes/ViewBase/VWSubmitItem.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ViewBase/VWElement.h"
#include "libs/UI/UIMenu.h"
#include "libs/UI/UITable.h"

const ViewBindings<VWSubmitItem> VWSubmitItem::bindings = {
    {"m_pNodeTable", &VWSubmitItem::m_pNodeTable},
    {"m_pMenuItemCancel", &VWSubmitItem::m_pMenuItemCancel},
    {"m_pMenuItemDeliver", &VWSubmitItem::m_pMenuItemDeliver},
    {"onMenuDeliver", &VWSubmitItem::onMenuDeliver},
    {"onMenuCancel", &VWSubmitItem::onMenuCancel, silent},
};

VWSubmitItem::VWSubmitItem()
    : VWidget({.swallow = true, .show = Animation::Scale, .hide = Animation::Fade, .modal = true}) {}

Ref<VWSubmitItem> VWSubmitItem::createFromCCB(std::function<void(bool)> answer,
                                              std::vector<Element> elements) {
    Ref<VWSubmitItem> dialog = loadView<VWSubmitItem>("submit_item.ccbi");
    if (!dialog) return nullptr;
    dialog->m_elements = std::move(elements);
    // A plain reference, because the dialog keeps this closure itself: a Ref in it would make the
    // dialog hold itself alive.
    dialog->tellWhenLeft([&view = *dialog, answer = std::move(answer)] {
        if (answer) answer(view.m_confirmed);
    });
    return dialog;
}

void VWSubmitItem::onEnter() {
    VWidget::onEnter();
    MSound::playSound("dialogue.mp3");
    if (!isFirstEntry() || !m_pNodeTable) return;
    // Four columns of 145 fill the width of 580, and two rows of 140 the height of 280. Nine
    // elements make a third row, to be reached by scrolling.
    const Ref<UITable> table =
        UITable::create({.size = {580, 280},
                         .cell = {145, 140},
                         .columns = 4,
                         .count = [this] { return static_cast<int>(m_elements.size()); },
                         .make = []() -> Ref<Node> {
                             const Ref<VWElement> cell = VWElement::createFromCCB();
                             if (cell) cell->setShowOwn(true);
                             return cell;
                         },
                         .fill =
                             [this](At cell, int i) {
                                 // The cell may not be a VWElement, as make() returns null when
                                 // its layout does not load.
                                 if (auto* element = cell.as<VWElement>()) element->setElement(m_elements[i]);
                             }});
    table->setAnchor({0, 0});
    table->setScrollBarY(NineSlice::create("ui/common/tdt.png"), 5);
    m_pNodeTable->addChild(table);
}

void VWSubmitItem::onMenuDeliver() {
    // Without this test, a press on deliver while a cancelled dialog fades would turn the no into
    // a yes.
    if (isLeaving()) return;
    m_confirmed = true;
    exit();
}
