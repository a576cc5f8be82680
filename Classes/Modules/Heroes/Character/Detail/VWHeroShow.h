#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// A hero's full picture in the face of a clock that keeps the server's time.
class VWHeroShow : public VWidget {
public:
    static Ref<VWHeroShow> createFromCCB(std::string_view id);

    VWHeroShow()
        : VWidget({.swallow = true, .show = Animation::Fade, .hide = Animation::Fade, .modal = true}) {}
    static const ViewBindings<VWHeroShow> bindings;

private:
    void showPicture(std::string_view id);
    void startClock();

    Ref<Sprite> m_pSpriteSecond, m_pSpriteMinute, m_pSpriteGear, m_pSpriteCircle;
    Ref<Node> m_pNodeCursor, m_pNodeHero;
};
