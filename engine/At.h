#pragma once

#include <string>
#include <string_view>

#include "engine/Geometry.h"

class Node;

// A node found by tags, or none. Every call on none does nothing, so that a chain needs no checks:
//     at(cell, 1, 3).text(name).color(gold);
// The first step that is missing is logged once, in the form that tools/scene adds to the scene file.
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
    At color(Color color) const;
    At opacity(int opacity) const;
    At visible(bool visible) const;
    At place(Vec2 place) const;
    At scale(float scale) const;
    At percent(float percent) const;              // Of a bar.
    At percent(double part, double whole) const;  // 0 where the whole is 0.
    At enabled(bool enabled) const;               // Of a button.
    At onlyChild(int tag) const;                  // Shows this child and hides the others.
    At firstChildren(int count) const;            // Shows so many, from the first, and hides the rest.

    template <class T>
    T* as() const {
        return dynamic_cast<T*>(m_node);
    }
    Node* node() const { return m_node; }
    explicit operator bool() const { return m_node; }

private:
    At step(int tag) const;
    Node* m_node = nullptr;
};

template <class... Tags>
At at(Node* node, Tags... tags) {
    if constexpr (sizeof...(tags) == 0)
        return At(node);
    else
        return At(node).child(tags...);
}
