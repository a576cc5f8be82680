#pragma once

#include <memory>
#include <vector>

#include "engine/draw/Raster.h"

// Draws a canvas with OpenGL ES 2. Needs the window's context; everything it holds on the graphics side can
// be made anew.
class Renderer {
public:
    Renderer();
    ~Renderer();

    // Onto the screen. `frame` in pixels; the design area stands in its middle, `scale` pixels a point.
    // The screen's alpha stays 1: effects blend against it.
    void draw(const Canvas& canvas, Size frame, float scale);
    // The same, but only these parts of it.
    void draw(const Canvas& canvas, const Raster& raster, const std::vector<PixelBox>& parts);
    // Into memory, transparent where nothing is drawn.
    Image picture(const Canvas& canvas, float scale = 1);
    // What the screen shows now.
    Image screen(Size frame) const;
    // After the graphics context was lost and made again.
    void restore();

    // Is there no graphics card, so that each pixel costs the processor?
    bool isSoftware() const;
    int drawCalls() const { return m_drawCalls; }  // Of the latest drawing.

private:
    struct Program;

    void makePrograms();
    void send(const Canvas& canvas);
    void paint(const Canvas& canvas, const Raster& raster, const std::vector<PixelBox>& parts,
               bool keepAlpha);
    void paintPart(const Canvas& canvas, const Raster& raster, const PixelBox& part, bool keepAlpha);
    void prepare(const Batch& batch, const Raster& raster, bool keepAlpha);
    void drawQuads(int first, int count);

    std::vector<Program> m_programs;
    std::vector<unsigned> m_gone;
    unsigned m_vertexBuffer = 0;
    unsigned m_indexBuffer = 0;
    std::vector<PixelBox> m_quadBoxes;  // What each quad of the canvas may colour.
    int m_drawCalls = 0;
};
