#pragma once

#include <functional>

#include "engine/core/Ref.h"

// Room on the graphics side, taken when it is first drawn from. Its tiles know what belongs there.
class Texture : public Object {
public:
    enum class Kind { Single, Page };  // For one picture, or a page of the atlas.

    Texture(int width, int height, Kind kind) : m_width(width), m_height(height), m_kind(kind) {}
    ~Texture() override;

    int width() const { return m_width; }
    int height() const { return m_height; }
    bool isPage() const { return m_kind == Kind::Page; }

    // --- For the renderer
    // Deletes the graphics side of a texture that has gone; the renderer sets it, and clears it when it goes.
    static std::function<void(unsigned handle)> onGone;
    // Counts the lost contexts: a handle of an earlier one is worth nothing.
    static int context;
    mutable unsigned handle = 0;
    mutable int handleContext = -1;

private:
    int m_width, m_height;
    Kind m_kind;
};
