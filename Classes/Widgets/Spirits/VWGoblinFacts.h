#pragma once

#include <array>
#include <string>

#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"
#include "Classes/Widgets/Spirits/VWGoblinExp.h"
#include "Classes/Widgets/Spirits/VWGoblinSkill.h"

// What a page tells of a spirit: of one that the player owns, or of a type at its best.
struct GoblinFacts {
    struct Skill {
        std::string id;
        int level = 0;  // Of a fixed one.
        std::string levelText;

        bool isFixed() const { return !levelText.empty(); }
    };

    std::string id;
    std::string key;  // Empty for a type.
    int temper = 0;
    Color temperColor;
    std::string levelText;
    int growth = 0, power = 0;
    SkillStats stats;
    std::array<Skill, 4> skills;  // The fixed ones, then the random ones.

    static GoblinFacts ofKey(const std::string& key);
    static GoblinFacts ofType(const std::string& id);
};

// The right half of a spirit's page, laid out for a position at the stage's origin: its facts, and the
// buttons for its story and the rules. The picture at the left, and the strip below y 110, are the page's.
class VWGoblinFacts : public Node {
public:
    static Ref<VWGoblinFacts> createFromCCB() { return loadView<VWGoblinFacts>("goblin_facts"); }

    void setFacts(const GoblinFacts& facts);

    static const ViewBindings<VWGoblinFacts> bindings;

private:
    void showWhatIsOwned(const std::string& key);
    void showValues(const GoblinFacts& facts);
    void showSkills(const GoblinFacts& facts);
    void onMenuRule();
    void onMenuDesc() { showStory(true); }
    void onMenuCloseDesc() { showStory(false); }
    void showStory(bool shown);

    Ref<Label> m_pLabelName, m_pLabelLevel, m_pLabelTemperament, m_pLabelRating, m_pLabelDesc;
    Ref<Label> m_pLabelHP, m_pLabelAttack, m_pLabelDefense, m_pLabelGrowthPoint;
    Ref<Label> m_pLabelVelocity, m_pLabelLucky, m_pLabelEvasion, m_pLabelPower;
    Ref<VWGoblinSkill> m_pWGoblinSkill1, m_pWGoblinSkill2, m_pWGoblinMutableSkill1, m_pWGoblinMutableSkill2;
    Ref<Label> m_pLabelSkill1Level, m_pLabelSkill2Level;
    Ref<Sprite> m_pNodeNature, m_pSpriteUser;
    Ref<HeroStars> m_pNodeQuality;
    Ref<VWGoblinExp> m_pWGoblinExp;
    Ref<Node> m_pNodeOwned, m_pNodeFigures, m_pNodeDesc;
};
