// The ways into the pages of spirits.
#include "Classes/Modules/Goblin/MGoblin.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/NotYet.h"
#include "Classes/ViewBase/Toolbox.h"

// The wording comes from MPlayerData; here it is only shown as a toast.
void MGoblin::showLevelLimit() { toast(MPlayerData::promptOfGoblin()); }
void MGoblin::showGoblin(Key) { notYet("妖器"); }
void MGoblin::pushGoblin(Key) { notYet("妖器"); }
void MGoblin::showGoblinBag() { notYet("妖器"); }
// Passes Instead::City as well, while the other ways here leave that argument at its default.
void MGoblin::showGoblinExchange() { notYet("妖器", Instead::City); }
void MGoblin::showGoblinSelection(std::string_view, const JsonValue&) { notYet("妖器"); }
void MGoblin::pushGoblinSelection(std::string_view) { notYet("妖器"); }
