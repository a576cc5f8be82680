#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Heroes/Skill/Combinations.h"
#include "engine/Geometry.h"

class Sprite;

// The values of whoever has a skill; what the skill does may grow with one of them.
struct SkillStats {
    int hp = 0, attack = 0, defense = 0, velocity = 0, lucky = 0, evasion = 0;
};

// The table of all skills: what they are called, what they do in words and figures, and which of them a
// lineup earns. What they do in a battle is the formula script's.
class MSkill : public Module, public MUpdateDependency {
public:
    using Id = std::string_view;

    static MSkill* instance();

    static const JsonValue& skillOfId(Id id) { return instance()->m_skills.rows()[id]; }
    static std::string nameOfId(Id id) { return skillOfId(id)["skill_name"].asText(); }
    static std::string descOfId(Id id) { return skillOfId(id)["skill_desc"].asText(); }  // With its places.
    static int qualityOfId(Id id) { return skillOfId(id)["rank"].asInt(); }
    static Color fontColorOfId(Id id);
    static std::string pathIconOfId(Id id);
    static Ref<Sprite> iconOfId(Id id);
    static void effectOfSkill(Id id, std::string& effect1, std::string& effect2);

    // The first or the second figure of a skill: `which` is 1 or 2.
    static float Calculate_xg_new(const SkillStats& stats, Id id, int level, int which);
    // The same for a hero of the player's, so many levels above the present one.
    static float skill_xg1OfKey(std::string_view heroKey, Id id, int extraLevels = 0);
    static float skill_xg2OfKey(std::string_view heroKey, Id id, int extraLevels = 0);
    // The description with its figures; unless `isMax` those of the next level stand beside them.
    static std::string skillDescOfvalue(const SkillStats& stats, Id id, int level, bool isMax, bool richText);
    static std::string textOfValue(float value);  // 12.5, 12, and without a fraction above 50.

    // By the type ids of a lineup's first three places. Of several the one that needs the most heroes.
    static CombinationHero combinationHeroOfFormation(const std::vector<std::string>& heroIds);
    static CombinationCareer combinationCareerOfFormation(const std::vector<std::string>& heroIds);
    static std::vector<CombinationHero> combinationsOfHero(std::string_view heroId);
    static const Combinations& combinations() { return instance()->m_combinations; }

    // `slot` is one of MHero::SkillSlot.
    void upGrade(std::string_view heroKey, int slot);

    void onUpdateFinished() override;

private:
    Table m_skills{"json/skill_list.json"};
    Combinations m_combinations;
};
