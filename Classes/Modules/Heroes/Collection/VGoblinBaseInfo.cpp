/*
 * Fills the page on its first entry from the id in its parameters, with picture, background and
 * facts of that type.
 */
#include "Classes/Modules/Heroes/Collection/VGoblinBaseInfo.h"

#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "engine/At.h"
#include "engine/time/Actions.h"

const ViewBindings<VGoblinBaseInfo> VGoblinBaseInfo::bindings = {
    {"m_pNodeBg", &VGoblinBaseInfo::m_pNodeBg},
    {"m_pNodePage", &VGoblinBaseInfo::m_pNodePage},
    {"m_pFacts", &VGoblinBaseInfo::m_pFacts},
    {"onMenuBack", &VGoblinBaseInfo::onMenuBack, PressSound{"higher.mp3"}},
};

void VGoblinBaseInfo::onEnter() {
    VScene::onEnter();
    const std::string id = value()["id"].asText();
    // An unknown id leaves the page as its layout has it, and the way back still works.
    if (!isFirstEntry() || !MGoblin::isExist(id)) return;
    at(m_pNodePage).picture(MGoblin::pathImageOfId(id));
    at(m_pNodeBg).picture(MGoblin::pathBgOfTemper(MGoblin::temperOfId(id)));
    at(m_pNodeBg).run(act::spin(40));
    if (m_pFacts) m_pFacts->setFacts(GoblinFacts::ofType(id));
}

// A page that was not pushed goes to the spirit bag instead.
void VGoblinBaseInfo::onMenuBack() { isPushed() ? popScene() : MGoblin::showGoblinBag(); }
