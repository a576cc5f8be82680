// The places that pages stand in: a drawing in three depths under one light. docs/pictures.md tells how one
// is written.
#include <algorithm>
#include <cmath>
#include <random>
#include <stdexcept>

#include "Brush.h"
#include "tools/resources/Looks.h"

namespace {

constexpr float groundHeight = 720;  // in units of the drawing, whatever the picture's size

float smooth(float part) {
    part = std::clamp(part, 0.f, 1.f);
    return part * part * (3 - 2 * part);
}

// Adds light without ever passing white.
void brighten(Color& pixel, Color light, float strength) {
    pixel.r += (1 - pixel.r) * std::min(1.f, light.r * strength);
    pixel.g += (1 - pixel.g) * std::min(1.f, light.g * strength);
    pixel.b += (1 - pixel.b) * std::min(1.f, light.b * strength);
}

template <class Visit>
void forPixels(Canvas& canvas, Visit visit) {
    for (int y = 0; y < canvas.height(); ++y)
        for (int x = 0; x < canvas.width(); ++x) visit(canvas.pixel(x, y), x, y);
}

// A small picture that is read at the size of the large one: enough for all that is blurred anyway.
struct Coarse {
    Coarse(const Canvas& large, int coarseness)
        : small(large.width() / coarseness + 1, large.height() / coarseness + 1), scale(1.f / coarseness) {}

    Color at(float x, float y) const {
        x = std::clamp((x + 0.5f) * scale - 0.5f, 0.f, small.width() - 1.001f);
        y = std::clamp((y + 0.5f) * scale - 0.5f, 0.f, small.height() - 1.001f);
        const Color *upper = &small.pixel(int(x), int(y)), *lower = &small.pixel(int(x), int(y) + 1);
        return mix(mix(upper[0], upper[1], x - int(x)), mix(lower[0], lower[1], x - int(x)), y - int(y));
    }

    // Each pixel draws its neighbours after it, in all four directions.
    void blur(float reach) {
        const float keep = std::exp(-1 / (reach * scale));
        const int width = small.width(), height = small.height();
        auto pull = [&](int x, int y, int dx, int dy) {
            small.pixel(x, y) = mix(small.pixel(x, y), small.pixel(x + dx, y + dy), keep);
        };
        for (int y = 0; y < height; ++y) {
            for (int x = 1; x < width; ++x) pull(x, y, -1, 0);
            for (int x = width - 2; x >= 0; --x) pull(x, y, 1, 0);
        }
        for (int y = 1; y < height; ++y)
            for (int x = 0; x < width; ++x) pull(x, y, 0, -1);
        for (int y = height - 2; y >= 0; --y)
            for (int x = 0; x < width; ++x) pull(x, y, 0, 1);
    }

    Canvas small;
    float scale;
};

struct Depth {
    const char* name;
    float fog;     // its share of the place's
    float dark;    // how little of the light reaches the side that we see
    float rim;     // light on the edges that face the lamp
    float shadow;  // on what lies behind
};

constexpr Depth far{"far", 1, 0, 0.15f, 0}, underfoot{"floor", 0.4f, 0, 0, 0},
    middle{"middle", 0.15f, 0, 0.45f, 0.36f}, near{"near", 0, 0.14f, 0.5f, 0.42f};

class Painter {
public:
    Painter(Canvas& canvas, const Drawing& place)
        : m_canvas(canvas),
          m_place(place),
          m_unit(canvas.height() / groundHeight),
          m_placing{{canvas.center().x, 0}, m_unit},
          m_lamp(m_placing(place.point("lamp", {0, 240}))),
          m_horizon(place.number("horizon", 500) * m_unit),
          m_haze(place.color("haze")),
          m_light(place.color("light")),
          m_daylight(canvas, 8),
          m_lamps(canvas, 2),
          m_solid(canvas.width(), canvas.height()) {}

    void paint() {
        spreadLight();
        paintSky();
        add(far);
        add(underfoot);
        shine();
        add(middle);
        add(near);
        bloom();
        scatterMotes();
        darkenEdges();
    }

private:
    std::vector<Stroke> strokesOn(std::string_view depth) const {
        std::vector<Stroke> strokes;
        std::ranges::copy_if(m_place.strokes, std::back_inserter(strokes),
                             [&](const Stroke& stroke) { return stroke.bone == depth; });
        return strokes;
    }

    // The colour of the light at each point, a little uneven as if laid on by hand; in alpha, how near the
    // lamp is.
    void spreadLight() {
        constexpr float exposure = 1.13f;  // tinted light only takes away; this gives some back
        const Color shadow = m_place.color("shadow");
        const float reach = m_place.number("reach", 620) * m_unit * m_daylight.scale;
        const Point lamp{m_lamp.x * m_daylight.scale, m_lamp.y * m_daylight.scale};
        forPixels(m_daylight.small, [&](Color& pixel, int, int) { pixel.a = chance(-1, 1); });
        m_daylight.blur(12 * m_unit);
        forPixels(m_daylight.small, [&](Color& pixel, int x, int y) {
            const float away = std::hypot(x - lamp.x, y - lamp.y) / reach, nearness = std::exp(-away * away);
            const float uneven = exposure + 0.13f * std::clamp(pixel.a, -0.3f, 0.3f);
            const Color color = mix(shadow, m_light, 0.2f + 0.8f * nearness);
            pixel = {color.r * uneven, color.g * uneven, color.b * uneven, nearness};
        });
    }

    void paintSky() {
        const Color top = m_place.color(m_place.text("top", "haze"));
        forPixels(m_canvas,
                  [&](Color& pixel, int, int y) { pixel = mix(top, m_haze, smooth(y / m_horizon)); });
        paintStrokes(m_canvas, strokesOn(""), m_placing);
    }

    // What is lit keeps its colour in m_lamps, and all else puts out the lamps that it hides.
    void noteLamps(std::vector<Stroke> strokes) {
        for (Stroke& stroke : strokes) {
            stroke.isFlat = true;
            if (!stroke.isLit) stroke.color = {0, 0, 0, stroke.color.a};
        }
        paintStrokes(m_lamps.small, strokes, Placing{.scale = m_lamps.scale} * m_placing);
    }

    void add(const Depth& depth) {
        const std::vector<Stroke> strokes = strokesOn(depth.name);
        if (strokes.empty()) return;
        Canvas layer(m_canvas.width(), m_canvas.height());
        paintStrokes(layer, strokes, m_placing);
        noteLamps(strokes);
        light(layer, depth);
        if (&depth == &underfoot) reflectIn(layer);
        if (depth.shadow > 0) castShadow(layer, depth.shadow);
        m_canvas.draw(layer, 0, 0);
        m_solid.draw(layer, 0, 0);
    }

    void light(Canvas& layer, const Depth& depth) const {
        const float fog = m_place.number("fog", 0.4f) * depth.fog;
        forPixels(layer, [&](Color& pixel, int x, int y) {
            if (pixel.a <= 0) return;
            const Color day = m_daylight.at(x, y), own = m_lamps.at(x, y);
            const float rest = (1 - depth.dark) / pixel.a, glow = std::max({own.r, own.g, own.b});
            Color color{pixel.r * day.r * rest, pixel.g * day.g * rest, pixel.b * day.b * rest};
            if (depth.rim > 0) brighten(color, m_light, depth.rim * (0.25f + day.a) * edgeAt(layer, x, y));
            // Mist gathers at the horizon.
            const float low = smooth(1 - std::abs(y - m_horizon) / (190 * m_unit));
            color = mix(color, m_haze, std::min(1.f, fog * (0.7f + 0.45f * low)));
            color = {color.r * pixel.a, color.g * pixel.a, color.b * pixel.a, pixel.a};
            pixel = mix(color, pixel, glow * (1 - fog));
        });
    }

    // 1 where the layer ends a few pixels further towards the lamp.
    float edgeAt(const Canvas& layer, int x, int y) const {
        const float dx = m_lamp.x - x, dy = m_lamp.y - y, step = m_unit / std::sqrt(dx * dx + dy * dy + 1);
        float covered = 0;
        for (const float steps : {2.5f, 4.f, 5.5f})
            covered += layer
                           .pixel(std::clamp(int(x + 0.5f + dx * step * steps), 0, layer.width() - 1),
                                  std::clamp(int(y + 0.5f + dy * step * steps), 0, layer.height() - 1))
                           .a;
        return std::max(0.f, layer.pixel(x, y).a - covered / 3);
    }

    // Water and polished floors show what stands behind them.
    void reflectIn(Canvas& floor) const {
        const float gloss = m_place.number("gloss", 0), ripple = m_place.number("ripple", 0) * m_unit;
        if (gloss <= 0) return;
        for (int y = int(m_horizon) + 1; y < floor.height(); ++y) {
            const float below = y - m_horizon, sway = ripple * std::sin(16 * std::sqrt(below / m_unit / 6));
            const float strength = gloss * (1 - 0.8f * below / (floor.height() - m_horizon));
            for (int x = 0; x < floor.width(); ++x) {
                Color& pixel = floor.pixel(x, y);
                const Color above = m_canvas.pixel(std::clamp(int(x + sway), 0, floor.width() - 1),
                                                   std::max(0, int(m_horizon - below)));
                pixel = mix(pixel, above, strength * pixel.a);
            }
        }
    }

    void castShadow(const Canvas& layer, float strength) {
        constexpr int coarseness = 4;
        Coarse shadow(layer, coarseness);
        forPixels(shadow.small, [&](Color& pixel, int x, int y) {
            pixel = layer.pixel(std::min(x * coarseness, layer.width() - 1),
                                std::min(y * coarseness, layer.height() - 1));
        });
        shadow.blur(9 * m_unit);
        forPixels(m_canvas, [&](Color& pixel, int x, int y) {
            const float rest = 1 - strength * m_solid.pixel(x, y).a *
                                       shadow.at(x + (m_lamp.x - x) * 0.02f, y - 6 * m_unit).a;
            pixel = {pixel.r * rest, pixel.g * rest, pixel.b * rest};
        });
    }

    // The air around the lamp, and its rays.
    void shine() {
        const float glare = m_place.number("glare", 0.22f), rays = m_place.number("rays", 0);
        Coarse air(m_canvas, 4);
        forPixels(air.small, [&](Color& pixel, int coarseX, int coarseY) {
            const float x = coarseX / air.scale, y = coarseY / air.scale, nearness = m_daylight.at(x, y).a;
            const float angle = std::atan2(y - m_lamp.y, x - m_lamp.x);
            const float ray = smooth(0.3f + 0.6f * std::sin(angle * 17) + 0.4f * std::sin(angle * 7 + 1));
            const float core = std::pow(nearness, 24.f);
            pixel.a = glare * std::pow(nearness, 5.f) + rays * ray * nearness * (1 - core) * 0.7f;
        });
        forPixels(m_canvas, [&](Color& pixel, int x, int y) { brighten(pixel, m_light, air.at(x, y).a); });
    }

    void bloom() {
        m_lamps.blur(22 * m_unit);
        forPixels(m_canvas, [&](Color& pixel, int x, int y) { brighten(pixel, m_lamps.at(x, y), 0.75f); });
    }

    // Dust, sparks, snow or petals; mostly at the sides, where they hide nothing.
    void scatterMotes() {
        const Color color = m_place.color(m_place.text("mote", "light"));
        for (int i = 0; i < m_place.number("motes", 0); ++i) {
            const float side = i % 2 ? 1 : -1, size = 3 + 8 * std::pow(chance(0, 1), 3.f);
            const Point at{m_canvas.center().x * (1 + side * std::sqrt(chance(0, 1))),
                           chance(0, m_canvas.height())};
            m_canvas.glow(at, size * 2 * m_unit, faded(color, 0.3f));
            m_canvas.glow(at, size * 0.8f * m_unit, color);
        }
    }

    // Titles and purses stand along the upper edge, hints along the lower one.
    void darkenEdges() {
        const Color dark = mix(m_place.color("shadow"), colorOf("black"), 0.8f);
        const Point center = m_canvas.center();
        forPixels(m_canvas, [&](Color& pixel, int x, int y) {
            const float dx = x / center.x - 1, dy = y / center.y - 1;
            const float corner = smooth((dx * dx + dy * dy) / 2),
                        band = smooth((std::abs(dy) - 0.52f) / 0.48f);
            pixel = mix(pixel, dark, 0.16f * corner + (dy < 0 ? 0.18f : 0.26f) * band);
        });
    }

    // The standard's distributions differ between libraries; its generators don't.
    float chance(float low, float high) { return low + (high - low) * float(m_dice() % 4096) / 4096; }

    Canvas& m_canvas;
    const Drawing& m_place;
    float m_unit;  // pixels for one unit of the drawing
    Placing m_placing;
    Point m_lamp;
    float m_horizon;
    Color m_haze, m_light;
    Coarse m_daylight, m_lamps;
    Canvas m_solid;  // all but the sky, on which no shadow falls
    std::mt19937 m_dice;
};

void ground(Canvas& canvas, const Recipe& recipe) {
    const Drawing place = drawingOf(recipe);
    for (const Stroke& stroke : place.strokes)
        if (const std::string& on = stroke.bone;
            !on.empty() && on != far.name && on != underfoot.name && on != middle.name && on != near.name)
            throw std::runtime_error("There is no depth \"" + on + '"');
    Painter(canvas, place).paint();
    if (recipe.has("text"))
        canvas.fill(oval(canvas.center(), canvas.width() * 0.24f, canvas.height() * 0.13f),
                    faded(colorOf("ink"), 0.5f), canvas.height() * 0.3f);
    caption(canvas, recipe, canvas.height() * 0.14f, canvas.center());
}

const Looks groundLooks = {{"ground", ground}};

}  // namespace
