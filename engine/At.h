#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/Geometry.h"
#include "engine/core/Ref.h"

class Action;
class Bar;
class EditBox;
class Label;
class Menu;
class MenuItem;
class Node;
class Sprite;

// A node found by tags, or none. Every call on none does nothing, so that a chain needs no checks:
//     at(cell, 1, 3).text(name).color(gold);
// What was wanted of a node that is missing is logged once, in the form that tools/scene adds to the scene
// file.
class At {
public:
    At() = default;
    At(Node* node) : m_node(node) {}

    template <class... Tags>
    At child(int tag, Tags... deeper) const {
        const At below = step(tag);
        if constexpr (sizeof...(deeper) == 0)
            return below;
        else
            return below.child(deeper...);
    }
    At parent() const;

    At text(std::string_view text) const;
    At text(long long number) const;
    At picture(std::string_view path) const;
    At picture(const Ref<Sprite>& other) const;  // That of another one; null changes nothing.
    At style(std::string_view names) const;      // Of the kit: "figure,good".
    At color(Color color) const;
    At opacity(int opacity) const;
    At visible(bool visible) const;
    At place(Vec2 place) const;
    At scale(float scale) const;
    At percent(float percent) const;                                 // Of a bar.
    At percent(double part, double whole) const;                     // 0 where the whole is 0.
    At enabled(bool enabled) const;                                  // Of a button,
    At pressed(std::function<void()> act) const;                     // which clicks like all others,
    At pressed(std::string sound, std::function<void()> act) const;  // or has a sound of its own.
    At ready(bool ready) const;  // False: it looks "not now", but can be pressed to say why.
    At run(Ref<Action> action) const;
    At stop() const;                    // All its actions.
    At onlyChild(int tag) const;        // Shows this child and hides the others.
    At firstChildren(int count) const;  // Shows so many, from the first, and hides the rest.

    template <class T>
    T* as() const {
        if (!m_node) lack(kindOf<T>());
        return to<T>();
    }
    Node* node() const {
        if (!m_node) lack("node");
        return m_node;
    }
    explicit operator bool() const { return m_node; }

private:
    template <class T>
    T* to() const {
        return dynamic_cast<T*>(m_node);
    }
    template <class T>
    static constexpr const char* kindOf() {
        if constexpr (std::is_same_v<T, Label>) return "label";
        if constexpr (std::is_same_v<T, Sprite>) return "sprite";
        if constexpr (std::is_same_v<T, MenuItem>) return "item";
        if constexpr (std::is_same_v<T, Menu>) return "menu";
        if constexpr (std::is_same_v<T, Bar>) return "bar";
        if constexpr (std::is_same_v<T, EditBox>) return "edit";
        return "node";
    }
    At step(int tag) const;
    void lack(const char* kind) const;

    Node* m_node = nullptr;
    Node* m_last = nullptr;  // Where the path ended early,
    std::string m_rest;      // and what was still to go: "/3/0".
};

template <class... Tags>
At at(Node* node, Tags... tags) {
    if constexpr (sizeof...(tags) == 0)
        return At(node);
    else
        return At(node).child(tags...);
}
