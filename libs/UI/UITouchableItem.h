#pragma once

#include <functional>

#include "engine/Node.h"

// A picture that can be pressed. It stands on its middle, shows another picture while it is held, and by
// default keeps the press however far the finger goes.
class UITouchableItem : public Node {
public:
    struct Events {
        std::function<void(UITouchableItem&)> began;
        std::function<void(UITouchableItem&)> tapped;  // The finger was lifted, and had not gone too far.
        std::function<void(UITouchableItem&)> ended;   // After every press, whatever became of it.
    };

    explicit UITouchableItem(Ref<Node> normal = nullptr, Ref<Node> touching = nullptr, Events events = {});
    static Ref<UITouchableItem> create(Ref<Node> normal = nullptr, Ref<Node> touching = nullptr,
                                       Events events = {}) {
        return make<UITouchableItem>(normal, touching, std::move(events));
    }

    // Nothing to see: an area over something else. A finger that goes on to scroll presses it no more.
    static Ref<UITouchableItem> createArea(Size size, Events events);

    void setEvents(Events events) { m_events = std::move(events); }
    void setNormalItem(Ref<Node> node);
    void setTouchingItem(Ref<Node> node);
    // False: 20 points away the press is over, and the list below scrolls.
    void ignoreDragging(bool ignored) { m_dragIgnored = ignored; }
    void setBlockTouching(bool blocks) { setSwallowsTouches(blocks); }

    bool touchBegan(Touch& touch) override;
    void touchMoved(Touch& touch) override;
    void touchEnded(Touch& touch) override;
    void touchCancelled(Touch& touch) override;
    void onExit() override;

protected:
    static Ref<Node> areaOf(Size size);

private:
    void put(Ref<Node>& slot, Ref<Node> node);
    void showTouching(bool touching);
    void endPress(bool isTap);

    Ref<Node> m_normalItem;
    Ref<Node> m_touchingItem;
    Events m_events;
    bool m_touching = false;
    bool m_pressed = false;
    bool m_dragIgnored = true;
};
