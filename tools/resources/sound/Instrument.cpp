#include "Instrument.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>
#include <string>

#include "Noise.h"

namespace {

constexpr float fullTurn = 2 * float(M_PI);

float hertzOf(const Stroke& stroke) { return 440 * std::exp2((stroke.pitch - 9 + stroke.cents / 100) / 12); }

// A string that is plucked or struck: what travels along it comes back a little duller each time.
struct String {
    const char* name;
    float ring;      // Seconds of middle C until it can't be heard.
    float dullness;  // What each way back takes from the highest tones, 0 to 0.5.
    float point;     // Where it is plucked, as a share of its length.
    float hardness;  // Hertz up to which a strong stroke excites it.
    float knock;     // Of the finger, the nail or the hammer on wood.
    float release;   // Seconds until it is silent once it is let go; 0: it rings on.
    float course;    // Cents between the two strings of a note; 0: there is only one.
};

// clang-format off
constexpr String strings[] = {
    {"zither",   6.5f, 0.045f, 0.13f, 6500, 0.05f, 0,     0},
    {"lute",     2.2f, 0.08f, 0.09f, 7500, 0.12f, 0.35f, 0},
    {"dulcimer", 4.5f, 0.06f, 0.22f, 5200, 0.10f, 0,     5},
    {"qin",      7.5f, 0.14f, 0.18f, 2600, 0.06f, 0,     0},
    {"bass",     4.0f, 0.24f, 0.25f, 1500, 0.08f, 0.25f, 0},
};
// clang-format on

class Plucked : public Instrument {
public:
    explicit Plucked(const String& string) : m_string(string) {}

    Samples play(const Stroke& stroke) override {
        Samples sound = ring(stroke, -m_string.course / 2);
        if (m_string.course > 0) {
            const Samples second = ring(stroke, m_string.course / 2);
            for (size_t i = 0; i < std::min(sound.size(), second.size()); ++i)
                sound[i] = 0.6f * (sound[i] + second[i]);
        }
        knock(sound, stroke);
        constexpr size_t onset = 20;  // Samples; without it each note would begin with a tick.
        for (size_t i = 0; i < std::min(onset, sound.size()); ++i) sound[i] *= float(i) / onset;
        return sound;
    }

private:
    Samples ring(Stroke stroke, float cents) const {
        stroke.cents += cents;
        const float hertz = hertzOf(stroke), period = sampleRate / hertz;
        const float lasts = m_string.ring * std::pow(262 / hertz, 0.55f);
        const float ends = m_string.release > 0 ? std::min(lasts, stroke.seconds + m_string.release) : lasts;
        // Deep strings are thick, and dull at once.
        const float dull = std::clamp(m_string.dullness * std::sqrt(262 / hertz), 0.02f, 0.5f);
        const float keeps = std::exp2(-10 / (hertz * lasts));
        const size_t length = size_t(period - dull - 0.3f);
        const float rest = period - dull - length, allpass = (1 - rest) / (1 + rest);

        Samples line = excite(length, stroke);
        Samples sound(size_t(ends * sampleRate) + 1);
        float before = 0, in = 0, out = 0;
        for (size_t i = 0, at = 0; i < sound.size(); ++i) {
            const float now = line[at];
            const float damped =
                keeps * ((1 - dull) * now + dull * before) + 1e-15f;  // Never too small to be fast.
            before = now;
            out = allpass * (damped - out) + in;
            in = damped;
            line[at] = out;
            if (++at == length) at = 0;
            sound[i] = now;
        }
        const size_t fade =
            std::min(sound.size(), size_t((m_string.release > 0 ? m_string.release : 0.4f) * sampleRate));
        for (size_t i = 0; i < fade; ++i) {
            const float left = float(i) / fade;
            sound[sound.size() - 1 - i] *= left * left;
        }
        return sound;
    }

    // The string's shape when it is let go, equally strong at every pitch.
    Samples excite(size_t length, const Stroke& stroke) const {
        Samples shape(length);
        Noise noise(stroke.chance);
        for (float& value : shape) value = 0.05f * noise.next();
        shape[0] += 1;
        shape[std::max<size_t>(1, size_t(m_string.point * length))] -= 1;
        const float soft =
            std::exp(-fullTurn * m_string.hardness * (0.35f + 0.65f * stroke.force) / sampleRate);
        for (int pass = 0; pass < 2; ++pass)
            for (float last = shape.back(); float& value : shape)
                value = last = value + soft * (last - value);
        double mean = 0, power = 0;
        for (const float value : shape) mean += value / length;
        for (float& value : shape) power += (value - mean) * (value - mean) / length;
        const float scale = 0.25f / float(std::sqrt(power));
        for (float& value : shape) value = (value - float(mean)) * scale;
        return shape;
    }

    void knock(Samples& sound, const Stroke& stroke) const {
        Noise noise(stroke.chance + 77);
        const size_t length = std::min(sound.size(), size_t(0.05f * sampleRate));
        float low = 0, body = 0, speed = 0;
        for (size_t i = 0; i < length; ++i) {
            const float fades = std::exp(-float(i) / (0.008f * sampleRate));
            low += (noise.next() * fades - low) * 0.35f;
            // The wood answers at its own pitch.
            speed += (low - body * 0.0016f - speed * 0.012f);
            body += speed * 0.9f;
            sound[i] +=
                m_string.knock * stroke.force * (low * 1.2f + body * 0.012f) * (1 - float(i) / length);
        }
    }

    const String& m_string;
};

// A tone that lasts as long as the breath or the bow: its spectrum is that of the source, shaped by the body.
struct Pipe {
    const char* name;
    float attack, release;   // Seconds.
    float slope, softSlope;  // How quickly overtones weaken, when played loudly and softly.
    float even;              // Strength of the even ones: a closed pipe has few.
    struct Formant {
        float hertz, octaves, gain;
    } formants[3];
    float floor;    // What the body leaves of all else.
    float ceiling;  // Hertz above which it leaves little.
    float vibrato;  // Half steps.
    float rate;     // Times a second.
    float breath;   // Noise beside the tone.
    float swell;    // How much a long note grows.
};

// clang-format off
constexpr Pipe pipes[] = {
    {"flute",  0.045f, 0.07f, 1.1f, 2.0f, 0.9f, {{1200, 1.0f, 0.6f}, {3800, 0.5f, 1.2f}, {6000, 0.4f, 0.5f}}, 0.7f, 9000, 0.22f, 5.4f, 0.030f, 0.15f},
    {"xiao",   0.09f,  0.14f, 2.3f, 3.2f, 0.5f, {{600, 1.0f, 0.4f}, {2200, 0.6f, 0.3f}, {}},                  0.8f, 5000, 0.16f, 4.6f, 0.050f, 0.25f},
    {"fiddle", 0.07f,  0.09f, 0.75f, 1.3f, 1,   {{800, 0.5f, 1.1f}, {1500, 0.45f, 0.9f}, {3300, 0.5f, 0.8f}}, 0.35f, 8500, 0.30f, 5.8f, 0.012f, 0.3f},
    {"violin", 0.12f,  0.22f, 0.95f, 1.6f, 1,   {{450, 0.5f, 0.6f}, {1100, 0.6f, 0.5f}, {2800, 0.6f, 0.6f}},  0.45f, 9000, 0.14f, 5.5f, 0, 0.2f},
    {"cello",  0.11f,  0.22f, 0.95f, 1.7f, 1,   {{230, 0.5f, 0.7f}, {600, 0.6f, 0.6f}, {1800, 0.7f, 0.5f}},   0.45f, 5500, 0.12f, 5.1f, 0, 0.2f},
    {"sheng",  0.05f,  0.08f, 0.7f, 1.0f, 0.75f, {{900, 0.7f, 0.5f}, {2400, 0.5f, 0.7f}, {5000, 0.4f, 0.4f}}, 0.4f, 9000, 0.03f, 6.0f, 0, 0.1f},
    {"horn",   0.06f,  0.12f, 0.9f, 2.2f, 1,    {{450, 0.7f, 0.9f}, {1100, 0.6f, 0.5f}, {2600, 0.6f, 0.25f}}, 0.45f, 5000, 0.06f, 5.0f, 0, 0.2f},
    {"suona",  0.03f,  0.06f, 0.45f, 0.9f, 1,   {{1300, 0.5f, 1.3f}, {2900, 0.4f, 1.0f}, {4200, 0.3f, 0.5f}}, 0.25f, 9000, 0.24f, 6.0f, 0.010f, 0.15f},
    {"choir",  0.22f,  0.35f, 1.2f, 1.8f, 1,    {{650, 0.35f, 1.5f}, {1080, 0.3f, 0.9f}, {2700, 0.3f, 0.6f}}, 0.14f, 6000, 0.18f, 4.9f, 0.016f, 0.25f},
};
// clang-format on

class Blown : public Instrument {
public:
    explicit Blown(const Pipe& pipe) : m_pipe(pipe) {}

    Samples play(const Stroke& stroke) override {
        const Waves& waves = wavesOf(stroke.pitch);
        const float held = std::max(stroke.seconds, 0.06f),
                    attack = std::min(m_pipe.attack / (0.6f + 0.4f * stroke.force), held * 0.6f);
        Samples sound(size_t((held + m_pipe.release * 2.5f) * sampleRate));
        Noise noise(stroke.chance);
        const float hertz = hertzOf(stroke), start = 0.5f + 0.5f * noise.next();
        const float rate = m_pipe.rate * (1 + 0.05f * noise.next()), drift = 3 * noise.next();
        const float airStep = std::min(0.9f, fullTurn * hertz * 2 / sampleRate);
        double phase = start * size;
        float low = 0, band = 0, loud = 0, bright = 0;
        constexpr size_t block = 64;
        for (size_t first = 0; first < sound.size(); first += block) {
            const float time = float(first + block) / sampleRate;
            const float ripe = std::clamp((time - 0.22f) / 0.35f, 0.f, 1.f);
            const float wave = std::sin(fullTurn * (rate * time + start));
            const float glide = stroke.slide * std::exp(-time / 0.045f);
            const float steps = m_pipe.vibrato * ripe * wave + glide + drift / 100 * (1 - ripe);
            const double step = hertz * std::exp2(steps / 12) * size / sampleRate;
            const float swell =
                1 + m_pipe.swell * std::sin(float(M_PI) * std::min(1.f, time / held)) * std::min(1.f, held);
            const float open = time < attack ? time / attack : 1;
            const float toLoud = open * swell * (1 + 0.08f * ripe * wave) *
                                 (time > held ? std::exp((held - time) / (m_pipe.release * 0.4f)) : 1);
            const float toBright = std::clamp(stroke.force * toLoud * 0.85f, 0.f, 1.f);
            const size_t count = std::min(block, sound.size() - first);
            const float loudStep = (toLoud - loud) / block, brightStep = (toBright - bright) / block;
            for (size_t i = first; i < first + count; ++i) {
                loud += loudStep;
                bright += brightStep;
                const size_t at = size_t(phase);
                const float between = float(phase - at);
                const float soft = waves.soft[at] + between * (waves.soft[at + 1] - waves.soft[at]);
                const float full = waves.loud[at] + between * (waves.loud[at + 1] - waves.loud[at]);
                phase += step;
                if (phase >= size) phase -= size;
                sound[i] = loud * (soft + bright * (full - soft));
                if (m_pipe.breath == 0) continue;
                low += airStep * band;
                band += airStep * (noise.next() - low - band);
                sound[i] += loud * m_pipe.breath * band;
            }
        }
        const size_t fade = std::min<size_t>(sound.size(), sampleRate / 100);
        for (size_t i = 0; i < fade; ++i) sound[sound.size() - 1 - i] *= float(i) / fade;
        return sound;
    }

private:
    static constexpr size_t size = 1024;
    using Wave = std::array<float, size + 1>;
    struct Waves {
        Wave soft, loud;
    };

    float bodyAt(float hertz) const {
        float gain = m_pipe.floor;
        for (const auto& [middle, octaves, strength] : m_pipe.formants) {
            if (strength == 0) continue;
            const float away = std::log2(hertz / middle) / octaves;
            gain += strength * std::exp(-away * away);
        }
        return gain / (1 + std::pow(hertz / m_pipe.ceiling, 4.f));
    }

    Wave waveOf(float hertz, float slope) const {
        std::array<float, size> turn;
        for (size_t i = 0; i < size; ++i) turn[i] = std::sin(fullTurn * i / size);
        Wave wave{};
        float power = 0;
        for (int k = 1; k * hertz < 16000 && k < 90; ++k) {
            const float level =
                std::pow(float(k), -slope) * bodyAt(k * hertz) * (k % 2 == 0 ? m_pipe.even : 1);
            power += level * level / 2;
            // Overtones that all begin together would make one sharp peak.
            const size_t shift = size_t(k * k * 37) % size;
            for (size_t i = 0; i < size; ++i) wave[i] += level * turn[(i * k + shift) % size];
        }
        const float scale = 0.25f / std::sqrt(power);
        for (size_t i = 0; i < size; ++i) wave[i] *= scale;
        wave[size] = wave[0];
        return wave;
    }

    const Waves& wavesOf(int pitch) {
        const auto [found, isNew] = m_waves.try_emplace(pitch);
        const float hertz = 440 * std::exp2((pitch - 9) / 12.f);
        if (isNew) found->second = {waveOf(hertz, m_pipe.softSlope), waveOf(hertz, m_pipe.slope)};
        return found->second;
    }

    const Pipe& m_pipe;
    std::map<int, Waves> m_waves;
};

// Bells, skins and wood ring out by themselves: one stroke is like the other.
class Struck : public Instrument {
public:
    explicit Struck(const Voice& voice) : m_voice(voice) {}

    Samples play(const Stroke& stroke) override {
        Samples& sound = m_played[stroke.pitch];
        if (sound.empty()) sound = m_voice.play(stroke.pitch, stroke.seconds);
        return sound;
    }

private:
    const Voice& m_voice;
    std::map<int, Samples> m_played;
};

}  // namespace

std::unique_ptr<Instrument> Instrument::named(std::string_view name) {
    for (const String& string : strings)
        if (name == string.name) return std::make_unique<Plucked>(string);
    for (const Pipe& pipe : pipes)
        if (name == pipe.name) return std::make_unique<Blown>(pipe);
    return std::make_unique<Struck>(Voice::named(name));
}
