#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ViewBase/LoadView.h"

// The ring of buttons around a worn piece: change, look at, strengthen, inlay, take off. It lies on the
// spotlight that the hero's page puts on the slot, and hands each choice on.
class VEquipMenu : public Node {
public:
    // The parameters are those of the hero's page, with "hero" and "equIndex". `close` is to take the menu
    // away, and hears whether it should be open again when the player comes back.
    static Ref<VEquipMenu> createFromCCB(const JsonValue& parameters, ForView<bool> close,
                                         ForView<> unloaded);

    static const ViewBindings<VEquipMenu> bindings;

private:
    std::string hero() const { return m_params["hero"].asText(); }
    std::string piece() const;
    JsonValue errand() const;
    // False for a second tap while the ring fades.
    bool close(bool comesBack);

    void onMenuClose() { close(false); }
    void onMenuDetail();
    void onMenuChange();
    void onMenuStren();
    void onMenuMosic();
    void onMenuUnload();

    Ref<Sprite> m_turntable_Circle;
    Ref<Node> m_pMenuItemStren;
    JsonValue m_params;
    ForView<bool> m_close;
    ForView<> m_unloaded;
};
