#pragma once

#include <functional>

#include "engine/Sprite.h"

// Lies over a hero's card. Between two waves a finger that rests or moves on it lifts a copy of the portrait,
// and carries it across the stage, above the shade of the lesson that asks for it.
class PortraitDrag : public Node {
public:
    // `portrait` outlives this.
    PortraitDrag(Sprite& portrait, std::function<void(Vec2 inWorld)> dropped);

    void onExit() override;
    bool touchBegan(Touch& touch) override;
    void touchMoved(Touch& touch) override;
    void touchEnded(Touch& touch) override;
    void touchCancelled(Touch&) override { letGo(); }

private:
    void carryTo(Vec2 finger);
    void letGo();

    Sprite& m_portrait;
    std::function<void(Vec2)> m_dropped;
    Ref<Sprite> m_carried;
    bool m_isHeld = false;
};
