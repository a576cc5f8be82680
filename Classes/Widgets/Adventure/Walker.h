#pragma once

#include "engine/Node.h"

class CCHierarchiesSprite;
class Sprite;

// The player's leader, walking on the spot with the feet on this node's position.
class Walker : public Node {
public:
    explicit Walker(float scale);

    // Three times as lively on the way, facing it. A walk that is still going on ends where it is.
    struct Leg {
        Vec2 to;
        double seconds = 0;
    };
    void walk(const std::vector<Leg>& legs, std::function<void()> arrived = nullptr);
    void faceLeft(bool left);

private:
    void setPace(double pace);

    Ref<CCHierarchiesSprite> m_figure;
};

// The flag at the end of a way; it stands on the foot of its pole.
Ref<Sprite> makeWavingFlag(float scale);
