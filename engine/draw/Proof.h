#pragma once

#include <utility>
#include <vector>

#include "engine/draw/Image.h"
#include "engine/draw/Raster.h"

class Renderer;

// For scripted runs and tests: does a frame of which only parts were painted look as if all of it were? Also
// counts how much that was.
class Proof {
public:
    // Sums over all frames; areas in pixels.
    struct Figures {
        double frames = 0, still = 0, changed = 0, painted = 0, boxes = 0, drawCalls = 0;
        double wrong = 0;  // Pixels that only painting the whole put right.
    };

    // These parts were painted; paints the whole. What is wrong is also logged, as an error.
    void check(Renderer& renderer, const Canvas& canvas, const Raster& raster,
               const std::vector<PixelBox>& parts);
    Figures takeFigures() { return std::exchange(m_figures, {}); }

private:
    Image m_last;
    Figures m_figures;
};
