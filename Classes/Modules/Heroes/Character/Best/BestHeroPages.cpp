#include "Classes/Modules/Heroes/Character/Best/BestHeroPages.h"

#include "Classes/Modules/Heroes/Character/Best/VHeroBest.h"

void showBestHero(const JsonValue& info, const std::string& key) {
    if (const auto page = VHeroBest::createFromCCB(info, key)) page->pushScene({}, true);
}
