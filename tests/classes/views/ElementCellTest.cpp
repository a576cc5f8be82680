/*
 * Puts award cells, the large VWElement and the one-line VWElementSmall, on a running page and
 * checks what they draw and how they answer a finger. The fixture loads the tables and starts the
 * page first. A test then builds a cell from an Element, finds its parts by their member names and
 * compares texts, colours, boxes or parents. The touch tests send finger events and let time pass
 * between them, because the tips fade and move between the cell and the page.
 */
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Awards/VWElementSmall.h"
#include "Classes/Widgets/Cards/CountTab.h"
#include "engine/core/Text.h"
#include "tests/support/Game.h"
#include "tests/support/Tables.h"

namespace {

using Kind = FingerEvent::Kind;

// The page is declared further down with its own initialiser, so it already exists when the
// constructor body hands it to the director.
class ElementCellTest : public GameTest {
protected:
    ElementCellTest() {
        loadAllTables();
        director.run(page);
    }

    // The page and the returned Ref both hold the cell, so a test can take it off the page and
    // still ask it questions. Cells that a test does not remove stay on the page beside the next
    // one.
    Ref<VWElement> show(const Element& element, Vec2 place = {500, 300}) {
        const Ref<VWElement> cell = VWElement::createFromCCB(element);
        cell->setPosition(place);
        page->addChild(cell);
        return cell;
    }
    static std::string text(Node& cell, std::string_view name) {
        return member(cell, name).node()->shownText();
    }
    static std::string countOf(Node& cell) { return member(cell, "m_pCount").as<CountTab>()->text(); }
    // World coordinates, since the result is used as the place of a finger.
    Vec2 middle(Node& cell) { return member(cell, "m_pSpriteIcon").node()->worldBox().middle(); }

    Ref<Node> page = make<Layer>();
};

// A coin count of 1 stays blank unless setOneShow() or setShowOwn(true) asks for it. Large counts
// are cut, not rounded: 1234567 is 123.4567万 and reads 123万. With setShowOwn(true) an item reads
// owned/count, here 0/1, while a coin still shows its plain count.
TEST_F(ElementCellTest, writesTheCountWhereItMatters) {
    struct Case {
        int count;
        bool one, own;
        const char* text;
        // Stands last with a default, so that just the case about an item has to name it.
        Element::Type type = Element::Coin;
    };
    for (const auto& [count, one, own, expected, type] : {Case{1, false, false, ""},
                                                          {5, false, false, "5"},
                                                          {1234567, false, false, "123万"},
                                                          {1, true, false, "1"},
                                                          {1, false, true, "1"},
                                                          {1, false, true, "0/1", Element::Item}}) {
        const Ref<VWElement> cell = show({.type = type, .count = count});
        if (one) cell->setOneShow();
        cell->setShowOwn(own);
        EXPECT_EQ(countOf(*cell), expected);
    }
}

// However many cells there are, addCells() has to fit them between 0 and the holder's width of
// 400, with 1 to spare for rounding. The cells shrink for this, but their counts must not: even at
// scale 0.8 the count's world transform keeps an a within 0.01 of 1, so the cell's scale has to be
// undone for that label.
TEST_F(ElementCellTest, aRowKeepsToItsRoomAndItsCountsStayLarge) {
    for (const int kinds : {1, 3, 4, 10}) {
        const Ref<Node> holder = make<Node>();
        holder->setSize({400, 0});
        page->addChild(holder);
        addCells(holder, std::vector<Element>(kinds, {.type = Element::Coin, .count = 12}), {.scale = 0.8f});
        ASSERT_EQ(holder->childCount(), kinds);
        EXPECT_LE(holder->children().back()->box().right(), 401) << kinds;
        EXPECT_GE(holder->children().front()->box().x, 0) << kinds;
        EXPECT_NEAR(member(*holder, "m_pCount").node()->toWorld().a, 1, 0.01) << kinds;
        holder->removeFromParent();
    }
}

// A cell may be given another element at any time, so setElement() with an empty Element has to
// clear the picture, the name and the count that the coin left behind. Both kinds of cell are held
// to this.
TEST_F(ElementCellTest, anEmptyOneShowsNothingOfTheLast) {
    const Ref<VWElement> cell = show({.type = Element::Coin, .count = 5});
    EXPECT_TRUE(member(*cell, "m_pSpriteIcon").as<Sprite>()->picture());
    cell->setElement({});
    // Joined, the two texts are empty only if each of them is.
    EXPECT_EQ(countOf(*cell) + text(*cell, "m_pLabelName"), "");
    EXPECT_FALSE(member(*cell, "m_pSpriteIcon").as<Sprite>()->picture());

    const Ref<VWElementSmall> line = VWElementSmall::createFromCCB({.type = Element::Coin, .count = 5});
    EXPECT_TRUE(member(*line, "m_pSpriteIcon").as<Sprite>()->picture());
    line->setElement({});
    EXPECT_EQ(text(*line, "m_pLabelCount") + text(*line, "m_pLabelName"), "");
    EXPECT_FALSE(member(*line, "m_pSpriteIcon").as<Sprite>()->picture());
}

TEST_F(ElementCellTest, namesHaveTheColourOfTheirGradeButForTitles) {
    for (const Element& element : {Element{Element::Equip, "equip_1102"},
                                   {Element::Card, "card_1002"},
                                   {Element::Item, "item_1001"},
                                   {Element::Title, "title_001"}}) {
        const Color color = member(*show(element), "m_pLabelName").node()->color();
        // Compares two truths: the label has the grade's colour exactly when the element is no
        // title. A title in that colour fails just as a card without it does.
        EXPECT_EQ(color == element.fontColorOfName(), element.type != Element::Title) << element.id;
    }
}

// One cell is given three elements in turn. Careers are joined by a space, and equipment that
// suits everyone gets a single phrase instead of a list. Stars are hidden for equipment and shown
// for a card, with one child for each of the four stars expected of card_4001.
TEST_F(ElementCellTest, namesCareersAndShowsStars) {
    const Ref<VWElement> cell = show({.type = Element::Equip, .id = "equip_1102"});
    EXPECT_EQ(text(*cell, "m_pLabelCareer"), "攻击型 速度型");
    cell->setElement({.type = Element::Equip, .id = "equip_4101"});
    EXPECT_EQ(text(*cell, "m_pLabelCareer"), "所有职业");

    // Fetched once and asked again after setElement(), so the cell has to go on using this same
    // node.
    const At stars = member(*cell, "m_pStarBack");
    EXPECT_FALSE(stars.node()->isVisible());
    cell->setElement({.type = Element::Card, .id = "card_4001"});
    EXPECT_TRUE(stars.node()->isVisible());
    EXPECT_EQ(stars.node()->childCount(), 4);
}

// A press moves the tips node out of the cell and onto the page; when the hold ends it has to come
// back hidden. Each place goes through the whole round: press, release, press again during the
// fade, then drag away.
TEST_F(ElementCellTest, tipsLieOnThePageWhileTheCellIsHeld) {
    struct Case {
        Vec2 cell, tips;
    };
    // The tips normally stand 73 to the right of the cell, 500 giving 573. At x 20 that would be
    // 93, so they are held at 181, and at 1200 it would be 1273, so they are held at 1140. A cell
    // at y 500 gets them at 140 instead of level with itself.
    for (const auto& [place, expected] : {Case{{500, 300}, {573, 300}},  // Above the cell,
                                          {{20, 300}, {181, 300}},       // not beyond the sides,
                                          {{1200, 300}, {1140, 300}},
                                          {{500, 500}, {573, 140}}}) {  // and below it at the top.
        const Ref<VWElement> cell = show({.type = Element::Coin, .count = 5}, place);
        // Looked up while the node still lies in the cell, since the press puts it under the page.
        Node* tips = member(*cell, "m_pNodeTips").node();
        touch(Kind::Began, middle(*cell));
        EXPECT_EQ(tips->parent(), page.get());
        EXPECT_EQ(tips->position(), expected);
        pass(0.2);
        touch(Kind::Ended, middle(*cell));
        pass(0.05);
        touch(Kind::Began, middle(*cell));  // Again while it fades.
        // Long enough for the first fade to have ended. If the second press did not cancel it, the
        // tips would be back in the cell or less than fully opaque by now.
        pass(0.3);
        EXPECT_EQ(tips->parent(), page.get());
        EXPECT_EQ(tips->opacity(), 255);
        touch(Kind::Moved, middle(*cell) + Vec2{25, 0});  // The list scrolls.
        pass(0.15);
        EXPECT_EQ(tips->parent(), cell.get());
        EXPECT_FALSE(tips->isVisible());
        // Lifts the finger so that the next place starts with none down.
        touch(Kind::Ended, middle(*cell));
        cell->removeFromParent();
    }
}

// While the cell is held the page has two children, the cell and its tips. The local Ref keeps the
// cell alive after its removal, so the tips have to go because the cell leaves the page, not
// because it is destroyed.
TEST_F(ElementCellTest, tipsLeaveThePageWithTheirCell) {
    const Ref<VWElement> cell = show({.type = Element::Coin});
    touch(Kind::Began, middle(*cell));
    EXPECT_EQ(page->childCount(), 2);
    cell->removeFromParent();
    pass(0.2);
    EXPECT_EQ(page->childCount(), 0);
}

// A tap on an element with a touchAction tries to lead to the matching bag and here ends in a
// refusal. Two things must not get that far: a finger that moved 25 before it lifted, and a tap
// while setShowTips(false) holds.
TEST_F(ElementCellTest, aPressLeadsOnOnlyWhereSomethingIsFree) {
    struct Case {
        Element element;
        const char* refusal;
    };
    for (const auto& [element, refusal] : {
             Case{{.type = Element::Card, .id = "card_4001", .touchAction = Element::ToHeroBag},
                  "您没有所需要的空闲的武将"},
             {{.type = Element::Equip, .id = "equip_1102", .touchAction = Element::ToEquipBag},
              "您没有所需要的空闲的装备"},
         }) {
        const Ref<VWElement> cell = show(element);
        touch(Kind::Began, middle(*cell));
        touch(Kind::Moved, middle(*cell) + Vec2{0, 25});
        touch(Kind::Ended, middle(*cell) + Vec2{0, 25});
        // Gives a refusal time to appear, so that its absence means something.
        pass(0.5);
        EXPECT_FALSE(seen(refusal)) << "a drag is no press";
        cell->setShowTips(false);
        tap(middle(*cell));
        pass(0.5);
        EXPECT_FALSE(seen(refusal));
        cell->setShowTips(true);
        tap(middle(*cell));
        pass(0.5);
        EXPECT_TRUE(seen(refusal));
        cell->removeFromParent();
    }
}

// With enough in the bag the ordinary label shows owned/needed. With too little that label is
// hidden and another node, the last child of the same parent, shows the text instead. Going 7, 2,
// 7 checks the way back as well.
TEST_F(ElementCellTest, theSmallOneTellsWhatIsLacking) {
    const Ref<VWElementSmall> cell = VWElementSmall::createFromCCB();
    page->addChild(cell);
    cell->setShowOwn(true);
    Node* count = member(*cell, "m_pLabelCount").node();
    for (const char* owned : {"7", "2", "7"}) {
        // The bag changes before setElement(), which is given an equal element each round and so
        // has to count the bag afresh.
        MBag::instance()->updateData(
            JsonValue::parse(formatText(R"({"bag": {"data": {"item_1001": %1%}}})", {owned})));
        cell->setElement({.type = Element::Item, .id = "item_1001", .count = 5});
        const bool isEnough = std::stoi(owned) >= 5;
        EXPECT_EQ(count->isVisible(), isEnough);
        const Node& shown = isEnough ? *count : *count->parent()->children().back();
        EXPECT_EQ(shown.shownText(), std::string(owned) + "/5");
    }
    // setShowOwn(true) is still in force, yet a coin reads x5 with no owned part.
    cell->setElement({.type = Element::Coin, .count = 5});
    EXPECT_EQ(count->shownText(), "x5");
}

}  // namespace
