#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/WayBack.h"
#include "Classes/ViewBase/LoadView.h"

// The ring of buttons around a worn piece: change, look at, strengthen, inlay, take off. It lies on the
// spotlight that the hero's page puts on the slot, and hands each choice on.
class VEquipMenu : public Node {
public:
    struct Slot {
        std::string hero;
        int number;
        WayBack heroPage;
    };
    // `close` is to take the menu away, and hears whether it should be open again when the player comes back.
    static Ref<VEquipMenu> createFromCCB(Slot slot, ForView<bool> close, ForView<> unloaded);

    static const ViewBindings<VEquipMenu> bindings;

private:
    std::string piece() const;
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
    Slot m_slot;
    ForView<bool> m_close;
    ForView<> m_unloaded;
};
