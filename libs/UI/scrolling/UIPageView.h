#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/input/Menu.h"
#include "libs/UI/scrolling/ScrollPane.h"

class Label;

// Shows one page at a time. Pages lie side by side, the rows of a page below each other. A drag turns to the
// neighbour when it went half the way, or was quick. Only the page and its neighbours exist.
//     m_pageView = UIPageView::create({
//         .size = {600, 374}, .count = [this] { return m_chapters.size(); },
//         .make = [this](int page, int) { return pictureOf(m_chapters[page]); },
//         .turned = [this](int page, int) { showChapter(page); }});
class UIPageView : public ScrollPane {
public:
    // A strip of buttons at the foot that lead to the pages. That of the present page is disabled.
    struct Links {
        float width = 0;
        int count = 3;  // So many pages, from the first, have a button.
        std::function<Ref<MenuItem>(int page)> page;
        Ref<MenuItem> first, previous, next, last;  // Each may be left out.
    };
    struct Pages {
        Size size;
        std::function<int()> count;
        std::function<Ref<Node>(int page, int row)> make;
        std::function<void(int page, int row)> turned;  // It has come to rest there; told at the start, too.
        int page = 0, row = 0;                          // Where it opens.
        float fontSize = 24;                            // Of "2 / 5" at the foot.
        std::function<int(int page)> rows;              // Left out: one in each page.
        std::optional<Links> links;                     // In place of "2 / 5".
    };

    explicit UIPageView(Pages pages);
    static Ref<UIPageView> create(Pages pages) { return make<UIPageView>(std::move(pages)); }

    void setIndexesInvisible(bool shown);  // Despite its name: true shows them.

    // One page or row on, if there is one and the view rests.
    void toLastPage() { turn(m_x, -1); }
    void toNextPage() { turn(m_x, 1); }
    void toLastRow() { turn(m_y, -1); }
    void toNextRow() { turn(m_y, 1); }
    void showPage(int page);  // Any, at once.
    // After only what the pages show changed: the player stays where they are.
    void refresh();
    int page() const { return m_page; }
    int row() const { return m_row; }

    void onEnter() override;

protected:
    void place() override;
    void drag(Vec2 way, double now) override;
    void letGo() override;
    void settled(bool byProgram) override;

private:
    struct Page {
        int page, row;
        Ref<Node> node;
    };

    float lengthOf(const ScrollAxis& axis) const { return &axis == &m_x ? size().width : size().height; }
    void build();
    void makeLabels();
    void makeLinks(const Links& links);
    Ref<Node> makePage(int page, int row);
    void showAround(int page, int row);
    void showIndexes();
    void arrive(int page, int row);
    void turn(ScrollAxis& axis, int way);
    void glideTo(ScrollAxis& axis, double target);

    Pages m_form;
    std::vector<Page> m_pages;  // The current one and its neighbours.
    std::vector<int> m_rowsOfPage;
    std::vector<int> m_rowOfPage;  // Shown when the page comes back.
    int m_page, m_row;
    ScrollAxis* m_locked = nullptr;  // The axis that the present drag goes along.

    bool m_indexesShown = true;
    Ref<Label> m_pageLabel, m_rowLabel;
    std::vector<Ref<MenuItem>> m_links;  // By page.
    Ref<Node> m_linkStrip;
};
