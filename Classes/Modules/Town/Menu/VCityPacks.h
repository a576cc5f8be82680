#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// Takes a gift code and shows what it brings. It stays open for the next one.
class VCityPacks : public VWidget {
public:
    static Ref<VCityPacks> createFromCCB() { return loadView<VCityPacks>("city_packs"); }
    static const ViewBindings<VCityPacks> bindings;
    VCityPacks() : VWidget(modalDialog()) {}

    void onLoaded();

private:
    void onMenuGet();
    void showAward(const JsonValue& award);

    Ref<EditBox> m_pEditCode;
    Ref<Label> m_pLabelDesc;
    Ref<UIMenuItemImage> m_pMenuItemGet;
    Ref<UIMenuItemImage> m_pMenuItemClose;
};
