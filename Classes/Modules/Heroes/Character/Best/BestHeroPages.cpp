/*
 * Passes the owner's records and the hero's key on to VHeroBest, so callers needn't include that
 * page.
 */
#include "Classes/Modules/Heroes/Character/Best/BestHeroPages.h"

#include "Classes/Modules/Heroes/Character/Best/VHeroBest.h"
#include "Classes/ViewBase/OpenView.h"

void showBestHero(const JsonValue& info, const std::string& key) { pushPage<VHeroBest>({}, true, info, key); }
