/*
 * Ties MEgg's page calls to the views they open, so callers need no view class. The summon page is
 * either run, with a place and a way back, or pushed; its back button pops it when pushed.
 */
#include "Classes/Modules/Heroes/Egg/Exchange/VExchange.h"
#include "Classes/Modules/Heroes/Egg/Hall/VSummon.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Heroes/Egg/Preview/VEggPreview.h"
#include "Classes/Modules/Heroes/Egg/Preview/VPreviewDetail.h"
#include "Classes/ViewBase/OpenView.h"

Ref<VWidget> MEgg::makePreview() { return VEggPreview::createFromCCB(); }

Ref<VWidget> MEgg::makeHeroPreview(int index) { return VPreviewDetail::createFromCCB(index); }

void MEgg::showSummon(Place place, const WayBack& back) { runPage<VSummon>({}, back, place); }

void MEgg::pushSummon() { pushPage<VSummon>({}, true); }

void MEgg::showExchange() { runPage<VExchange>({}, Place::Hall); }

void MEgg::showTowerExchange() { runPage<VExchange>({}, Place::Tower); }
