/*
 * Builds five gallery pages for the widgets that scroll: tables, layers, page views, selectors and
 * a chat. The widgets are described by sizes and by callbacks that count, make or fill their
 * parts, so the sample contents are worked out from an index. put() lays a panel under a widget
 * and gives the widget back for further settings. The chat is a class, since it has to remember
 * between two pulls how far back it has gone. The array at the end ties each page's name to its
 * builder.
 */
#include "engine/At.h"
#include "engine/Sprite.h"
#include "engine/input/Menu.h"
#include "engine/scene/SceneFile.h"
#include "engine/text/Label.h"
#include "libs/UI/UIMenu.h"
#include "libs/UI/scrolling/UIChat.h"
#include "libs/UI/scrolling/UIPageView.h"
#include "libs/UI/scrolling/UIScroll.h"
#include "libs/UI/scrolling/UISelector.h"
#include "libs/UI/scrolling/UITable.h"
#include "tools/gallery/Gallery.h"

namespace {

// As an anchor, the lower left corner, so that a position names that corner and not the middle.
constexpr Vec2 Corner{0, 0};

// Goes round eight pictures: 0 gives head_1, 7 gives head_8 and 8 gives head_1 again. The index
// must not be negative, as -1 would give head_0.
std::string head(int i) { return "ui/kit/head_" + std::to_string(i % 8 + 1) + ".png"; }

// Adds the widget to the page with a panel that stands out 15 on each side. A ground of 460 by 560
// at {60, 80} gets a panel of 490 by 590 at {45, 65}. The page owns the widget from then on, and
// the pointer returned is good for as long as the page keeps it.
template <class T>
T* put(Node& page, Ref<T> widget, Vec2 place, Size ground) {
    Ref<NineSlice> panel = NineSlice::create("ui/kit/panel_blue.png");
    panel->setAnchor(Corner);
    panel->setSize({ground.width + 30, ground.height + 30});
    panel->setPosition(place - Vec2{15, 15});
    // The panel has to go in before the widget, or it would cover it.
    page.addChild(panel);
    widget->addTo(&page, place);
    return widget;
}

// A long list, a grid whose cells come in one after the other, and a strip with arrows.
Ref<Node> makeTables() {
    Ref<Node> page = make<Node>();
    // Each size is used twice, for the table and for the panel under it, so the two cannot drift
    // apart.
    const Size list{460, 560}, grid{520, 390}, strip{520, 130};
    // Fills a cell of gallery/card for both the grid and the strip. Frames repeat after six and
    // heads after eight, while the numbers start at 1: index 8 gets cell_3, head_1 and the number
    // 9.
    const auto card = [](At cell, int i) {
        cell.child(1).picture("ui/kit/cell_" + std::to_string(i % 6 + 1) + ".png");
        cell.child(2).picture(head(i));
        cell.child(3).text(i + 1);
    };
    // Two hundred rows of 100 in a window of 560, so five or six rows' worth is in view at a time.
    put(*page,
        UITable::create({.size = list,
                         .cell = {460, 100},
                         .count = [] { return 200; },
                         .file = "gallery/row",
                         .fill =
                             [](At cell, int i) {
                                 cell.child(1).picture(head(i));
                                 cell.child(2).text("Hero " + std::to_string(i + 1));
                                 cell.child(3).text("Ready to travel");
                             },
                         .bar = "ui/common/tdt.png",
                         .barOffset = 4}),
        {60, 80}, list);
    // Four columns of 130 fill the width of 520, and three rows the height of 390. The 58 cells
    // make 15 rows, the last with two cells.
    put(*page,
        UITable::create({.size = grid,
                         .cell = {130, 130},
                         .columns = 4,
                         .count = [] { return 58; },
                         .file = "gallery/card",
                         .fill = card,
                         .style = 1}),
        {640, 250}, grid);
    // Twelve cells of 130 make 1560 in a window of 520, so four fit in view. The pointer is kept
    // to add the arrows.
    UITable* cards = put(*page,
                         UITable::create({.size = strip,
                                          .cell = {130, 130},
                                          .columns = UITable::OneRow,
                                          .count = [] { return 12; },
                                          .file = "gallery/card",
                                          .fill = card}),
                         {640, 60}, strip);
    cards->setLeft(Sprite::create("ui/kit/left.png"), -36, 0);
    cards->setRight(Sprite::create("ui/kit/right.png"), 36, 0);
    return page;
}

// Three layers that follow one finger at different speeds, as the town's do.
Ref<Node> makeScroll() {
    Ref<Node> page = make<Node>();
    struct LayerOf {
        const char* picture;
        float width, factor, height;
    };
    // For a view 1280 wide, the layers can travel 320, 720 and 1280, which is 0.25, about 0.56 and
    // 1 times the widest one's way, so they reach their ends together. A new width needs a new
    // factor. The first entry alone names LayerOf, and the loop takes its type from there.
    for (const auto& [picture, width, factor, height] : {LayerOf{"ui/kit/moon.png", 1600, 0.25f, 560},
                                                         {"ui/kit/star.png", 2000, 0.56f, 400},
                                                         {"ui/kit/flower.png", 2560, 1, 200}}) {
        Ref<UIScroll> scroll = UIScroll::create();
        scroll->setAnchor(Corner);
        scroll->enableScrollY(false);
        scroll->setContainerSize({width, 720});
        scroll->setScrollFactorX(factor);
        // One picture to each 160, set in the middle of its stretch: a width of 1600 gets ten,
        // from 80 to 1520.
        for (int i = 0; i * 160 < width; ++i) {
            Ref<Sprite> sprite = Sprite::create(picture);
            sprite->setPosition(static_cast<float>(i) * 160 + 80, height);
            sprite->setScale(2);
            scroll->addNode(sprite);
        }
        page->addChild(scroll);
    }
    return page;
}

// Above, pages of which one has rows; below, pages that buttons lead to.
Ref<Node> makePageViews() {
    Ref<Node> page = make<Node>();
    // Rows of the same page differ by three heads: page 2 has three rows, which show head_3,
    // head_6 and head_1.
    const auto hero = [](int index, int row) -> Ref<Node> {
        Ref<Sprite> sprite = Sprite::create(head(index + row * 3));
        sprite->setScale(1.6f);
        sprite->setPosition(300, 150);
        return sprite;
    };
    const Size size{600, 270};
    put(*page,
        UIPageView::create({.size = size,
                            .count = [] { return 5; },
                            .make = hero,
                            .page = 1,
                            .rows = [](int index) { return index == 2 ? 3 : 1; }}),
        {340, 400}, size);
    // Makes a new item at each call, as the links need several. The star is the face of a disabled
    // button, for the arrows too, since they are made here as well.
    const auto button = [](const char* picture) -> Ref<MenuItem> {
        Ref<MenuItem> item = UIMenuItemImage::create(Sprite::create(picture));
        item->setFace(MenuItem::Disabled, Sprite::create("ui/kit/star.png"));
        return item;
    };
    // The links have a count of their own, which has to match the five pages above it.
    put(*page,
        UIPageView::create(
            {.size = size,
             .count = [] { return 5; },
             .make = hero,
             .links = UIPageView::Links{.width = 560,
                                        .count = 5,
                                        .page = [=](int) { return button("ui/kit/star_off.png"); },
                                        .previous = button("ui/kit/left.png"),
                                        .next = button("ui/kit/right.png")}}),
        {340, 60}, size);
    return page;
}

// One upright and one lying; what is near the line is larger and brighter.
Ref<Node> makeSelectors() {
    Ref<Node> page = make<Node>();
    const auto strip = [](Size size, UISelectorEnum direction) {
        // The middle of a cell: 80 is half of its length of 160 along the strip, and across it
        // half of the strip's size counts. The upright strip gets {120, 80}, the lying one {80,
        // 100}.
        const Vec2 middle =
            direction == UISelectorEnum::Vertical ? Vec2{size.width / 2, 80} : Vec2{80, size.height / 2};
        return UISelector::create(
            {.size = size,
             .cell = 160,
             .direction = direction,
             .count = [] { return 9; },
             .make = [middle](int row) -> Ref<Node> {
                 Ref<Sprite> hero = Sprite::create(head(row));
                 hero->setPosition(middle);
                 return hero;
             },
             .moved =
                 [](At cell, int, float nearness, bool) {
                     // For a nearness from 0 to 1, the scale goes from 0.7 to 1.2 and the opacity
                     // from 110 to 255, its highest value. Halfway gives 0.95 and 182.
                     cell.scale(0.7f + 0.5f * nearness).opacity(static_cast<int>(110 + 145 * nearness));
                 }});
    };
    const Size upright{240, 480}, lying{760, 200};
    put(*page, strip(upright, UISelectorEnum::Vertical), {80, 120}, upright);
    // put() returns the selector itself, so row 3, the fourth, can be chosen right away.
    put(*page, strip(lying, UISelectorEnum::Horizontal), {420, 260}, lying)->select(3);
    return page;
}

// Pulled at its top it fetches older messages for a second; its bottom has none.
class Chat : public Node {
public:
    Chat() {
        // Returns at once, and the messages follow a second later. The lambda reaches m_chat
        // through `this` when it runs, so it may be made before m_chat is set.
        const auto fetchOlder = [this] {
            once(1, "older", [this] {
                // Counts down while adding at the front, so the order holds: the first pull puts
                // -1, -2 and -3 above message 0, the next one goes on with -4.
                for (int i = 0; i < 3; ++i) m_chat->push_front(message(--m_oldest));
                // Comes after the new messages are in, since it ends the refresh that the pull
                // began.
                m_chat->finishRefreshingTop();
            });
            return true;
        };
        m_chat = put(*this, UIChat::create({560, 560}, {.top = fetchOlder}), {360, 80}, {560, 560});
        m_chat->setScrollBar(NineSlice::create("ui/common/gundongtiao.png"), 4);
        // Messages 0 to 11 go in before the scroll, so that there is a bottom to go to.
        for (int i = 0; i < 12; ++i) m_chat->push_back(message(i));
        m_chat->scrollToBottom(false);
    }

private:
    // Makes one message as a cell whose height follows from its text. The number decides the text
    // and the bubble, so the same number gives the same message.
    static Ref<Node> message(int number) {
        std::string words = "Message " + std::to_string(number);
        // Adds up to three more clauses, for cells of different heights: message 0 gets two,
        // message 2 none. The 30 keeps the sum from going negative for the first older messages;
        // -1 gets one clause.
        for (int i = 0; i < (number + 30) % 4; ++i) words += ", and more of what happened on the road today";
        Ref<Label> label =
            make<Label>(words, Label::Style{.size = 22, .box = {480, 0}, .alignX = AlignX::Left});
        // Comparing with 0 also works for the older, negative numbers, where an odd one leaves -1
        // and not 1.
        Ref<NineSlice> bubble = NineSlice::create(number % 2 == 0 ? "ui/kit/row.png" : "ui/kit/row_on.png");
        // Read after the text has wrapped. A text 50 high gives a bubble of 80 and a cell of 92,
        // and both parts sit at 46, the middle of the cell.
        const float height = label->size().height + 30;
        Ref<Node> cell = make<Node>();
        cell->setSize({560, height + 12});
        bubble->setSize({520, height});
        // The bubble comes first, so that the words lie above it.
        for (Node* part : {static_cast<Node*>(bubble), static_cast<Node*>(label)}) {
            part->setPosition(280, height / 2 + 6);
            cell->addChild(part);
        }
        return cell;
    }

    // Not owned here: the chat is a child of this node, which keeps it alive.
    UIChat* m_chat;
    // The number of the oldest message so far; 0 is the first of the twelve made at the start.
    int m_oldest = 0;
};

const GalleryPage pages[] = {{"table", makeTables},
                             {"scroll", makeScroll},
                             {"pageview", makePageViews},
                             {"selector", makeSelectors},
                             {"chat", [] { return make<Chat>(); }}};

}  // namespace
