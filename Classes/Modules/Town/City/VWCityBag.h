#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// What pops out of the city's bag: the ways to the inventory, the friends, the player's card and the
// announcements.
class VWCityBag : public VWidget {
public:
    static Ref<VWCityBag> createFromCCB() { return loadView<VWCityBag>("city_bag.ccbi"); }
    static const ViewBindings<VWCityBag> bindings;
    VWCityBag()
        : VWidget({.swallow = true,
                   .hide = Animation::Fade,
                   .modal = true,
                   .priority = -129,
                   .shadeOpacity = 128}) {}

    void exit() override;
    void onLoaded();

private:
    void onMenuBag();
    void onMenuFriend();
    void onMenuCharacter();
    void onMenuGSB();

    Ref<Node> m_pNodeBag;
    Ref<Sprite> m_pSpriteNew;
    Ref<UIMenuItemImage> m_pMenuItemBag, m_pMenuItemFriend, m_pMenuItemCharacter, m_pMenuItemGSB;
    Ref<UIMenuItemImage> m_pMenuItemCloseBag;
};
