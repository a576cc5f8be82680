#include "Classes/Modules/Shop/Store/MStore.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/ViewBase/NotYet.h"

MStore* MStore::instance() { return Session::manager<MStore>(); }

void MStore::showStore() { notYet("商店"); }
void MStore::pushStore() { notYet("商店"); }
