#pragma once

#include <functional>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The two buttons at the upper right of the main pages: one opens the feature page, and bears a mark while
// something can be collected there; the other leads back to the city. A scene file says "VWMenu at=0,0".
class VWMenu : public VWidget {
public:
    static Ref<VWMenu> createFromCCB() { return loadView<VWMenu>("menu.ccbi"); }
    static const ViewBindings<VWMenu> bindings;

    void setEnable(bool enabled);  // The menu button alone.
    void setCityVisible(bool visible) { at(m_pMenuItemCity).visible(visible); }
    // Before the page is left for the city.
    void setOnCity(std::function<void()> leaving) { m_onCity = std::move(leaving); }
    // The way to the city is shut, and a tap says so; open again with an empty text.
    void shutCity(const std::string& reason);
    void close();  // The feature page, if it is open.

    Node* cityButton() const { return m_pMenuItemCity; }  // For guides to point at.

    void onLoaded();

private:
    void revalidate();
    void onButtonMenu();
    void onMenuCity();

    Ref<UIMenuItemImage> m_pButtonMenu;
    Ref<UIMenuItemImage> m_pMenuItemCity;
    Ref<Sprite> m_pSpriteNew;
    std::function<void()> m_onCity;
    std::string m_whyShut;
    Weak<VWidget> m_page;
};
