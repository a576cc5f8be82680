#include "Classes/Modules/Tasks/InviteCode/MInviteCode.h"
#include "Classes/Modules/Tasks/InviteCode/VInviteCode.h"

void MInviteCode::showView(const JsonValue& parameters, View*) {
    if (const auto page = VInviteCode::createFromCCB()) page->runScene(parameters);
}
