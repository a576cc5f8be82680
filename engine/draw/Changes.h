#pragma once

#include <cstdint>
#include <vector>

#include "engine/draw/Raster.h"

// Finds where a frame differs from the one before, without a word from those who listed them: for each small
// square of the window it keeps a sum of all that the quads there show.
class Changes {
public:
    // None when nothing has changed. A few large boxes, where many small ones would take longer to paint.
    std::vector<PixelBox> take(const Canvas& canvas, const Raster& raster);
    // The window may have lost what it showed: all of the next frame counts as changed.
    void forget() { m_shown.clear(); }

private:
    using Sums = std::vector<std::uint64_t>;

    Sums sumUp(const Canvas& canvas, const Raster& raster) const;

    Raster m_raster;
    Sums m_shown;  // Row by row from the lower left.
};
