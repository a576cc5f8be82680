#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "engine/text/Label.h"

// What can be done with a player whose name was tapped. Any touch beside it closes it.
class VWBathhousePopup : public VWidget {
public:
    struct Choices {
        std::string name;                              // Whose it is.
        std::function<void()> befriend, chat, invite;  // Each that is given has a button.
    };

    static Ref<VWBathhousePopup> createFromCCB(const Choices& choices);
    static const ViewBindings<VWBathhousePopup> bindings;

    VWBathhousePopup() : VWidget({.swallow = true, .priority = -130}) {}
    void touchEnded(Touch&) override { exit(); }

private:
    Ref<Label> m_pLabelName;
    Ref<Node> m_pScale9SpriteBg, m_pMenuItemFriend, m_pMenuItemChat, m_pMenuItemInvite;
};
