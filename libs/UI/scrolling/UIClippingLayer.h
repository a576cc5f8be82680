#pragma once

#include "engine/Layer.h"

class ClipRect;

// Shows a content inside its rectangle and lets the player drag it up and down between two limits.
class UIClippingLayer : public Layer {
public:
    UIClippingLayer(Ref<Node> content, Size size, float moveYUp, float moveYDown);
    static Ref<UIClippingLayer> create(Ref<Node> content, Size size, float moveYUp, float moveYDown) {
        return make<UIClippingLayer>(content, size, moveYUp, moveYDown);
    }

    Node* getNode() const { return m_inner; }  // Moves with the finger.
    Node* getAddNode() const { return m_content; }
    void setTouch(bool fixed) { m_fixed = fixed; }  // True: no dragging.
    void set_moveY_up(float y) { m_up = std::trunc(y); }
    void set_moveY_down(float y) { m_down = std::trunc(y); }
    void setNodePosition(Vec2 place) { m_inner->setPosition(place); }

    bool touchBegan(Touch& touch) override;
    void touchMoved(Touch& touch) override;

private:
    Ref<ClipRect> m_window;
    Ref<Node> m_inner;
    Ref<Node> m_content;
    float m_up, m_down;
    float m_held = 0;  // Where the finger held the content.
    bool m_fixed = false;
};
