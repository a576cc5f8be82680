#pragma once

#include <functional>
#include <string_view>

#include "engine/Geometry.h"
#include "engine/core/Ref.h"

// Whoever wants what is typed.
class TextReceiver {
public:
    virtual ~TextReceiver() = default;
    virtual void insertText(std::string_view text) = 0;  // May refuse it.
    virtual void deleteBackward() = 0;
    virtual void pressReturn() {}
    virtual void pressTab() {}
    // What an input method is still putting together; empty when it is done.
    virtual void composeText(std::string_view) {}
    virtual void keyboardLeft() {}        // Another receiver, or nobody, has it now.
    virtual void keyboardCovers(Rect) {}  // The part of the stage under the keyboard; empty: none.
};

// The keyboard, real or on the screen. One receiver has it at a time.
class Keyboard {
public:
    static Keyboard& instance();

    void attach(TextReceiver& receiver, Rect where);
    void detach(const TextReceiver& receiver);
    TextReceiver* receiver() const { return m_receiver; }

    // From the window, or a scripted run.
    void type(std::string_view text);
    void compose(std::string_view text);
    void backspace();
    void pressReturn();
    void pressTab();
    void cover(Rect part);

    // Shows or hides the system's own text input, at a place of the stage.
    std::function<void(bool shown, Rect where)> onShown;

private:
    Weak<TextReceiver> m_receiver;
};
