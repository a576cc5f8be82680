// How scripts show the drift's meter, which stands on no page yet.
#include "Classes/Widgets/Bars/VWPointMeter.h"
#include "engine/Director.h"
#include "tools/driver/PageSteps.h"

static const PageOpener driftMeter("drift_meter", [](const JsonValue&) {
    const Ref<VWHeadDP> meter = VWHeadDP::createFromCCB();
    meter->setPosition(985, 672);
    Director::instance().runningScene()->addChild(meter);
});
