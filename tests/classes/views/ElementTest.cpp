/*
 * Checks Element apart from any view: how award data becomes a sorted list of elements, how an
 * element words itself, how much of it the player has and which pictures stand for it. Awards go
 * in as JSON and are compared through written(), which turns the list into one line. The tests
 * that need names, grades or pictures call loadAllTables() first; the others do without.
 */
#include "Classes/Modules/Items/Item/Element.h"

#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/Sprite.h"
#include "tests/support/Game.h"
#include "tests/support/Tables.h"

namespace {

// Writes each element as type, an optional colon and id, x, count and a space, so a card 11 held
// once becomes "card:11x1 ". The space after the last element belongs to the expected strings too.
std::string written(const std::vector<Element>& elements) {
    std::string text;
    for (const Element& element : elements)
        text += std::string(Element::stringOfType(element.type)) +
                (element.id.empty() ? "" : ":" + element.id) + 'x' + std::to_string(element.count) + ' ';
    return text;
}

using ElementTest = GameTest;

TEST_F(ElementTest, readsAwardsOfEveryShape) {
    struct Case {
        const char* award;
        const char* elements;
    };
    // Data that is no object gives nothing, and unknown or empty kinds are dropped. A count
    // written as a string, or missing from an object, becomes 0 but the element stays. The order
    // is that of the kinds, not of the JSON, and ids compare as text, so item 10 comes before item
    // 7.
    for (const auto& [award, elements] : {
             Case{"{}", ""},
             {"[1, 2]", ""},
             {R"({"coin": "5", "colour": 3, "": 4})", "coinx0 "},
             {R"({"exp": 20, "coin": 500, "gold": 1})", "goldx1 expx20 coinx500 "},
             {R"({"item": {"7": 3, "10": 1}, "card": {"12": {"num": 2, "level": 5}, "11": 1}})",
              "card:11x1 card:12x2 item:10x1 item:7x3 "},
             {R"({"card": {"9": {"level": 5}}, "title": {"t1": 1}})", "card:9x0 title:t1x1 "},
         })
        EXPECT_EQ(written(Element::elementsOfData(JsonValue::parse(award))), elements) << award;
    // Checked apart because written() leaves the level out.
    EXPECT_EQ(Element::elementsOfData(JsonValue::parse(R"({"card": {"9": {"level": 5}}})"))[0].level, 5);
}

TEST_F(ElementTest, theBestOfAKindStandsFirst) {
    loadAllTables();
    const auto award = JsonValue::parse(R"({"equip": {"equip_1101": 1, "equip_1302": 1, "equip_2301": 1},
                                            "card": {"card_1001": 1, "card_5012": 1}, "gold": 1})");
    EXPECT_EQ(
        written(Element::elementsOfData(award)),
        "goldx1 card:card_5012x1 card:card_1001x1 equip:equip_1302x1 equip:equip_2301x1 equip:equip_1101x1 ");
    // Of the six elements gold is the one left out, which leaves three pieces of equipment and two
    // cards.
    EXPECT_EQ(Element::elementsWithoutAnyPointOfData(award).size(), 5u);
    // A single element is the first of the sorted list, and empty data gives None instead of
    // failing.
    EXPECT_EQ(Element::elementOfData(award).type, Element::Gold);
    EXPECT_EQ(Element::elementOfData({}).type, Element::None);
}

// Equipment is counted by name and x, a coin by its picture and the bare number. The name in rich
// text carries its colour as a tag in front.
TEST_F(ElementTest, speaksOfItselfInTheWordsOfItsTable) {
    loadAllTables();
    EXPECT_EQ((Element{Element::Card, "card_5012"}).desc(), "攻击型 火属性 武将");
    EXPECT_EQ((Element{Element::Equip, "equip_1102", 3}).countByRichText(), "柴刀x3");
    EXPECT_EQ((Element{Element::Equip, "equip_1102"}).nameByRichText(), "</Rgb189248 69柴刀>");
    EXPECT_EQ((Element{Element::Coin, "", 120}).countByRichText(), "</Sca0.2Imgui/item/coin.png>120");
    EXPECT_EQ((Element{Element::Exp}).name(), "经验");
}

// A kind the player's data could hold but does not mention counts as 0. Kinds without such a
// count, and numbers that are no kind at all, give -1, so a caller can tell "none" from "not
// countable".
TEST_F(ElementTest, knowsWhatThePlayerHas) {
    MPlayerData::instance()->updateData(
        JsonValue::parse(R"({"player": {"gold": 7, "coin": 120, "guild_point": 3}})"));
    const auto owned = [](int type) { return Element{.type = type}.owned(); };
    EXPECT_EQ(owned(Element::Gold), 7);
    EXPECT_EQ(owned(Element::Coin), 120);
    EXPECT_EQ(owned(Element::GuildPoint), 3);
    EXPECT_EQ(owned(Element::Prestige), 0);
    // The casts give all the values one type, without which the braced list could not be deduced
    // beside -1 and 99.
    for (const int type : {static_cast<int>(Element::Seal), static_cast<int>(Element::Title),
                           static_cast<int>(Element::None), -1, 99})
        EXPECT_EQ(owned(type), -1) << type;
}

TEST_F(ElementTest, everyKindHasANameAndPictures) {
    loadAllTables();
    const std::map<int, std::string> ids{{Element::Card, "card_5012"},
                                         {Element::Spirit, "yq_101"},
                                         {Element::Equip, "equip_1102"},
                                         {Element::Item, "item_1001"},
                                         {Element::Title, "title_001"}};
    // Runs through the numbers below None, so None has to stay behind all the real kinds. Kinds
    // without an entry in ids make do with the id "id" and still need a name and pictures.
    for (int type = 0; type < Element::None; ++type) {
        const Element element{.type = type, .id = ids.contains(type) ? ids.at(type) : "id"};
        EXPECT_EQ(Element::typeOfString(Element::stringOfType(type)), type);
        EXPECT_NE(element.name(), "") << type;
        for (const Ref<Sprite>& picture : {element.icon(), element.iconSmall(), element.tag()})
            EXPECT_FALSE(picture->isWaiting()) << type;
        // The small icon is at most 65 wide; the hundredth allows for float rounding.
        EXPECT_LE(element.iconSmall()->boxSize().width, 65.01f) << type;
    }
    // Names of kinds are matched with their case: "gold" is known, "Gold" is not.
    EXPECT_EQ(Element::typeOfString("Gold"), Element::None);
}

}  // namespace
