/*
 * Fills the small card of a spirit. The form with id and level shows what belongs to the type and
 * hides both badges; the form with a key looks up id and level, calls the first and then adds
 * temper and wearing state.
 */
#include "Classes/Widgets/Spirits/VWGoblin.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"

const ViewBindings<VWGoblin> VWGoblin::bindings = {
    {"m_pCard", &VWGoblin::m_pCard},
    {"m_pSpriteNature", &VWGoblin::m_pSpriteNature},
    {"m_pSpriteTemper", &VWGoblin::m_pSpriteTemper},
    {"m_pSpriteWorn", &VWGoblin::m_pSpriteWorn},
    {"m_pLabelLevel", &VWGoblin::m_pLabelLevel},
};

void VWGoblin::setGoblin(std::string_view id, int level) {
    showFace(at(m_pCard), {MGoblin::nameOfId(id), MGoblin::pathHeadOfId(id), MGoblin::qualityOfId(id)});
    at(m_pSpriteNature).picture(HeroTypes::pathOfNature(MGoblin::natureOfId(id)));
    at(m_pLabelLevel).text(MTool::toStringLevel(level));
    // A card used for an owned spirit before must not keep its badges.
    at(m_pSpriteTemper).visible(false);
    at(m_pSpriteWorn).visible(false);
}

void VWGoblin::setGoblin(std::string_view key) {
    setGoblin(MGoblin::idOfKey(key), MGoblin::levelOfKey(key));
    // Comes after the call above, which hides this badge.
    showTemper(at(m_pSpriteTemper).visible(true), MGoblin::temperOfKey(key),
               MGoblin::colorOfTemperOfKey(key));
    at(m_pSpriteWorn).visible(MGoblin::isUsing(key));
}

void showTemper(At badge, int temper, Color color) {
    badge.child(0).text(MGoblin::nameOfTemper(temper)).color(color);
}
