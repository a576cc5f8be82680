#include "Classes/Modules/Tasks/InviteCode/MInviteCode.h"
#include "Classes/Modules/Tasks/InviteCode/VInviteCode.h"
#include "Classes/ViewBase/OpenView.h"

void MInviteCode::openPage(const JsonValue& parameters, View*) { runPage<VInviteCode>(parameters); }
