/*
 * Counts what painting in parts costs, and checks the result by painting the same frame whole. The
 * partly painted screen is read back first, then the whole canvas is drawn over it and read again;
 * pixels that differ are wrong. The whole frame is kept, so that the next call can count what
 * changed.
 */
#include "engine/draw/Proof.h"

#include "engine/core/Log.h"
#include "engine/draw/Renderer.h"

namespace {

struct Difference {
    int pixels = 0;
    int x = 0, y = 0;  // Of the last one, from the top left.
};

Difference differenceOf(const Image& one, const Image& other) {
    // Images of different sizes differ in each pixel of the second, as a first frame does from the
    // empty m_last.
    if (one.width != other.width || one.height != other.height) return {other.width * other.height};
    Difference found;
    if (one.pixels == other.pixels) return found;  // Most are, and this takes a tenth of the time.
    for (std::size_t i = 0; i < one.pixels.size(); ++i)
        if (one.pixels[i] != other.pixels[i])
            found = {found.pixels + 1, static_cast<int>(i) % one.width, static_cast<int>(i) / one.width};
    return found;
}

}  // namespace

void Proof::check(Renderer& renderer, const Canvas& canvas, const Raster& raster,
                  const std::vector<PixelBox>& parts) {
    m_figures.frames += 1;
    m_figures.still += parts.empty();
    m_figures.boxes += static_cast<double>(parts.size());
    // Read before draw() below starts the count anew.
    m_figures.drawCalls += renderer.drawCalls();
    for (const PixelBox& part : parts) m_figures.painted += part.area();

    const Image partly = renderer.screen(raster.frame);
    renderer.draw(canvas, raster.frame, raster.scale);
    Image whole = renderer.screen(raster.frame);
    m_figures.changed += differenceOf(m_last, whole).pixels;
    if (const Difference wrong = differenceOf(partly, whole); wrong.pixels > 0) {
        m_figures.wrong += wrong.pixels;
        logError("Painted in parts, %d pixels are wrong, among them %d,%d", wrong.pixels, wrong.x, wrong.y);
    }
    m_last = std::move(whole);
}
