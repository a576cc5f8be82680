/*
 * Gathers the facts about a spirit in one structure and shows them on a panel. GoblinFacts::ofKey
 * reads an owned spirit, ofType describes a type that need not be owned, and setFacts shows either
 * without knowing the source. The difference lies in the key: ofType leaves it empty, and setFacts
 * then hides the owned part and skips rating, experience and wearer. Stats are passed on to the
 * skill icons as well, because fixed skills show values that are set from them.
 */
#include "Classes/Widgets/Spirits/VWGoblinFacts.h"

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Heroes/Goblin/Model/GoblinRules.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "engine/core/Text.h"

namespace {

// The name stands beside the icon in the scene file.
void showGoblinSkill(VWGoblinSkill* icon, const GoblinFacts::Skill& skill, const SkillStats& stats) {
    constexpr int nameTag = 1;
    // A scene may leave out an icon; its name is then skipped too, since it is found through the
    // icon's parent.
    if (!icon) return;
    // A fixed skill is given its level and the spirit's stats, any other just its id.
    skill.isFixed() ? icon->setValue(skill.id, stats, skill.level) : icon->setSkillId(skill.id);
    at(icon->parent(), nameTag).text(MSkill::nameOfId(skill.id)).color(MSkill::fontColorOfId(skill.id));
}

}  // namespace

// Everything is read at the moment of the call, so the facts have to be made again after the
// spirit has changed.
GoblinFacts GoblinFacts::ofKey(const std::string& key) {
    // At the highest level or above the text is LV MAX, below it the number, such as LV 3.
    const auto fixed = [](const std::string& id, int level) {
        return Skill{id, level,
                     level >= goblinRules::HighestSkillLevel ? "LV MAX" : "LV " + std::to_string(level)};
    };
    // The order of the skills matters: two fixed ones, then two mutable ones, as showSkills takes
    // them apart by position. The mutable ones carry an id alone, without level or text.
    return {.id = MGoblin::idOfKey(key),
            .key = key,
            .temper = MGoblin::temperOfKey(key),
            .temperColor = MGoblin::colorOfTemperOfKey(key),
            .levelText = MGoblin::hasHighestLevel(key)
                             ? "MAX"
                             : formatText("%1%/%2%", {MGoblin::levelOfKey(key), MGoblin::maxLevelOfKey(key)}),
            .growth = MGoblin::growthPointOfKey(key),
            .power = MGoblin::powerOfKey(key),
            .stats = MGoblin::statsOfKey(key),
            .skills = {fixed(MGoblin::skill1OfKey(key), MGoblin::levelOfSkill1OfKey(key)),
                       fixed(MGoblin::skill2OfKey(key), MGoblin::levelOfSkill2OfKey(key)),
                       Skill{MGoblin::mutableSkill1OfKey(key)}, Skill{MGoblin::mutableSkill2OfKey(key)}}};
}

// Describes the type with the figures MGoblin gives for it, and with skills and growth at their
// highest. The stats are listed by position, so hp, attack, defense, velocity, lucky and evasion
// must keep the order of their structure.
GoblinFacts GoblinFacts::ofType(const std::string& id) {
    // Unlike in ofKey the level stays a number here, even though it is the highest.
    const auto fixed = [](const std::string& skill) {
        return Skill{skill, goblinRules::HighestSkillLevel,
                     "LV " + std::to_string(goblinRules::HighestSkillLevel)};
    };
    return {
        .id = id,
        .temper = MGoblin::temperOfId(id),
        .temperColor = MGoblin::colorOfTemperOfId(id),
        .levelText = formatText("%1%/%2%", {MGoblin::lvOfIdForHb(id), MGoblin::maxLevelOfId(id)}),
        .growth = goblinRules::HighestGrowth,
        .power = MGoblin::powerOfIdForHb(id),
        .stats = {MGoblin::hpOfIdForHb(id), MGoblin::attackOfIdForHb(id), MGoblin::defenseOfIdForHb(id),
                  MGoblin::velocityOfIdForHb(id), MGoblin::luckyOfIdForHb(id), MGoblin::evasionOfIdForHb(id)},
        .skills = {fixed(MGoblin::skill1OfId(id)), fixed(MGoblin::skill2OfId(id)),
                   Skill{MGoblin::mutableSkill1OfIdForHb(id)}, Skill{MGoblin::mutableSkill2OfIdForHb(id)}}};
}

const ViewBindings<VWGoblinFacts> VWGoblinFacts::bindings = {
    {"m_pLabelName", &VWGoblinFacts::m_pLabelName},
    {"m_pLabelLevel", &VWGoblinFacts::m_pLabelLevel},
    {"m_pLabelRating", &VWGoblinFacts::m_pLabelRating},
    {"m_pLabelDesc", &VWGoblinFacts::m_pLabelDesc},
    {"m_pNodeNature", &VWGoblinFacts::m_pNodeNature},
    {"m_pLabelTemperament", &VWGoblinFacts::m_pLabelTemperament},
    {"m_pSpriteUser", &VWGoblinFacts::m_pSpriteUser},
    {"m_pNodeQuality", &VWGoblinFacts::m_pNodeQuality},
    {"m_pWGoblinExp", &VWGoblinFacts::m_pWGoblinExp},
    {"m_pNodeOwned", &VWGoblinFacts::m_pNodeOwned},
    {"m_pLabelHP", &VWGoblinFacts::m_pLabelHP},
    {"m_pLabelAttack", &VWGoblinFacts::m_pLabelAttack},
    {"m_pLabelDefense", &VWGoblinFacts::m_pLabelDefense},
    {"m_pLabelGrowthPoint", &VWGoblinFacts::m_pLabelGrowthPoint},
    {"m_pLabelVelocity", &VWGoblinFacts::m_pLabelVelocity},
    {"m_pLabelLucky", &VWGoblinFacts::m_pLabelLucky},
    {"m_pLabelEvasion", &VWGoblinFacts::m_pLabelEvasion},
    {"m_pLabelPower", &VWGoblinFacts::m_pLabelPower},
    {"m_pWGoblinSkill1", &VWGoblinFacts::m_pWGoblinSkill1},
    {"m_pWGoblinSkill2", &VWGoblinFacts::m_pWGoblinSkill2},
    {"m_pWGoblinMutableSkill1", &VWGoblinFacts::m_pWGoblinMutableSkill1},
    {"m_pWGoblinMutableSkill2", &VWGoblinFacts::m_pWGoblinMutableSkill2},
    {"m_pLabelSkill1Level", &VWGoblinFacts::m_pLabelSkill1Level},
    {"m_pLabelSkill2Level", &VWGoblinFacts::m_pLabelSkill2Level},
    {"m_pNodeFigures", &VWGoblinFacts::m_pNodeFigures},
    {"m_pNodeDesc", &VWGoblinFacts::m_pNodeDesc},
    {"onMenuRule", &VWGoblinFacts::onMenuRule},
    {"onMenuDesc", &VWGoblinFacts::onMenuDesc},
    {"onMenuCloseDesc", &VWGoblinFacts::onMenuCloseDesc},
};

// May be called again with other facts: the texts are replaced and the owned part is shown or
// hidden anew. What depends on a key comes last and only if there is one.
void VWGoblinFacts::setFacts(const GoblinFacts& facts) {
    at(m_pLabelName).text(MGoblin::nameOfId(facts.id)).color(MGoblin::fontColorOfId(facts.id));
    at(m_pNodeNature).picture(MHero::pathOfNature(MGoblin::natureOfId(facts.id)));
    at(m_pLabelTemperament).text(MGoblin::nameOfTemper(facts.temper)).color(facts.temperColor);
    // The quality node is called directly, not through at(), so it is tested first.
    if (m_pNodeQuality) m_pNodeQuality->setGrade(MGoblin::qualityOfId(facts.id));
    at(m_pLabelLevel).text(facts.levelText);
    at(m_pLabelDesc).text(MGoblin::descOfId(facts.id));
    showValues(facts);
    showSkills(facts);
    // Hides the whole group for a type, so that rating, experience and wearer of a spirit shown
    // before do not remain in sight.
    at(m_pNodeOwned).visible(!facts.key.empty());
    if (!facts.key.empty()) showWhatIsOwned(facts.key);
}

// Expects a key that is not empty; setFacts sees to that.
void VWGoblinFacts::showWhatIsOwned(const std::string& key) {
    at(m_pLabelRating).text(MGoblin::ratingOfKey(key));
    // The experience widget goes on reading by itself, while the other facts on the panel stay as
    // they were when they were gathered.
    if (m_pWGoblinExp) m_pWGoblinExp->setGoblinKey(key);
    // userOfKey names the wearer by key, and the portrait needs the hero's id, hence the two
    // steps. An empty id means that nobody wears the spirit, and the portrait is hidden.
    const std::string wearer = MHero::idOfKey(MGoblin::userOfKey(key));
    at(m_pSpriteUser).visible(!wearer.empty()).picture(MHero::pathHeadOfId(wearer));
}

// Takes the figures from the facts alone, so a type and an owned spirit are shown in the same way.
void VWGoblinFacts::showValues(const GoblinFacts& facts) {
    at(m_pLabelHP).text(facts.stats.hp);
    at(m_pLabelAttack).text(facts.stats.attack);
    at(m_pLabelDefense).text(facts.stats.defense);
    at(m_pLabelVelocity).text(facts.stats.velocity);
    at(m_pLabelLucky).text(facts.stats.lucky);
    at(m_pLabelEvasion).text(facts.stats.evasion);
    at(m_pLabelGrowthPoint).text(facts.growth);
    at(m_pLabelPower).text(facts.power);
}

void VWGoblinFacts::showSkills(const GoblinFacts& facts) {
    // Names the four entries by their position, in the order that ofKey and ofType fill in. A
    // fifth skill would need a name here as well.
    const auto& [fixed1, fixed2, random1, random2] = facts.skills;
    showGoblinSkill(m_pWGoblinSkill1, fixed1, facts.stats);
    showGoblinSkill(m_pWGoblinSkill2, fixed2, facts.stats);
    showGoblinSkill(m_pWGoblinMutableSkill1, random1, facts.stats);
    showGoblinSkill(m_pWGoblinMutableSkill2, random2, facts.stats);
    // Only the fixed skills have a label for their level; the mutable ones have no level text.
    at(m_pLabelSkill1Level).text(fixed1.levelText);
    at(m_pLabelSkill2Level).text(fixed2.levelText);
}

void VWGoblinFacts::onMenuRule() { VWRule::showRule(0); }

// Description and figures share the panel and are switched together, so that one is hidden
// whenever the other is shown.
void VWGoblinFacts::showStory(bool shown) {
    at(m_pNodeDesc).visible(shown);
    at(m_pNodeFigures).visible(!shown);
}
