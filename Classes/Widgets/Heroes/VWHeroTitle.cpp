/*
 * Writes a hero's facts on two plates: one tells who it is, the other what its values and its cost
 * are. Both take a HeroFacts and look up by its id what depends on the kind of hero. Neither keeps
 * the facts, so after a change setHero has to be called again.
 */
#include "Classes/Widgets/Heroes/VWHeroTitle.h"

#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"

const ViewBindings<VWHeroTitle> VWHeroTitle::bindings = {
    {"m_pLabelName", &VWHeroTitle::m_pLabelName},
    {"m_pLabelLevel", &VWHeroTitle::m_pLabelLevel},
    {"m_pLabelNature", &VWHeroTitle::m_pLabelNature},
    {"m_pLabelCareer", &VWHeroTitle::m_pLabelCareer},
    {"m_pSpriteNature", &VWHeroTitle::m_pSpriteNature},
    {"m_pSpriteCareer", &VWHeroTitle::m_pSpriteCareer},
    {"m_pStars", &VWHeroTitle::m_pStars},
    {"m_pAwakeMarks", &VWHeroTitle::m_pAwakeMarks},
};

void VWHeroTitle::setHero(const HeroFacts& hero) {
    const int grade = HeroTypes::gradeOfId(hero.id);
    at(m_pLabelName).text(hero.name).color(colorOfQuality(grade));
    setLevel(hero.levelText());
    at(m_pSpriteNature).picture(HeroTypes::natureImgOfId(hero.id));
    at(m_pLabelNature).text(HeroTypes::natureNameOfId(hero.id));
    at(m_pSpriteCareer).picture(HeroTypes::careerImgOfId(hero.id));
    at(m_pLabelCareer).text(HeroTypes::careerNameOfId(hero.id));
    if (m_pStars) m_pStars->setGrade(grade);
    if (m_pAwakeMarks) m_pAwakeMarks->show(hero.awakeLevel, HeroTypes::awakeMaxLvOfId(hero.id));
}

const ViewBindings<VWHeroValues> VWHeroValues::bindings = {
    {"m_pNodeValues", &VWHeroValues::m_pNodeValues},
    {"m_cost", &VWHeroValues::m_cost},
};

void VWHeroValues::setHero(const HeroFacts& hero) {
    for (int prop = 0; prop < HeroFacts::ValueCount; ++prop) {
        const int bonus = hero.bonuses[prop];
        // The value already contains the bonus: 120 with a bonus of 20 reads "100" and "+20". A
        // bonus of zero or less leaves the second label empty.
        const Node* value = at(m_pNodeValues, prop, 0).text(hero.values[prop] - bonus).node();
        const At added = at(m_pNodeValues, prop, 1).text(bonus > 0 ? "+" + std::to_string(bonus) : "");
        // The width is read after the text was set, so the bonus stands 4 points behind the number
        // however long that is.
        if (value) added.place(value->position() + Vec2{value->size().width + 4, 0});
    }
    at(m_cost).text(HeroTypes::costOfId(hero.id));
}
