/*
 * Runs the inbox from the bell to its end, one dialog after another. The list leads to a feature's
 * page or to the awards; the awards lead to what was taken, and from there to a page, to more
 * awards or back to the list. Each dialog reports to this box as it closes, and the box decides
 * what comes next. With a bell the box stays for the next tap; without one it shows the list at
 * once and leaves in finish.
 */
#include "Classes/Modules/Town/Notification/VWNotificationBox.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Town/City/Features.h"
#include "Classes/Modules/Town/Notification/Award/MAward.h"
#include "Classes/Modules/Town/Notification/Award/VWAward.h"
#include "Classes/Modules/Town/Notification/Award/VWAwardTaken.h"
#include "Classes/Modules/Town/Notification/VWNotification.h"
#include "engine/Notifications.h"
#include "engine/time/Actions.h"

const ViewBindings<VWNotificationBox> VWNotificationBox::bindings = {
    {"m_pNodeBell", &VWNotificationBox::m_pNodeBell},
    {"m_pMenuItemNotification", &VWNotificationBox::m_pMenuItemNotification},
    {"m_pLabelNotification", &VWNotificationBox::m_pLabelNotification},
    {"onMenuNotification", &VWNotificationBox::onMenuNotification},
};

void VWNotificationBox::onEnter() {
    VWidget::onEnter();
    // Coming back to the stage must not add the observers and the timer a second time or open the
    // list again.
    if (!isFirstEntry()) return refresh();
    updateData(JsonValue::object({{"view", "notification"}}));
    at(m_pNodeBell).visible(hasBell()).scale(0);
    if (!hasBell()) return showList();

    m_pMenuItemNotification->run(act::wiggle());
    for (const char* news : {"notification", "notification_update"})
        Notifications::observe(this, news, [this](const std::string&) { refresh(); });
    // Rows may appear without any news being posted, as when crops ripen, so the count is also
    // checked each second.
    every(1, "count", [this] { refresh(); });
    refresh();
}

void VWNotificationBox::refresh() {
    const int count = hasBell() ? MNotification::count() : 0;
    // Stands before the early return, so that the number follows even while the bell stays
    // visible. 120 rows show as 99.
    if (count > 0) at(m_pLabelNotification).text(std::min(count, 99));
    // The button's enabled state doubles as a memory of whether the bell is out. Without this
    // return, the scaling would start anew each second.
    if (m_pMenuItemNotification->isEnabled() == (count > 0)) return;
    m_pMenuItemNotification->setEnabled(count > 0);
    m_pNodeBell->stopActions();
    m_pNodeBell->run(act::scaleTo(0.2, count > 0 ? 1 : 0));
}

void VWNotificationBox::onMenuNotification() {
    // The mails are fetched first, since the rows of system messages take their texts and keys
    // from them.
    MNotification::getAward({this, [](VWNotificationBox& box) { box.showList(); }});
}

void VWNotificationBox::showList() {
    const auto list =
        VWNotification::createFromCCB({this, [](VWNotificationBox& box, const VWNotification::Choice& row) {
                                           if (!row) return box.finish();
                                           // System messages never close the list, so a chosen row
                                           // that leads nowhere can only be the awards.
                                           row->leadsTo ? box.jumpTo(*row->leadsTo) : box.showAwards();
                                       }});
    if (list) list->addTo(this);
}

void VWNotificationBox::showAwards() {
    const auto list =
        VWAward::createFromCCB({this, [](VWNotificationBox& box, const JsonValue& taken) {
                                    // Null means that the list was closed without taking anything,
                                    // so the player goes back to the inbox.
                                    taken.isNull() ? box.showListOrFinish() : box.showTaken(taken);
                                }});
    if (list) list->addTo(this);
}

void VWNotificationBox::showTaken(const JsonValue& award) {
    const auto dialog = VWAwardTaken::createFromCCB(
        award, {this, [](VWNotificationBox& box, const Feature* chosen) {
                    if (chosen) return box.jumpTo(*chosen);
                    // Awards that are still waiting come up again by themselves, until none are
                    // left or the player closes their list.
                    MAward::count() > 0 ? box.showAwards() : box.showListOrFinish();
                }});
    if (dialog) dialog->addTo(this);
}

void VWNotificationBox::jumpTo(const Feature& feature) {
    // Told before the page opens, because opening may take this box away with the old page.
    updateData(JsonValue::object({{"jump", true}}));
    // This comes to pass only if the page stays, the way having been shut or refused. Its owner must go on
    // then.
    every(0.5, "jump", [this] {
        // While requests are running, the way may still open; the timer looks again half a second
        // later.
        if (MNetwork::instance()->running() > 0) return;
        stopTimer("jump");
        updateData(JsonValue::object({{"jump", false}}));
        finish();
    });
    feature.open();
}

// An inbox without rows isn't shown again; the round ends instead.
void VWNotificationBox::showListOrFinish() { MNotification::count() > 0 ? showList() : finish(); }

void VWNotificationBox::finish() {
    // Posted with or without a bell; a box with a bell observes it itself and refreshes its count.
    Notifications::post("notification_update");
    if (!hasBell()) exit();
}
