#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The first page of every session. Three seconds after it has entered, the account entry follows.
class VLogo : public VScene {
public:
    static Ref<VLogo> createFromCCB() { return loadView<VLogo>("vlogo.ccbi"); }
    static const ViewBindings<VLogo> bindings;

    void onEnter() override;
    std::string music() const override { return Music::Opening; }

private:
    Ref<Sprite> m_pSpriteBg;
};
