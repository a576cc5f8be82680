/*
 * Steers the commission dialogs as a small state machine: open() shows one dialog, and the handler
 * given with it picks the next from the choice it left with. The id in m_id carries the commission
 * from one dialog to the next. m_hasList, fixed at creation, decides whether the way back leads to
 * the list or out of the flow.
 */
#include "Classes/Modules/Adventure/Drift/Task/VWDriftTask.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/Drift/Task/TaskDialogs.h"
#include "Classes/Modules/Adventure/Drift/Task/VWDriftTaskSummary.h"
#include "Classes/Modules/Town/Notification/MNotification.h"
#include "Classes/ViewBase/Toolbox.h"

void VWDriftTask::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    updateData(JsonValue::object({{"view", "drift_task"}}));
    m_hasList ? showList() : showSummary();
}

template <class Dialog>
void VWDriftTask::open(const char* file, void (VWDriftTask::*then)(Choice)) {
    // A dialog that can't be loaded ends the flow, which shows nothing itself and would otherwise
    // stay on invisibly.
    const Ref<Dialog> dialog = loadView<Dialog>(file);
    if (!dialog) return exit();
    dialog->whenLeft({this, [then](VWDriftTask& flow, Choice choice, const std::string& id) {
                          // Taken over before the handler runs, since the handler opens the next
                          // dialog with m_id. This is how a choice in the list reaches the card.
                          flow.m_id = id;
                          (flow.*then)(choice);
                      }});
    // "from" is passed along because the card words its close button by it.
    dialog->addTo(this, JsonValue::object({{"task", m_id}, {"from", value()["from"]}}));
}

void VWDriftTask::showList() {
    // Also the common way out: a flow that began with a card has no list to return to, and after
    // the last commission is gone the list would be empty.
    if (!m_hasList || MDrift::countOfTask() == 0) return exit();
    open<VWDriftTaskList>("drift_task_list.ccbi", &VWDriftTask::afterList);
}

void VWDriftTask::afterList(Choice choice) { choice == Choice::Do ? showSummary() : exit(); }

void VWDriftTask::showSummary() {
    open<VWDriftTaskSummary>("drift_task_summary.ccbi", &VWDriftTask::afterSummary);
}

void VWDriftTask::afterSummary(Choice choice) {
    if (choice == Choice::Abandon) return askToAbandon();
    if (choice != Choice::Do) return showList();
    // Looked up afresh by id, so the branches below go by the present state and not by the copy
    // the card held.
    const Commission commission = Commission::of(m_id);
    if (!commission.isHeld()) {
        MNotification::instance()->showView(JsonValue::object({{"box", false}}),
                                            dynamic_cast<View*>(parent()));
        // Set before exit(), so that the parent finds it in the result.
        updateData(JsonValue::object({{"notification", true}}));
        exit();
    } else if (!commission.isSatisfied()) {
        // The card leaves with Do when its commission is done or satisfied, so this catches one
        // that has ceased to be satisfied since.
        open<VWDriftTaskUnsatisfied>("drift_task_unsatisfied.ccbi", &VWDriftTask::afterShortfall);
    } else if (commission.asksForCurrency()) {
        open<VWDriftTaskCurrency>("drift_task_currency.ccbi", &VWDriftTask::afterDelivery);
    } else {
        open<VWDriftTaskItem>("drift_task_item.ccbi", &VWDriftTask::afterDelivery);
    }
}

// Whether a request from here goes through or not, the card shows how things stand.
void VWDriftTask::afterDelivery(Choice choice) {
    if (choice == Choice::Delivered) return showSummary();
    if (choice != Choice::Rare) return showList();
    // Nothing has been sent for a Rare choice: the item dialog left without delivering. The
    // request goes out from here, and only after consent.
    ask({.body = "交付物品中含有稀有物品，是否确定继续？", .cancel = "返回", .ok = "确定继续"},
        ForView<bool>(this, [](VWDriftTask& flow, bool agrees) {
            if (!agrees) return flow.showList();
            MDrift::doTask(flow.m_id, {&flow, [](VWDriftTask& self, bool) { self.showSummary(); }});
        }));
}

void VWDriftTask::askToAbandon() {
    const Commission commission = Commission::of(m_id);
    // Shared by both answers below: declining counts like a cancellation that failed and returns
    // to the card. A successful one goes to the list, which leaves by itself when it is empty.
    const ForView<bool> ended{
        this, [](VWDriftTask& flow, bool isGone) { isGone ? flow.showList() : flow.showSummary(); }};
    ask({.body = MLanguage::getString("是否放弃来自 %1% 的委托:</Chr>%2%",
                                      {commission.npc(), commission.name()})},
        ForView<bool>(this, [ended](VWDriftTask& flow, bool agrees) {
            agrees ? MDrift::cancelTask(flow.m_id, ended) : ended(false);
        }));
}
