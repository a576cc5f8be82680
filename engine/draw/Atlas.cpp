#include "engine/draw/Atlas.h"

#include <algorithm>

namespace {

// Every picture is framed by a copy of its outermost pixels, so that smoothing never fetches a neighbour's.
constexpr int Frame = 1;

Image framed(const Image& image) {
    Image out(image.width + 2 * Frame, image.height + 2 * Frame);
    for (int y = 0; y < out.height; ++y) {
        const std::uint32_t* row =
            &image.pixels[static_cast<std::size_t>(std::clamp(y - Frame, 0, image.height - 1)) * image.width];
        std::uint32_t* place = std::fill_n(&out.at(0, y), Frame, row[0]);
        std::fill_n(std::copy_n(row, image.width, place), Frame, row[image.width - 1]);
    }
    return out;
}

// Shelves come in steps, so that pictures of nearly the same height share them.
int shelfHeight(int height) { return height <= 64 ? (height + 3) / 4 * 4 : (height + 15) / 16 * 16; }

}  // namespace

Atlas& Atlas::instance() {
    static Atlas atlas;
    return atlas;
}

bool Atlas::place(Page& page, int width, int height, int& x, int& y) {
    const int wanted = shelfHeight(height);
    const auto take = [&](Shelf& shelf) {
        const auto span =
            std::find_if(shelf.free.begin(), shelf.free.end(), [&](Span s) { return s.width >= width; });
        if (span == shelf.free.end()) return false;
        x = span->x, y = shelf.y;
        span->x += width, span->width -= width;
        if (span->width == 0) shelf.free.erase(span);
        return true;
    };
    for (Shelf& shelf : page.shelves)
        if (shelf.height == wanted && take(shelf)) return true;
    if (page.used + wanted <= PageSide) {
        page.shelves.push_back({page.used, wanted, {{0, PageSide}}});
        page.used += wanted;
        return take(page.shelves.back());
    }
    for (Shelf& shelf : page.shelves)
        if (shelf.height >= wanted && take(shelf)) return true;
    return false;
}

Patch Atlas::add(const Image& image) {
    if (image.width <= 0 || image.height <= 0) return {};
    const Image picture = framed(image);
    int x = 0, y = 0;
    auto page = std::find_if(m_pages.begin(), m_pages.end(),
                             [&](Page& p) { return place(p, picture.width, picture.height, x, y); });
    if (page == m_pages.end()) {
        m_pages.push_back({make<Texture>(PageSide, PageSide), {}, 0});
        page = m_pages.end() - 1;
        if (!place(*page, picture.width, picture.height, x, y)) return {};
    }
    page->texture->write(x, y, picture);
    return {page->texture, x + Frame, y + Frame, image.width, image.height};
}

void Atlas::release(const Patch& patch) {
    const auto page =
        std::find_if(m_pages.begin(), m_pages.end(), [&](Page& p) { return p.texture == patch.texture; });
    if (page == m_pages.end()) return;
    const int x = patch.x - Frame, width = patch.width + 2 * Frame;
    for (Shelf& shelf : page->shelves) {
        if (shelf.y != patch.y - Frame) continue;
        auto next = std::find_if(shelf.free.begin(), shelf.free.end(), [&](Span s) { return s.x > x; });
        next = shelf.free.insert(next, {x, width});
        if (next + 1 != shelf.free.end() && next->x + next->width == (next + 1)->x) {
            next->width += (next + 1)->width;
            shelf.free.erase(next + 1);
        }
        if (next != shelf.free.begin() && (next - 1)->x + (next - 1)->width == next->x) {
            (next - 1)->width += next->width;
            shelf.free.erase(next);
        }
    }
    // Empty shelves at the end can be cut anew.
    while (!page->shelves.empty() && page->shelves.back().free.size() == 1 &&
           page->shelves.back().free[0].width == PageSide) {
        page->used -= page->shelves.back().height;
        page->shelves.pop_back();
    }
}

const Patch& Atlas::white() {
    if (!m_white.texture) {
        Image pixel(1, 1);
        pixel.at(0, 0) = 0xffffffff;
        m_white = add(pixel);
    }
    return m_white;
}
