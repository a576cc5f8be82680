/*
 * Hands typed text, keys and composition to the one receiver that holds the keyboard, and drops
 * them while nobody does. Attaching and detaching pass that hold on and tell the window through
 * onShown. Separately, the covered part of the stage decides how long a lifted page stays up.
 */
#include "engine/input/Keyboard.h"

#include "engine/Director.h"

Keyboard& Keyboard::instance() {
    static Keyboard keyboard;
    return keyboard;
}

void Keyboard::attach(TextReceiver& receiver, Rect where) {
    if (m_receiver.get() == &receiver) {
        if (!onWantedAgain) return;
        receiver.keepComposed();
        return onWantedAgain();
    }
    if (TextReceiver* old = m_receiver) {
        // Cleared before the call, so that in keyboardLeft() the old receiver already finds itself
        // without the keyboard. onShown gets no false in between, only the new place.
        m_receiver = nullptr;
        old->keyboardLeft();
    }
    m_receiver = &receiver;
    if (onShown) onShown(true, where);
    receiver.keyboardCovers(m_covered);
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
    m_covered = part;
    if (part.size().height <= 0) lower();
    if (m_receiver) m_receiver->keyboardCovers(part);
}

void Keyboard::lift(Node& page, float height) {
    if (m_lifted && m_lifted.get() != &page) m_lifted->setPosition(0, 0);
    m_lifted = &page;
    page.setPosition(0, height);
}

// Not from under a finger: the button that it has pressed would be gone when it lets go.
void Keyboard::lower() {
    Node* const page = m_lifted;
    // A postponed call checks this afresh, since a keyboard may cover the stage again by the next
    // frame.
    if (!page || m_covered.size().height > 0) return;
    if (Director::instance().touches().isDown())
        return page->nextFrame("keyboard has gone", [this] { lower(); });
    page->setPosition(0, 0);
    m_lifted = nullptr;
}
