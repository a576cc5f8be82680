#pragma once

#include <vector>

#include "engine/Menu.h"
#include "libs/UI/ScrollPane.h"

class Label;
class UIPageView;

class UIPage : public Layer {
public:
    static Ref<UIPage> create() { return make<UIPage>(); }

    int page = 0;
    int row = 0;
};

class UIPageViewDelegate {
public:
    virtual ~UIPageViewDelegate() = default;
    virtual int UIPageView_numberOfPage(UIPageView* view) = 0;
    virtual int UIPageView_numberOfRow(UIPageView* view, int page) = 0;
    virtual Size UIPageView_sizeOfPage(UIPageView* view) = 0;
    virtual Ref<UIPage> UIPageView_pageOfRowOfPage(UIPageView* view, int page, int row) = 0;
    // A page or row has settled.
    virtual void UIPageView_didSelect(UIPageView* view, int page, int row) = 0;
    // 1: labels with the page and their number; 2: a strip of links.
    virtual int UIPageView_typeOfIndex(UIPageView*) { return 1; }
    virtual float UIPageView_widthOfLinks(UIPageView*) { return 0; }
    virtual int UIPageView_numberOfShownIndex(UIPageView*) { return 0; }
    virtual Ref<MenuItem> UIPageView_linkOfPage(UIPageView*, int) { return nullptr; }
    virtual Ref<MenuItem> UIPageView_linkOfFirst(UIPageView*) { return nullptr; }
    virtual Ref<MenuItem> UIPageView_linkOfPrev(UIPageView*) { return nullptr; }
    virtual Ref<MenuItem> UIPageView_linkOfNext(UIPageView*) { return nullptr; }
    virtual Ref<MenuItem> UIPageView_linkOfLast(UIPageView*) { return nullptr; }
};

// Shows one page at a time. Pages lie side by side, the rows of a page below each other. A drag turns to the
// neighbour when it went half the way, or was quick. Only the page and its neighbours exist.
class UIPageView : public ScrollPane {
public:
    UIPageView(int page, int row, float fontSize);
    static Ref<UIPageView> create(int page, int row, float fontSize) {
        return make<UIPageView>(page, row, fontSize);
    }

    // It is asked from the first entry to the stage on.
    void setDelegate(UIPageViewDelegate* delegate) { m_delegate = delegate; }
    void setIndexesInvisible(bool shown);  // Despite its name: true shows them.

    void toLastPage() { turn(m_x, -1); }
    void toNextPage() { turn(m_x, 1); }
    void toLastRow() { turn(m_y, -1); }
    void toNextRow() { turn(m_y, 1); }
    int page() const { return m_page; }
    int row() const { return m_row; }

    Ref<UIPage> createPage(int page, int row);
    void showIndexes();
    void showLinks(int selected);

    void onEnter() override;

protected:
    void place() override;
    void drag(Vec2 way, double now) override;
    void letGo() override;
    void settled(bool byProgram) override;

private:
    float lengthOf(const ScrollAxis& axis) const { return &axis == &m_x ? size().width : size().height; }
    void build();
    void makeLinks();
    void showAround(int page, int row);
    void turn(ScrollAxis& axis, int way);
    void glideTo(ScrollAxis& axis, double target);

    Weak<UIPageViewDelegate> m_delegate;
    std::vector<Ref<UIPage>> m_pages;  // The current one and its neighbours.
    std::vector<int> m_rowsOfPage;
    std::vector<int> m_rowOfPage;  // Shown when the page comes back.
    int m_page, m_row;
    ScrollAxis* m_locked = nullptr;  // The axis that the present drag goes along.

    float m_fontSize;
    bool m_indexesShown = true;
    Ref<Label> m_pageLabel, m_rowLabel;
    Ref<Node> m_linkStrip;
    std::vector<Ref<MenuItem>> m_links;
};
