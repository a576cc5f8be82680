/*
 * Finds what must be painted again by comparing hashes of two frames. sumUp() folds the batch,
 * corners and tile number of a quad into each square that its box touches, and take() compares
 * these sums with those kept from the call before. Runs of differing squares go to join(), which
 * merges boxes where that costs little. Each call replaces what is kept, so a change is reported
 * once.
 */
#include "engine/draw/Changes.h"

#include <array>
#include <bit>
#include <cstring>
#include <utility>

namespace {

constexpr int Side = 16;  // Of a square, in pixels. Larger ones hold more that stands still.
// To paint one more box takes as long as so many pixels.
constexpr int PixelsPerBox = 3000;

int squaresAlong(int pixels) { return (pixels + Side - 1) / Side; }

// The order counts: what comes last lies on top.
std::uint64_t mix(std::uint64_t sum, std::uint64_t value) {
    // Rotating, xor and multiplying by an odd number can each be undone, so from the same sum two
    // different values never give the same result.
    return (std::rotl(sum, 23) ^ value) * 0x9e3779b97f4a7c15;
}

std::uint64_t mix(std::uint64_t sum, const PixelBox& box) {
    for (const int edge : {box.left, box.bottom, box.right, box.top})
        sum = mix(sum, static_cast<std::uint64_t>(edge));
    return sum;
}

// Of all that the quads of a batch have in common.
std::uint64_t sumOf(const Batch& batch) {
    std::uint64_t sum = 0;
    for (const int value :
         {batch.blend.source, batch.blend.destination, int{batch.depth}, int{batch.threshold},
          static_cast<int>(batch.shade), static_cast<int>(batch.mask)})
        sum = mix(sum, static_cast<std::uint64_t>(value));
    return sum;
}

std::uint64_t sumOf(const Vertex* corners) {
    // Six members of four bytes make 24 a vertex, so four corners fill twelve words; the assertion
    // stops a new member that leaves a rest.
    std::array<std::uint64_t, 4 * sizeof(Vertex) / sizeof(std::uint64_t)> words;
    static_assert(sizeof words == 4 * sizeof(Vertex));
    std::memcpy(words.data(), corners, sizeof words);
    std::uint64_t sum = 0;
    for (const std::uint64_t word : words) sum = mix(sum, word);
    return sum;
}

void join(std::vector<PixelBox>& boxes, PixelBox box) {
    for (std::size_t i = 0; i < boxes.size();) {
        const PixelBox both = boxes[i].around(box);
        // Two squares of 256 pixels may share a box of up to 3512. At 0 to 16 and 32 to 48 both
        // ways it has 2304, and they join; with the second at 48 to 64 it has 4096, and they stay
        // apart.
        if (both.area() > boxes[i].area() + box.area() + PixelsPerBox) {
            ++i;
            continue;
        }
        box = both;
        boxes[i] = boxes.back();
        boxes.pop_back();
        i = 0;  // The larger one may be worth joining with others.
    }
    boxes.push_back(box);
}

}  // namespace

Changes::Sums Changes::sumUp(const Canvas& canvas, const Raster& raster) const {
    const int columns = squaresAlong(raster.whole().right);
    Sums sums(static_cast<std::size_t>(columns) * squaresAlong(raster.whole().top));
    for (const Batch& batch : canvas.batches()) {
        const PixelBox seen = batch.scissored ? raster.box(batch.scissor) : raster.whole();
        const std::uint64_t ofBatch = mix(sumOf(batch), seen);
        for (int quad = batch.firstQuad; quad < batch.firstQuad + batch.quadCount; ++quad) {
            const Vertex* const corners = &canvas.vertices()[static_cast<std::size_t>(quad) * 4];
            const PixelBox box = raster.box(corners).intersection(seen);
            if (box.isEmpty()) continue;
            // A place in the atlas may be another picture's by now, so the tile's own number counts.
            const std::uint64_t sum =
                mix(mix(ofBatch, sumOf(corners)), static_cast<std::uint64_t>(canvas.tileNumber(quad)));
            // A box from 10 to 33 touches squares 0, 1 and 2: its lower edge rounds down, its
            // upper one up.
            for (int row = box.bottom / Side; row < squaresAlong(box.top); ++row)
                for (int column = box.left / Side; column < squaresAlong(box.right); ++column) {
                    std::uint64_t& square = sums[static_cast<std::size_t>(row) * columns + column];
                    square = mix(square, sum);
                }
        }
    }
    return sums;
}

std::vector<PixelBox> Changes::take(const Canvas& canvas, const Raster& raster) {
    const Sums before = std::exchange(m_shown, sumUp(canvas, raster));
    // The squares are compared by index below, so the sizes must agree. After forget() the old
    // sums are empty and don't.
    const bool isKnown = std::exchange(m_raster, raster) == raster && before.size() == m_shown.size();
    if (!isKnown) return {raster.whole()};

    std::vector<PixelBox> boxes;
    const int columns = squaresAlong(raster.whole().right);
    for (int first = 0, row = 0; first < static_cast<int>(m_shown.size()); first += columns, ++row)
        for (int column = 0; column < columns; ++column) {
            const int left = column;
            while (column < columns && m_shown[first + column] != before[first + column]) ++column;
            if (column == left) continue;
            const PixelBox run{left * Side, row * Side, column * Side, (row + 1) * Side};
            // The last squares may hang over the window: 100 pixels make 7 columns, which would
            // end at 112.
            join(boxes, run.intersection(raster.whole()));
        }
    return boxes;
}
