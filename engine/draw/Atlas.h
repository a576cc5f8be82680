#pragma once

#include <optional>
#include <vector>

#include "engine/draw/Texture.h"

// Small pictures share pages, and so do the glyphs of all texts, so that a screen is drawn in a few calls.
// A page is cut into shelves; what is given back can be used again, and a page that has become empty goes.
class Atlas {
public:
    // Every place is framed by a copy of its outermost pixels, so that smoothing never fetches a neighbour's.
    static constexpr int Frame = 1;
    // In pixels from the top left.
    struct Place {
        Ref<Texture> texture;
        int x = 0, y = 0;
    };

    static Atlas& instance();
    // Apart from the pictures: glyphs stay, and a few of them would keep every page from going.
    static Atlas& ofGlyphs();
    static bool takes(int width, int height) {
        return width > 0 && height > 0 && width <= 1024 && height <= 512 && width * height <= 160 * 1024;
    }

    Place take(int width, int height);
    // On a page that is there already, but not on that one.
    std::optional<Place> takeBeside(const Texture* spared, int width, int height);
    void release(const Place& place, int width);
    int pageCount() const { return static_cast<int>(m_pages.size()); }
    // The emptiest page, if the others have ample room for what it holds; else null.
    const Texture* needlessPage() const;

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
    static int areaInUse(const Page& page);
    static void joinEmptyShelves(Page& page);

    std::vector<Page> m_pages;
};
