/*
 * A field for one line of text, typed while it is attached to the Keyboard. A touch that ends
 * inside opens it, text arrives through insertText(), composeText() and deleteBackward(), and
 * keyboardLeft() settles it and tells the owner. Finished text is in m_text, text still being
 * composed in m_composed. show() lays out both, so whatever changes them or their look calls it
 * afterwards.
 */
#include "engine/input/EditBox.h"

#include <algorithm>

#include "engine/ClipNode.h"
#include "engine/Director.h"
#include "engine/Layer.h"
#include "engine/Sprite.h"
#include "engine/core/Text.h"
#include "engine/input/Touch.h"
#include "engine/text/Label.h"
#include "engine/time/Actions.h"

namespace {
constexpr float Margin = 8;
constexpr double Blink = 0.3;
}  // namespace

EditBox::EditBox(Size size, Ref<NineSlice> ground)
    : m_ground(ground),
      m_window(make<ClipRect>()),
      m_label(make<Label>("", Label::Style{.alignX = AlignX::Left})),
      m_cursor(make<ColorLayer>(Color{255, 255, 255}, 255, Size{2, 24})) {
    setAnchor({0.5f, 0.5f});
    setSwallowsTouches(true);
    setTouchPriority(-128);
    setTouchEnabled(true);
    if (m_ground) addChild(m_ground, -1);
    addChild(m_window);
    m_window->addChild(m_label);
    m_window->addChild(m_cursor);
    m_label->setAnchor({0, 0.5f});
    m_cursor->setVisible(false);
    setSize(size);
}

EditBox::~EditBox() = default;

void EditBox::setSize(Size size) {
    Node::setSize(size);
    if (!m_window) return;
    if (m_ground) {
        m_ground->setSize(size);
        m_ground->setPosition(size.middle());
    }
    m_window->setPosition(Margin, 0);
    m_window->setSize({std::max(0.f, size.width - 2 * Margin), size.height});
    show();
}

void EditBox::setText(std::string_view text) {
    m_text = text;
    // What was being composed belonged to the old text. Unlike typing, this sends no changed
    // event.
    m_composed.clear();
    show();
}

void EditBox::setPlaceholder(std::string_view text, Color color) {
    m_placeholder = text;
    m_placeholderColor = color;
    show();
}

void EditBox::setFont(std::string font, float size) {
    m_label->setStyle({.font = std::move(font), .size = size, .alignX = AlignX::Left});
    m_cursor->setSize({2, size});
    show();
}

void EditBox::setAlign(AlignX align) {
    m_align = align;
    show();
}

void EditBox::setTextColor(Color color) {
    m_textColor = color;
    m_cursor->setColor(color);  // It has to be seen on the same ground.
    show();
}

void EditBox::setPassword(bool hidden) {
    m_password = hidden;
    show();
}

void EditBox::setEnabled(bool enabled) {
    m_enabled = enabled;
    if (!enabled) closeKeyboard();
}

std::string EditBox::shownText() const { return m_label->text(); }

void EditBox::show() {
    const bool empty = m_text.empty() && m_composed.empty();
    std::string shown = m_text + m_composed;
    // One dot for each character, not each byte; those being composed are hidden as well.
    if (m_password) {
        const int count = countCharacters(shown);
        shown.clear();
        for (int i = 0; i < count; ++i) shown += "●";
    }
    m_label->setText(empty ? m_placeholder : shown);
    m_label->setColor(empty ? m_placeholderColor : m_textColor);
    // Of a text that is too long the end is seen while it is typed.
    const float room = m_window->size().width - m_cursor->size().width, width = m_label->size().width;
    const float share = m_align == AlignX::Left ? 0 : m_align == AlignX::Middle ? 0.5f : 1;
    const float spare = room - width;
    // With room for 180 and a text of 100 in the middle, spare is 80 and x is 40. A text of 250
    // gives -70: while typing it moves left by that, so its end and the cursor stay in the window;
    // otherwise it starts at 0.
    const float x = spare > 0 ? spare * share : hasKeyboard() ? spare : 0;
    m_label->setPosition(x, size().height / 2);
    m_cursor->setPosition(empty ? x : x + width, (size().height - m_cursor->size().height) / 2);
}

void EditBox::openKeyboard() {
    if (!m_enabled) return;
    if (hasKeyboard()) return Keyboard::instance().attach(*this, worldBox());
    m_byKey = false;
    Keyboard::instance().attach(*this, worldBox());
    m_cursor->setVisible(true);
    m_cursor->stopActions();
    m_cursor->run(
        act::forever(act::sequence({act::show(), act::wait(Blink), act::hide(), act::wait(Blink)})));
    show();
    if (m_events.began) m_events.began();
}

void EditBox::closeKeyboard() { Keyboard::instance().detach(*this); }

void EditBox::keyboardCovers(Rect keyboard) {
    if (keyboard.size().height <= 0) return;
    Node* page = this;
    while (page->parent()) page = page->parent();
    // The page may already be lifted, so its own shift is taken off. With the keyboard's top at
    // 300 and the box resting at 100 the lift is 208; with the page at 208 and the box at 308 it
    // comes out as 208 again.
    const float restsAt = worldBox().y - page->position().y;
    constexpr float Air = 8;
    Keyboard::instance().lift(*page, std::max(0.0f, keyboard.top() + Air - restsAt));
}

void EditBox::keyboardLeft() {
    // Comes first, so that composed text is trimmed and reported with the rest.
    keepComposed();
    // A keyboard that suggests words adds a blank behind each.
    if (const std::string kept(trim(m_text)); !m_password && kept != m_text) {
        m_text = kept;
        if (m_events.changed) m_events.changed();
    }
    m_cursor->stopActions();
    m_cursor->setVisible(false);
    show();
    if (m_events.returned) m_events.returned(std::exchange(m_byKey, false));
}

// A touch elsewhere closes the keyboard but isn't claimed, and neither is one on a disabled box.
bool EditBox::touchBegan(Touch& touch) {
    if (isVisibleInTree() && isInside(touch)) return m_enabled;
    if (hasKeyboard()) closeKeyboard();
    return false;
}

void EditBox::touchEnded(Touch& touch) {
    if (isInside(touch)) openKeyboard();
}

void EditBox::onExit() {
    Node::onExit();
    closeKeyboard();
}

void EditBox::insertText(std::string_view text) {
    m_composed.clear();
    std::string line;
    // Drops control characters such as line breaks. The cast keeps the bytes of UTF-8 above 127,
    // which are negative where char is signed.
    for (const char c : text)
        if (static_cast<unsigned char>(c) >= ' ') line += c;
    // Zero means no limit. With a limit of 10 and 8 characters there, 2 of 5 new ones fit. A text
    // from setText() may already be longer, hence the max() below.
    const int room = m_longest > 0 ? m_longest - countCharacters(m_text) : countCharacters(line);
    const std::string_view fitting = firstCharacters(line, std::max(0, room));
    m_text += fitting;
    show();
    if (!fitting.empty() && m_events.changed) m_events.changed();
}

void EditBox::deleteBackward() {
    if (m_text.empty()) return;
    m_text = firstCharacters(m_text, countCharacters(m_text) - 1);
    show();
    if (m_events.changed) m_events.changed();
}

void EditBox::pressReturn() {
    // Set before closing, as keyboardLeft() passes it on.
    m_byKey = true;
    closeKeyboard();
}

void EditBox::pressTab() {
    const Touches& touches = Director::instance().touches();
    std::vector<Ref<EditBox>> fields;
    for (const Ref<Node>& node : Touches::handlers()) {
        auto* field = dynamic_cast<EditBox*>(node.get());
        if (field && field->m_enabled && field->isVisibleInTree() &&
            touches.reaches(*field, field->worldBox().middle()))
            fields.emplace_back(field);
    }
    // From the top down, then from left to right, as y grows upwards. Middles at (50, 200), (150,
    // 200) and (50, 100) come in this order.
    std::ranges::sort(fields, {}, [](const Ref<EditBox>& field) {
        const Vec2 middle = field->worldBox().middle();
        return std::pair(-middle.y, middle.x);
    });
    const auto own = std::ranges::find(fields, this, &Ref<EditBox>::get);
    // After the last field comes the first. If this box isn't in the list itself, nothing happens.
    if (own != fields.end()) (own + 1 == fields.end() ? fields.front() : own[1])->openKeyboard();
}

void EditBox::composeText(std::string_view text) {
    m_composed = text;
    show();
}

// The player has seen it in the field.
void EditBox::keepComposed() {
    // Moved out first, since insertText() clears m_composed and would otherwise empty the very
    // text it is given.
    if (!m_composed.empty()) insertText(std::exchange(m_composed, {}));
}
