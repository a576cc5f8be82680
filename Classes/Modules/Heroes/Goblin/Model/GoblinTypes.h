#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Items/Item/Element.h"

class Sprite;

// The first part of MGoblin: the kinds of spirits, each named by an id such as "yq_101". One that the table
// lacks reads as empty or 0.
class GoblinTypes {
public:
    enum Temper { Fierce = 1, Steadfast, Kind, Swift, Timid, Wild };

    using Id = std::string_view;
    using Keys = std::vector<std::string>;

    static bool isExist(Id id) { return !row(id).isNull(); }
    static int natureOfId(Id id) { return row(id)["stype"].asInt(); }  // An MHero::Nature.
    static int qualityOfId(Id id) { return row(id)["star"].asInt(); }
    static int temperOfId(Id id) { return row(id)["nature_1"].asInt(); }
    static int maxLevelOfId(Id id) { return row(id)["level_limit"].asInt(); }
    static std::string nameOfId(Id id) { return row(id)["spirit_name"].asText(); }
    static std::string introductionOfId(Id id) { return row(id)["spirit_serif"].asText(); }
    static std::string descOfId(Id id) { return row(id)["spirit_des"].asText(); }
    static std::string skill1OfId(Id id) { return row(id)["skill_1"].asText(); }
    static std::string skill2OfId(Id id) { return row(id)["skill_2"].asText(); }
    static Keys mutableSkillsOfId(Id id);                 // The pool of its random skills,
    static Keys filterSkillsOfId(Id id, int tierFilter);  // and those that this filter leaves out of it.
    static Element composeOfId(Id id);                    // The fragments that it costs.
    static bool canExchange(Id id);                       // The player has them.
    static bool canExchange();                            // Those of any.
    static Color fontColorOfId(Id id);
    static Color colorOfTemperOfId(Id id) { return colorOfTemper(temperOfId(id), id); }
    static std::string nameOfTemper(int temper);

    // --- What the handbook shows
    static int lvOfIdForHb(Id id) { return row(id)["lv_1"].asInt(); }
    static int powerOfIdForHb(Id id) { return row(id)["power_1"].asInt(); }
    static int hpOfIdForHb(Id id) { return row(id)["hp_1"].asInt(); }
    static int attackOfIdForHb(Id id) { return row(id)["attackhp_1"].asInt(); }
    static int defenseOfIdForHb(Id id) { return row(id)["defensehp_1"].asInt(); }
    static int velocityOfIdForHb(Id id) { return row(id)["velacityhp_1"].asInt(); }
    static int luckyOfIdForHb(Id id) { return row(id)["luckyhp_1"].asInt(); }
    static int evasionOfIdForHb(Id id) { return row(id)["evasionhp_1"].asInt(); }
    static std::string mutableSkill1OfIdForHb(Id id) { return row(id)["skill_n1"].asText(); }
    static std::string mutableSkill2OfIdForHb(Id id) { return row(id)["skill_n2"].asText(); }

    // --- Pictures: the head has a frame and is 119 points each way, the icon is as large and has none, the
    // image is 512.
    static std::string pathHeadOfId(Id id) { return pathOf(id, "_s"); }
    static std::string pathIconOfId(Id id) { return pathOf(id, "_c"); }
    static std::string pathImageOfId(Id id) { return pathOf(id, ""); }
    static Ref<Sprite> headOfId(Id id);
    static Ref<Sprite> iconOfId(Id id);
    static Ref<Sprite> imageOfId(Id id);
    static std::string pathBgOfTemper(int temper);  // What lies behind the image.

    // --- Levels
    static int expOfLevel(int level, int quality);  // All that it takes to stand there.

protected:
    static const JsonValue& row(Id id) { return types().m_goblins[id]; }
    static Keys allIds();
    static Keys namesOfPresent(const JsonValue& object);  // Without those that are null.
    static Color colorOfTemper(int temper, Id id);
    static int levelOfExp(Id id, int expInTotal);
    void loadTypes();

private:
    static const GoblinTypes& types();
    static std::string pathOf(Id id, const char* ending);

    Table m_goblins{"json/spirit.json"};
    Table m_levels{"json/spirit_exp.json"};
};
