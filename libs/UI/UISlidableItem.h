#pragma once

#include <deque>
#include <functional>
#include <vector>

#include "engine/Layer.h"

// An area that a finger can slide into and, having gone far enough inside, complete a slide. A glowing
// trail follows the finger.
class UISlidableItem : public Node {
public:
    struct Events {
        std::function<void(UISlidableItem&)> slideIn;
        std::function<void(UISlidableItem&)> slideOut;
        std::function<void(UISlidableItem&)> completed;
        std::function<void(UISlidableItem&)> missed;  // Touched and let go, without a slide.
    };

    UISlidableItem(const std::vector<Ref<Node>>& nodes, Size size, Events events);
    // As large as its one picture. Null without one.
    static Ref<UISlidableItem> create(Ref<Node> node, Events events);
    static Ref<UISlidableItem> create(const std::vector<Ref<Node>>& nodes, Size size, Events events);

    void setEnable(bool enabled) { m_enabled = enabled; }

    void onEnter() override;
    bool touchBegan(Touch& touch) override;
    void touchMoved(Touch& touch) override;
    void touchEnded(Touch& touch) override;

private:
    void tell(const std::function<void(UISlidableItem&)>& event);

    Events m_events;
    Vec2 m_slideStart;
    bool m_touching = false;
    bool m_slidIn = false;
    bool m_completed = false;
    bool m_enabled = true;
};

// The glowing trail behind a finger, anywhere on the stage.
class GesturePanel : public Layer {
public:
    GesturePanel();
    static Ref<GesturePanel> create() { return make<GesturePanel>(); }

    bool touchBegan(Touch& touch) override;
    void touchMoved(Touch& touch) override;
    void touchEnded(Touch& touch) override;
    void draw(Canvas& canvas) const override;

private:
    void shorten();

    std::deque<Vec2> m_trail;
    int m_fingers = 0;
};
