#pragma once

#include <memory>
#include <vector>

#include "engine/Geometry.h"
#include "engine/draw/Texture.h"

// A place in a texture, in pixels from the top left.
struct Patch {
    Ref<Texture> texture;
    int x = 0, y = 0, width = 0, height = 0;
};

// Small pictures and the glyphs of all texts share pages, so that a screen is drawn in a few calls.
// A page is cut into shelves; what is given back can be used again.
class Atlas {
public:
    static constexpr int PageSide = 2048;

    static Atlas& instance();
    static bool takes(int width, int height) {
        return width <= 1024 && height <= 512 && width * height <= 160 * 1024;
    }

    Patch add(const Image& image);
    void release(const Patch& patch);
    // A single opaque white pixel, for all that has one colour.
    const Patch& white();
    int pageCount() const { return static_cast<int>(m_pages.size()); }

private:
    struct Span {
        int x, width;
    };
    struct Shelf {
        int y, height;
        std::vector<Span> free;
    };
    struct Page {
        Ref<Texture> texture;
        std::vector<Shelf> shelves;
        int used = 0;  // Height of all shelves.
    };

    static bool place(Page& page, int width, int height, int& x, int& y);

    std::vector<Page> m_pages;
    Patch m_white;
};
