// How scripts open those of the campaign's pages that need more than their parameters.
#include "Classes/Battle/Reveal/HeroShow.h"
#include "tools/driver/PageSteps.h"

static const PageOpener reveal("reveal", [](const JsonValue& cards) {
    HeroShow::createCard(cards, HeroShow::Source::Drift)->pushScene();
});
