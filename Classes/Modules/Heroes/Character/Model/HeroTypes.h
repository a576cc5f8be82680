#pragma once

#include <array>
#include <string>
#include <string_view>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "engine/Geometry.h"
#include "engine/core/Ref.h"

class CCHierarchiesAnimate;
class CCHierarchiesSprite;
class Node;
class Sprite;

// The first part of MHero: the kinds of heroes, each named by a type id such as "card_9204", with their
// numbers, texts and pictures. An id that the table lacks answers 0 and "". "card_ts" stands for the
// player's own leader card, whichever that is.
class HeroTypes {
public:
    using Id = std::string_view;

    // Tables and battles count natures from 1. AnyNature is that of the awake material that fits all.
    enum Nature : int { Fire = 0, Water = 1, Wood = 2, AnyNature = 4, Light = 5, Dark = 6 };
    static constexpr std::array ListedNatures{Fire, Water, Wood, Light, Dark};  // As filters offer them.
    enum Career : int { Defender = 1, Attacker, Runner, Healer };
    // What offOfId() answers.
    enum CardKind : int { Ordinary = 0, ExpCard = 2, SellCard = 3, AwakeCard = 4 };
    enum ExpType : int { CurveA, CurveB, CurveC };
    enum TalentCondition : int { Always, AtLevel, AtAwakeLevel };
    enum class Animation { Idle, Attack, BeAttacked, Defense, Skill, Weak };
    enum class Animation_add_walk { Idle, Walk, Attack, BeAttacked, Defense, Skill, Weak };
    // Where a hero holds a skill that can be raised.
    enum SkillSlot : int { ActiveSkill, TalentOne, TalentTwo };

    static constexpr int NATURE_COUNT = 7;
    static constexpr int GRADE_COUNT = 6;
    static constexpr int CAREER_COUNT = 4;
    static constexpr int HighestSkillLevel = 10;

    static const JsonValue& heroOfId(Id id);

    // --- Numbers
    static int gradeOfId(Id id) { return heroOfId(id)["star"].asInt(); }
    static int natureOfId(Id id) { return natureOfRow(heroOfId(id)); }
    static int careerOfId(Id id) { return heroOfId(id)["occupation"].asInt(); }
    static int costOfId(Id id) { return heroOfId(id)["cost"].asInt(); }
    static int hpOfId(Id id) { return heroOfId(id)["hp"].asInt(); }
    static int attackOfId(Id id) { return heroOfId(id)["attack"].asInt(); }
    static int defenseOfId(Id id) { return heroOfId(id)["defense"].asInt(); }
    static int hpGrowthOfId(Id id) { return heroOfId(id)["hp_growth"].asInt(); }
    static int attGrowthOfId(Id id) { return heroOfId(id)["attack_growth"].asInt(); }
    static int defenseGrowthOfId(Id id) { return heroOfId(id)["defense_growth"].asInt(); }
    static int velocityOfId(Id id) { return heroOfId(id)["velocity"].asInt(); }
    static int luckyOfId(Id id) { return heroOfId(id)["lucky"].asInt(); }
    static int evasionOfId(Id id) { return heroOfId(id)["evasion"].asInt(); }
    static int maxLvOfId(Id id) { return heroOfId(id)["max_lv"].asInt(); }
    static int awakeMaxLvOfId(Id id) { return heroOfId(id)["awake_max_lv"].asInt(); }
    // 0: by stars and level.
    static Amount sellCoinOfId(Id id) { return heroOfId(id)["sell_coin"].toAmount(); }
    static int offOfId(Id id) { return kindOfRow(heroOfId(id)); }
    static int doubleCardOfId(Id id) { return heroOfId(id)["double_card"].toInt(); }
    static int rangeOfId(Id id);
    static bool handbookOfId(Id id) { return heroOfId(id)["handbook"].textView() == "1"; }
    // Whether universal materials may awaken it, beside copies of itself.
    static bool hasAwakeMaterialOfId(Id id) { return heroOfId(id)["awake_switch"].asInt() == 0; }
    static bool isAwakeMaterial(Id id) { return offOfId(id) == AwakeCard; }
    static ExpType expTypeOfId(Id id);
    // All the experience that it takes to stand at this level; 0 for one that doesn't exist.
    static int lvExpOfLvAndType(int level, ExpType curve);

    // --- Texts
    static std::string nameOfId(Id id);  // The leader card bears the player's name.
    static std::string orignalNameOfId(Id id) { return heroOfId(id)["name"].asText(); }
    static std::string careerNameOfId(Id id) { return heroOfId(id)["occupation_2"].asText(); }
    static std::string natureNameOfId(Id id) { return nameOfNature(natureOfId(id)); }
    static std::string descOfId(Id id) { return heroOfId(id)["desc"].asText(); }
    static std::string sexOfId(Id id) { return heroOfId(id)["sex"].asText(); }
    static std::string soundOfId(Id id) { return heroOfId(id)["sound"].asText(); }
    static std::string voiceOfId(Id id) { return heroOfId(id)["voice"].asText(); }
    static std::string bgOfId(Id id) { return heroOfId(id)["bg"].asText(); }
    // In battle, beside a hero: bosses are giants.
    static float sizeOfId(Id id);

    // --- Skills
    static const char* nameOfSkillSlot(SkillSlot slot);  // In tables, records and commands.
    static std::string skillOfId(Id id, SkillSlot slot = ActiveSkill);
    static std::string talentOneOfId(Id id) { return skillOfId(id, TalentOne); }
    static std::string talentTwoOfId(Id id) { return skillOfId(id, TalentTwo); }
    static std::string leaderSkillIdOfId(Id id) { return heroOfId(id)["leader_skill"].asText(); }
    static int skillLvMaxOfId(Id id, SkillSlot slot = ActiveSkill);  // 1 for one that can't be raised.
    static int talentOneLvMaxOfId(Id id) { return skillLvMaxOfId(id, TalentOne); }
    static int talentTwoLvMaxOfId(Id id) { return skillLvMaxOfId(id, TalentTwo); }
    static int skillFactorOfId(Id id);  // Skill stones for each level that a skill already has.
    struct Unlock {
        TalentCondition condition = Always;
        int level = 0;
    };
    static Unlock unlockOfId(Id id, SkillSlot slot);
    static int talentOneCondOfId(Id id) { return unlockOfId(id, TalentOne).condition; }
    static int talentTwoCondOfId(Id id) { return unlockOfId(id, TalentTwo).condition; }
    static int talentOneCondLvOfId(Id id) { return unlockOfId(id, TalentOne).level; }
    static int talentTwoCondLvOfId(Id id) { return unlockOfId(id, TalentTwo).level; }

    // --- Natures and careers
    static std::string nameOfNature(int nature);
    static std::string nameOfCareer(int career);
    static int restrain(int nature);    // The one that it beats,
    static int restrained(int nature);  // and the one that beats it.
    static std::string pathOfNature(int nature);
    static Ref<Sprite> natureImgOfnature(int nature);
    static Ref<Sprite> ImageOfCareer(int career);
    static std::string iconOfCareer(int career);  // The path of the large one.
    // Paths, for a sprite that is there already: at(m_pSpriteNature).picture(MHero::natureImgOfId(id)).
    static std::string natureImgOfId(Id id);
    static std::string careerImgOfId(Id id);   // The small badge,
    static std::string careerIconOfId(Id id);  // and the large one.

    // --- Pictures
    static std::string pathImgOfId(Id id);
    static std::string pathHeadOfId(Id id);  // Of the empty id: the unknown head.
    static Ref<Sprite> imageOfId(Id id);
    static Ref<Sprite> headOfId(Id id);
    static Ref<Node> levelImageOfId(Id id);      // A rhombus cut out of the full picture,
    static Ref<Node> formationImageOfId(Id id);  // and an upright piece.
    static Ref<CCHierarchiesSprite> frontOfId(Id id);
    static std::string frontModelOfId(Id id) { return heroOfId(id)["model_f"].asText(); }
    static Ref<CCHierarchiesSprite> backOfId(Id id);
    // Null when the figure lacks the motion.
    static Ref<CCHierarchiesAnimate> animateOf(const CCHierarchiesSprite* figure, Animation motion);
    static Ref<CCHierarchiesAnimate> animateOf_add_walk(const CCHierarchiesSprite* figure,
                                                        Animation_add_walk motion);

    // Places on the full picture, y upwards.
    static Vec2 pointForLevelOfId(Id id);
    static Vec2 pointForFormationOfId(Id id);
    static Vec2 pointForBattleOfId(Id id);
    static Vec2 pointOfFace(Id id);
    static Vec2 pointOfFace2(Id id);  // As the table has it, y downwards.

protected:
    static const JsonValue& allTypes();
    static int kindOfRow(const JsonValue& row) { return row["off"].toInt(); }
    static int natureOfRow(const JsonValue& row) { return std::max(0, row["stype"].asInt() - 1); }
    // The universal awake material of this grade and nature; "" when there is none.
    static std::string materialOf(int grade, int nature);
    static void loadTypes();

private:
    struct Tables : Module {
        Table heroes{"json/samurai_list.json"};
        Table experience{"json/character_exp.json"};
        JsonValue materials;  // By grade, then by nature.
    };

    static Tables& tables();
};
