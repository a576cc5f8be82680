#pragma once

#include <functional>
#include <string_view>

#include "engine/Geometry.h"
#include "engine/core/Ref.h"

class Node;

// What a keyboard on the screen is for. It suggests and learns no password, and has a key to send a message.
enum class KeyboardKind { Text = 1, Password, Message };

// Whoever wants what is typed.
class TextReceiver {
public:
    virtual ~TextReceiver() = default;
    virtual KeyboardKind keyboardKind() const { return KeyboardKind::Text; }
    virtual void insertText(std::string_view text) = 0;  // May refuse it.
    virtual void deleteBackward() = 0;
    virtual void pressReturn() {}
    virtual void pressTab() {}
    // What an input method is still putting together; empty when it is done.
    virtual void composeText(std::string_view) {}
    virtual void keepComposed() {}        // Nobody will finish it: it stays as it is.
    virtual void keyboardLeft() {}        // Another receiver, or nobody, has it now.
    virtual void keyboardCovers(Rect) {}  // The part of the stage under the keyboard; empty: none.
};

// The keyboard, real or on the screen. One receiver has it at a time.
class Keyboard {
public:
    static Keyboard& instance();

    // Whoever has it already only wants to see it again.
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

    // Moves a page up, out of the way of a keyboard on the screen. It comes down when that has gone.
    void lift(Node& page, float height);

    // Shows or hides the system's own text input, at a place of the stage.
    std::function<void(bool shown, Rect where)> onShown;
    // The player taps the field that has it: a keyboard on the screen may have been put away.
    std::function<void()> onWantedAgain;

private:
    void lower();

    Weak<TextReceiver> m_receiver;
    Rect m_covered;  // A phone tells it once, while the finger goes from field to field.
    Weak<Node> m_lifted;
};
