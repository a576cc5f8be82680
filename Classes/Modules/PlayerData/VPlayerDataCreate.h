#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// A new player chooses a name and the hero to begin with.
class VPlayerDataCreate : public VScene {
public:
    static Ref<VPlayerDataCreate> create() { return loadView<VPlayerDataCreate>("create_player.ccbi"); }
    static const ViewBindings<VPlayerDataCreate> bindings;

    // After the server refused the name.
    void setLoginMenuEnable();
    void onEnter() override;

private:
    void onMenuCreate();
    void onMenuBack();
    void choose(int hero);

    Ref<EditBox> m_pEditName;
    Ref<Node> m_pNodeHeroes;
    Ref<UIMenuItemImage> m_pMenuItemCreate;
    JsonValue m_heroes;
    int m_chosen = 0;
};
