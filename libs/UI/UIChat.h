#pragma once

#include <deque>

#include "libs/UI/ScrollList.h"

class Sprite;
class UIChat;

// Its size says how much room it takes; all else is the owner's.
class UIChatCell : public Node {
public:
    static Ref<UIChatCell> create() { return make<UIChatCell>(); }
};

// Asked when the list is pulled beyond an end. True: more messages are on their way.
class UIChatDelegate {
public:
    virtual ~UIChatDelegate() = default;
    virtual bool UIChat_refreshTop(UIChat*) { return false; }
    virtual bool UIChat_refreshBottom(UIChat*) { return false; }
};

// Messages of any height. The list grows at both ends, and what is in view stays where it is.
class UIChat : public ScrollList {
public:
    UIChat(UIChatDelegate* delegate, Size size);
    // Null without a delegate.
    static Ref<UIChat> create(UIChatDelegate* delegate, Size size) {
        return delegate ? make<UIChat>(delegate, size) : nullptr;
    }

    void push_front(Ref<UIChatCell> cell);
    void push_back(Ref<UIChatCell> cell);
    void clean();
    int size() const { return static_cast<int>(m_cells.size()); }  // Number of cells.
    UIChatCell* topCell() const { return m_cells.empty() ? nullptr : m_cells.front().get(); }
    UIChatCell* bottomCell() const { return m_cells.empty() ? nullptr : m_cells.back().get(); }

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
        Ref<Sprite> spinner;
    };

    void measure();
    void scrollTo(double position, bool animated);
    void refresh(End& end);
    void finish(End& end);
    void askForMore(End& end, bool (UIChatDelegate::*ask)(UIChat*));

    Weak<UIChatDelegate> m_delegate;
    std::deque<Ref<UIChatCell>> m_cells;  // From the top down.
    End m_top, m_bottom;
};
