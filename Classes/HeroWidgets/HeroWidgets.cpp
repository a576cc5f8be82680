/*
 * Ties class names, as scene files spell them, to the functions that create the widgets. It has to
 * run before a scene file using one of these names is loaded, and a name changed here must change
 * there too.
 */
#include "Classes/HeroWidgets/HeroWidgets.h"

#include "Classes/HeroWidgets/HeroFigure.h"
#include "Classes/HeroWidgets/VWCharacter.h"
#include "Classes/HeroWidgets/VWHero.h"
#include "Classes/HeroWidgets/VWHeroTitle.h"

void registerHeroWidgets() {
    SceneFile::registerClass("VWHero", [] { return VWHero::createFromCCB(); });
    SceneFile::registerClass("VWCharacter", VWCharacter::createFromCCB);
    SceneFile::registerClass("VWHeroTitle", VWHeroTitle::createFromCCB);
    SceneFile::registerClass("VWHeroValues", VWHeroValues::createFromCCB);
    SceneFile::registerClass("HeroStars", [] { return make<HeroStars>(); });
    SceneFile::registerClass("AwakeMarks", [] { return make<AwakeMarks>(); });
    SceneFile::registerClass("HeroFigure", [] { return make<HeroFigure>(); });
}
