#pragma once

#include <functional>
#include <string>

#include "engine/scene/Bindings.h"

// A box to tick, with a text beside it:
//     UICheckBoxExt::createFromCCB([](UICheckBoxExt&, bool checked) { … }, {.text = "不再提示"})
class UICheckBoxExt : public Layer {
public:
    using Toggled = std::function<void(UICheckBoxExt&, bool checked)>;
    struct Look {
        std::string text;
        Sprite* box = nullptr;  // Lend their pictures; without them those of the scene file stay.
        Sprite* mark = nullptr;
    };

    // Null without its scene file.
    static Ref<UICheckBoxExt> createFromCCB(Toggled toggled, const Look& look);

    void initAllData(const Look& look);
    // Ticks it or not, without a word to anyone.
    void isShowCheck(bool checked);

    bool touchBegan(Touch&) override { return true; }
    void touchEnded(Touch& touch) override;
    void touchCancelled(Touch&) override {}

    static const ViewBindings<UICheckBoxExt> bindings;

private:
    Ref<Label> m_pLabelDesc;
    Ref<Sprite> m_pSpriteBg;
    Ref<Sprite> m_pSpriteCheck;
    Toggled m_toggled;
};
