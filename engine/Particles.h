#pragma once

#include <string_view>
#include <vector>

#include "engine/Node.h"
#include "engine/draw/Canvas.h"

// Sparks, smoke and the like from a particle file. Runs endlessly or for a time; what already flies finishes
// its flight. Particles fly in the space of this node.
class Particles : public Node {
public:
    static constexpr float Endless = -1;

    // A number and how far chance may lead from it.
    struct Range {
        float middle = 0, spread = 0;
        float pick() const;
    };
    struct Tint {
        Range r, g, b, a;
    };
    struct Settings {
        int most = 0;
        float duration = Endless;
        Range life, angle, speed, startSize, endSize, startSpin, endSpin;
        Range placeX, placeY;
        Range radial, tangential;  // Accelerations from and around the source.
        Vec2 gravity;
        bool circling = false;  // Instead: on circles that change their radius.
        Range startRadius, endRadius, turnsPerSecond;
        Tint start, end;
        Blend blend;
        std::string picture;
    };

    explicit Particles(const Settings& settings);
    // Null, with a log line, when the file is missing or makes no sense. It says how they fly; for how long,
    // in seconds, is the game's to say.
    static Ref<Particles> create(std::string_view file, float duration = Endless);

    void setBlend(Blend blend) { m_settings.blend = blend; }
    void setRemovedWhenFinished(bool removed) { m_removedWhenFinished = removed; }
    bool isFinished() const { return !m_emitting && m_particles.empty(); }
    int count() const { return static_cast<int>(m_particles.size()); }

    void draw(Canvas& canvas) const override;

private:
    struct Particle {
        float life, left;
        Vec2 place, velocity, source;
        float radial, tangential;
        float angle, angleSpeed, radius, radiusSpeed;
        float size, sizeSpeed, spin, spinSpeed;
        float color[4], colorSpeed[4];
    };

    void advance(float seconds);
    void emit();

    Settings m_settings;
    Ref<Picture> m_picture;
    std::vector<Particle> m_particles;
    float m_elapsed = 0;
    float m_due = 0;  // Particles that should have come by now, less those that did.
    bool m_emitting = true;
    bool m_removedWhenFinished = false;
};
