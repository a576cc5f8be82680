/*
 * Gathers what a panel needs to know about a goblin into one GoblinFacts value and paints it.
 * ofKey reads the current state of an owned goblin, while ofType describes a bare type and leaves
 * the key unset. setFacts takes either result and hands it on to showSkills, and to
 * showWhatIsOwned only if there is a key. That key is the only thing that separates the two cases
 * on the panel.
 */
#include "Classes/Modules/Goblin/Widgets/VWGoblinFacts.h"

#include "Classes/Modules/Character/MHero.h"
#include "Classes/Modules/Goblin/MGoblin.h"
#include "Classes/Modules/Goblin/Widgets/VWGoblin.h"
#include "Classes/ViewBase/VWRule.h"
#include "engine/core/Text.h"

GoblinFacts GoblinFacts::ofKey(const std::string& key) {
    // From HighestSkillLevel upwards the text turns into "LV MAX"; below it, level 3 reads "LV 3".
    // The two mutable skills further down bypass this helper and carry an id only, so their level
    // and text stay at Skill's defaults.
    const auto fixed = [](const std::string& id, int level) {
        return Skill{id, level,
                     level >= goblinRules::HighestSkillLevel ? "LV MAX" : "LV " + std::to_string(level)};
    };
    // Designated initialisers have to follow the order in which GoblinFacts declares its members,
    // so moving a field there means moving it here and in ofType. The level reads "MAX" at the
    // highest level, otherwise current over maximum: level 12 of 30 gives "12/30".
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

// No goblin exists here to be read, so growth and both fixed skills are set to the highest the
// rules allow and the rest comes from the type's own figures. Unlike ofKey, a fixed skill at the
// highest level still shows its number, and the level text has no "MAX" form.
GoblinFacts GoblinFacts::ofType(const std::string& id) {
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
    {"m_pSpriteNature", &VWGoblinFacts::m_pSpriteNature},
    {"m_pSpriteTemper", &VWGoblinFacts::m_pSpriteTemper},
    {"m_pSpriteUser", &VWGoblinFacts::m_pSpriteUser},
    {"m_pStars", &VWGoblinFacts::m_pStars},
    {"m_pWGoblinExp", &VWGoblinFacts::m_pWGoblinExp},
    {"m_pNodeOwned", &VWGoblinFacts::m_pNodeOwned},
    {"m_pNodeValues", &VWGoblinFacts::m_pNodeValues},
    {"m_pNodeSkills", &VWGoblinFacts::m_pNodeSkills},
    {"m_pNodeFigures", &VWGoblinFacts::m_pNodeFigures},
    {"m_pNodeDesc", &VWGoblinFacts::m_pNodeDesc},
    {"onMenuRule", &VWGoblinFacts::onMenuRule},
    {"onMenuDesc", &VWGoblinFacts::onMenuDesc},
    {"onMenuCloseDesc", &VWGoblinFacts::onMenuCloseDesc},
};

void VWGoblinFacts::setFacts(const GoblinFacts& facts) {
    at(m_pLabelName).text(MGoblin::nameOfId(facts.id)).color(MGoblin::fontColorOfId(facts.id));
    at(m_pSpriteNature).picture(MHero::pathOfNature(MGoblin::natureOfId(facts.id)));
    showTemper(at(m_pSpriteTemper), facts.temper, facts.temperColor);
    if (m_pStars) m_pStars->setGrade(MGoblin::qualityOfId(facts.id));
    at(m_pLabelLevel).text(facts.levelText);
    at(m_pLabelDesc).text(MGoblin::descOfId(facts.id));

    // The position in this list is the tag of the label that gets the value: hp goes to 0, growth
    // to 3, velocity to 4 and power to 7. Growth stands between the stats, so the list can't be
    // reordered without changing the scene as well.
    const SkillStats& stats = facts.stats;
    int tag = 0;
    for (const int value : {stats.hp, stats.attack, stats.defense, facts.growth, stats.velocity, stats.lucky,
                            stats.evasion, facts.power})
        at(m_pNodeValues, tag++).text(value);
    showSkills(facts);
    // Set in both cases, so a panel that goes from an owned goblin to a bare type hides what it
    // showed before.
    at(m_pNodeOwned).visible(!facts.key.empty());
    if (!facts.key.empty()) showWhatIsOwned(facts.key);
}

void VWGoblinFacts::showWhatIsOwned(const std::string& key) {
    at(m_pLabelRating).text(MGoblin::ratingOfKey(key));
    if (m_pWGoblinExp) m_pWGoblinExp->setGoblinKey(key);
    // The user is stored as a hero's key, which must become an id before the portrait can be
    // found. An empty id means that the portrait is hidden.
    const std::string wearer = MHero::idOfKey(MGoblin::userOfKey(key));
    at(m_pSpriteUser).visible(!wearer.empty()).picture(MHero::pathHeadOfId(wearer));
}

// Sockets are tagged 0 to 3 in the order of facts.skills: the two fixed skills first, then the two
// mutable ones. Inside a socket the enum gives the tags of its children.
void VWGoblinFacts::showSkills(const GoblinFacts& facts) {
    enum { Icon, Name, Level };
    int tag = 0;
    for (const GoblinFacts::Skill& skill : facts.skills) {
        const At socket = at(m_pNodeSkills, tag++);
        // A level above zero goes to the icon together with the goblin's stats; without one the
        // icon learns the id alone.
        if (auto* icon = socket.child(Icon).as<VWGoblinSkill>())
            skill.level > 0 ? icon->setValue(skill.id, facts.stats, skill.level) : icon->setSkillId(skill.id);
        socket.child(Name).text(MSkill::nameOfId(skill.id)).color(MSkill::fontColorOfId(skill.id));
        socket.child(Level).text(skill.levelText);
    }
}

void VWGoblinFacts::onMenuRule() { VWRule::showRule(0); }

// Story and figures take turns: whichever is shown, the other is hidden.
void VWGoblinFacts::showStory(bool shown) {
    at(m_pNodeDesc).visible(shown);
    at(m_pNodeFigures).visible(!shown);
}
