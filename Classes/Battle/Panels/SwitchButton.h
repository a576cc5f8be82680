#pragma once

#include <functional>
#include <string_view>

#include "engine/Sprite.h"

// Shows one of two pictures, and flips when a finger comes down on it.
class SwitchButton : public Node {
public:
    // `changed` also hears of each setStatus().
    SwitchButton(std::string_view offPicture, std::string_view onPicture,
                 std::function<void(bool isOn)> changed);

    void setStatus(bool isOn);
    // It is dimmed while it takes no touches.
    void setTouchEnable(bool enabled);
    bool getStatus() const { return m_on->isVisible(); }

    bool touchBegan(Touch& touch) override;

private:
    Ref<Sprite> m_off;
    Ref<Sprite> m_on;
    std::function<void(bool)> m_changed;
};
