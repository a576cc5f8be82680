/*
 * Base behaviour of the commission dialogs. On its first entry a dialog reads the "task" parameter
 * into m_commission, and the subclass then fills itself from that. It ends through leaveWith(),
 * and whenLeft() passes the recorded choice and the commission's id to the listener on leaving.
 */
#include "Classes/Modules/Adventure/Drift/Task/TaskDialog.h"

#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Widgets/Awards/VWElement.h"

TaskDialog::TaskDialog()
    : VWidget({.swallow = true,
               .show = Animation::Scale,
               .hide = Animation::Fade,
               .modal = true,
               .isHeard = true}) {}

// Reads the choice and the id when the dialog leaves, not now: the flow calls this before adding
// the dialog, when no commission has been read yet.
void TaskDialog::whenLeft(ForView<Choice, std::string> tell) {
    tellWhenLeft([this, tell] { tell(m_choice, m_commission.id); });
}

void TaskDialog::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    m_commission = Commission::of(value()["task"].asText());
    fill();
}

void TaskDialog::leaveWith(Choice choice) {
    // The first choice stands: a press during the leaving animation must not replace it.
    if (!isLeaving()) m_choice = choice;
    exit();
}

void TaskDialog::deliver() {
    if (isLeaving()) return;
    MDrift::doTask(m_commission.id, {this, [](TaskDialog& dialog, bool isDelivered) {
                                         // A refused delivery leaves the dialog open, so the
                                         // player can try again or cancel.
                                         if (isDelivered) dialog.leaveWith(Choice::Delivered);
                                     }});
}

void TaskDialog::listIn(Node* holder, std::vector<Element> elements, bool showsOwned) {
    constexpr float CellSide = 140;
    const float side = holder->size().height;
    const auto makeCell = [=] {
        const Ref<VWElement> cell = VWElement::createFromCCB();
        cell->setAnchor({0, 0});
        // Cells are drawn for a side of 140 and scaled to the holder's height, so a holder 70 high
        // shows them at 0.5.
        cell->setScale(side / CellSide);
        return cell;
    };
    const auto fill = [=](At cell, int index) {
        auto* shown = cell.as<VWElement>();
        if (shown) shown->setElement(elements[index]), shown->setShowOwn(showsOwned);
    };
    holder->removeAllChildren();
    // A holder that stands on its middle shrinks to its things, which keeps a few of them centred.
    if (holder->anchor().x > 0)
        holder->setSize({std::min(holder->size().width, side * static_cast<float>(elements.size())), side});
    // Made after the resizing, since it takes the holder's size: at a height of 100 and a width of
    // 500, three things shrink a centred holder to 300, while eight leave it at 500.
    UITable::create({.size = holder->size(),
                     .cell = {side, side},
                     .columns = UITable::OneRow,
                     .count = [count = elements.size()] { return count; },
                     .make = makeCell,
                     .fill = fill})
        ->addTo(holder);
}
