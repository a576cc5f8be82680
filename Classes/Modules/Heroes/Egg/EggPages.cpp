#include "Classes/Modules/Heroes/Egg/Hall/VSummon.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Heroes/Egg/Preview/VEggPreview.h"
#include "Classes/Modules/Heroes/Egg/Preview/VPreviewDetail.h"

Ref<VWidget> MEgg::makePreview() { return VEggPreview::createFromCCB(); }

Ref<VWidget> MEgg::makeHeroPreview(int index) { return VPreviewDetail::createFromCCB(index); }

void MEgg::showSummon(const JsonValue& parameters) {
    const Ref<VSummon> page = VSummon::createFromCCB();
    if (!page) return;
    parameters["from"].textView() == "VBeStrong" ? page->pushScene(parameters, true)
                                                 : page->runScene(parameters);
}
