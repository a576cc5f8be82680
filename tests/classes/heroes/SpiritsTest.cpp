/*
 * Checks the rules for spirits on the client: sorting, levels, feeding, exchange and the commands
 * that go out. A test first merges server replies that give it spirits, items and equipment, then
 * asks MGoblin for a result or reads the command that was sent. Replies build on one another
 * within a test, so what an earlier one gave is still there unless a later one changes it. The
 * last tests need no reply and check the ring of the reroll view and the tables.
 */
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Heroes/Goblin/Model/GoblinRules.h"
#include "Classes/Modules/Heroes/Goblin/Raise/VWGoblinMutate.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "engine/core/Files.h"
#include "tests/classes/items/ItemsFixture.h"

namespace {

using Keys = MGoblin::Keys;

struct Spirits : ItemsTest {
    // Merges the list into the spirits already there: a spirit that is left out stays, and a null
    // removes it.
    static void keep(const std::string& list) { reply(R"({"spirit": {"list": )" + list + "}}"); }
    static GoblinMaterial item(const char* id, int count = 1) { return {Element::Item, id, count}; }
    static GoblinMaterial piece(const char* key) { return {Element::Equip, key, 1}; }
    static GoblinMaterial spirit(const char* key) { return {Element::Spirit, key, 1}; }
};

// The second reply names just the level of "a", so its hp of 90 has to survive. Removing "b" must
// also free its wearer, or goblinOfHero would still return a key that is gone.
TEST_F(Spirits, aReplyChangesWhatItNamesAndNullTakesASpiritAway) {
    keep(R"({"a": {"sid": "yq_101", "level": 3, "hp": 90}, "b": {"sid": "yq_101", "equip": "h"}})");
    keep(R"({"a": {"level": 4}, "b": null})");
    EXPECT_EQ(MGoblin::myGoblins(), Keys{"a"});
    EXPECT_EQ(std::pair(MGoblin::levelOfKey("a"), MGoblin::hpOfKey("a")), std::pair(4, 90));
    EXPECT_EQ(MGoblin::countOfId("yq_101"), 1);
    EXPECT_EQ(MGoblin::goblinOfHero("h"), "");
    EXPECT_EQ(MGoblin::goblinOfHero(""), "") << "an empty place wears no free spirit";
}

TEST_F(Spirits, areFilteredByNatureAndOrdered) {
    keep(
        R"({"a": {"sid": "yq_401", "level": 5, "strength": 300}, "b": {"sid": "yq_101", "level": 9, "strength": 50, "equip": "h"},
             "c": {"sid": "yq_402", "level": 2, "strength": 400}, "d": {"sid": "yq_503", "level": 5, "strength": 300}})");
    // Equal level and strength leave "a" before "d" both in LevelUp and in LevelDown, so one is
    // not the plain reverse of the other. QualityDown does reverse QualityUp, including "c" with
    // strength 400 and "a" with 300, whose ids both begin with yq_40. Filter 6 matches none of the
    // four and gives an empty list.
    const struct {
        int filter, order;
        Keys keys;
    } cases[] = {{0, MGoblin::WornFirst, {"b", "c", "a", "d"}},
                 {0, MGoblin::QualityUp, {"b", "c", "a", "d"}},
                 {0, MGoblin::QualityDown, {"d", "a", "c", "b"}},
                 {0, MGoblin::LevelUp, {"c", "a", "d", "b"}},
                 {0, MGoblin::LevelDown, {"b", "a", "d", "c"}},
                 {MGoblin::Water, 7, {"b", "a"}},
                 {MGoblin::Dark, 0, {"d"}},
                 {6, 0, {}}};
    for (const auto& [filter, order, keys] : cases)
        EXPECT_EQ(MGoblin::myGoblins(filter, order), keys) << filter << ' ' << order;
}

TEST_F(Spirits, whatCanBePaidIsOfferedFirst) {
    EXPECT_FALSE(MGoblin::canExchange());
    hold(R"({"item_3101": 10, "item_3302": 30, "item_3501": 59})");
    Keys offered = MGoblin::exchanges();
    // The list goes on after these, and just its head is compared. A list shorter than four would
    // be filled up with empty keys and fail.
    offered.resize(4);
    EXPECT_EQ(offered, (Keys{"yq_302", "yq_101", "yq_501", "yq_502"}));
}

// The number given to levelOfKey is a total that replaces the spirit's own experience: "young" has
// 26, yet second - 1 still gives level 1. A negative total gives level 0, and a huge one stops at
// the cap of 20.
TEST_F(Spirits, experienceReachesLevelsUpToTheCap) {
    keep(
        R"({"young": {"sid": "yq_101", "level": 1, "exp": 26}, "old": {"sid": "yq_101", "level": 20, "exp": 6080}})");
    const int second = MGoblin::expOfLevel(2, 1);
    for (const auto& [exp, level] : {std::pair{-1, 0}, {0, 1}, {second - 1, 1}, {second, 2}, {9'999'999, 20}})
        EXPECT_EQ(MGoblin::levelOfKey("young", exp), level) << exp;
    // The 26 points of "young" are a quarter of the way from 0 to the second level. At the cap
    // nothing is left to gain, so "old" shows a full bar and needs 0 points.
    EXPECT_FLOAT_EQ(MGoblin::progressOfExp("young"), 25);
    EXPECT_EQ(MGoblin::expOfUpgrade("old"), 0);
    EXPECT_FLOAT_EQ(MGoblin::progressOfExp("old"), 100);
}

TEST_F(Spirits, eachKindOfMaterialHasItsWorth) {
    own(R"({"p": {"eid": "equip_1202", "level": 3}})");
    keep(
        R"({"fed": {"sid": "yq_401"}, "other": {"sid": "yq_101", "exp": 7, "skills": {"1": {"level": 5}, "2": {"level": 5}}},
             "twin": {"sid": "yq_401", "skills": {"1": {"level": 2}, "2": {"level": 1}}}})");
    // One item_6001 is worth 10 and one item_3001 is worth 300. The piece gives 150 and 9 more for
    // each of its two levels above the first. The spirit "other" gives 300 and its own 7 points,
    // but its skills count for nothing, since its type differs from that of "fed". The twin has
    // the same type and adds skill levels. An empty place is worth 0.
    const struct {
        GoblinMaterial material;
        int exp, skillLevels;
    } cases[] = {{item("item_6001", 3), 30, 0}, {item("item_3001", 2), 600, 0}, {piece("p"), 150 + 2 * 9, 0},
                 {spirit("other"), 307, 0},     {spirit("twin"), 4000, 2},      {{}, 0, 0}};
    for (const auto& [material, exp, skillLevels] : cases) {
        const MGoblin::Feeding feeding = MGoblin::feedingOf("fed", {material});
        EXPECT_EQ(std::pair(feeding.exp, feeding.skillLevels), std::pair(exp, skillLevels)) << material.key;
    }
    // The two heaps make 19,999,998 pieces, so a worth above 107 each already exceeds a 32-bit
    // int. The level must stop at 50 and not wrap round.
    const GoblinMaterial heap = item("item_3003", 9'999'999);
    EXPECT_EQ(MGoblin::feedingOf("fed", {heap, heap}).level, 50) << "no overflow";
}

TEST_F(Spirits, theAutomaticPickTakesWholeStacksAndSparesWhatIsWornOrRare) {
    hold(R"({"item_3003": 2, "item_6001": 7, "item_6011": 1})");
    own(R"({"plain": {"eid": "equip_1101"}, "worn": {"eid": "equip_1101", "status": "h"}, "good": {"eid": "equip_1302"}})");
    keep(R"({"a": {"sid": "yq_101"}})");
    // The result has exactly the four places asked for, and the last stays empty because nothing
    // else qualifies. A stack fills one place with its whole count. The worn piece, equip_1302,
    // item_6011 and the spirit are passed over.
    EXPECT_EQ(MGoblin::materialsAuto(4),
              (GoblinMaterials{item("item_6001", 7), piece("plain"), item("item_3003", 2), {}}));
    // A list to choose from by hand still shows the good and the worn piece that the automatic
    // pick leaves out.
    EXPECT_EQ(MGoblin::materials(MGoblin::DearFirst, MGoblin::Equipment, ""),
              (GoblinMaterials{piece("good"), piece("worn"), piece("plain")}));
}

TEST_F(Spirits, commandsHaveTheShapesThatTheServerReads) {
    // Empty places are dropped, and a second entry for the same item replaces the first, so "i"
    // goes out as 4 and not as 5. The lists of equipment and spirits are sent even when empty,
    // while "item" is left out if there is none.
    MGoblin::feed("k", {item("i", 1), {}, item("i", 4)}, {});
    EXPECT_EQ(sent(), R"(["Spirit.feed","k",{"equip":[],"item":{"i":4},"spirit":[]}])");
    MGoblin::feed("k", {piece("p"), spirit("s")}, {});
    EXPECT_EQ(sent(), R"(["Spirit.feed","k",{"equip":["p"],"spirit":["s"]}])");
    // A 0 leaves the last argument out. Both commands appear in one text because sent() gathers
    // what went out since it was last asked.
    MGoblin::mutate("k", 0, {});
    MGoblin::mutate("k", 2, {});
    EXPECT_EQ(sent(), R"(["Spirit.linbian","k"]["Spirit.linbian","k",2])");
}

TEST_F(Spirits, oneOfTheWearersNatureAddsATenthMore) {
    reply(R"({"samurai": {"samurai": {"fire": {"sid": "card_4101"}, "water": {"sid": "card_4102"}}}})");
    keep(
        R"({"a": {"sid": "yq_201", "attack": 101, "equip": "fire"}, "b": {"sid": "yq_201", "attack": 101, "equip": "water"}})");
    // A tenth of 101 is 10.1, and 111.1 is rounded up to 112. The wearer of another nature gets
    // the plain 101.
    EXPECT_EQ(MHero::goblinAddProp("fire", MHero::Attack), 112);
    EXPECT_EQ(MHero::goblinAddProp("water", MHero::Attack), 101);
}

TEST_F(Spirits, aPoolOfAnySizeFindsItsPlacesOnTheRing) {
    // The numbers fit a step of 18 / size, rounded down but at least 1. Five entries are 3 apart,
    // so the last stands at 4 * 3 = 12, and seven are 2 apart, so it stands at 6 * 2 = 12. With 19
    // the step would become 0 without the lower bound.
    const struct { int size, lastSlot; } cases[] = {{1, 0}, {5, 12}, {7, 12}, {18, 17}, {19, 18}};
    for (const auto& [size, lastSlot] : cases)
        EXPECT_EQ(VWGoblinMutate::slotOf(size - 1, size), lastSlot) << size;
}

TEST_F(Spirits, everyTypeHasItsPicturesSkillsAndFragmentsAndCanPassEveryFilter) {
    for (const std::string& id : MGoblin::allGoblins(0, 0)) {
        for (const std::string& path :
             {MGoblin::pathHeadOfId(id), MGoblin::pathIconOfId(id), MGoblin::pathImageOfId(id)})
            EXPECT_TRUE(Files::exists(path)) << path;
        Keys skills = MGoblin::mutableSkillsOfId(id);
        // A filter takes away one skill, so at least two must remain to be drawn when as many
        // filters as allowed are set.
        EXPECT_GE(skills.size(), MGoblin::filterSkillsOfId(id, goblinRules::TierFilters).size() + 2) << id;
        // The two inborn skills join after the count above, which they would otherwise raise, and
        // just have their names checked.
        skills.insert(skills.end(), {MGoblin::skill1OfId(id), MGoblin::skill2OfId(id)});
        for (const std::string& skill : skills) EXPECT_NE(MSkill::nameOfId(skill), "") << id << ' ' << skill;
        EXPECT_NE(MGoblin::composeOfId(id).name(), "") << id;
        // An experience of 0 here would mean that the table has no row for the highest level of
        // this quality.
        EXPECT_GT(MGoblin::expOfLevel(MGoblin::maxLevelOfId(id), MGoblin::qualityOfId(id)), 0) << id;
    }
}

}  // namespace
