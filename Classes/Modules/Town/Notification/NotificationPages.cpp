/*
 * Opens the inbox by adding a VWNotificationBox to the owner, which gets the parameters too.
 */
#include "Classes/Modules/Town/Notification/MNotification.h"
#include "Classes/Modules/Town/Notification/VWNotificationBox.h"

void MNotification::openPage(const JsonValue& parameters, View* owner) {
    if (const auto box = VWNotificationBox::createFromCCB()) box->addTo(owner, parameters);
}
