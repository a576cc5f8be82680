/*
 * Paints strokes onto a canvas by way of distances. Each stroke is placed, measured into a field
 * that tells how far every nearby pixel is from its edge, and then blended pixel by pixel; body,
 * outline, shade and lamp light are all read from such fields. The order of the strokes matters,
 * because one that is marked as inside is clipped and shaded by the last one that was not. Fitting
 * and cutting out first measure the strokes' bounds and then choose a placing from them.
 */
#include "Brush.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace {

constexpr float outlineWidth = 1.7f;  // in units of the drawing
const Color inkOfOutlines = colorOf("#241420"), light = colorOf("white");

// Turns a distance into an opacity. With softness 1, a pixel centre half a pixel inside is fully
// covered, one on the edge by 0.5 and one half a pixel outside not at all. Larger values widen
// that band and round off both its ends.
float coverageOf(float distance, float softness = 1) {
    const float part = std::clamp(0.5f - distance / softness, 0.f, 1.f);
    return softness > 1 ? part * part * (3 - 2 * part) : part;
}

// Falls with the square: 1 at the source, 0.25 at half the reach and 0 from the reach on. It
// divides by the reach, so it is asked only when that is above 0.
float lightAt(int x, int y, const Stroke& stroke) {
    const float away = std::hypot(x + 0.5f - stroke.source.x, y + 0.5f - stroke.source.y) / stroke.reach;
    return away < 1 ? (1 - away) * (1 - away) : 0;
}

// How far each pixel of a rectangle is from the edge of a stroke, negative inside. Exact only within `reach`
// of the edge, which is what makes it quick.
class Field {
public:
    Field(const Stroke& stroke, float reach, const Canvas& canvas) : m_reach(reach) {
        Bounds bounds;
        for (const Contour& contour : stroke.contours) bounds.add(contour, reach);
        // Shading looks a little beyond the canvas.
        constexpr int beyond = 40;
        // The right and bottom sides are held at or beyond the left and top ones, so a stroke
        // without points or far off the canvas gets an empty field and not a negative size.
        left = std::max(-beyond, int(bounds.left) - 1);
        top = std::max(-beyond, int(bounds.top) - 1);
        right = std::clamp(int(bounds.right) + 2, left, std::max(left, canvas.width() + beyond));
        bottom = std::clamp(int(bounds.bottom) + 2, top, std::max(top, canvas.height() + beyond));
        // Pixels that no contour comes near keep this value, which is also what at() answers for
        // those outside the rectangle.
        m_distances.assign(size_t(right - left) * (bottom - top), reach);
        for (const Contour& contour : stroke.contours) contour.isLine ? addLine(contour) : addArea(contour);
    }

    float at(int x, int y) const {
        return x < left || x >= right || y < top || y >= bottom ? m_reach : m_distances[indexOf(x, y)];
    }

    // Blends the four nearest pixels, for places between them. It counts in pixel indices as at()
    // does: (2.5, 4) is the mean of pixels 2 and 3 in row 4.
    float between(float x, float y) const {
        const int x0 = int(std::floor(x)), y0 = int(std::floor(y));
        return std::lerp(std::lerp(at(x0, y0), at(x0 + 1, y0), x - x0),
                         std::lerp(at(x0, y0 + 1), at(x0 + 1, y0 + 1), x - x0), y - y0);
    }

    int left, top, right, bottom;

private:
    size_t indexOf(int x, int y) const { return size_t(y - top) * (right - left) + x - left; }

    // Lowers the distances around one segment whose radius may change along the way. Each pixel is
    // projected onto the segment, and the radius at that spot is taken off its distance. Only the
    // box within reach is visited.
    void addSegment(std::vector<float>& distances, Point a, Point b, float radiusA, float radiusB) const {
        const float margin = m_reach + std::max(radiusA, radiusB), dx = b.x - a.x, dy = b.y - a.y;
        // The lower limit keeps a segment of no length from dividing by zero; it then counts as
        // its first point.
        const float inverse = 1 / std::max(1e-6f, dx * dx + dy * dy);
        const int x0 = std::max(left, int(std::min(a.x, b.x) - margin)),
                  x1 = std::min(right, int(std::max(a.x, b.x) + margin) + 1),
                  y0 = std::max(top, int(std::min(a.y, b.y) - margin)),
                  y1 = std::min(bottom, int(std::max(a.y, b.y) + margin) + 1);
        for (int y = y0; y < y1; ++y)
            for (int x = x0; x < x1; ++x) {
                const float px = x + 0.5f - a.x, py = y + 0.5f - a.y;
                const float part = std::clamp((px * dx + py * dy) * inverse, 0.f, 1.f);
                const float ex = px - dx * part, ey = py - dy * part;
                float& nearest = distances[indexOf(x, y)];
                nearest =
                    std::min(nearest, std::sqrt(ex * ex + ey * ey) - radiusA - (radiusB - radiusA) * part);
            }
    }

    void addLine(const Contour& line) {
        const size_t last = line.points.size() - 1;
        // The radius changes evenly from point to point, whatever the distance between them.
        auto radius = [&](size_t i) { return std::lerp(line.startRadius, line.endRadius, float(i) / last); };
        for (size_t i = 0; i < last; ++i)
            addSegment(m_distances, line.points[i], line.points[i + 1], radius(i), radius(i + 1));
    }

    void addArea(const Contour& area) {
        const std::vector<Point>& points = area.points;
        // The area gets distances of its own, because the sign flips below must not touch contours
        // that were added before.
        std::vector<float> own(m_distances.size(), m_reach), crossings;
        for (size_t i = 0, j = points.size() - 1; i < points.size(); j = i++)
            addSegment(own, points[j], points[i], 0, 0);
        // The first column whose pixel centre is at or right of x: 2 for 2.3, but 3 for 2.6.
        auto column = [&](float x) { return std::clamp(int(std::ceil(x - 0.5f)), left, right); };
        for (int y = top; y < bottom; ++y) {
            crossings.clear();
            // An edge counts when exactly one of its ends is below the middle of the row. So a
            // corner shared by two edges is not counted twice, and level edges, which would divide
            // by zero, are left out.
            for (size_t i = 0, j = points.size() - 1; i < points.size(); j = i++)
                if (const Point a = points[j], b = points[i]; (a.y > y + 0.5f) != (b.y > y + 0.5f))
                    crossings.push_back(a.x + (b.x - a.x) * (y + 0.5f - a.y) / (b.y - a.y));
            std::ranges::sort(crossings);
            // Between each odd crossing and the next even one lies the inside, so a part that the
            // contour winds around twice is a hole. Deep inside, the value becomes minus the
            // reach.
            for (size_t i = 0; i + 1 < crossings.size(); i += 2)
                for (int x = column(crossings[i]); x < column(crossings[i + 1]); ++x)
                    own[indexOf(x, y)] *= -1;
        }
        // The smaller distance wins, which joins the contours of a stroke into one shape with one
        // common outline.
        std::ranges::transform(own, m_distances, m_distances.begin(), std::ranges::min);
    }

    float m_reach;
    std::vector<float> m_distances;
};

// A stroke on the canvas, which later ones may lie inside of.
struct Patch {
    // The field reaches a little farther than the outline or the soft edge, whichever is wider. A
    // stroke that is not flat needs at least one contour, as the first one decides the depth of
    // the shade: with a thickness of 20 and an outline of 1.7 it is int(3.4), or 3 pixels.
    Patch(const Stroke& stroke, float outline, const Canvas& canvas)
        : field(stroke, std::max(outline, stroke.softness / 2) + 1.5f, canvas) {
        if (stroke.isFlat) return;
        const Contour& first = stroke.contours[0];
        Bounds bounds;
        bounds.add(first, 0);
        const float thickness = first.isLine ? 2.4f * std::max(first.startRadius, first.endRadius)
                                             : std::min(bounds.width(), bounds.height());
        depth = std::max(1, int(std::min(thickness * 0.17f, outline * 5)));
    }

    // Looks at the field a few pixels away: where the spot to the lower left is already outside,
    // the pixel is shaded, and where the one to the upper right is, it shines. With depth 4 these
    // are 3 left and 4 down, and 1 right and 2 up.
    Color lit(Color color, int x, int y, const Lamp& lamp) const {
        if (depth == 0) return color;
        const float shade = 1 - coverageOf(field.at(x - depth * 3 / 4, y + depth), 1.5f);
        const float shine = 1 - coverageOf(field.at(x + (depth + 2) / 4, y - (depth + 2) / 3), 1.5f);
        const float height = float(field.bottom - y) / (field.bottom - field.top);
        color = mix(color, {light.r, light.g, light.b, color.a}, 0.1f * height + 0.22f * shine);
        color = mix(color, {color.r * 0.85f, color.g * 0.76f, color.b * 0.82f, color.a}, shade);
        return lamp.reach > 0 ? litBy(lamp, color, x, y) : color;
    }

    // What faces the lamp has a rim of its light; what is far from it lies in the shadow.
    Color litBy(const Lamp& lamp, Color color, int x, int y) const {
        const float dx = lamp.at.x - x, dy = lamp.at.y - y, away = std::hypot(dx, dy);
        const float nearness = std::exp(-away * away / (lamp.reach * lamp.reach));
        // The share of the way to the lamp that makes up the depth in pixels, but never past the
        // lamp. A pixel whose shape ends within that step belongs to the rim.
        const float step = std::min(float(depth), away) / std::max(1.f, away);
        const float rim = 1 - coverageOf(field.between(x + dx * step, y + dy * step), 1.5f);
        const Color dark{color.r * lamp.shadow.r, color.g * lamp.shadow.g, color.b * lamp.shadow.b, color.a};
        // Even far from the lamp a quarter of the unshadowed colour remains.
        color = mix(dark, color, std::min(1.f, 0.25f + nearness));
        const Color bright = {lamp.color.r, lamp.color.g, lamp.color.b, color.a};
        return mix(color, bright, nearness * (0.05f + 0.85f * rim));
    }

    Field field;
    int depth = 0;  // of the shade, in pixels
};

void paintPatch(Canvas& canvas, const Stroke& stroke, const Patch& patch, const Patch* host, float outline,
                const Lamp& lamp) {
    const Field& field = patch.field;
    const Color edge = faded(mix(stroke.color, inkOfOutlines, 0.8f), 1);
    for (int y = std::max(0, field.top); y < std::min(canvas.height(), field.bottom); ++y)
        for (int x = std::max(0, field.left); x < std::min(canvas.width(), field.right); ++x) {
            const float distance = field.at(x, y);
            float coverage = coverageOf(distance, std::max(1.f, stroke.softness));
            if (host) coverage *= coverageOf(host->field.at(x, y));
            if (stroke.reach > 0) coverage *= lightAt(x, y, stroke);
            // The outline goes down before the body, so that the body's half-covered edge pixels
            // blend with it and not with what is behind.
            if (!stroke.isFlat && coverage < 1 && distance < outline + 1)
                canvas.blend(x, y, edge, coverageOf(distance - outline));
            // On a host, the host's shape decides light and shade, so they run on across what is
            // painted inside it.
            if (coverage > 0)
                canvas.blend(x, y, (host ? *host : patch).lit(stroke.color, x, y, lamp), coverage);
        }
}

}  // namespace

void Bounds::add(const Contour& contour, float margin) {
    margin += std::max(contour.startRadius, contour.endRadius);
    for (const Point point : contour.points)
        *this = {std::min(left, point.x - margin), std::min(top, point.y - margin),
                 std::max(right, point.x + margin), std::max(bottom, point.y + margin)};
}

// Strokes that show only inside another cannot widen the bounds, so they are skipped.
Bounds boundsOf(std::span<const Stroke> strokes) {
    Bounds bounds;
    for (const Stroke& stroke : strokes)
        for (const Contour& contour : stroke.contours)
            if (!stroke.isInside) bounds.add(contour, stroke.isFlat ? stroke.softness / 2 : outlineWidth);
    return bounds;
}

Placing fitted(std::span<const Stroke> strokes, Point middle, float width, float height) {
    const Bounds bounds = boundsOf(strokes);
    // The tighter direction decides: 50 by 100 units in a frame of 100 by 100 get scale 1, not 2.
    const float scale = std::min(width / bounds.width(), height / bounds.height());
    return {{middle.x - bounds.center().x * scale, middle.y - bounds.center().y * scale}, scale};
}

void paintStrokes(Canvas& canvas, std::span<const Stroke> strokes, const Placing& placing) {
    paintStrokes(canvas, strokes, placing, {});
}

void paintStrokes(Canvas& canvas, std::span<const Stroke> strokes, const Placing& placing, Lamp lamp) {
    // The lamp comes in units of the drawing and is turned into pixels like the strokes. A reach
    // of 0 stays 0, which means no lamp.
    lamp.at = placing(lamp.at);
    lamp.reach *= std::abs(placing.scale);
    const float outline = std::max(1.f, outlineWidth * std::abs(placing.scale));
    std::optional<Patch> host;
    for (Stroke stroke : strokes) {
        stroke.place(placing);
        Patch patch(stroke, outline, canvas);
        paintPatch(canvas, stroke, patch, stroke.isInside && host ? &*host : nullptr, outline, lamp);
        // Kept until the next stroke that is not inside; moved only after painting, which still
        // needs it.
        if (!stroke.isInside) host = std::move(patch);
    }
}

Picture cutOut(std::string name, std::span<const Stroke> strokes, float scale) {
    constexpr int margin = 2;
    const Bounds bounds = boundsOf(strokes);
    // Rounded up, so that the origin falls on a whole pixel: a left bound of -10.3 at scale 1 puts
    // the joint at 11 + 2 = 13. The 2 extra pixels in the size below make up for this and for the
    // fraction cut off there.
    const Point joint{std::ceil(-bounds.left * scale) + margin, std::ceil(-bounds.top * scale) + margin};
    Canvas canvas(int(bounds.width() * scale) + 2 * margin + 2,
                  int(bounds.height() * scale) + 2 * margin + 2);
    paintStrokes(canvas, strokes, {joint, scale});
    return {std::move(name), std::move(canvas), joint};
}
