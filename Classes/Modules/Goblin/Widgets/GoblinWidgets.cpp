/*
 * Makes the spirit widgets known to SceneFile by class name; this has to happen before a scene
 * that names them is loaded.
 */
#include "Classes/Modules/Goblin/Widgets/GoblinWidgets.h"

#include "Classes/Modules/Goblin/Widgets/VWGoblin.h"
#include "Classes/Modules/Goblin/Widgets/VWGoblinFacts.h"

void registerGoblinWidgets() {
    SceneFile::registerClass("VWGoblin", VWGoblin::createFromCCB);
    SceneFile::registerClass("VWGoblinSkill", VWGoblinSkill::createFromCCB);
    SceneFile::registerClass("VWGoblinExp", VWGoblinExp::createFromCCB);
    SceneFile::registerClass("VWGoblinFacts", VWGoblinFacts::createFromCCB);
}
