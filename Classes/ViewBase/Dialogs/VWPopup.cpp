/*
 * Shows a passing message on the director's overlay and removes it by itself. Creation lays out
 * the text and fits the ground to it; the timing starts when the popup enters the stage. From the
 * moment it appears, a shared "popup" notification lets a newer message clear it away.
 */
#include "Classes/ViewBase/Dialogs/VWPopup.h"

#include "Classes/ViewBase/Dialogs/DialogParts.h"
#include "engine/At.h"
#include "engine/Director.h"
#include "engine/Notifications.h"
#include "engine/time/Actions.h"
#include "libs/UI/UITool.h"
#include "libs/richtext/RichText.h"

namespace {
constexpr double FadeTime = 0.3;
constexpr float TextWidth = 700;
constexpr Size GroundMargin{72, 44};
}  // namespace

const ViewBindings<VWPopup> VWPopup::bindings = {
    {"m_pSpriteBg", &VWPopup::m_pSpriteBg},
    {"m_pLabelText", &VWPopup::m_pLabelText},
};

void VWPopup::showPopup(const std::string& text, Color color, double stay, double delay) {
    Node* overlay = Director::instance().overlay();
    // Without a layout or an overlay the message is dropped silently.
    if (const Ref<VWPopup> popup = createFromCCB(text, color, stay, delay); popup && overlay)
        overlay->addChild(popup);
}

Ref<VWPopup> VWPopup::createFromCCB(const std::string& text, Color color, double stay, double delay) {
    Ref<VWPopup> popup = loadView<VWPopup>("popup.ccbi");
    if (!popup) return nullptr;
    popup->m_stay = stay;
    popup->m_delay = delay;
    at(popup->m_pLabelText).text(text).color(color).visible(false);
    popup->m_body =
        RichText::createText(text, {.size = 30, .color = color, .width = TextWidth, .mostLines = 8});
    popup->m_body->setPosition(SCREEN_CENTER());
    UITool::walk(*popup->m_body, [](Node& piece) { at(&piece).style("edged"); });
    popup->addChild(popup->m_body);
    // The ground follows the space the words really take, not TextWidth: words of 400 by 36 give a
    // ground of 472 by 80.
    const Size words = popup->m_body->realSize();
    if (popup->m_pSpriteBg)
        popup->m_pSpriteBg->setSize({words.width + GroundMargin.width, words.height + GroundMargin.height});
    return popup;
}

void VWPopup::onEnter() {
    VWidget::onEnter();
    setTouchEnabled(false);
    // A delayed popup stays hidden until popup() shows it.
    setVisible(m_delay <= 0);
    UITool::setOpacityWith(this, 0);
    UITool::runActionWith(this, act::sequence({act::wait(m_delay), act::fadeTo(FadeTime, 255),
                                               act::wait(m_stay), act::fadeTo(FadeTime, 0)}));
    // Removal adds up the same steps as the fading above: with no delay and a stay of 1 that is
    // 0.3 + 1 + 0.3 = 1.6 seconds. Change both together, or the popup goes too early or lingers
    // unseen.
    run(act::sequence({act::wait(m_delay + 2 * FadeTime + m_stay), act::remove()}));
    // Older messages are cleared when this one appears, not when it is created, and one still
    // waiting is not yet listening, so others do not remove it.
    once(m_delay, "popup", [this] { popup(); });
}

// Tells the older ones to go, and only then listens for the next.
void VWPopup::popup() {
    setVisible(true);
    Notifications::post("popup");
    Notifications::observe(this, "popup", [this](const std::string&) { removeFromParent(); });
}
