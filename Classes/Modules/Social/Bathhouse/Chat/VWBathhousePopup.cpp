/*
 * Builds the small menu beside a tapped name, with a button for each choice given and a background
 * just high enough for them. A press closes the menu and lets the choice run afterwards.
 */
#include "Classes/Modules/Social/Bathhouse/Chat/VWBathhousePopup.h"

const ViewBindings<VWBathhousePopup> VWBathhousePopup::bindings = {
    {"m_pScale9SpriteBg", &VWBathhousePopup::m_pScale9SpriteBg},
    {"m_pLabelName", &VWBathhousePopup::m_pLabelName},
    {"m_pMenuItemFriend", &VWBathhousePopup::m_pMenuItemFriend},
    {"m_pMenuItemChat", &VWBathhousePopup::m_pMenuItemChat},
    {"m_pMenuItemInvite", &VWBathhousePopup::m_pMenuItemInvite},
};

Ref<VWBathhousePopup> VWBathhousePopup::createFromCCB(const Choices& choices) {
    const Ref<VWBathhousePopup> popup = loadView<VWBathhousePopup>("bathhouse_popup.ccbi");
    at(popup->m_pLabelName).text(choices.name);
    // Room for the name and the edges. Each visible button adds its height and 8 more: two of 50
    // make 70 + 58 + 58 = 186.
    float height = 70;
    const auto offer = [&](Node* button, const std::function<void()>& choice) {
        at(button).visible(bool(choice)).pressed([choice, self = popup.get()] {
            // Must be registered before exit(), which starts the leaving that it waits for.
            self->tellWhenLeft(choice);
            self->exit();
        });
        if (choice) height += button->size().height + 8;
    };
    offer(popup->m_pMenuItemFriend, choices.befriend);
    offer(popup->m_pMenuItemChat, choices.chat);
    offer(popup->m_pMenuItemInvite, choices.invite);
    popup->m_pScale9SpriteBg->setSize({popup->m_pScale9SpriteBg->size().width, height});
    return popup;
}
