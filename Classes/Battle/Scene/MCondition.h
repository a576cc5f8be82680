#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "engine/Geometry.h"
#include "engine/core/Text.h"
#include "engine/draw/Canvas.h"

class Node;

// An effect as the tables name it: an animation, or particles when the name says ".plist".
struct EffectArt {
    std::string folder;
    std::string name;  // Empty: there is none.
    Blend blend;

    bool isParticles() const { return contains(name, ".plist"); }
    explicit operator bool() const { return !name.empty(); }
};

// A decoration of a background.
struct EnvItem {
    EffectArt art;
    Vec2 place;
};

// How battles look and sound, and what is said around them: the tables of skills, buffs and blows, the
// stories of stages and drift maps, the scenery of backgrounds. It names things; the field plays them.
class MCondition : public Module, public MUpdateDependency {
public:
    // Where a skill's hit effect is played.
    enum class Spread { ThriceEach, Once, OnEach };

    static MCondition* instance();
    void onUpdateFinished() override;

    // --- Skills. Sounds come with their ending, or empty.
    const JsonValue& skills() const { return m_skills.rows(); }
    std::string getSkillName(std::string_view skill) const { return m_skills[skill]["skill_name"].asText(); }
    EffectArt getSkillCastEffect(std::string_view skill) const { return skillEffect(skill, "effects1", 0); }
    EffectArt getSkillOnEffect(std::string_view skill) const { return skillEffect(skill, "effects2", 1); }
    std::string getSkillCastSound(std::string_view skill) const;
    std::string getSkillOnSound(std::string_view skill) const;
    int getSkillRangeType(std::string_view skill) const;  // 1: the caster goes to its target.
    Spread getSkillOnEffectType(std::string_view skill) const;

    // --- Buffs, by the key of their effect
    std::string bufOfDes(std::string_view key) const { return m_buffs[key]["detail"].asText(); }
    std::string bufOfIcon(std::string_view key) const;  // The picture's path, or empty.
    EffectArt bufOfEffect(std::string_view key) const;

    // --- Plain blows
    EffectArt attackEffect(int career, int range) const;
    std::string attackSound(int career, int range) const;

    // --- Stories
    bool isStoryExist(const std::string& stage) const { return m_openings.has(stage + "_01"); }
    bool isStoryEndExist(const std::string& stage) const { return m_endings.has(stage + "_01"); }
    const JsonValue& getStroyBeginStageInfo() const { return m_openings.rows(); }
    const JsonValue& getStoryEndStageInfo() const { return m_endings.rows(); }
    // Who speaks before, in and after the stage's battle; each once.
    std::vector<std::string> getStoryCard(const std::string& stage) const;
    const JsonValue& driftStories() const { return m_driftStories.rows(); }
    bool isPiaoliuStoryExist(const std::string& map, int step, bool atStart) const;
    // Where there is none it has ended at once.
    void showPiaoliuStory(const std::string& map, int step, bool atStart, Node* parent,
                          std::function<void()> ended) const;

    // --- Backgrounds
    std::string getPiaoliuRandomMapStr() const;  // Empty when there is none.
    std::vector<EnvItem> getSceneEnvir(std::string_view background) const;
    void envEffectOfList(std::string_view background, Node* parent) const;

    // "a", "c" or "n"; every other code adds light, as "a" does.
    static Blend blendOf(std::string_view code);

private:
    EffectArt skillEffect(std::string_view skill, const char* column, std::size_t blendIndex) const;
    const JsonValue& blow(int career, int range) const;

    Table m_skills{"json/skill_list.json"};
    Table m_openings{"json/serif.json"};
    Table m_endings{"json/serif2.json"};
    Table m_buffs{"json/buff.json"};
    Table m_randomMaps{"json/map_random.json"};
    Table m_scenery{"json/effect_scene.json"};
    Table m_blows{"json/effect_chara.json"};
    Table m_driftStories{"json/drift_serif.json"};
};
