/*
 * Finds room for small rectangles on shared pages and takes it back. A page is filled with shelves
 * from the top, kept in order of y without gaps, and a shelf lists its free spans in order of x,
 * no two of them touching. Taking cuts from a span; releasing puts the span back, joins it with
 * its neighbours, and may then join shelves or drop the page. Shelves count the frame in, while
 * the places handed out leave it out.
 */
#include "engine/draw/Atlas.h"

#include <algorithm>

namespace {

constexpr int PageWidth = 2048, PageHeight = 1024;

// Shelves come in steps, so that pictures of nearly the same height share them.
int shelfHeight(int height) { return height <= 64 ? (height + 3) / 4 * 4 : (height + 15) / 16 * 16; }

// This works because release() joins spans that touch; a full shelf has no span at all.
bool isEmpty(const auto& shelf) { return shelf.free.size() == 1 && shelf.free[0].width == PageWidth; }

}  // namespace

// Neither is ever destroyed: tiles give their places back until the process has ended.
Atlas& Atlas::instance() {
    static Atlas* const atlas = new Atlas;
    return *atlas;
}

Atlas& Atlas::ofGlyphs() {
    static Atlas* const atlas = new Atlas;
    return *atlas;
}

// Goes from the least waste to the most: a shelf of the very height, a slice off a taller empty
// one, a new shelf, and at last whatever is tall enough. A height of 33 asks for a shelf of 36,
// one of 70 for 80.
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
    for (auto shelf = page.shelves.begin(); shelf != page.shelves.end(); ++shelf)
        if (shelf->height > wanted && isEmpty(*shelf)) {
            // The slice goes in before the shelf it was cut from, which keeps the order of y. The
            // insertion may invalidate the iterator, so the loop ends with it.
            const Shelf upper{shelf->y, wanted, {{0, PageWidth}}};
            shelf->y += wanted, shelf->height -= wanted;
            return take(*page.shelves.insert(shelf, upper));
        }
    if (page.used + wanted <= PageHeight) {
        page.shelves.push_back({page.used, wanted, {{0, PageWidth}}});
        page.used += wanted;
        return take(page.shelves.back());
    }
    for (Shelf& shelf : page.shelves)
        if (shelf.height >= wanted && take(shelf)) return true;
    return false;
}

std::optional<Atlas::Place> Atlas::takeBeside(const Texture* spared, int width, int height) {
    int x = 0, y = 0;
    for (Page& page : m_pages)
        if (page.texture.get() != spared && place(page, width + 2 * Frame, height + 2 * Frame, x, y))
            return Place{page.texture, x + Frame, y + Frame};
    return std::nullopt;
}

Atlas::Place Atlas::take(int width, int height) {
    if (const auto found = takeBeside(nullptr, width, height)) return *found;
    m_pages.push_back({make<Texture>(PageWidth, PageHeight, Texture::Kind::Page), {}, 0});
    // A size that takes() accepts fits an empty page: 512 with its frame needs a shelf of 528.
    return *takeBeside(nullptr, width, height);
}

int Atlas::areaInUse(const Page& page) {
    int area = page.used * PageWidth;
    for (const Shelf& shelf : page.shelves)
        for (const Span span : shelf.free) area -= span.width * shelf.height;
    // The height a picture leaves unused on its shelf counts as used: 100 pixels on a shelf of 32
    // make 3200.
    return area;
}

const Texture* Atlas::needlessPage() const {
    constexpr double Fullest = 0.8;  // Shelves never fill a page.
    double pagesInUse = 0;
    for (const Page& page : m_pages) pagesInUse += double(areaInUse(page)) / (PageWidth * PageHeight);
    // Three pages filled to 0.5, 0.6 and 0.4 make 1.5, which is within 0.8 * 2, so the last of
    // them is named.
    if (pageCount() < 2 || pagesInUse > Fullest * (pageCount() - 1)) return nullptr;
    return std::ranges::min_element(m_pages, {}, areaInUse)->texture.get();
}

// The width must be the one that was taken. The shelf is found by its y, which stays put while
// something lies on it, as only empty shelves are cut or joined.
void Atlas::release(const Place& place, int width) {
    const auto page = std::ranges::find(m_pages, place.texture, &Page::texture);
    Shelf& shelf = *std::ranges::find(page->shelves, place.y - Frame, &Shelf::y);
    const int x = place.x - Frame;
    auto next = std::find_if(shelf.free.begin(), shelf.free.end(), [&](Span s) { return s.x > x; });
    next = shelf.free.insert(next, {x, width + 2 * Frame});
    // To the right first, then to the left: giving back 100 to 200 between two free spans leaves a
    // single one.
    if (next + 1 != shelf.free.end() && next->x + next->width == (next + 1)->x) {
        next->width += (next + 1)->width;
        shelf.free.erase(next + 1);
    }
    if (next != shelf.free.begin() && (next - 1)->x + (next - 1)->width == next->x) {
        (next - 1)->width += next->width;
        shelf.free.erase(next);
    }
    if (isEmpty(shelf)) joinEmptyShelves(*page);
    if (page->shelves.empty()) m_pages.erase(page);
}

// So that they can be cut anew.
void Atlas::joinEmptyShelves(Page& page) {
    auto& shelves = page.shelves;
    // From the back, so that erasing doesn't move the shelves still to be looked at.
    for (std::size_t i = shelves.size() - 1; i > 0; --i)
        if (isEmpty(shelves[i]) && isEmpty(shelves[i - 1])) {
            shelves[i - 1].height += shelves[i].height;
            shelves.erase(shelves.begin() + static_cast<long>(i));
        }
    // No two empty shelves are neighbours now, so taking off one at the end is enough.
    if (!isEmpty(shelves.back())) return;
    page.used -= shelves.back().height;
    shelves.pop_back();
}
