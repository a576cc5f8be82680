#include "Classes/Modules/Heroes/Egg/Hall/VSummon.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Heroes/Egg/Preview/VEggPreview.h"
#include "Classes/Modules/Heroes/Egg/Preview/VPreviewDetail.h"
#include "Classes/ViewBase/OpenView.h"

Ref<VWidget> MEgg::makePreview() { return VEggPreview::createFromCCB(); }

Ref<VWidget> MEgg::makeHeroPreview(int index) { return VPreviewDetail::createFromCCB(index); }

void MEgg::showSummon(const JsonValue& parameters) {
    parameters["from"].textView() == "VBeStrong" ? pushPage<VSummon>(parameters, true)
                                                 : runPage<VSummon>(parameters);
}
