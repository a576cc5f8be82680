/*
 * Checks what the equipment and gem modules work out from the player's data, using the game's real
 * tables. The tests play the server: they merge JSON replies into the managers through reply, own
 * and hold, then ask static methods for lists, prices, obstacles or texts. Commands pile up in the
 * fixture until sent() returns their text and answers them with nothing. Since replies are merged
 * into what is already there, later steps of a test build on earlier ones and can't be reordered
 * freely.
 */
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/Forge/Recipes.h"
#include "Classes/Modules/Items/Equip/Lists/VEquipBag.h"
#include "Classes/Modules/Items/Equip/Model/Smithy.h"
#include "Classes/Modules/Items/Equip/Piece/VEquipStren.h"
#include "Classes/Modules/Items/Gem/Charge.h"
#include "Classes/Modules/Items/Gem/MGem.h"
#include "tests/classes/items/ItemsFixture.h"

namespace {

using Keys = MEquip::Keys;

// The bag starts with one contracted gem, jewel_000001, which names the piece "gemmed" as its
// place. A piece with that key and jewel_000001 in a hole therefore has the link from both sides.
struct Equipment : ItemsTest {
    Equipment() {
        reply(R"({"bag": {"jewel": {"jewel_000001": {"id": "item_7203", "rate": 25, "on": "gemmed"}}}})");
    }
};

TEST_F(Equipment, holes) {
    own(R"({"a": {"eid": "equip_1302", "hole": {"1": "lock", "2": ""}}, "b": {"eid": "equip_1202", "hole": {"1": "item_7201"}},
            "gemmed": {"eid": "equip_1302", "value": 37, "hole": {"1": "", "2": "jewel_000001"}},
            "dear": {"eid": "equip_1302", "value": 3000000000}})");
    // The hole map tells three states apart: "lock", an empty string, and a number with no entry.
    // Piece b has no entry for hole 2, which must not be taken for an empty hole.
    EXPECT_EQ(MEquip::holeOfKey("a", 1).state, EquipHole::Locked);
    EXPECT_EQ(MEquip::holeOfKey("a", 2).state, EquipHole::Empty);
    EXPECT_EQ(MEquip::holeOfKey("b", 2).state, EquipHole::Absent);
    // This hole holds the key of a jewel, not an item id, so the effect has to be found through
    // the jewel's record in the bag.
    EXPECT_EQ(MEquip::holeOfKey("gemmed", 2).gem.effect(), "攻击+45");
    // Only the plain gem in b is listed, along with its place. The contracted one in "gemmed" is
    // left out.
    EXPECT_EQ(MGem::getShowGems(), (Gems{{.id = "item_7201", .equipKey = "b", .hole = 1}}));
    // The piece, 80 % of its value rounded up, and a gem, but not a contracted one.
    EXPECT_EQ(MEquip::sellPriceOfKey("gemmed"), 900 + 30);
    EXPECT_EQ(MEquip::sellPriceOfKey("b"), 400 + 100);
    // 80 % of 3,000,000,000 is already more than a 32-bit int can hold, so the price needs a wider
    // type throughout.
    EXPECT_EQ(MEquip::sellPriceOfKey("dear"), 900 + 2'400'000'000);
}

// Whatever named order is chosen, c comes before a, and "sold", whose data is null, appears in no
// list. OrderCount is no order of its own and leaves the pieces from a to d.
TEST_F(Equipment, ordersAndFilters) {
    own(R"({"a": {"eid": "equip_4401", "level": 1}, "b": {"eid": "equip_1101", "level": 9, "attack": 30, "status": "h"},
            "c": {"eid": "equip_1401", "level": 5, "attack": 70}, "d": {"eid": "equip_2201", "level": 5}, "sold": null})");
    const std::pair<int, Keys> cases[] = {
        {MEquip::WornFirst, {"b", "c", "a", "d"}},  {MEquip::GradeUp, {"b", "d", "c", "a"}},
        {MEquip::LevelDown, {"b", "c", "d", "a"}},  {MEquip::AttackDown, {"c", "b", "d", "a"}},
        {MEquip::OrderCount, {"a", "b", "c", "d"}},
    };
    for (const auto& [order, keys] : cases)
        EXPECT_EQ(MEquip::myEquips(MEquip::AllTypes, order), keys) << order;
    // Piece a is missing because it is a treasure, and treasures can't be strengthened. Asking for
    // that type alone therefore gives an empty list.
    EXPECT_EQ(MEquip::strenEquips(MEquip::AllTypes, MEquip::GradeDown), (Keys{"c", "d", "b"}));
    EXPECT_EQ(MEquip::strenEquips(MEquip::Treasure, MEquip::GradeDown), Keys{});
}

// The two reasons to warn are independent: "gemmed" is the same kind of piece as "plain", so only
// its gem counts. When both apply there is one combined sentence, not two in a row, and an empty
// text means that nothing needs confirming.
TEST_F(Equipment, aSaleWarnsOfWhatIsWorthSomething) {
    own(R"({"plain": {"eid": "equip_1202"}, "rare": {"eid": "equip_1302"},
            "gemmed": {"eid": "equip_1202", "hole": {"1": "jewel_000001"}}})");
    const std::pair<Keys, const char*> cases[] = {
        {{"plain"}, ""},
        {{"plain", "rare"}, "您出售的装备中含有3星以上稀有装备，是否确认？"},
        {{"gemmed"}, "您出售的装备中已镶嵌3级宝石，是否确认？"},
        {{"gemmed", "rare"}, "您出售的装备装含有3星以上稀有装备及3级宝石，是否确认？"},
    };
    for (const auto& [keys, warning] : cases) EXPECT_EQ(VEquipBag::warningBeforeSale(keys), warning);
}

TEST_F(Equipment, strengtheningIsRefusedOnlyBeyondItsLimits) {
    own(R"({"a": {"eid": "equip_2301", "level": 10}})");
    // Taken from Smithy instead of written as numbers, so that the rows below stay exactly at a
    // limit or one short of it when the tables change.
    const int fee = Smithy::strenFeeOfKey("a"), stones = Smithy::strenStoneOfKey("a");
    // The first two rows lack more than one thing, which pins the order of the checks: smithy,
    // then coins, then stones. Stones matter only for a perfect attempt, so the fourth row passes
    // with none.
    const struct {
        int smithy, coins, stones;
        bool isPerfect;
        const char* obstacle;
    } cases[] = {
        {2, 0, 0, true, "铁砧等级不足，请先改进铁砧"},
        {3, fee - 1, 0, true, "金币不足"},
        {3, fee, stones - 1, true, "幸运石不足"},
        {3, fee, 0, false, nullptr},
        {3, fee, stones, true, nullptr},
    };
    for (const auto& each : cases) {
        reply(formatText(R"({"player": {"smithy": %1%, "coin": %2%}, "bag": {"data": {"item_1016": %3%}}})",
                         {each.smithy, each.coins, each.stones}));
        // EXPECT_STREQ tells a null pointer from an empty text, and null is the answer when
        // nothing stands in the way.
        EXPECT_STREQ(VEquipStren::obstacleOf("a", each.isPerfect), each.obstacle);
    }
}

TEST_F(Equipment, oneTapTakesTheBestFreePiecesThatTheHeroMayWear) {
    reply(
        R"({"samurai": {"samurai": {"h": {"sid": "card_5012", "equip": {"1": "worn", "3": "hat", "4": "charm"}}}}})");
    // Only "better" qualifies: "taken" has the higher attack but another wearer, "unfit" can't be
    // worn by this hero, and "equal" merely matches the hat's defense of 9.
    own(R"({"worn": {"eid": "equip_1202", "attack": 30, "status": "h"}, "better": {"eid": "equip_1302", "attack": 40},
            "taken": {"eid": "equip_1502", "attack": 90, "status": "other"}, "unfit": {"eid": "equip_1601", "attack": 99},
            "hat": {"eid": "equip_3202", "defense": 9, "status": "h"}, "equal": {"eid": "equip_3202", "defense": 9},
            "charm": {"eid": "equip_4101", "lucky": 5, "status": "h"}, "finer": {"eid": "equip_4401", "lucky": 14}})");
    EXPECT_TRUE(MEquip::checkBetterEquip("h"));
    // Looking for better pieces must not send anything; only autoEquip does.
    EXPECT_EQ(sent(), "");
    MEquip::autoEquip("h");
    ASSERT_EQ(requests.sent.size(), 1u);
    EXPECT_NE(sent().find("better"), std::string::npos);
    own(R"({"better": null})");
    // With "better" gone nothing is left to offer. Even "finer" doesn't count, although its lucky
    // value of 14 beats the charm's 5.
    EXPECT_FALSE(MEquip::checkBetterEquip("h"));
}

TEST_F(Equipment, recipesByTabKindAndStars) {
    hold(R"({"item_6009": 1, "item_7201": 1})");  // Makes known what is made of them.
    // Fields left out of a choice keep their defaults and don't narrow the list. Gems go through
    // the same function under GemTab, with item ids in place of piece ids.
    const std::pair<EquipPages::RecipeChoice, Keys> cases[] = {
        {{.tab = MEquip::Weapon, .kind = 2}, {"equip_1102", "equip_1202", "equip_1302"}},
        {{.tab = MEquip::Armor, .stars = 3}, {"equip_2301", "equip_2302"}},
        {{.tab = MEquip::Helmet, .kind = 6, .stars = 1}, {"equip_3101", "equip_3102", "equip_3103"}},
        {{.tab = MEquip::Treasure, .kind = 2}, {"equip_4201"}},
        {{.tab = GemTab, .kind = 2}, {"item_7201", "item_7202"}},
        {{.tab = GemTab, .stars = 6}, {}},
    };
    for (const auto& [choice, recipes] : cases) EXPECT_EQ(recipesOf(choice), recipes) << choice.tab;
    EXPECT_STREQ(shortageOf("equip_1302"), "农场点不足");
    EXPECT_STREQ(shortageOf("equip_1101"), "素材不足");
    // Merged into the bag, these materials remove the only shortage of equip_1101, and null then
    // means that it can be made.
    hold(R"({"item_6001": 3, "item_6002": 2})");
    EXPECT_STREQ(shortageOf("equip_1101"), nullptr);
}

TEST_F(Equipment, aRecipeMayWaitForAPiece) {
    // The fixture has already loaded the packaged tables, so the new file counts only after
    // loadAllTables runs again. Its "appear" names the piece that must be in history_list before
    // the recipe shows; the player needn't own it now.
    dir.write("download/json/compose.json", R"({"equip_1302": {"label": 1, "appear": "equip_1202"}})");
    loadAllTables();
    EXPECT_EQ(recipesOf({}), Keys{});
    reply(R"({"equip": {"history_list": {"equip_1202": 1}}})");
    EXPECT_EQ(recipesOf({}), Keys{"equip_1302"});
}

TEST_F(Equipment, aContractNamesItsGemByWhereItLies) {
    // The number after the command's name tells how the gem is identified: 1 by item id, 2 by its
    // own key, 3 by piece and hole. A key or a piece takes precedence over the id, which is set in
    // each row.
    const std::pair<Gem, const char*> cases[] = {
        {{.id = "item_7203"}, R"(["Resource.jewel_contract",1,"item_7203",1])"},
        {{.id = "item_7203", .key = "jewel_000001"}, R"(["Resource.jewel_contract",2,"jewel_000001",1])"},
        {{.id = "item_7203", .equipKey = "a", .hole = 2}, R"(["Resource.jewel_contract",3,"a",1,2])"},
    };
    for (const auto& [gem, command] : cases) {
        MGem::setSelGemData(gem);
        MGem::JewelContract(true, {});
        EXPECT_EQ(sent(), command);
        EXPECT_EQ(MGem::getSelGemData(), gem) << "a reply without a gem";
    }
}

TEST_F(Equipment, chargingBurnsFromTheLastSlotAndNeverAGem) {
    hold(R"({"item_4001": 1100, "item_4002": 2, "item_7101": 500})");
    MGem::autoSelect();
    // A slot holds at most 99, so only 198 of the 1100 are picked. The 500 gems are passed over.
    EXPECT_EQ(MGem::getSelMaterials(), (ItemStacks{{"item_4001", 99}, {"item_4001", 99}, {"item_4002", 2}}));
    hold(R"({"item_4001": 120})");  // The rest was sold meanwhile.
    // Setting the selection again fits it to the bag: the first slot takes 99 of the 120, which
    // leaves 21 for the second.
    MGem::setSelMaterials(MGem::getSelMaterials());
    EXPECT_EQ(MGem::getSelMaterials(), (ItemStacks{{"item_4001", 99}, {"item_4001", 21}, {"item_4002", 2}}));

    Charge charge{{{"item_4001", 5}, {"item_4002", 1}, {"item_4001", 1}}, 15, 20};
    MGem::setSelMaterials(charge.pending);
    // Ten ticks are more than enough. The single item_4001 of the last slot goes first, then
    // item_4002, then two from the first slot, and at 20 energy the remaining ticks burn nothing.
    for (int tick = 0; tick < 10; ++tick) charge.burnOne();
    EXPECT_EQ(charge.energy, 20);
    MGem::ExplodeMaterial(charge.used, {});
    // Burning and sending leave the manager's selection alone; it shrinks when the answer arrives,
    // which sent() brings about below. The command adds up both slots of item_4001, 1 + 2 = 3, and
    // slots that were emptied disappear.
    EXPECT_EQ(MGem::getSelMaterials().size(), 3u) << "before the answer";
    EXPECT_EQ(sent(), R"(["Resource.explode_material",{"item_4001":3,"item_4002":1}])");
    EXPECT_EQ(MGem::getSelMaterials(), (ItemStacks{{"item_4001", 3}}));
}

}  // namespace
