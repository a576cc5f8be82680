#pragma once

#include "libs/UI/scrolling/ScrollPane.h"

// A content that is dragged in one or both directions and never beyond its ends; a flick adds a short glide.
// A factor lets layers behind each other follow one finger at different speeds.
class UIScroll : public ScrollPane {
public:
    UIScroll();
    static Ref<UIScroll> create() { return make<UIScroll>(); }

    void setScrollFactorX(float factor) { m_factor.x = factor; }
    void setScrollFactorY(float factor) { m_factor.y = factor; }

    void addNode(Ref<Node> node) { content().addChild(node); }
    void addNode(Ref<Node> node, int z) { content().addChild(node, z); }
    void addNode(Ref<Node> node, int z, int tag) { content().addChild(node, z, tag); }

    // The lower left corner of the content, seen from that of the window.
    void setContainerPosition(Vec2 place);
    Size getContainerSize() const { return content().size(); }
    void setContainerSize(Size size);
    void setSize(Size size) override;
    void scroll(float dx, float dy) {
        setContainerPosition(content().position() + Vec2{dx, dy});
    }  // No bounds.

    // From 0, left and top, to 1; 0 where all of it is seen.
    float getScrollProgressX() const;
    float getScrollProgressY() const;
    void setScrollProgressX(float progress);
    void setScrollProgressY(float progress);
    // Until such a move is over, no touch is taken and no other one begins.
    void scrollToProgressX(float progress, double seconds, double delay);
    void scrollToProgressY(float progress, double seconds, double delay);
    // Brings this place or height of the content to the middle of the window.
    void scrollToPositionX(float x, double seconds, double delay);
    void scrollToPositionY(float y, double seconds, double delay);

    Vec2 convertToScrollSpace(Vec2 inContainer) const { return inContainer + content().position(); }
    Vec2 convertToContainerSpace(Vec2 inWorld) const { return content().fromWorld(inWorld); }

    bool touchBegan(Touch& touch) override;

protected:
    void place() override;
    void drag(Vec2 way, double now) override;
    void letGo() override;

private:
    struct Move {
        double seconds;
        double delay;
        bool alone;  // No touch until it is over.
    };

    Vec2 hidden() const;  // How much larger the content is than the window.
    void measure();
    bool isBusy() const;
    void moveTo(ScrollAxis& axis, double target, Move move);

    Vec2 m_factor{1, 1};
};
