// How scripts open those of the campaign's pages that need more than their parameters.
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Tasks/BeStrong/MBeStrong.h"
#include "Classes/Widgets/Reveal/HeroShow.h"
#include "engine/core/Log.h"
#include "tools/driver/PageSteps.h"

static const PageOpener reveal("reveal", [](const JsonValue& cards) {
    HeroShow::createCard(cards, HeroShow::Source::Drift)->pushScene();
});

// Follows the advice of this "title", which the scores beside it have to bring up.
static const PageOpener advice("advice", [](const JsonValue& scores) {
    MBeStrong::getNeedDo(scores, 0);
    for (int i = 0; i < MBeStrong::getCanDoNum(); ++i)
        if (MBeStrong::getTitleByIdx(i) == scores["title"].textView()) return MBeStrong::turnByIndex(i);
    logWarning("No such advice: %s", scores["title"].asText().c_str());
});

static const PageOpener map("VLevelSceneStage", [](const JsonValue& wanted) {
    MLevel::showSceneStage({.isLimited = wanted["limited"].asBool(),
                            .world = wanted["world"].asText(),
                            .scene = wanted["scene"].asText(),
                            .stage = wanted["stage"].asText(),
                            .isPushed = wanted["push"].asBool()});
});
