/*
 * Looks a boss up by its monster id and fills in picture, name, level and weakness. setBoss() can
 * be called again for another boss: a picture or weakness that the new one lacks is hidden.
 * setBeaten() stands apart and changes only the picture's shade.
 */
#include "Classes/Widgets/Monsters/BossPortrait.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/ViewBase/Pieces/Marks.h"

const ViewBindings<BossPortrait> BossPortrait::bindings = {
    {"m_pSpriteBoss", &BossPortrait::m_pSpriteBoss}, {"m_pSpriteWeak", &BossPortrait::m_pSpriteWeak},
    {"m_pLabelName", &BossPortrait::m_pLabelName},   {"m_pLabelWeak", &BossPortrait::m_pLabelWeak},
    {"m_pNodeWeak", &BossPortrait::m_pNodeWeak},
};

void BossPortrait::setBoss(const std::string& monsterId, int level) {
    constexpr Size Room{440, 350};
    const bool isKnown = MMonster::monsterOfId(monsterId).isObject();
    const Ref<Sprite> image = isKnown ? MMonster::imageOfId(monsterId) : nullptr;
    at(m_pSpriteBoss).visible(image && image->size().width > 0);
    // Visible at this point means that an image was found, so `image` can be dereferenced below.
    if (m_pSpriteBoss && m_pSpriteBoss->isVisible()) {
        m_pSpriteBoss->setPictureOf(*image);
        // The smaller ratio keeps the whole picture inside the room: 880 × 500 gives 0.5 and 0.7,
        // so 0.5. A small picture is enlarged by the same rule.
        m_pSpriteBoss->setScale(
            std::min(Room.width / image->size().width, Room.height / image->size().height));
    }
    at(m_pLabelName)
        .text(MMonster::nameOfId(monsterId) + (level > 0 ? "  " + MTool::toStringLevel(level) : ""));

    // An unknown monster gets -1, which the range check below turns into no weakness.
    const int weakness = isKnown ? HeroTypes::restrained(MMonster::natureOfId(monsterId)) : -1;
    const bool hasWeakness = weakness >= 0 && weakness < HeroTypes::NATURE_COUNT;
    at(m_pNodeWeak).visible(hasWeakness);
    if (!hasWeakness) return;
    showFitted(at(m_pSpriteWeak), HeroTypes::pathOfNature(weakness), 40);
    at(m_pLabelWeak).text(HeroTypes::nameOfNature(weakness));
}

void BossPortrait::setBeaten(bool beaten) {
    if (m_pSpriteBoss) m_pSpriteBoss->setShade(beaten ? Shade::Grey : Shade::Normal);
}
