/*
 * Checks the bag from the listing of stacks to the use and sale of items, then where items come
 * from and whether the tables agree with each other. Most tests feed a reply to the managers and
 * then read a list, a verdict or the command that was sent. Order and filter are settings that
 * MBag keeps, so they are set before the list is read and still hold when a later reply changes
 * the contents. The tests of the tables read the JSON files directly, and the last one plays
 * several sessions over one folder.
 */
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Heroes/Collection/MCollection.h"
#include "Classes/Modules/Items/Bag/Drugs.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Equip/Model/Smithy.h"
#include "Classes/Modules/Items/Equip/Sources/VWRaidsItems.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "engine/draw/Picture.h"
#include "tests/classes/items/ItemsFixture.h"

namespace {

struct Bag : ItemsTest {
    // Writes each stack as its number and count, so one item may appear several times. The first
    // five characters, "item_", are cut off.
    static std::string listed() {
        std::string text;
        for (const auto& [id, count] : MBag::getItems())
            text += id.substr(5) + "x" + std::to_string(count) + " ";
        return text;
    }
};

TEST_F(Bag, fullStacksStandFirstInEveryOrder) {
    // Packs stack by 20. 8001 and 8002 have the same quality.
    hold(R"({"item_8001": 45, "item_8002": 21, "item_8101": 1, "item_9002": 1, "item_1001": 0})");
    const std::string first = "8001x20 8001x20 8001x5 ", second = "8002x20 8002x1 ";
    // Whatever the order, the stacks of one item stay together with the full ones in front, even
    // when ids run downwards. Items 8001 and 8002 tie in quality and keep the order of their ids
    // in both directions. OrderCount gives the same list as DateUp.
    const std::pair<int, std::string> cases[] = {
        {MBag::DateUp, first + second + "8101x1 9002x1 "},
        {MBag::IdDown, "9002x1 8101x1 " + second + first},
        {MBag::QualityUp, "9002x1 " + first + second + "8101x1 "},
        {MBag::QualityDown, "8101x1 " + first + second + "9002x1 "},
        {MBag::OrderCount, first + second + "8101x1 9002x1 "},
    };
    for (const auto& [order, stacks] : cases) {
        MBag::sortBy(order);
        EXPECT_EQ(listed(), stacks) << order;
    }
}

TEST_F(Bag, gemsAreListedAmongTheirMaterialsAndTheListFollowsReplies) {
    hold(R"({"item_4001": 2, "item_6001": 1, "item_7101": 1})");
    MBag::filterBy(MItem::GemMaterial);
    EXPECT_EQ(listed(), "4001x2 7101x1 ");
    // The filter is not set again: the list has to drop the gem by itself when the reply brings
    // its count to 0.
    hold(R"({"item_4001": 0})");
    EXPECT_EQ(listed(), "7101x1 ");
    MBag::instance()->onLogout();
    EXPECT_EQ(listed(), "");
}

TEST_F(Bag, aHoleIsOfferedWhatFitsAndIsFree) {
    // The holes decide what is taken: jewel_000003 and jewel_000004 sit in one and are not
    // offered, the latter in a piece whose id is equip_9999.
    own(R"({"a": {"eid": "equip_1302", "hole": {"1": "jewel_000003", "2": ""}},
            "newer": {"eid": "equip_9999", "hole": {"1": "jewel_000004"}}, "sold": null})");
    // jewel_000001 names piece "a" but is in none of its holes, so it is free. jewel_000005 names
    // a piece that is gone and is not offered. jewel_000002 was removed by null.
    reply(R"({"bag": {"data": {"item_7201": 1, "item_7202": 2, "item_7101": 5},
                      "jewel": {"jewel_000001": {"id": "item_7201", "rate": 9, "on": "a"}, "jewel_000002": null,
                                "jewel_000003": {"id": "item_7203", "rate": 5},
                                "jewel_000004": {"id": "item_7203", "rate": 5},
                                "jewel_000005": {"id": "item_7203", "rate": 5, "on": "sold"}}}})");
    const Gem contracted{.id = "item_7201", .key = "jewel_000001", .rate = 9};
    // One loose gem of the given id is taken off its stack. The single item_7201 disappears, while
    // of two item_7202 one remains in the next check. The contracted gem has a key of its own and
    // stays even though its id is also item_7201. The five item_7101 do not fit a weapon.
    EXPECT_EQ(MBag::gemFilterExcept(MEquip::Weapon, "item_7201"), (Gems{contracted, {"item_7202", 2}}));
    EXPECT_EQ(MBag::gemFilterExcept(MEquip::Weapon, "item_7202"),
              (Gems{contracted, {"item_7201"}, {"item_7202"}}));
    // Part 0 is no kind of equipment, so nothing fits it.
    EXPECT_EQ(MBag::gemFilterExcept(0, ""), Gems{});
}

TEST_F(Bag, commands) {
    hold(R"({"item_1020": 3, "item_8001": 25})");
    // The count is sent when it is given and left out otherwise. A list of arguments is spread
    // over the command after the id, as with item_1030 below, and does not go out as a nested
    // list.
    MBag::use("item_8001", 5);
    EXPECT_EQ(sent(), R"(["Bag.use_item","item_8001",5])");
    MBag::use("item_1020");
    EXPECT_EQ(sent(), R"(["Bag.use_item","item_1020"])");
    MBag::use("item_1030", JsonValue::list({1, "甲"}));
    EXPECT_EQ(sent(), R"(["Bag.use_item","item_1030",1,"甲"])");
    MBag::sell("item_1020", 2);
    EXPECT_EQ(sent(), R"(["Resource.sell",{"item":{"item_1020":2}}])");
}

TEST_F(Bag, noRefusalCountsAsAUse) {
    const Ref<Node> page = make<Node>();
    director.run(page);
    int told = 0;
    // Of the three answers just the one with error 0 may reach the callback, although all of them
    // carry data.
    for (const char* error : {"100179", "2", "0"}) {
        MBag::use("item_1001", {}, {page.get(), [&](Node&, const auto&, const auto&) { ++told; }});
        requests.answer(std::string(R"({"data": {}, "err_id": )") + error + "}");
    }
    EXPECT_EQ(told, 1);
}

TEST_F(Bag, whatComesOfADrug) {
    const struct {
        const char *id, *pool;
        int points, maximum;
        // The borders show the sizes. item_1004 fits 50 points into 100 at 50 and would lose one
        // at 51. item_1017 raises the maximum up to 240: from 230 it has its full effect, from 231
        // a part is lost, so the player is asked, and at 240 there is nothing to gain.
        UseVerdict::Kind kind;
    } cases[] = {
        {"item_1002", "energy", 59, 60, UseVerdict::Use},  // Stamina may overflow,
        {"item_1002", "energy", 60, 60, UseVerdict::PoolIsFull},
        {"item_1004", "bp", 50, 100, UseVerdict::Use},
        {"item_1004", "bp", 51, 100, UseVerdict::AskFirst},  // battle points are lost.
        {"item_1008", "sp", 76, 120, UseVerdict::AskFirst},
        {"item_1017", "energy", 0, 230, UseVerdict::Use},
        {"item_1017", "energy", 0, 231, UseVerdict::AskFirst},
        {"item_1017", "energy", 0, 240, UseVerdict::MaximumIsReached},
        {"item_1009", "energy", 0, 60, UseVerdict::Summon},
    };
    for (const auto& [id, pool, points, maximum, kind] : cases) {
        reply(formatText(R"({"player": {"%1%": {"num": %2%, "max": %3%, "regrow": %4%}}})",
                         {pool, points, maximum, ServerClock::nowTime()}));
        EXPECT_EQ(judgeUse(id).kind, kind) << id << " at " << points << "/" << maximum;
    }
}

TEST_F(Bag, sourcesAreTheOpenStagesAndTheFirstLockedOne) {
    using Stages = std::vector<std::string>;
    // Nothing is open yet, so the one stage listed is the first locked one. After the update the
    // open stage stands in front of it.
    EXPECT_EQ(ItemSources::of("item_6002").stages, Stages{"dungeon_1_1_2"});
    MLevel::instance()->updateData(JsonValue::parse(R"({"guanka": {"dungeon_1_1_4": {"status": 1}}})"));
    EXPECT_EQ(ItemSources::of("item_6002").stages, (Stages{"dungeon_1_1_4", "dungeon_1_1_2"}));
    // An item with stages needs no text, while item_1086 is explained in words.
    EXPECT_EQ(ItemSources::of("item_6002").text, "");
    EXPECT_NE(ItemSources::of("item_1086").text, "");
}

TEST_F(Bag, theTablesHoldTogether) {
    const auto table = [](const char* file) { return JsonValue::parse(*Files::read(file)); };
    for (const JsonValue::Member item : table("json/item.json").members()) {
        const std::string id(item.name);
        // This is the picture shown for an item that has none of its own.
        EXPECT_NE(MItem::pictureOfId(id), "item_lost.png") << id;
        // A "%d" left in the text would be a place for a number that was never filled in.
        EXPECT_EQ(MItem::descOfId(id).find("%d"), std::string::npos) << id;
        // A source that begins with "obtain" is a way described in words and must yield a text.
        // Any other is the id of a stage, whose drops must contain the item.
        for (const std::string& source : MItem::obtainOfId(id))
            EXPECT_TRUE(source.starts_with("obtain") ? !ItemSources::of(id).text.empty()
                                                     : MLevel::getStageDrop(source)["item"].has(id))
                << id << " from " << source;
    }
    // Slots count from 1. An empty one is allowed, but a material that is named must exist among
    // the items.
    for (const JsonValue::Member recipe : table("json/compose.json").members())
        for (int slot = 1; slot <= Smithy::MaterialCount; ++slot) {
            const std::string material = Smithy::matelOfCompose(std::string(recipe.name), slot);
            EXPECT_TRUE(material.empty() || !MItem::nameOfId(material).empty()) << recipe.name;
        }
}

TEST_F(Bag, whoeverIsSentSomewhereForAnItemFindsItThere) {
    const std::map<std::string, const char*> places = {
        {"obtain_explore", "json/explore.json"}, {"obtain_drift", "json/piaoliu_task.json"},
        {"obtain_farm", "json/farm_goods.json"}, {"obtain_gather", "json/farm_goods.json"},
        {"obtain_event", "json/timetable.json"}, {"obtain_compose", "json/compose.json"},
        {"obtain_smithy", "json/compose.json"}};
    for (const auto& [id, item] : JsonValue::parse(*Files::read("json/item.json")).members())
        for (const JsonValue& source : item["obtain"].items()) {
            // Sources outside the map, such as stages, are not tied to a table here and are passed
            // over.
            const auto place = places.find(source.asText());
            if (place == places.end()) continue;
            // The id is searched with its quotation marks, so that "item_100" is not found inside
            // "item_1001".
            EXPECT_NE(Files::read(place->second)->find(formatText("\"%1%\"", {id})), std::string::npos)
                << id << " in " << place->second;
        }
}

TEST(Handbooks, marksAreEachPlayersOwnAndFoundItemsEverybodysAlsoAfterARestart) {
    const TempDir dir;
    Files::setWritableDir(dir.path());
    // Each call is one run of the game: the session lives for the length of the lambda and the
    // folder outlasts it, so what a later call still knows has to come from files.
    const auto play = [](const char* uid, const char* bag, auto act) {
        const Session process;
        ManagerLists::merge(JsonValue::parse(formatText(
            R"({"player": {"uid": "%1%"}, "samurai": {"history_list": {"card_1001": 1}}, "bag": {"data": %2%}})",
            {uid, bag})));
        act();
    };
    // A count of 0 is enough for the item to count as found.
    play("1", R"({"item_6009": 0})", [] {
        EXPECT_TRUE(MCollection::isItemCollected("item_6009"));
        EXPECT_TRUE(MCollection::hasNewHeroCollection());
        MCollection::setNewHeroCollection("card_1001");
        // Writes the marks out, which the third run needs to find the hero no longer new.
        MCollection::flushNewHeroCollection();
    });
    // The other player still sees the hero as new but knows the item found by the first, though
    // this bag is empty. item_6010 was never in a bag and stays unknown.
    play("2", "{}", [] {
        EXPECT_TRUE(MCollection::hasNewHeroCollection());
        EXPECT_TRUE(MCollection::isItemCollected("item_6009"));
        EXPECT_FALSE(MCollection::isItemCollected("item_6010"));
    });
    play("1", "{}", [] { EXPECT_FALSE(MCollection::hasNewHeroCollection()); });
}

}  // namespace
