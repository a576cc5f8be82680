/*
 * Runs the month's sign-in page, whatever the parameters and owner are.
 */
#include "Classes/Modules/Tasks/CheckIn/MCheckIn.h"
#include "Classes/Modules/Tasks/CheckIn/VCheckInCumulate.h"
#include "Classes/ViewBase/OpenView.h"

void MCheckIn::openPage(const JsonValue&, View*) { runPage<VCheckInCumulate>(); }
