#pragma once

#include <deque>
#include <functional>

#include "libs/UI/scrolling/ScrollList.h"

class Sprite;

// Messages of any height. The list grows at both ends, and what is in view stays where it is.
//     m_chat = UIChat::create({740, 460}, {.top = [this] { return fetchOlder(); }});
//     m_chat->addTo(m_pNodeTable);
//     m_chat->push_front(rowOf(message));
class UIChat : public ScrollList {
public:
    // Asked when the list is pulled beyond an end. True: more messages are on their way. Each may be left
    // out.
    struct More {
        std::function<bool()> top, bottom;
    };

    explicit UIChat(Size size, More more = {});
    static Ref<UIChat> create(Size size, More more = {}) { return make<UIChat>(size, std::move(more)); }

    // Whatever a message looks like: its size says how much room it takes.
    void push_front(Ref<Node> cell);
    void push_back(Ref<Node> cell);
    void pop_front();
    void clean();
    int size() const { return static_cast<int>(m_cells.size()); }  // Number of cells.
    Node* topCell() const { return m_cells.empty() ? nullptr : m_cells.front().get(); }
    Node* bottomCell() const { return m_cells.empty() ? nullptr : m_cells.back().get(); }

    void scrollToTop(bool animated) { scrollTo(m_y.first(), animated); }
    void scrollToBottom(bool animated) { scrollTo(m_y.last(), animated); }
    double getScrollProgress() const { return getScrollProgressY(); }
    void setScrollProgress(double progress) { setScrollProgressY(progress); }
    void setScrollBar(Ref<NineSlice> bar, float offset) { setBar(true, bar, offset); }

    // The mark of waiting turns in a gap at that end until the refresh is finished.
    void refreshTop() { refresh(m_top); }
    void refreshBottom() { refresh(m_bottom); }
    void finishRefreshingTop() { finish(m_top); }
    void finishRefreshingBottom() { finish(m_bottom); }

    bool touchBegan(Touch& touch) override;

protected:
    void place() override;
    void dragged() override;
    void letGo() override;
    void tapped(Touch&) override { letGo(); }
    double rest(const ScrollAxis& axis) const override;

private:
    enum class State { Idle, Armed, Refreshing };
    struct End {
        double edge = 0;  // In the content's space.
        State state = State::Idle;
        std::function<bool()> ask;
        Ref<Sprite> spinner;
    };

    void measure();
    void scrollTo(double position, bool animated);
    void refresh(End& end);
    void finish(End& end);
    void put(Node& cell, double top);
    void askForMore(End& end);

    std::deque<Ref<Node>> m_cells;  // From the top down.
    std::vector<Ref<Node>> m_inSight;
    End m_top, m_bottom;
};
