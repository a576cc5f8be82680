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

// Shown while somebody is asked whose answer the player waits for. Whoever answers within a second is never
// seen to be waited for.
class Connecting : public BusyOverlay {
public:
    enum Whom { Server = 1, UserCenter = 2 };

    Connecting() : BusyOverlay(-10000) {}
    static Connecting* instance();
    static void show(bool visible, Whom whom = Server);

private:
    int m_asked = 0;  // All who are.
};

// Shown while one page gives way to another, and by pages that must not be disturbed.
class Loading : public BusyOverlay {
public:
    Loading() : BusyOverlay(-9999) {}
    static Loading* instance();
    static void show(bool visible, bool animated);
};
