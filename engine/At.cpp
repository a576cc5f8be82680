#include "engine/At.h"

#include "engine/Menu.h"
#include "engine/Sprite.h"
#include "engine/scene/Bindings.h"

At At::step(int tag) const {
    if (!m_node) return {};
    if (Node* child = m_node->child(tag)) return child;
    // The path from the file's root, for whoever lays the file out.
    std::string path = std::to_string(tag);
    const Node* node = m_node;
    for (; node->notes().file.empty() && node->parent(); node = node->parent())
        path = std::to_string(node->tag()) + '/' + path;
    if (!node->notes().file.empty()) reportMissingNode(node->notes().file, "node", "-", "-", path);
    return {};
}

At At::parent() const { return m_node ? m_node->parent() : nullptr; }

At At::text(std::string_view text) const {
    if (auto* label = as<Label>())
        label->setText(text);
    else if (auto* bitmap = as<BitmapLabel>())
        bitmap->setText(text);
    else if (auto* box = as<EditBox>())
        box->setText(text);
    return *this;
}

At At::text(long long number) const { return text(std::to_string(number)); }

At At::picture(std::string_view path) const {
    if (auto* sprite = as<Sprite>())
        sprite->setPicture(path);
    else if (auto* item = as<MenuItem>())
        item->setFace(MenuItem::Normal, Sprite::create(path));
    else if (auto* bar = as<Bar>())
        bar->setPicture(Picture::find(path));
    return *this;
}

At At::color(Color color) const {
    if (m_node) m_node->setColor(color);
    return *this;
}
At At::opacity(int opacity) const {
    if (m_node) m_node->setOpacity(opacity);
    return *this;
}
At At::visible(bool visible) const {
    if (m_node) m_node->setVisible(visible);
    return *this;
}
At At::place(Vec2 place) const {
    if (m_node) m_node->setPosition(place);
    return *this;
}
At At::scale(float scale) const {
    if (m_node) m_node->setScale(scale);
    return *this;
}
At At::percent(float percent) const {
    if (auto* bar = as<Bar>()) bar->setPercent(percent);
    return *this;
}
At At::percent(double part, double whole) const {
    return percent(whole > 0 ? static_cast<float>(part / whole * 100) : 0.f);
}
At At::enabled(bool enabled) const {
    if (auto* item = as<MenuItem>()) item->setEnabled(enabled);
    return *this;
}

At At::onlyChild(int tag) const {
    if (!m_node) return *this;
    for (const auto& child : m_node->children()) child->setVisible(child->tag() == tag);
    return *this;
}

At At::firstChildren(int count) const {
    if (!m_node) return *this;
    for (const auto& child : m_node->children()) child->setVisible(count-- > 0);
    return *this;
}
