/*
 * Shows a question with a table of elements to hand in. createFromCCB stores the answer and passes
 * the elements to listThings, which is static and needs no dialog, only a node to hang the table
 * on. The two buttons go straight to the yes and no handlers of VWQuestion, so nothing here checks
 * whether the player owns enough.
 */
#include "Classes/Widgets/Prices/VWSubmitItem.h"

#include "Classes/Widgets/Awards/VWElement.h"

const ViewBindings<VWSubmitItem> VWSubmitItem::bindings = {
    {"m_pNodeTable", &VWSubmitItem::m_pNodeTable},
    {"m_pMenuItemCancel", &VWSubmitItem::m_pMenuItemCancel},
    {"m_pMenuItemDeliver", &VWSubmitItem::m_pMenuItemDeliver},
    {"onMenuDeliver", &VWSubmitItem::onMenuYes},
    {"onMenuCancel", &VWSubmitItem::onMenuNo, silent},
};

VWSubmitItem::VWSubmitItem()
    : VWQuestion({.swallow = true,
                  .show = Animation::Scale,
                  .hide = Animation::Fade,
                  .modal = true,
                  .isHeard = true}) {}

Ref<VWSubmitItem> VWSubmitItem::createFromCCB(Answer answer, std::vector<Element> elements) {
    Ref<VWSubmitItem> dialog = loadView<VWSubmitItem>("submit_item.ccbi");
    if (!dialog) return nullptr;
    dialog->setAnswer(std::move(answer));
    listThings(dialog->m_pNodeTable, std::move(elements));
    return dialog;
}

void VWSubmitItem::listThings(Node* holder, std::vector<Element> elements) {
    constexpr int Columns = 4;
    constexpr Size Cell{190, 176};  // A long count reaches out to the left of its picture.
    // Taken before the vector is moved into the fill function below; afterwards its size would no
    // longer be the number of things.
    const int count = static_cast<int>(elements.size());
    // The table is as wide as its filled columns: 3 things give 570, 6 give four columns and 760.
    // An empty list still counts as one column, so the width is not zero.
    const int columns = std::clamp(count, 1, Columns);
    const float width = Cell.width * static_cast<float>(columns);
    const Ref<UITable> table = UITable::create({.size = {width, Cell.height},
                                                .cell = Cell,
                                                .columns = columns,
                                                .count = [=] { return count; },
                                                .file = "submit_item_cell",
                                                .fill =
                                                    [elements = std::move(elements)](At cell, int i) {
                                                        cell.child(1).text(elements[i].name());
                                                        auto* element = cell.child(0).as<VWElement>();
                                                        // The name is already set by now, so a cell without
                                                        // this widget still shows its text.
                                                        if (!element) return;
                                                        element->setShowOwn(true);
                                                        element->setElement(elements[i]);
                                                    },
                                                .bar = "ui/common/tdt.png",
                                                .barOffset = 5});
    table->addTo(holder);
    // Moves the table left by half its width, which centres it on the holder: 570 wide, it starts
    // at -285.
    table->setPosition(-width / 2, 0);
}
