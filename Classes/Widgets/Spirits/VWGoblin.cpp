#include "Classes/Widgets/Spirits/VWGoblin.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"

const ViewBindings<VWGoblin> VWGoblin::bindings = {
    {"m_pSpriteHead", &VWGoblin::m_pSpriteHead},
    {"m_pSpriteNature", &VWGoblin::m_pSpriteNature},
    {"m_pSpriteTemper", &VWGoblin::m_pSpriteTemper},
    {"m_pSpriteWorn", &VWGoblin::m_pSpriteWorn},
    {"m_pLabelName", &VWGoblin::m_pLabelName},
    {"m_pLabelLevel", &VWGoblin::m_pLabelLevel},
    {"m_pStars", &VWGoblin::m_pStars},
};

void VWGoblin::setGoblin(std::string_view id, int level) {
    at(m_pSpriteHead).picture(MGoblin::pathHeadOfId(id));
    at(m_pSpriteNature).picture(MHero::pathOfNature(MGoblin::natureOfId(id)));
    at(m_pLabelName).text(MGoblin::nameOfId(id)).color(MGoblin::fontColorOfId(id));
    at(m_pLabelLevel).text(MTool::toStringLevel(level));
    if (m_pStars) m_pStars->setGrade(MGoblin::qualityOfId(id));
    at(m_pSpriteTemper).visible(false);
    at(m_pSpriteWorn).visible(false);
}

void VWGoblin::setGoblin(std::string_view key) {
    setGoblin(MGoblin::idOfKey(key), MGoblin::levelOfKey(key));
    showTemper(at(m_pSpriteTemper).visible(true), MGoblin::temperOfKey(key),
               MGoblin::colorOfTemperOfKey(key));
    at(m_pSpriteWorn).visible(MGoblin::isUsing(key));
}

void showTemper(At badge, int temper, Color color) {
    badge.child(0).text(MGoblin::nameOfTemper(temper)).color(color);
}
