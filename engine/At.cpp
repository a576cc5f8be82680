/*
 * Finds nodes by tags and changes them, in chains that go on when a node is missing or of another
 * kind. A lookup that fails keeps the last node found and the tags still to go, from which lack
 * later builds the path for the log. The setters return the same At, so one failed call does not
 * stop the next.
 */
#include "engine/At.h"

#include "engine/Sprite.h"
#include "engine/core/Log.h"
#include "engine/input/Menu.h"
#include "engine/scene/Bindings.h"
#include "engine/time/Actions.h"

// With child 1 there but not its child 3, the path 1, 3, 0 first gives m_last = node 1 and m_rest
// = "/3", then "/3/0" with m_last unchanged. An At that started from null has no last node, and
// lack stays silent for it.
At At::step(int tag) const {
    if (Node* child = m_node ? m_node->child(tag) : nullptr) return child;
    At none;
    none.m_last = m_node ? m_node : m_last;
    if (none.m_last) none.m_rest = m_rest + '/' + std::to_string(tag);
    return none;
}

void At::lack(const char* kind) const {
    const Node* node = m_node ? m_node : m_last;
    if (!node) return;
    // The path from the file's root, for whoever lays the file out.
    std::string path = m_rest;
    // Climbs to the nearest node that carries a file name, putting each tag in front: "/3" missing
    // below node 1 in panel 4 becomes "/1/3", then "/4/1/3".
    for (; node->notes().file.empty() && node->parent(); node = node->parent())
        path = '/' + std::to_string(node->tag()) + path;
    // Without a file name there is no place to point to, and an empty path means that the file's
    // root itself was asked for.
    if (node->notes().file.empty() || path.empty()) return;
    path.erase(0, 1);
    if (m_node)
        logOnce(LogLevel::Warning, "ccb/" + node->notes().file + ": " + path + " is no " + kind);
    else
        reportMissingNode(node->notes().file, kind, "-", "-", path);
}

At At::parent() const { return m_node ? m_node->parent() : nullptr; }

// A cast of a null node gives null, so a missing node falls through all three tests and is
// reported just like one of the wrong kind.
At At::text(std::string_view text) const {
    if (auto* label = to<Label>())
        label->setText(text);
    else if (auto* bitmap = to<BitmapLabel>())
        bitmap->setText(text);
    else if (auto* box = to<EditBox>())
        box->setText(text);
    else
        lack("label");
    return *this;
}

At At::text(long long number) const { return text(std::to_string(number)); }

At At::picture(std::string_view path) const {
    if (auto* sprite = to<Sprite>())
        sprite->setPicture(path);
    else if (auto* item = to<MenuItem>())
        item->setFace(MenuItem::Normal, Sprite::create(path));
    else if (auto* bar = to<Bar>())
        bar->setPicture(Picture::find(path));
    else
        lack("sprite");
    return *this;
}

// Only a missing node is logged here; as says nothing of a node that is no sprite.
At At::picture(const Ref<Sprite>& other) const {
    if (auto* sprite = as<Sprite>(); sprite && other) sprite->setPictureOf(*other);
    return *this;
}

At At::style(std::string_view names) const {
    if (Node* found = node()) SceneFile::applyStyle(*found, names);
    return *this;
}
At At::color(Color color) const {
    if (Node* found = node()) found->setColor(color);
    return *this;
}
At At::opacity(int opacity) const {
    if (Node* found = node()) found->setOpacity(opacity);
    return *this;
}
At At::visible(bool visible) const {
    if (Node* found = node()) found->setVisible(visible);
    return *this;
}
At At::place(Vec2 place) const {
    if (Node* found = node()) found->setPosition(place);
    return *this;
}
At At::scale(float scale) const {
    if (Node* found = node()) found->setScale(scale);
    return *this;
}
At At::percent(float percent) const {
    if (auto* bar = to<Bar>())
        bar->setPercent(percent);
    else
        lack("bar");
    return *this;
}
// A negative whole gives 0 as well. 3 of 4 gives 75, and 5 of 4 passes 125 on, as nothing is
// clamped here.
At At::percent(double part, double whole) const {
    return percent(whole > 0 ? static_cast<float>(part / whole * 100) : 0.f);
}
At At::enabled(bool enabled) const {
    if (auto* item = to<MenuItem>())
        item->setEnabled(enabled);
    else
        lack("item");
    return *this;
}

At At::ready(bool ready) const {
    if (auto* item = to<MenuItem>())
        item->setReady(ready);
    else
        lack("item");
    return *this;
}

At At::pressed(std::function<void()> act) const { return pressed("", std::move(act)); }

At At::pressed(std::string sound, std::function<void()> act) const {
    if (auto* item = to<MenuItem>())
        item->setHandler([sound = std::move(sound), act = std::move(act)](MenuItem&) {
            // onPress is looked up at the press, not when the handler is set, so one installed
            // later still counts. An empty sound reaches it too.
            if (Binding::onPress) Binding::onPress(sound);
            act();
        });
    else
        lack("item");
    return *this;
}

At At::run(Ref<Action> action) const {
    if (Node* found = node()) found->run(std::move(action));
    return *this;
}
At At::stop() const {
    if (Node* found = node()) found->stopActions();
    return *this;
}

At At::onlyChild(int tag) const {
    if (!node()) return *this;
    // Children that share the tag all show; if none has it, all are hidden.
    for (const auto& child : m_node->children()) child->setVisible(child->tag() == tag);
    return *this;
}

At At::firstChildren(int count) const {
    if (!node()) return *this;
    // The count is compared before it drops: with 2, the first two children see 2 and 1 and show,
    // the rest see 0 and less. Zero or a negative count hides all.
    for (const auto& child : m_node->children()) child->setVisible(count-- > 0);
    return *this;
}
