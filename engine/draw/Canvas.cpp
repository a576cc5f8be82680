/*
 * Gathers what is to be drawn as vertices and batches. Pictures, parts and fills become a
 * transformed box in add(), while gradients and polygons bring their corners to quads(). Both
 * paths drop what lies outside the clip and then ask addQuads() for a texture slot, which extends
 * the last batch or begins another; four vertices per quad have to follow at once, as the next
 * batch's start is reckoned from their number. clear() begins a new round, and clip() and mask()
 * need their unclip() and unmask() in reverse order.
 */
#include "engine/draw/Canvas.h"

#include <optional>

#include "engine/Node.h"

namespace {

constexpr int One = 1, SourceAlpha = 770, OneMinusSourceAlpha = 771;

// Adding is the usual blend with an alpha of 0: so it needs no batch of its own.
bool isAdditive(Blend blend) { return blend == Blend{SourceAlpha, One} || blend == Blend{One, One}; }

Blend drawnAs(Blend blend) {
    // With an alpha of 0 the destination keeps its full share and the source is added to it.
    if (isAdditive(blend)) return {One, OneMinusSourceAlpha};
    // pack() has already multiplied the colour by the opacity, so the source's alpha must not be
    // applied again.
    return {blend.source == SourceAlpha ? One : blend.source, blend.destination};
}

float belowZero(float value) { return value < 0 ? value : 0; }

bool covers(const Rect& outer, const Rect& inner) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.right() <= outer.right() &&
           inner.top() <= outer.top();
}

// Choosing among textures costs at each pixel, so the large pictures, which have the most, stay alone.
std::optional<int> takeSlot(Batch& batch, Texture& texture, int most) {
    for (int slot = 0; slot < batch.textureCount; ++slot)
        if (batch.textures[slot].get() == &texture) return slot;
    // A texture that isn't a page neither joins a batch nor lets others join its own.
    if (!texture.isPage() || !batch.textures[0]->isPage() || batch.textureCount >= most) return std::nullopt;
    batch.textures[batch.textureCount] = &texture;
    return batch.textureCount++;
}

Color dimGrey(Color color) {
    // The weights add up to 10, and 7/100 then darkens to 70 percent: 255 in all channels becomes
    // 178.
    const auto level = static_cast<std::uint8_t>((color.r * 3 + color.g * 6 + color.b) * 7 / 100);
    return {level, level, level};
}

}  // namespace

std::uint32_t Canvas::pack(const Paint& paint) {
    const std::uint32_t a = paint.opacity;
    // Multiplied by the opacity and rounded: 200 at 128 becomes 100. Red ends up in the lowest
    // byte.
    const auto scaled = [a](std::uint32_t channel) { return (channel * a + 127) / 255; };
    const std::uint32_t alpha = isAdditive(paint.blend) ? 0 : a;
    const Color color = paint.shade == Shade::White ? Color{} : paint.color;
    return scaled(color.r) | scaled(color.g) << 8 | scaled(color.b) << 16 | alpha << 24;
}

void Canvas::clear(Rect area) {
    m_vertices.clear();
    m_batches.clear();
    m_tiles.clear();
    m_tileNumbers.clear();
    // Shared by all canvases, so a serial that another canvas or an earlier round left in a tile
    // is never taken for the present one.
    static long serials = 0;
    m_serial = ++serials;
    m_clips.clear();
    m_masks.clear();
    m_transform = {};
    m_area = m_clip = area;
    m_mask = Batch::Mask::Off;
    m_depth = m_threshold = 0;
}

// Returns the transform that held before; there is no stack of them here, so the caller has to
// keep it.
Transform Canvas::enter(const Transform& toParent) {
    const Transform outer = m_transform;
    m_transform = outer * toParent;
    return outer;
}

// Has to run before the vertices are appended, and returns the slot they must carry.
float Canvas::addQuads(Tile& tile, int count, Blend blend, Shade shade, bool scissored) {
    if (std::exchange(tile.listedIn, m_serial) != m_serial) m_tiles.push_back(&tile);
    // One entry per quad, so that the numbers run parallel to the quads.
    m_tileNumbers.insert(m_tileNumbers.end(), static_cast<std::size_t>(count), tile.number());
    Texture& texture = tile.texture();
    const Blend drawn = drawnAs(blend);
    const int first = static_cast<int>(m_vertices.size() / 4);
    Batch* last = m_batches.empty() ? nullptr : &m_batches.back();
    // What lies inside the clip may share a call with what is cut by it.
    if (last && last->firstQuad + last->quadCount == first && last->blend == drawn && last->shade == shade &&
        last->mask == m_mask && last->depth == m_depth && last->threshold == m_threshold &&
        (last->scissored ? last->scissor == m_clip : !scissored)) {
        // A batch may match in everything else and still have no slot for this texture; then a new
        // one begins.
        if (const auto slot = takeSlot(*last, texture, m_texturesPerBatch)) {
            last->quadCount += count;
            return static_cast<float>(*slot);
        }
    }
    m_batches.push_back({.textures = {&texture},
                         .textureCount = 1,
                         .blend = drawn,
                         .shade = shade,
                         .mask = m_mask,
                         .depth = m_depth,
                         .threshold = m_threshold,
                         .scissored = scissored,
                         .scissor = m_clip,
                         .firstQuad = first,
                         .quadCount = count});
    return 0;
}

void Canvas::add(Tile& tile, Rect uv, Rect box, std::uint32_t color, Blend blend, Shade shade) {
    const Transform& t = m_transform;
    Vec2 low = t * box.origin();
    Vec2 right{t.a * box.width, t.b * box.width}, up{t.c * box.height, t.d * box.height};
    // The box around the transformed corners. An edge that runs to the left or downwards moves its
    // origin: from x = 20 with an edge of -10 it spans 10 to 20.
    const Rect around{low.x + belowZero(right.x) + belowZero(up.x),
                      low.y + belowZero(right.y) + belowZero(up.y), std::abs(right.x) + std::abs(up.x),
                      std::abs(right.y) + std::abs(up.y)};
    if (!around.intersects(m_clip)) return;
    bool scissored = false;
    if (!covers(m_clip, around)) {
        // Cutting needs edges along the axes, and neither may be 0, as the shares are divided by
        // them. Turned quads are left to the scissor.
        if (t.isUpright() && right.x != 0 && up.y != 0) {
            // Cut the quad itself, and its share of the texture with it.
            const Rect cut = around.intersection(m_clip);
            const auto share = [](float from, float length, float at) { return (at - from) / length; };
            // Shares run along the quad's own edge, so in a mirrored one they begin at the cut's
            // right side. An edge from 0 to 100 cut to 25 to 100 gives 0.25 and 1: the texture
            // starts a quarter further on and keeps three quarters of its width.
            const float x0 = share(low.x, right.x, right.x > 0 ? cut.x : cut.right());
            const float x1 = share(low.x, right.x, right.x > 0 ? cut.right() : cut.x);
            const float y0 = share(low.y, up.y, up.y > 0 ? cut.y : cut.top());
            const float y1 = share(low.y, up.y, up.y > 0 ? cut.top() : cut.y);
            uv = {uv.x + uv.width * x0, uv.y + uv.height * y0, uv.width * (x1 - x0), uv.height * (y1 - y0)};
            low = {low.x + right.x * x0, low.y + up.y * y0};
            right.x *= x1 - x0, up.y *= y1 - y0;
        } else {
            scissored = true;
        }
    }
    const float slot = addQuads(tile, 1, blend, shade, scissored);
    // Origin, right, up, and both together; gradient() and polygon() follow the same order.
    m_vertices.insert(m_vertices.end(),
                      {{low.x, low.y, uv.x, uv.y, color, slot},
                       {low.x + right.x, low.y + right.y, uv.right(), uv.y, color, slot},
                       {low.x + up.x, low.y + up.y, uv.x, uv.top(), color, slot},
                       {low.x + right.x + up.x, low.y + right.y + up.y, uv.right(), uv.top(), color, slot}});
}

void Canvas::patch(const Patch& patch, Rect box, const Paint& paint) {
    addPart(patch, {0, 0, static_cast<float>(patch.width), static_cast<float>(patch.height)}, box, paint);
}

void Canvas::picture(const Picture& picture, Rect box, const Paint& paint) {
    patch(picture.patch(), box, paint);
}

void Canvas::part(const Picture& picture, Rect part, Rect box, const Paint& paint) {
    addPart(picture.patch(), part, box, paint);
}

// The part is measured in pixels from the patch's top left, the box in the current transform.
void Canvas::addPart(const Patch& whole, Rect part, Rect box, const Paint& paint) {
    if (!whole.tile || paint.opacity == 0 || part.width <= 0 || part.height <= 0) return;
    const float w = static_cast<float>(whole.tile->texture().width()),
                h = static_cast<float>(whole.tile->texture().height());
    // The texture's rows run from the top, the stage's y upwards.
    Rect uv{(whole.tile->x() + whole.x + part.x) / w, (whole.tile->y() + whole.y + part.top()) / h,
            part.width / w, -part.height / h};
    // Starts at the opposite edge and runs backwards, so the same pixels are covered in reverse.
    if (paint.flipX) uv.x += uv.width, uv.width = -uv.width;
    if (paint.flipY) uv.y += uv.height, uv.height = -uv.height;
    // While m_dull is set, what has the default blend is drawn in a dimmed grey and what has
    // another blend is left out.
    if (!m_dull)
        add(*whole.tile, uv, box, pack(paint), paint.blend, paint.shade);
    else if (paint.blend == Blend{})
        add(*whole.tile, uv, box, pack({dimGrey(paint.color), paint.opacity}), paint.blend, Shade::Grey);
}

void Canvas::fill(Rect box, Color color, int opacity, Blend blend) {
    // The opacity has to lie within 0 and 255, as the cast keeps just the lowest byte: 256 would
    // draw nothing.
    patch(Patch::white(), box,
          {.color = color, .opacity = static_cast<std::uint8_t>(opacity), .blend = blend});
}

// Corners come as lower left, lower right, upper left, upper right. Blend and shade of the batch
// are those of the first, so the others should agree with it.
void Canvas::gradient(Rect box, const std::array<Paint, 4>& corners) {
    const Patch& white = Patch::white();
    // In pixels of the tile, so this is the middle of its first one.
    constexpr float u = 0.5f, v = 0.5f;
    const Vertex quad[] = {{box.x, box.y, u, v, pack(corners[0])},
                           {box.right(), box.y, u, v, pack(corners[1])},
                           {box.x, box.top(), u, v, pack(corners[2])},
                           {box.right(), box.top(), u, v, pack(corners[3])}};
    quads(*white.tile, quad, 1, corners[0].blend, corners[0].shade);
}

void Canvas::polygon(const std::vector<Vec2>& convex, const Paint& paint) {
    const Patch& white = Patch::white();
    constexpr float u = 0.5f, v = 0.5f;
    const std::uint32_t color = pack(paint);
    const auto corner = [&](std::size_t i) {
        // Past the end the last point is repeated, which flattens the second triangle. Five points
        // give the quads 0 1 3 2 and 0 3 4 4; fewer than three points give none.
        const Vec2 p = convex[std::min(i, convex.size() - 1)];
        return Vertex{p.x, p.y, u, v, color};
    };
    // A fan of two triangles at a time.
    for (std::size_t i = 1; i + 1 < convex.size(); i += 2) {
        const Vertex quad[] = {corner(0), corner(i), corner(i + 2), corner(i + 1)};
        quads(*white.tile, quad, 1, paint.blend, paint.shade);
    }
}

// Corners come four to a quad, with u and v in pixels from the tile's top left.
void Canvas::quads(Tile& tile, const Vertex* corners, int quadCount, Blend blend, Shade shade) {
    if (quadCount <= 0) return;
    bool scissored = false;
    if (m_clip != m_area) {
        // The quads are judged together by the box around them: dropped as a whole or left to the
        // scissor, but never cut as in add().
        Vec2 low = m_transform * Vec2{corners[0].x, corners[0].y}, high = low;
        for (int i = 1; i < quadCount * 4; ++i) {
            const Vec2 p = m_transform * Vec2{corners[i].x, corners[i].y};
            low = {std::min(low.x, p.x), std::min(low.y, p.y)};
            high = {std::max(high.x, p.x), std::max(high.y, p.y)};
        }
        const Rect around{low.x, low.y, high.x - low.x, high.y - low.y};
        if (!around.intersects(m_clip)) return;
        scissored = !covers(m_clip, around);
    }
    const float slot = addQuads(tile, quadCount, blend, shade, scissored);
    const float toU = 1.f / tile.texture().width(), toV = 1.f / tile.texture().height();
    for (int i = 0; i < quadCount * 4; ++i) {
        const Vec2 p = m_transform * Vec2{corners[i].x, corners[i].y};
        m_vertices.push_back({p.x, p.y, (tile.x() + corners[i].u) * toU, (tile.y() + corners[i].v) * toV,
                              corners[i].color, slot});
    }
}

void Canvas::clip(Rect box) {
    m_clips.push_back(m_clip);
    // Kept in transformed coordinates, so a later change of the transform doesn't move it. An
    // inner clip can narrow the outer one but not widen it.
    m_clip = m_clip.intersection(m_transform * box);
}

void Canvas::unclip() {
    m_clip = m_clips.back();
    m_clips.pop_back();
}

// Raises or lowers the depth of the whole area, for masks that keep what lies outside them.
void Canvas::maskWhole(Batch::Mask mask, std::uint8_t depth) {
    // fill() obeys transform and clip, so both are set aside to reach the whole area. The depth is
    // not put back: mask() and unmask() set it themselves afterwards.
    const Transform outer = std::exchange(m_transform, Transform{});
    const Rect clip = std::exchange(m_clip, m_area);
    m_mask = mask, m_depth = depth;
    fill(m_area, {}, 255);
    m_mask = Batch::Mask::Off;
    m_transform = outer, m_clip = clip;
}

// Draws the stencil so that what follows is kept to it, one depth further in. Normally the stencil
// is written at the present depth. Inverted, the whole area is raised first and the stencil then
// erased from it, so what lies outside stays raised.
void Canvas::mask(const Node& stencil, float threshold, bool inverted) {
    if (m_mask != Batch::Mask::Off) {  // A clip inside a stencil cuts nothing.
        // An empty run, so that the matching unmask() has something to take off; it repeats no
        // batch and leaves the depth as it was.
        m_masks.push_back({0, 0, false, m_depth});
        return;
    }
    const std::uint8_t depth = m_depth, outerThreshold = m_threshold;
    if (inverted) maskWhole(Batch::Mask::Write, depth);
    const int first = static_cast<int>(m_batches.size());
    m_mask = inverted ? Batch::Mask::Erase : Batch::Mask::Write;
    m_depth = inverted ? depth + 1 : depth;
    // From a share of 1 to a byte, rounded down: 0.5 becomes 127.
    m_threshold = static_cast<std::uint8_t>(std::clamp(threshold, 0.f, 1.f) * 255);
    stencil.visit(*this);
    m_mask = Batch::Mask::Off;
    m_threshold = outerThreshold;
    // Remembers which batches the stencil took, for unmask() to go over them again.
    m_masks.push_back({first, static_cast<int>(m_batches.size()), inverted, depth});
    m_depth = depth + 1;
}

void Canvas::unmask() {
    const MaskRun run = m_masks.back();
    m_masks.pop_back();
    if (run.inverted) {
        // The whole area was raised, so one fill lowers what the stencil left.
        maskWhole(Batch::Mask::Erase, run.depth + 1);
    } else {
        for (int i = run.firstBatch; i < run.lastBatch; ++i) {
            // A copy, since push_back may move the batches. It points to the stencil's old
            // vertices, so none are added and the stencil isn't visited again.
            Batch undo = m_batches[i];
            undo.mask = Batch::Mask::Erase;
            undo.depth = run.depth + 1;
            m_batches.push_back(undo);
        }
    }
    m_depth = run.depth;
}
