#include "engine/input/Keyboard.h"

Keyboard& Keyboard::instance() {
    static Keyboard keyboard;
    return keyboard;
}

void Keyboard::attach(TextReceiver& receiver, Rect where) {
    if (m_receiver.get() == &receiver) return;
    if (TextReceiver* old = m_receiver) {
        m_receiver = nullptr;
        old->keyboardLeft();
    }
    m_receiver = &receiver;
    if (onShown) onShown(true, where);
}

void Keyboard::detach(const TextReceiver& receiver) {
    TextReceiver* old = m_receiver;
    if (old != &receiver) return;
    m_receiver = nullptr;
    if (onShown) onShown(false, {});
    old->keyboardLeft();
}

void Keyboard::type(std::string_view text) {
    if (m_receiver && !text.empty()) m_receiver->insertText(text);
}
void Keyboard::compose(std::string_view text) {
    if (m_receiver) m_receiver->composeText(text);
}
void Keyboard::backspace() {
    if (m_receiver) m_receiver->deleteBackward();
}
void Keyboard::pressReturn() {
    if (m_receiver) m_receiver->pressReturn();
}
void Keyboard::pressTab() {
    if (m_receiver) m_receiver->pressTab();
}
void Keyboard::cover(Rect part) {
    if (m_receiver) m_receiver->keyboardCovers(part);
}
