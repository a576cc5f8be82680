/*
 * Tests what the cells for an element show and do: count, name, picture, careers and stars, the
 * tips while a finger holds the cell, and the page that a press opens. The fixture runs an empty
 * page, show puts a cell on it, and the tests read the cell's named nodes or touch its icon. Where
 * an answer depends on the kind of element, a LentKind supplies it for the test; WatchedDoors
 * records which pages were asked for.
 */
#include "Classes/ViewBase/VScene.h"
#include "Classes/ViewBase/VWElement.h"
#include "Classes/ViewBase/VWElementSmall.h"
#include "engine/text/BitmapLabel.h"
#include "tests/support/Game.h"
#include "tests/support/Kinds.h"

namespace {

using Kind = FingerEvent::Kind;

class ElementCellTest : public GameTest {
protected:
    ElementCellTest() { director.run(page); }

    Ref<VWElement> show(const Element& element, Vec2 place = {500, 300}) {
        const Ref<VWElement> cell = VWElement::createFromCCB(element);
        cell->setPosition(place);
        page->addChild(cell);
        return cell;
    }
    static std::string text(Node& cell, std::string_view name) {
        return member(cell, name).node()->shownText();
    }
    // In the coordinates of the world, as touches need them, and not in those of the cell.
    Vec2 middle(Node& cell) { return member(cell, "m_pSpriteIcon").node()->worldBox().middle(); }

    Ref<Node> page = make<Layer>();
};

TEST_F(ElementCellTest, writesTheCountWhereItMatters) {
    struct Case {
        int count;
        bool one, own;
        const char* text;
    };
    // A single one has no number unless setOneShow asks for it, while 5 is written anyway. With
    // setShowOwn the label becomes owned/wanted, here "0/1".
    for (const auto& [count, one, own, expected] : {Case{1, false, false, ""},
                                                    {5, false, false, "5"},
                                                    {1, true, false, "1"},
                                                    {1, false, true, "0/1"}}) {
        const Ref<VWElement> cell = show({.type = Element::Coin, .count = count});
        if (one) cell->setOneShow();
        cell->setShowOwn(own);
        EXPECT_EQ(text(*cell, "m_pLabelCount"), expected);
    }
}

TEST_F(ElementCellTest, anEmptyOneShowsNothingOfTheLast) {
    const Ref<VWElement> cell = show({.type = Element::Coin, .count = 5});
    // Makes sure that there was a picture at all, or its absence below would prove nothing.
    EXPECT_TRUE(member(*cell, "m_pSpriteIcon").as<Sprite>()->picture());
    cell->setElement({});
    EXPECT_EQ(text(*cell, "m_pLabelCount") + text(*cell, "m_pLabelName"), "");
    EXPECT_FALSE(member(*cell, "m_pSpriteIcon").as<Sprite>()->picture());
}

TEST_F(ElementCellTest, onlyEquipmentAndItemsColourTheirName) {
    constexpr Color Purple{160, 32, 240};
    for (const int type : {Element::Equip, Element::Item, Element::Card, Element::Title}) {
        // Made anew in each round, for the kind under test. Every kind offers the same purple, so
        // a difference in the label's colour comes from the cell alone.
        LentKind kind(type);
        kind->colorOf = [](const std::string&) { return Color{160, 32, 240}; };
        const Ref<VWElement> cell = show({.type = type, .id = "some"});
        // Compares two truths, so the test fails both when a kind that should be coloured is not
        // and when another one is.
        EXPECT_EQ(member(*cell, "m_pLabelName").node()->color() == Purple,
                  type == Element::Equip || type == Element::Item)
            << type;
    }
}

TEST_F(ElementCellTest, namesCareersAndShowsStars) {
    LentKind equip(Element::Equip), card(Element::Card);
    // "all" suits every career, anything else just the odd ones. The first must give the one word
    // for all careers, the second the two names with a space between.
    equip->usableBy = [](const std::string& id, int career) { return id == "all" || career % 2 == 1; };
    card->qualityOf = [](const std::string&) { return 4; };
    const Ref<VWElement> cell = show({.type = Element::Equip, .id = "some"});
    EXPECT_EQ(text(*cell, "m_pLabelCareer"), "防御型 速度型");
    cell->setElement({.type = Element::Equip, .id = "all"});
    EXPECT_EQ(text(*cell, "m_pLabelCareer"), "所有职业");

    // Looked up once and used across setElement: hidden for equipment, the same node must appear
    // for a card.
    const At stars = member(*cell, "m_pStarBack");
    EXPECT_FALSE(stars.node()->isVisible());
    cell->setElement({.type = Element::Card, .id = "hero"});
    EXPECT_TRUE(stars.node()->isVisible());
    // A quality of 4 shows the stars 0 to 3 and hides 4 and 5.
    for (int star = 0; star < 6; ++star) EXPECT_EQ(stars.child(star).node()->isVisible(), star < 4) << star;
}

TEST_F(ElementCellTest, tipsLieOnThePageWhileTheCellIsHeld) {
    struct Case {
        Vec2 cell, tips;
    };
    // The tips lie 73 to the right of the cell, so 500 gives 573. At 20 that would be 93 and at
    // 1200 it would be 1273, both too near a side, and they stop at 181 and 1140. A cell at height
    // 500 has its tips at 140 instead.
    for (const auto& [place, expected] : {Case{{500, 300}, {573, 300}},  // Above the cell,
                                          {{20, 300}, {181, 300}},       // not beyond the sides,
                                          {{1200, 300}, {1140, 300}},
                                          {{500, 500}, {573, 140}}}) {  // and below it at the top.
        const Ref<VWElement> cell = show({.type = Element::Coin, .count = 5}, place);
        // The same node moves from the cell to the page and back, so its parent tells whether the
        // tips are out.
        Node* tips = member(*cell, "m_pNodeTips").node();
        touch(Kind::Began, middle(*cell));
        EXPECT_EQ(tips->parent(), page.get());
        EXPECT_EQ(tips->position(), expected);
        pass(0.2);
        touch(Kind::Ended, middle(*cell));
        pass(0.05);
        // The second touch comes 0.05 s after the release, with the tips still fading. After
        // another 0.3 s a fade that had not been stopped would be over, so the full opacity shows
        // that the new touch ended it.
        touch(Kind::Began, middle(*cell));  // Again while it fades.
        pass(0.3);
        EXPECT_EQ(tips->parent(), page.get());
        EXPECT_EQ(tips->opacity(), 255);
        // A move of 25 turns the hold into a drag: the tips must go back to their cell, hidden,
        // though the finger is still down.
        touch(Kind::Moved, middle(*cell) + Vec2{25, 0});  // The list scrolls.
        pass(0.15);
        EXPECT_EQ(tips->parent(), cell.get());
        EXPECT_FALSE(tips->isVisible());
        touch(Kind::Ended, middle(*cell));
        // Two of the places are the same or close to each other, so the old cell must not be left
        // to take the next one's touches.
        cell->removeFromParent();
    }
}

TEST_F(ElementCellTest, tipsLeaveThePageWithTheirCell) {
    const Ref<VWElement> cell = show({.type = Element::Coin});
    touch(Kind::Began, middle(*cell));
    // The cell and its tips, which are the page's child while they show. Taking away the cell
    // alone must therefore bring the count to 0.
    EXPECT_EQ(page->childCount(), 2);
    cell->removeFromParent();
    pass(0.2);
    EXPECT_EQ(page->childCount(), 0);
}

TEST_F(ElementCellTest, aPressLeadsWhereTheElementSays) {
    LentKind card(Element::Card), equip(Element::Equip);
    // The card "free" is idle and leads to the bag, "busy" is not and leads nowhere.
    card->idle = [](const std::string& id) { return id == "free" ? 1 : 0; };
    WatchedDoors doors;
    doors.watch<Door::HeroBag>();
    doors.watch<Door::EquipBag>();
    doors.watch<Door::DropSources>();
    doors.watch<Door::HeroDetail>();
    struct Case {
        Element element;
        const char* way;
    };
    // A way is the door's number followed by the JSON it was opened with and a space. A card
    // without a touchAction goes to its details, a coin nowhere.
    for (const auto& [element, way] : {
             Case{{.type = Element::Card, .id = "free", .touchAction = Element::ToHeroBag},
                  R"(0{"eid":"free","from":"element"} )"},
             {{.type = Element::Card, .id = "busy", .touchAction = Element::ToHeroBag}, ""},
             {{.type = Element::Equip, .id = "e", .touchAction = Element::ToEquipBag}, ""},
             {{.type = Element::Item, .id = "i", .touchAction = Element::ToDropSources, .from = "bag"},
              R"(2{"from":"bag","itemId":"i"} )"},
             {{.type = Element::Card, .id = "c"}, R"(3{"combination":false,"id":"c","only_back":true} )"},
             {{.type = Element::Coin}, ""},
         }) {
        const Ref<VWElement> cell = show(element);
        touch(Kind::Began, middle(*cell));
        // Goes 25 up before the release, too far for a press, so no door may open. The tap that
        // follows on the same cell shows that the drag left nothing behind.
        touch(Kind::Moved, middle(*cell) + Vec2{0, 25});
        touch(Kind::Ended, middle(*cell) + Vec2{0, 25});
        EXPECT_EQ(doors.take(), "") << "a drag is no press";
        tap(middle(*cell));
        EXPECT_EQ(doors.take(), way) << element.id;
        // Without tips the cell takes no presses either, even where the same tap has just opened a
        // page.
        cell->setShowTips(false);
        tap(middle(*cell));
        EXPECT_EQ(doors.take(), "");
        cell->removeFromParent();
    }
}

TEST_F(ElementCellTest, theSmallOneTellsWhatIsLacking) {
    LentKind item(Element::Item);
    // The id doubles as the number owned, so one string sets both.
    item->owned = [](const std::string& id) { return std::stoi(id); };
    const Ref<VWElementSmall> cell = VWElementSmall::createFromCCB();
    page->addChild(cell);
    cell->setShowOwn(true);
    Node* count = member(*cell, "m_pLabelCount").node();
    // With 5 wanted, 7 is enough and 2 is not. The second 7 checks that the cell finds its way
    // back from the state of lacking.
    for (const char* owned : {"7", "2", "7"}) {
        cell->setElement({.type = Element::Item, .id = owned, .count = 5});
        const bool isEnough = std::stoi(owned) >= 5;
        EXPECT_EQ(count->isVisible(), isEnough);
        // When too few are owned, the usual label hides and the last child beside it shows the
        // numbers, here "2/5".
        const Node& shown = isEnough ? *count : *count->parent()->children().back();
        EXPECT_EQ(shown.shownText(), std::string(owned) + "/5");
    }
    cell->setElement({.type = Element::Coin, .count = 5});
    // A coin is written as "x5" even though setShowOwn is still on.
    EXPECT_EQ(count->shownText(), "x5");
}

}  // namespace
