// The tables of the world, the files made for them and the code's expectations must agree.
#include <set>

#include "Classes/Battle/Rules/Effect.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "engine/core/Files.h"
#include "engine/core/Text.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "tests/support/Managers.h"

namespace {

// A table that does not load is reported but does not stop the test, which goes on with whatever
// rows there are.
JsonValue rowsOf(const std::string& name) {
    Table table("json/" + name + ".json");
    EXPECT_TRUE(table.load()) << name;
    return table.rows();
}

struct WorldTables : ManagerTest {
    const JsonValue heroes = rowsOf("samurai_list"), skills = rowsOf("skill_list"),
                    monsters = rowsOf("monster_list");
};

TEST_F(WorldTables, everyFileThatARowNamesIsMade) {
    // Each case says which columns of a table name files, and the folder and ending that the code
    // puts around the name.
    const struct {
        const char* table;
        std::vector<const char*> columns;
        const char *folder, *ending;
    } cases[] = {
        {"samurai_list", {"picture", "icon"}, "images/hero/", ".png"},
        {"samurai_list", {"sound", "voice"}, "sounds/effects/", ".mp3"},
        {"skill_list", {"effects1", "effects2"}, "animates/effects/", ".hanims"},
        {"skill_list", {"soundeffect1", "soundeffect2"}, "sounds/effects/", ".mp3"},
        {"buff", {"buff"}, "images/condition_icon/", ".png"},
        {"buff", {"efficiency"}, "animates/effects/", ".hanims"},
        {"effect_chara", {"effect"}, "animates/battle/action_effect/", ".hanims"},
        {"effect_chara", {"sound"}, "sounds/effects/", ".mp3"},
    };
    // The rows are held by the loop itself because id and row refer into them.
    for (const auto& [table, columns, folder, ending] : cases)
        for (const JsonValue rows = rowsOf(table); const auto& [id, row] : rows.members())
            for (const char* column : columns) {
                const std::string name = row[column].asText();
                // A name that ends in ".plist" is a particle file whatever the table's folder is.
                // So "x" in effects1 becomes "animates/effects/x.hanims", but "x.plist" becomes
                // "particles/x.plist".
                const std::string path =
                    name.ends_with(".plist") ? "particles/" + name : folder + name + ending;
                EXPECT_TRUE(name.empty() || Files::exists("download/" + path)) << id << ": " << path;
            }
    // No column names the icon of a skill; its path is worked out from the id, so the code is
    // asked for it.
    for (const auto& [id, row] : skills.members()) EXPECT_TRUE(Files::exists(MSkill::pathIconOfId(id))) << id;
}

TEST_F(WorldTables, everyRowThatARowNamesExists) {
    // An empty name refers to nothing and passes. The owner is only there for the message.
    const auto expectIn = [](const JsonValue& table, const std::string& name, std::string_view owner) {
        EXPECT_TRUE(name.empty() || table.has(name)) << owner << " names " << name;
    };
    for (const JsonValue& table : {heroes, monsters})
        for (const auto& [id, row] : table.members())
            for (const char* column : {"skill", "leader_skill", "skill1", "skill2", "skill3", "talent_one",
                                       "talent_two", "talent_three"})
                expectIn(skills, row[column].asText(), id);
    for (const auto& [id, row] : monsters.members()) expectIn(heroes, row["model"].asText(), id);
    // One text may name several heroes, parted by either sign: "a,b;c" is checked as a, b and c.
    for (const auto& [id, row] : skills.members())
        for (const std::string& hero : split(row["skill_condition1"].asText(), ",;"))
            expectIn(heroes, hero, id);
    // The places of a group are the columns monster0 to monster9, and any of them may be empty.
    for (const JsonValue groups = rowsOf("monster_group"); const auto& [id, row] : groups.members())
        for (int place = 0; place < 10; ++place)
            expectIn(monsters, row["monster" + std::to_string(place)].asText(), id);
}

TEST_F(WorldTables, everyEffectOfASkillHasItsRows) {
    // An effect goes by its own name in the tables' deeds unless it has a separate one for them.
    const auto nameInScript = [](const rules::Effect& effect) {
        return effect.inScript.empty() ? effect.name : effect.inScript;
    };
    for (const auto& [id, row] : skills.members())
        for (const JsonValue& deed : row["deeds"].items()) {
            const std::string_view section = deed["do"].textView(), name = deed["name"].textView();
            // Other deeds name no effect, so there is nothing to look up.
            if (section != "buff" && section != "debuff") continue;
            EXPECT_TRUE(std::ranges::any_of(rules::Effect::all(),
                                            [&](const rules::Effect& effect) {
                                                // The name alone is not enough: a helpful effect
                                                // listed under "debuff" must fail.
                                                return effect.isHelpful == (section == "buff") &&
                                                       nameInScript(effect) == name;
                                            }))
                << id << ": " << section << ' ' << name;
        }
    // The other direction: each effect the code knows needs a row in "buff", under its look if it
    // has one and otherwise under its name.
    for (const JsonValue looks = rowsOf("buff"); const rules::Effect& effect : rules::Effect::all())
        EXPECT_TRUE(looks.has(effect.look.empty() ? effect.name : effect.look)) << effect.name;
}

TEST_F(WorldTables, everyFigureStandsOnItsShadowAndHasTheBattlesMotions) {
    // A set, because heroes may share a model and loading each figure once is enough.
    std::set<std::string> models;
    for (const auto& [id, row] : heroes.members())
        models.insert({row["model_f"].asText(), row["model_b"].asText()});
    for (const std::string& model : models) {
        const Ref<CCHierarchiesSprite> figure = CCHierarchiesSprite::create("download/animates/hero/", model);
        // Stops the test here, since the lines below use the figure.
        ASSERT_TRUE(figure && !figure->isWaiting()) << model;
        // Brings the shadow's point into the parent's coordinates, where the figure's own position
        // is the origin. It may be off by less than 3 in both directions together: (1, -1.5)
        // passes, (2, 2) does not.
        const Vec2 feet = figure->toParent() * figure->getShadowPoint();
        EXPECT_LT(std::abs(feet.x) + std::abs(feet.y), 3) << model;
        for (const char* motion : {"idle", "walk", "weak", "attack", "skill", "be_atk", "defense", "holdsk"})
            EXPECT_TRUE(figure->getAnimation()->getAnimationByName(motion)) << model << ' ' << motion;
    }
}

TEST_F(WorldTables, everyHitSaysWhenItLandsAndEveryTeamSkillHasACast) {
    for (const auto& [id, row] : skills.members()) {
        // The battle would not go on after a team skill without one.
        EXPECT_TRUE(!row.has("order") || !row["effects1"].asText().empty()) << id;
        // A skill without a hit effect has no moment to tell. Where there is one, its motion "run"
        // must carry the event "be_atk".
        if (const std::string hit = row["effects2"].asText(); !hit.empty()) {
            const auto effect = CCHierarchiesSprite::create("download/animates/effects/", hit);
            EXPECT_TRUE(effect->getAnimation()->getActionEvent("run", "be_atk")) << hit;
        }
    }
}

// A value without a place is never told, and a single "%" swallows the text behind it.
TEST_F(WorldTables, everyDescriptionShowsItsValuesAndEndsWhole) {
    MSkill::instance()->onUpdateFinished();
    // The description and the values below are worked out from the same stats, so the numbers have
    // to match.
    const SkillStats stats{.hp = 1000, .attack = 200};
    for (const auto& [id, row] : skills.members()) {
        const std::string text = MSkill::skillDescOfvalue(stats, id, 1, true, false);
        EXPECT_TRUE(text.ends_with("。")) << id << ": " << text;
        // Either of the two values may be zero, which means there is nothing to tell. The others
        // are looked for in the form that textOfValue() gives them, as rounding could make the
        // bare number differ.
        for (const int which : {1, 2})
            if (const float value = MSkill::Calculate_xg_new(stats, id, 1, which); value != 0) {
                EXPECT_NE(text.find(MSkill::textOfValue(value)), std::string::npos) << id << ": " << text;
            }
    }
}

TEST_F(WorldTables, theCardsThatTheCodeNamesAreWhatItTakesThemFor) {
    MHero::instance()->onUpdateFinished();
    // These ids are written in the code, so a row that is renamed or dropped would go unnoticed
    // without this list.
    for (const char* id : {"card_4101", "card_4102", "card_4103", "card_4104", "card_1003", "card_2009",
                           "card_4001", "card_5012", "card_5019", "card_6002", "card_6011", "card_9283"})
        EXPECT_TRUE(heroes.has(id)) << id;
    for (const int nature : {0, 1, 2, 5, 6})
        for (const int grade : {3, 4, 5}) {
            // Goes there and back: the id made from nature 5 and grade 3 must be read as 2, 5 and
            // 3 again. Five natures and three grades make fifteen such ids.
            const std::string cat(MHero::getMaoId_by_nature_and_grade(nature, grade));
            EXPECT_EQ(std::tuple(MHero::offOfId(cat), MHero::natureOfId(cat), MHero::gradeOfId(cat)),
                      std::tuple(2, nature, grade));
        }
}

}  // namespace
