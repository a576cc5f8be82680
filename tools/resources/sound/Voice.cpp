/*
 * Makes the samples of single notes by adding up sines and filtered noise. A row of the voices
 * table sets how strong the overtones are, how they fade and bend, and how much noise goes with
 * them. pitchOf turns a note's name into half steps and Voice::named finds the row; play then
 * computes the note sample by sample, with two Hiss generators for the lasting breath and the
 * short stroke.
 */
#include "Voice.h"

#include <algorithm>
#include <cmath>
#include <random>
#include <stdexcept>
#include <string>

namespace {

constexpr float fullTurn = 2 * float(M_PI);

// clang-format off
constexpr Voice voices[] = {
    // Struck and plucked.
    {.name = "bell", .decay = 0.45f, .overtones = {1, 0.35f, 0.25f, 0.08f}, .damping = 1, .stretch = 0.012f},
    {.name = "chime", .decay = 0.8f, .overtones = {1, 0.06f, 0.02f, 0.2f}, .damping = 1.2f},
    {.name = "pluck", .decay = 0.3f, .overtones = {1, 0.7f, 0.5f, 0.35f, 0.2f, 0.12f}, .damping = 0.4f, .snap = 0.05f},
    {.name = "zither", .decay = 0.7f, .release = 0.25f, .overtones = {1, 0.6f, 0.42f, 0.2f, 0.16f, 0.06f, 0.07f, 0.04f},
     .damping = 0.55f, .stretch = 0.0003f, .snap = 0.04f, .vibrato = 0.1f},
    {.name = "bass", .attack = 0.008f, .decay = 0.8f, .release = 0.07f, .overtones = {0.8f, 0.9f, 0.6f, 0.35f, 0.2f, 0.1f},
     .damping = 0.3f},
    // Blown and bowed.
    {.name = "flute", .attack = 0.05f, .decay = 5, .release = 0.05f, .overtones = {1, 0.28f, 0.16f, 0.05f, 0.03f},
     .breath = 0.035f, .snap = 0.03f, .vibrato = 0.17f},
    {.name = "fiddle", .attack = 0.12f, .decay = 6, .release = 0.09f,
     .overtones = {0.8f, 0.5f, 0.3f, 0.22f, 0.12f, 0.08f, 0.04f, 0.03f}, .breath = 0.01f, .vibrato = 0.14f},
    {.name = "horn", .attack = 0.03f, .decay = 2.5f, .release = 0.035f,
     .overtones = {0.7f, 0.55f, 0.45f, 0.28f, 0.17f, 0.1f, 0.05f, 0.03f}, .damping = 0.25f, .breath = 0.015f, .vibrato = 0.1f},
    {.name = "pad", .attack = 0.25f, .decay = 2.5f, .release = 0.2f, .overtones = {1, 0.6f, 0.35f, 0.18f, 0.08f}},
    // Skins, wood and metal.
    {.name = "drum", .decay = 0.13f, .overtones = {1, 0.7f, 0.6f, 0.45f, 0.3f}, .damping = 0.15f, .stretch = 0.07f,
     .slide = 0.6f, .breath = 0.25f, .snap = 0.7f},
    {.name = "tap", .attack = 0.001f, .decay = 0.035f, .overtones = {1, 0.3f, 0.1f}, .damping = 1, .stretch = 0.05f,
     .slide = 0.8f, .breath = 0.1f},
    {.name = "block", .attack = 0.001f, .decay = 0.025f, .overtones = {1, 0.3f}, .damping = 1, .stretch = 0.37f, .snap = 0.2f},
    {.name = "gong", .attack = 0.01f, .decay = 0.8f, .overtones = {0.6f, 0.7f, 0.6f, 0.5f, 0.4f, 0.3f, 0.2f, 0.15f},
     .damping = 0.15f, .stretch = 0.053f, .slide = 0.04f, .breath = 0.12f, .snap = 0.3f},
    {.name = "cymbal", .attack = 0.002f, .decay = 0.35f, .overtones = {0.1f, 0.13f, 0.1f, 0.12f, 0.08f, 0.07f}, .damping = 0.2f,
     .stretch = 0.31f, .breath = 0.5f, .snap = 0.3f},
    // Noises.
    {.name = "shaker", .attack = 0.012f, .decay = 0.03f, .breath = 1},
    {.name = "wind", .attack = 0.12f, .decay = 0.22f, .overtones = {0.1f}, .slide = -0.5f, .breath = 1},
    {.name = "blade", .attack = 0.02f, .decay = 0.07f, .overtones = {0.4f, 0.16f, 0.12f}, .damping = 1, .stretch = 0.2f,
     .slide = 0.7f, .breath = 1},
    {.name = "boom", .attack = 0.004f, .decay = 0.26f, .overtones = {0.7f, 0.5f, 0.35f, 0.25f}, .damping = 0.3f,
     .stretch = 0.2f, .slide = 1, .breath = 1.3f, .snap = 1},
    {.name = "drip", .attack = 0.004f, .decay = 0.06f, .overtones = {1, 0.25f}, .damping = 1, .slide = -0.9f},
};
// clang-format on

// A band of noise, about as strong as a tone wherever its middle lies.
class Hiss {
public:
    // The seed comes from the pitch, so the same note gives the same noise each time it is made.
    explicit Hiss(int seed) : m_random(1000 + seed) {}

    float next(float hertz) {
        // Grows with the frequency; the limit, reached at about 6.7 kHz, keeps the filter below
        // from running away.
        const float step = std::min(0.95f, fullTurn * hertz / sampleRate);
        const float white = float(m_random()) / m_random.max() * 2 - 1;
        m_low += step * m_band;
        m_band += step * (white - m_low - m_band * 0.8f);
        // A higher band is also wider and lets more noise through; dividing by the root of the
        // step evens that out.
        return m_band / std::sqrt(step);
    }

private:
    std::mt19937 m_random;
    float m_low = 0, m_band = 0;
};

}  // namespace

int pitchOf(std::string_view note) {
    // The place of a letter in this string is its distance from C in half steps, the blanks being
    // the sharps. "A4" gives 9, and "F#3" gives 5 + 1 - 12 = -6.
    constexpr std::string_view names = "C D EF G A B";
    const bool isSharp = note.size() == 3 && note[1] == '#';
    // The length is tested first, so the first and last characters can be read. The octave is a
    // single digit.
    if (note.size() != 2u + isSharp || names.find(note[0]) == names.npos || !std::isdigit(note.back()))
        throw std::runtime_error("There is no note " + std::string(note));
    return int(names.find(note[0])) + isSharp + 12 * (note.back() - '4');
}

// Answers a row of the table itself, so the reference stays valid as long as the program runs.
const Voice& Voice::named(std::string_view name) {
    for (const Voice& voice : voices)
        if (name == voice.name) return voice;
    throw std::runtime_error("There is no voice " + std::string(name));
}

Samples Voice::play(int pitch, float heldSeconds) const {
    constexpr float inaudibleAfter = 5.5f, snapSeconds = 0.018f;
    // Pitch 9 is A4, 440 Hz. After 5.5 times the decay about 0.4 % of the strength is left, which
    // counts as silence.
    const float hertz = 440 * std::exp2((pitch - 9) / 12.f), ringing = attack + decay * inaudibleAfter;
    // With no release the held time has no effect: a "bell" lasts 0.003 + 0.45 * 5.5, about 2.5 s.
    // A "flute" held for 0.5 s ends at 0.5 + 0.05 * 5.5, about 0.78 s.
    const float seconds = release > 0 ? std::min(ringing, heldSeconds + release * inaudibleAfter) : ringing;
    float levels[8], losses[8];
    for (int k = 0; k < 8; ++k) {
        // What the rate can't carry would come back as another tone.
        levels[k] = hertz * (k + 1) * (1 + stretch * k) < sampleRate * 0.45f ? overtones[k] : 0;
        // The factor for one sample, on top of the decay that the whole note shares. With a
        // damping of 1 the second overtone fades twice as fast as the first, the third three
        // times.
        losses[k] = std::exp(-k * damping / decay / sampleRate);
    }
    Samples samples(size_t(seconds * sampleRate));
    // Other seeds, so that breath and stroke don't repeat the same noise.
    Hiss air(pitch), stroke(pitch + 200);
    double turns = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        const float time = float(i) / sampleRate;
        // In octaves. The vibrato grows with the square of the time and is full after about 0.45
        // s, so short notes stay nearly straight.
        const float waver = vibrato / 12 * std::min(1.f, time * time * 5) * std::sin(fullTurn * 5.3f * time);
        // The whole slide is done after one decay time; a negative one rises.
        const float now = hertz * std::exp2(waver - slide * std::min(1.f, time / decay));
        // Adding up the turns keeps the wave unbroken while its frequency changes. The sum must
        // not be cut to its fraction here: with a stretch, the overtones aren't whole multiples of
        // it and would jump.
        turns += now / sampleRate;
        float value = breath > 0 ? breath * air.next(300 + 2 * now) : 0;
        for (int k = 0; k < 8; ++k) {
            if (levels[k] < 1e-4f) continue;
            const double own = turns * (k + 1) * (1 + stretch * k);
            // Takes off the whole turns while still in double; in float a long note would lose
            // precision.
            value += (levels[k] *= losses[k]) * std::sin(fullTurn * float(own - long(own)));
        }
        const float letGo = release > 0 ? std::max(0.f, time - heldSeconds) / release : 0;
        // Shapes tone and breath together; the stroke is added afterwards because it has its own,
        // shorter course. attack and decay have to be above 0, as the first sample divides 0 by
        // attack.
        value *= std::min(1.f, time / attack) * std::exp(-std::max(0.f, time - attack) / decay - letGo);
        if (time < snapSeconds * 8)
            value += snap * stroke.next(1800) * std::min(1.f, time * 1000) * std::exp(-time / snapSeconds);
        // The last 20 ms run down to zero, so that the cut at the end doesn't click.
        samples[i] = value * std::min(1.f, (seconds - time) / 0.02f);
    }
    return samples;
}
