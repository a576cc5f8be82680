#pragma once

#include <functional>
#include <string>

#include "engine/Node.h"
#include "engine/input/Keyboard.h"

class ClipRect;
class ColorLayer;
class Label;
class NineSlice;
enum class AlignX;

// A line of text that the player types. Changing the text by code raises no event.
class EditBox : public Node, public TextReceiver {
public:
    struct Events {
        std::function<void()> began;
        std::function<void()> changed;
        std::function<void(bool byKey)> returned;
    };

    explicit EditBox(Size size, Ref<NineSlice> ground = nullptr);
    ~EditBox() override;

    const std::string& text() const { return m_text; }
    void setText(std::string_view text);
    void setPlaceholder(std::string_view text, Color color = {160, 160, 160});
    void setFont(std::string font, float size);
    void setAlign(AlignX align);
    void setTextColor(Color color);
    void setColor(Color color) override { setTextColor(color); }
    // What can be typed; 0: any length. A text set by code is taken whole.
    void setLongest(int characters) { m_longest = characters; }
    void setPassword(bool hidden);
    void setKeyboardKind(KeyboardKind kind) { m_keyboardKind = kind; }  // For a password it is its own.
    void setEnabled(bool enabled);
    bool isEnabled() const { return m_enabled; }
    void setEvents(Events events) { m_events = std::move(events); }

    void openKeyboard();
    void closeKeyboard();
    bool hasKeyboard() const { return Keyboard::instance().receiver() == this; }

    void setSize(Size size) override;
    bool touchBegan(Touch& touch) override;
    void touchEnded(Touch& touch) override;
    void touchCancelled(Touch&) override {}
    void onExit() override;
    std::string shownText() const override;

    void insertText(std::string_view text) override;
    void deleteBackward() override;
    void pressReturn() override;
    void pressTab() override;  // To the next field that a finger could reach, in the order of reading.
    void composeText(std::string_view text) override;
    void keepComposed() override;
    void keyboardLeft() override;
    KeyboardKind keyboardKind() const override {
        return m_password ? KeyboardKind::Password : m_keyboardKind;
    }
    // Its page makes room, until the field stands free.
    void keyboardCovers(Rect keyboard) override;

private:
    void show();

    std::string m_text;
    std::string m_composed;
    std::string m_placeholder;
    Color m_textColor;
    Color m_placeholderColor{160, 160, 160};
    AlignX m_align{};  // Left.
    int m_longest = 0;
    KeyboardKind m_keyboardKind = KeyboardKind::Text;
    bool m_password = false;
    bool m_enabled = true;
    bool m_byKey = false;
    Events m_events;
    Ref<NineSlice> m_ground;
    Ref<ClipRect> m_window;
    Ref<Label> m_label;
    Ref<ColorLayer> m_cursor;
};
