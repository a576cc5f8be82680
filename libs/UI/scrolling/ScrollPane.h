#pragma once

#include <optional>

#include "engine/ClipNode.h"
#include "engine/Layer.h"
#include "libs/UI/scrolling/ScrollAxis.h"

// A window onto a content that a finger moves. Common to all lists, pages and carousels: they say where the
// content lies, how far it may go and where it comes to rest. A finger that begins on a button scrolls all
// the same, for neither swallows the touch.
class ScrollPane : public Layer {
public:
    explicit ScrollPane(Size size = {}, ScrollAxis::Rules rules = {});

    // With its lower left corner at this place. Without a holder, as when a scene file lacks it, it stays
    // away.
    void addTo(Node* holder, Vec2 corner = {});
    void setSize(Size size) override;
    void setBlockTouching(bool blocks) { setSwallowsTouches(blocks); }
    void enableScrollX(bool enabled) { m_scrollsX = enabled; }
    void enableScrollY(bool enabled) { m_scrollsY = enabled; }

    // A finger moves the content.
    bool isMoving() const { return m_dragged; }
    void stopScrolling();

    void onEnter() override;
    void onExit() override;
    bool touchBegan(Touch& touch) override;
    void touchMoved(Touch& touch) override;
    void touchEnded(Touch& touch) override;

protected:
    // --- What the widgets decide
    virtual void place() = 0;  // Puts the content where the axes say.
    // `way` is the finger's, in this node's space.
    virtual void drag(Vec2 way, double now);
    virtual void dragged() {}
    virtual void letGo();          // After a drag.
    virtual void tapped(Touch&);   // No drag came of it.
    virtual void settled(bool) {}  // All is at rest; true: after a move by program.

    // Goes on with what the axes have to do. By program: no touch is taken until they are done.
    void go(bool byProgram = false);
    bool isHeld() const { return m_finger.has_value(); }
    bool isForced() const { return m_forced; }
    Node& content() const { return *m_content; }
    ClipRect& window() const { return *m_window; }

    ScrollAxis m_x, m_y;
    float m_slack = 0;   // A finger that goes no farther is a tap.
    float m_sense = -1;  // 1: later content comes in from the left.
    bool m_scrollsX = true;
    bool m_scrollsY = true;

private:
    void advance(double seconds);

    Ref<ClipRect> m_window;
    Ref<Node> m_content;
    std::optional<int> m_finger;
    bool m_dragged = false;
    bool m_caught = false;  // The finger landed on a moving content.
    bool m_forced = false;
};
