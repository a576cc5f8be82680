#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The hall's chest, held up in its light. A tap on it shows what the guild's levels bring.
class VWGuildChest : public VWidget {
public:
    static Ref<VWGuildChest> createFromCCB() { return loadView<VWGuildChest>("guild_chest.ccbi"); }
    static const ViewBindings<VWGuildChest> bindings;

    VWGuildChest() : VWidget(modalDialog()) {}
    void onLoaded();

private:
    void onMenuLevelAward();

    Ref<Node> m_pNodeAward;
};
