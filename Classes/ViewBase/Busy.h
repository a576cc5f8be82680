#pragma once

#include "engine/Node.h"

class CCHierarchiesSprite;

// Lies over everything and takes every touch while it is visible, with a turning picture in the middle.
// One of each kind stands on the director's overlay for the life of the process.
class BusyOverlay : public Node {
public:
    bool touchBegan(Touch&) override { return isVisibleInTree(); }
    bool stopsTouchAt(Vec2) const override { return isVisibleInTree(); }
    void onEnter() override;

protected:
    explicit BusyOverlay(int priority);
    Node& animation() const { return *m_animation; }

private:
    Ref<Node> m_animation;
    Weak<CCHierarchiesSprite> m_turning;
};

// Shown while the server is asked. Whoever answers within a second is never seen to be waited for. However
// fast the answer, a double tap asks once: its second half would buy again, or press the row that moved up.
class Connecting : public BusyOverlay {
public:
    Connecting() : BusyOverlay(-10000) {}
    static Connecting* instance();
    static void show(bool visible);

    bool touchBegan(Touch& touch) override;
    bool stopsTouchAt(Vec2 place) const override;

private:
    Vec2 m_lastTouch;
    double m_shownAt = -1;
};

// Shown while one page gives way to another, and by pages that must not be disturbed.
class Loading : public BusyOverlay {
public:
    Loading() : BusyOverlay(-9999) {}
    static Loading* instance();
    static void show(bool visible, bool animated);
};
