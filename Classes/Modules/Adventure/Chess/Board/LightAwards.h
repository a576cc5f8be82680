#pragma once

#include "Classes/ViewBase/LoadView.h"

// The two awards for light gathered in time, and the bar that leads to them. They follow the clock; the bar
// waits until it is told.
class LightAwards : public Node {
public:
    static Ref<LightAwards> create() { return loadView<LightAwards>("light_awards"); }
    static const ViewBindings<LightAwards> bindings;

    void showLight(double glide);
    void onEnter() override;

private:
    void showAwards();
    void claim(int number);

    Ref<Node> m_pNodeAwards, m_pNodeBar, m_pNodeMark;
    Ref<Bar> m_pSpriteLightAll;
    Ref<Label> m_pLabelLightAll;
};
