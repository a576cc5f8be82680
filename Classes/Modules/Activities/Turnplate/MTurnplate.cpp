#include "Classes/Modules/Activities/Turnplate/MTurnplate.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/ViewBase/NotYet.h"

MTurnplate* MTurnplate::instance() { return Session::manager<MTurnplate>(); }

void MTurnplate::showView(const JsonValue&, View*) { notYet("幸运转盘"); }
