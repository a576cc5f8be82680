#pragma once

#include <functional>

#include "engine/core/Ref.h"
#include "engine/draw/Image.h"

// Pixels that the renderer keeps on the graphics side, sent there when first drawn and after each change.
// The copy in memory is what everything can be made anew from after the graphics context was lost.
class Texture : public Object {
public:
    explicit Texture(Image image) : m_image(std::move(image)), m_height(m_image.height) {}
    // A page of the atlas. Its memory is taken as it is written, from the top: all at once costs frames.
    Texture(int width, int height);
    ~Texture() override;

    int width() const { return m_image.width; }
    int height() const { return m_height; }
    bool isPage() const { return m_isPage; }
    const Image& image() const { return m_image; }  // Of a page, down to the last row written.
    void write(int x, int y, const Image& part);

    // --- For the renderer
    // Deletes the graphics side of a texture that has gone; the renderer sets it, and clears it when it goes.
    static std::function<void(unsigned handle)> onGone;
    // Counts the lost contexts: a handle of an earlier one is worth nothing.
    static int context;
    mutable unsigned handle = 0;
    mutable int handleContext = -1;
    mutable int changedFrom = 0;  // Rows that the graphics side doesn't have yet.
    mutable int changedTo = 0;

private:
    Image m_image;
    int m_height;
    bool m_isPage = false;
};
