#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/Geometry.h"
#include "engine/draw/Picture.h"

class Node;

// Factors by the numbers that the game's data uses: 0, 1, and 768 to 775 as OpenGL names them.
// Pictures hold their colours multiplied with alpha already: a source factor of 770 is drawn as 1.
struct Blend {
    int source = 770;
    int destination = 771;
    bool operator==(const Blend&) const = default;
};

// For glows and sparks: brightens what lies below.
inline constexpr Blend LightBlend{770, 772};

enum class Shade : std::uint8_t { Normal, Grey, White };

struct Paint {
    Color color;
    std::uint8_t opacity = 255;
    Shade shade = Shade::Normal;
    Blend blend;
    bool flipX = false;
    bool flipY = false;
};

struct Vertex {
    float x, y;
    float u, v;
    std::uint32_t color;
    float slot = 0;  // Which of its batch's textures; the canvas fills it in.
};

// A run of quads that one call can draw: from one texture, or from several pages of the atlas. So it makes
// no difference where a long session has left the pictures of a screen.
struct Batch {
    enum class Mask : std::uint8_t { Off, Write, Erase };
    static constexpr int MostTextures = 8;  // What every device can bind at once.

    std::array<Ref<Texture>, MostTextures> textures;
    int textureCount = 0;
    Blend blend;
    Shade shade = Shade::Normal;
    Mask mask = Mask::Off;   // Draws into the stencil, not onto the screen.
    std::uint8_t depth = 0;  // Only where this many masks lie over each other.
    std::uint8_t threshold = 0;
    bool scissored = false;
    Rect scissor;
    int firstQuad = 0;
    int quadCount = 0;
};

// The picture of one frame as a list of quads in design points, in as few batches as their order allows.
// Needs no graphics: a renderer draws the list, a test counts it.
class Canvas {
public:
    // Choosing among textures costs software at each pixel: there one a batch is better.
    void setTexturesPerBatch(int most) { m_texturesPerBatch = most; }

    void clear(Rect area);

    // Goes into a node's space; leave() takes what enter() gave.
    Transform enter(const Transform& toParent);
    void leave(const Transform& outer) { m_transform = outer; }
    const Transform& transform() const { return m_transform; }

    // While it is set, pictures and texts come out grey and dim, and lights are left out.
    void setDull(bool dull) { m_dull = dull; }
    bool isDull() const { return m_dull; }

    void picture(const Picture& picture, Rect box, const Paint& paint);
    // `part` in pixels of the picture, from its top left.
    void part(const Picture& picture, Rect part, Rect box, const Paint& paint);
    void patch(const Patch& patch, Rect box, const Paint& paint);
    void fill(Rect box, Color color, int opacity, Blend blend = {});
    // Corners: lower left, lower right, upper left, upper right. One paint each; shade and blend of the
    // first.
    void gradient(Rect box, const std::array<Paint, 4>& corners);
    void polygon(const std::vector<Vec2>& convex, const Paint& paint);
    // Quads whose corners are all given, in node space and with texture places in pixels of the tile.
    void quads(Tile& tile, const Vertex* corners, int quadCount, Blend blend, Shade shade = Shade::Normal);

    // Upright rectangles are cut out without a further call where possible.
    void clip(Rect box);
    void unclip();
    // Draws `stencil` as a mask, then what follows only where it is (or is not), until unmask().
    void mask(const Node& stencil, float threshold, bool inverted);
    void unmask();

    const std::vector<Vertex>& vertices() const { return m_vertices; }  // Four a quad, corners as above.
    const std::vector<Batch>& batches() const { return m_batches; }
    const std::vector<Ref<Tile>>& tiles() const { return m_tiles; }  // All that the quads show.
    long tileNumber(int quad) const { return m_tileNumbers[quad]; }
    Rect area() const { return m_area; }

    // A colour as the vertices carry it; an additive blend turns into an alpha of 0.
    static std::uint32_t pack(const Paint& paint);

private:
    struct MaskRun {
        int firstBatch, lastBatch;
        bool inverted;
        std::uint8_t depth;
    };

    void addPart(const Patch& whole, Rect part, Rect box, const Paint& paint);
    void add(Tile& tile, Rect uv, Rect box, std::uint32_t color, Blend blend, Shade shade);
    // Counts quads to the batch that can draw them, and gives their slot. Their corners are added next.
    float addQuads(Tile& tile, int count, Blend blend, Shade shade, bool scissored);
    void maskWhole(Batch::Mask mask, std::uint8_t depth);

    std::vector<Vertex> m_vertices;
    std::vector<Batch> m_batches;
    std::vector<Ref<Tile>> m_tiles;
    std::vector<long> m_tileNumbers;  // One a quad.
    long m_serial = 0;                // Another after each clear(), among all canvases.
    std::vector<Rect> m_clips;
    std::vector<MaskRun> m_masks;
    Transform m_transform;
    Rect m_area;
    Rect m_clip;
    Batch::Mask m_mask = Batch::Mask::Off;
    std::uint8_t m_depth = 0;
    std::uint8_t m_threshold = 0;
    bool m_dull = false;
    int m_texturesPerBatch = Batch::MostTextures;
};
