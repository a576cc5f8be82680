/*
 * Turns a property list into settings and runs a fountain of particles from them. Each particle
 * draws its random values once, at birth, along with speeds that lead it to its end values over
 * its life. A timer on the node then moves, removes and adds particles frame by frame, and drawing
 * only reads what that left behind.
 */
#include "engine/Particles.h"

#include <cstdlib>
#include <map>
#include <optional>
#include <string>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"

namespace {

constexpr int MostAllowed = 2000;
constexpr float Radians = 3.14159265f / 180;

// The file is a property list: <key>name</key><real>value</real>, one after the other.
std::map<std::string, std::string> readProperties(std::string_view text) {
    std::map<std::string, std::string> properties;
    const std::string_view open = "<key>", close = "</key>";
    // The view is cut from the front after each find, so each search starts at the part not yet
    // read. Of two equal keys the later value stays.
    for (auto at = text.find(open); at != std::string_view::npos; at = text.find(open)) {
        text.remove_prefix(at + open.size());
        const auto nameEnd = text.find(close);
        if (nameEnd == std::string_view::npos) break;
        const std::string name(text.substr(0, nameEnd));
        text.remove_prefix(nameEnd + close.size());
        // Skips the value's opening tag, whatever its type, and takes the text up to the next tag.
        // With no '>' left, min() keeps the start within the text and the second find fails too,
        // which ends the reading.
        const auto valueStart = text.find('>'), valueEnd = text.find('<', std::min(valueStart, text.size()));
        if (valueEnd == std::string_view::npos) break;
        properties[name] = std::string(text.substr(valueStart + 1, valueEnd - valueStart - 1));
    }
    return properties;
}

std::optional<Particles::Settings> readSettings(std::string_view text) {
    const auto properties = readProperties(text);
    const auto number = [&](const std::string& name) {
        const auto found = properties.find(name);
        const float value = found == properties.end() ? 0 : std::strtof(found->second.c_str(), nullptr);
        // Missing, unreadable and infinite values count as 0. The limits also keep the later casts
        // to int within range.
        return std::isfinite(value) ? std::clamp(value, -1e6f, 1e6f) : 0;
    };
    const auto range = [&](const std::string& name) {
        return Particles::Range{number(name), number(name + "Variance")};
    };
    const auto tint = [&](const std::string& name) {
        const auto channel = [&](const char* which) {
            return Particles::Range{number(name + which), number(name + "Variance" + which)};
        };
        return Particles::Tint{channel("Red"), channel("Green"), channel("Blue"), channel("Alpha")};
    };
    Particles::Settings s;
    s.most = std::clamp(static_cast<int>(number("maxParticles")), 0, MostAllowed);
    s.life = range("particleLifespan");
    s.angle = range("angle");
    s.speed = range("speed");
    s.startSize = range("startParticleSize");
    s.endSize = range("finishParticleSize");
    s.startSpin = range("rotationStart");
    s.endSpin = range("rotationEnd");
    // Places are relative to the node, so the middle is 0 and only the spread is taken from the
    // file.
    s.placeX = {0, number("sourcePositionVariancex")};
    s.placeY = {0, number("sourcePositionVariancey")};
    s.radial = {number("radialAcceleration"), number("radialAccelVariance")};
    s.tangential = {number("tangentialAcceleration"), number("tangentialAccelVariance")};
    s.gravity = {number("gravityx"), number("gravityy")};
    s.circling = number("emitterType") == 1;
    s.startRadius = range("maxRadius");
    s.endRadius = range("minRadius");
    s.turnsPerSecond = range("rotatePerSecond");
    s.start = tint("startColor");
    s.end = tint("finishColor");
    if (properties.contains("blendFuncSource"))
        s.blend = {static_cast<int>(number("blendFuncSource")),
                   static_cast<int>(number("blendFuncDestination"))};
    if (const auto picture = properties.find("textureFileName"); picture != properties.end())
        s.picture = picture->second;
    // The middle of the life divides the rate in advance(), so it must be above 0.
    if (s.most == 0 || s.life.middle <= 0) return std::nullopt;
    return s;
}

}  // namespace

float Particles::Range::pick() const {
    // With randomUnit() running from 0 to 1, a middle of 100 and a spread of 10 give values from
    // 90 to 110.
    return spread == 0 ? middle : middle + spread * static_cast<float>(randomUnit() * 2 - 1);
}

Particles::Particles(const Settings& settings)
    : m_settings(settings), m_picture(Picture::find(settings.picture)) {
    // The timer belongs to this node and is stopped when the node is removed. While the node is
    // off the stage or paused, the particles stand still.
    everyFrame("particles", [this](double seconds) { advance(static_cast<float>(seconds)); });
}

Ref<Particles> Particles::create(std::string_view file, float duration) {
    const auto text = Files::read(file);
    auto settings = text ? readSettings(*text) : std::nullopt;
    if (!settings) {
        logOnce(LogLevel::Warning,
                (text ? "Particles can't be read: " : "No particles ") + std::string(file));
        return nullptr;
    }
    settings->duration = duration;
    // The picture lies beside its file, or where the search paths find it.
    const auto beside = Files::safePath(file.substr(0, file.rfind('/') + 1), settings->picture);
    if (beside && Files::exists(*beside)) settings->picture = *beside;
    return make<Particles>(*settings);
}

void Particles::emit() {
    const Settings& s = m_settings;
    // The lower limit keeps the divisions by life below finite, even where the spread reaches
    // below zero.
    const float life = std::max(0.01f, s.life.pick());
    Particle p{};
    p.life = p.left = life;
    p.source = p.place = {s.placeX.pick(), s.placeY.pick()};
    const float angle = s.angle.pick() * Radians, speed = s.speed.pick();
    p.velocity = Vec2{std::cos(angle), std::sin(angle)} * speed;
    p.radial = s.radial.pick(), p.tangential = s.tangential.pick();
    p.angle = angle, p.angleSpeed = s.turnsPerSecond.pick() * Radians;
    // A start of 100, an end of 0 and a life of 2 seconds give a speed of -50.
    p.radius = s.startRadius.pick(), p.radiusSpeed = (s.endRadius.pick() - p.radius) / life;
    p.size = std::max(0.f, s.startSize.pick());
    // An end size of -1 means: as at the start.
    p.sizeSpeed = s.endSize.middle == -1 ? 0 : (std::max(0.f, s.endSize.pick()) - p.size) / life;
    p.spin = s.startSpin.pick(), p.spinSpeed = (s.endSpin.pick() - p.spin) / life;
    const Range* from[] = {&s.start.r, &s.start.g, &s.start.b, &s.start.a};
    const Range* to[] = {&s.end.r, &s.end.g, &s.end.b, &s.end.a};
    for (int i = 0; i < 4; ++i) {
        p.color[i] = std::clamp(from[i]->pick(), 0.f, 1.f);
        p.colorSpeed[i] = (std::clamp(to[i]->pick(), 0.f, 1.f) - p.color[i]) / life;
    }
    m_particles.push_back(p);
}

// The old particles move and the dead leave before new ones are emitted. So their room can be
// filled in the same frame, and a new particle is first drawn in its starting state.
void Particles::advance(float seconds) {
    for (Particle& p : m_particles) {
        p.left -= seconds;
        if (m_settings.circling) {
            p.angle += p.angleSpeed * seconds;
            p.radius += p.radiusSpeed * seconds;
            // Subtracted, so the particle stands opposite its angle: at angle 0 and radius 50 it
            // is 50 to the left of its source.
            p.place = p.source - Vec2{std::cos(p.angle), std::sin(p.angle)} * p.radius;
        } else {
            const Vec2 away = p.place - p.source;
            const float distance = away.length();
            // At the source itself there is no outward direction; zero avoids a division by zero
            // and leaves only gravity to act.
            const Vec2 outward = distance > 0 ? away * (1 / distance) : Vec2{};
            const Vec2 around{-outward.y, outward.x};
            p.velocity =
                p.velocity + (outward * p.radial + around * p.tangential + m_settings.gravity) * seconds;
            p.place = p.place + p.velocity * seconds;
        }
        p.size = std::max(0.f, p.size + p.sizeSpeed * seconds);
        p.spin += p.spinSpeed * seconds;
        for (int i = 0; i < 4; ++i) p.color[i] = std::clamp(p.color[i] + p.colorSpeed[i] * seconds, 0.f, 1.f);
    }
    std::erase_if(m_particles, [](const Particle& p) { return p.left <= 0; });

    if (m_emitting) {
        m_elapsed += seconds;
        // At this rate births balance deaths near the full count: 100 particles of 2 seconds need
        // 50 a second, so a frame of 0.02 seconds adds 1. Fractions are kept for the next frame.
        m_due += seconds * static_cast<float>(m_settings.most) / m_settings.life.middle;
        while (m_due >= 1 && count() < m_settings.most) emit(), m_due -= 1;
        // While the count is full the debt would grow without end and burst out once there was
        // room; at most one particle is carried over.
        m_due = std::min(m_due, 1.f);
        // A negative duration never ends, and 0 stops after the first frame.
        if (m_settings.duration >= 0 && m_elapsed >= m_settings.duration) m_emitting = false;
    }
    // Has to stay last, since removal stops the very timer that is calling this.
    if (m_removedWhenFinished && isFinished()) removeFromParent();
}

void Particles::draw(Canvas& canvas) const {
    if (!m_picture) return;
    const Size whole = m_picture->size();
    for (const Particle& p : m_particles) {
        // The size is the width, and the height keeps the picture's proportions: 10 with a picture
        // of 64 x 32 gives 10 x 5.
        const float width = p.size, height = whole.width > 0 ? p.size * whole.height / whole.width : p.size;
        const float sine = std::sin(-p.spin * Radians), cosine = std::cos(-p.spin * Radians);
        const Transform outer = canvas.enter({cosine, sine, -sine, cosine, p.place.x, p.place.y});
        // The shares are clamped to 0 to 1 at birth and in every step, so the product fits a byte;
        // 0.5 becomes 127.
        const auto byte = [](float share) { return static_cast<std::uint8_t>(share * 255); };
        canvas.picture(*m_picture, {-width / 2, -height / 2, width, height},
                       {.color = {byte(p.color[0]), byte(p.color[1]), byte(p.color[2])},
                        .opacity = static_cast<std::uint8_t>(p.color[3] * static_cast<float>(opacity())),
                        .blend = m_settings.blend});
        canvas.leave(outer);
    }
}
