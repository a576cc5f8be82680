#pragma once

#include <functional>

#include "engine/Sprite.h"

// Lies over a hero's card. Between two waves a finger that rests or moves on it lifts a copy of the portrait,
// and carries it across the page.
class PortraitDrag : public Node {
public:
    // `page` and `portrait` outlive this.
    PortraitDrag(Node& page, Sprite& portrait, std::function<void(Vec2 inWorld)> dropped);

    bool touchBegan(Touch& touch) override;
    void touchMoved(Touch& touch) override;
    void touchEnded(Touch& touch) override;
    void touchCancelled(Touch&) override { letGo(); }

private:
    void carryTo(Vec2 finger);
    void letGo();

    Node& m_page;
    Sprite& m_portrait;
    std::function<void(Vec2)> m_dropped;
    Ref<Sprite> m_carried;
    bool m_isHeld = false;
};
