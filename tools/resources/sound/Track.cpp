/*
 * Mixes mono sounds into a stereo track, then shapes and measures it. add lays a sound into left
 * and right and, by its share of the hall, into a third line, m_toHall, which reverberate sends
 * through a Hall and then drops; so the adding has to be done before that. The other methods work
 * in place on left and right, which are kept equally long. loudness rests on powersOf and its two
 * filters, and peak gives trim its threshold.
 */
#include "Track.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

namespace {

// Eight ways through the hall, each of another length, that pass into each other.
class Hall {
public:
    void answer(float in, float& left, float& right) {
        std::array<float, 8> back;
        // The cell at m_at holds what went into that way one full length ago, so it has to be read
        // before the new value takes its place.
        for (int i = 0; i < 8; ++i) back[i] = m_ways[i][m_at[i]];
        left += 0.25f * (back[0] + back[2] - back[4] + back[6]);
        right += 0.25f * (back[1] + back[3] - back[5] + back[7]);
        // Sums and differences over spans of 1, 2 and 4 mix the eight ways with one another. That
        // multiplies the energy by 8, which the factor 0.3535534, one over the root of 8, takes
        // back; without it the hall would swell instead of fading.
        for (int span = 1; span < 8; span *= 2)
            for (int i = 0; i < 8; ++i)
                if (!(i & span)) {
                    const float sum = back[i] + back[i + span];
                    back[i + span] = back[i] - back[i + span];
                    back[i] = sum;
                }
        for (int i = 0; i < 8; ++i) {
            // Each way takes a little, and more of the high tones.
            m_dull[i] += (back[i] * 0.3535534f - m_dull[i]) * 0.55f;
            m_ways[i][m_at[i]] =
                in + m_dull[i] * m_keeps[i] + 1e-12f;  // Never so small that the processor slows down.
            if (++m_at[i] == m_ways[i].size()) m_at[i] = 0;
        }
    }

    Hall() {
        constexpr float lasts = 1.9f;
        // No length is a multiple of another, so the echoes don't fall together.
        constexpr size_t lengths[] = {1447, 1693, 1949, 2243, 2543, 2903, 3301, 3701};
        for (int i = 0; i < 8; ++i) {
            m_ways[i].resize(lengths[i]);
            // Over 1.9 s the gains multiply to 2^-10, about -60 dB. A longer way is passed less
            // often and so must take more at once: 1447 samples keep 0.89, 3701 keep 0.74.
            m_keeps[i] = std::exp2(-10.f * lengths[i] / (lasts * sampleRate));
        }
    }

private:
    std::array<Samples, 8> m_ways;
    std::array<size_t, 8> m_at{};
    std::array<float, 8> m_dull{}, m_keeps{};
};

// The two filters of the standard: the head lifts the heights, and the ear misses the depths.
struct Biquad {
    double b0, b1, b2, a1, a2, x1 = 0, x2 = 0, y1 = 0, y2 = 0;
    double next(double x) {
        const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
        x2 = std::exchange(x1, x);
        y2 = std::exchange(y1, y);
        return y;
    }
};

// Worked out for sampleRate, and already divided by a0. Low tones pass unchanged, the highest gain
// about 4 dB.
Biquad headFilter() {
    const double k = std::tan(M_PI * 1681.974450955533 / sampleRate), q = 0.7071752369554196;
    const double high = std::pow(10, 3.999843853973347 / 20), band = std::pow(high, 0.4996667741545416);
    const double a0 = 1 + k / q + k * k;
    return {(high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / q + k * k) / a0,
            2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

Biquad earFilter() {
    const double k = std::tan(M_PI * 38.13547087602444 / sampleRate), q = 0.5003270373238773;
    const double a0 = 1 + k / q + k * k;
    // The first three add up to 0, so a constant offset is cancelled.
    return {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

// The power of each tenth of a second.
std::vector<double> powersOf(const Samples& samples) {
    constexpr size_t step = sampleRate / 10;
    Biquad head = headFilter(), ear = earFilter();
    std::vector<double> powers;
    double sum = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        const double heard = ear.next(head.next(samples[i]));
        sum += heard * heard;
        // A last tenth that is cut short is still divided by a full step, so it counts as weaker.
        if ((i + 1) % step == 0 || i + 1 == samples.size()) powers.push_back(std::exchange(sum, 0) / step);
    }
    return powers;
}

// The floor keeps the logarithm finite: silence gives about -120.7.
float toLufs(double power) { return float(-0.691 + 10 * std::log10(std::max(power, 1e-12))); }

void cutBelow(Samples& samples, float hertz) {
    const float step = 2 * float(M_PI) * hertz / sampleRate;
    float low = 0, band = 0;
    for (float& value : samples) {
        // low and band follow the slow movement, and the value keeps what they leave over. Both
        // need band from the sample before, so it is renewed last.
        low += step * band;
        value -= low + band * 1.4f;
        band += step * value;
    }
}

}  // namespace

void Track::resize(size_t size) {
    for (Samples* samples : {&m_left, &m_right, &m_toHall}) samples->resize(size);
}

void Track::add(const Samples& sound, float seconds, float loudness, Place place) {
    const size_t first = size_t(std::max(0.f, seconds) * sampleRate);
    if (first + sound.size() > m_left.size()) resize(first + sound.size());
    // A quarter circle keeps the power the same wherever the sound stands: pan -1 gives 1 and 0,
    // pan 0 gives 0.71 on both sides.
    const float angle = float(M_PI) / 4 * (1 + place.pan);
    const float left = loudness * std::cos(angle), right = loudness * std::sin(angle),
                back = loudness * place.hall;
    for (size_t i = 0; i < sound.size(); ++i) {
        m_left[first + i] += sound[i] * left;
        m_right[first + i] += sound[i] * right;
        m_toHall[first + i] += sound[i] * back;
    }
    // One sound off the middle or with hall settles this for good.
    m_isMono &= place.pan == 0 && place.hall == 0;
}

void Track::reverberate() {
    // Two more seconds, for the hall to fade after the last sound.
    resize(m_left.size() + 2 * sampleRate);
    Hall hall;
    for (size_t i = 0; i < m_left.size(); ++i) hall.answer(m_toHall[i], m_left[i], m_right[i]);
    Samples().swap(m_toHall);
}

void Track::cutRumble(float hertz) {
    cutBelow(m_left, hertz);
    cutBelow(m_right, hertz);
}

void Track::loopAt(float seconds) {
    const size_t length = size_t(seconds * sampleRate);
    for (Samples* samples : {&m_left, &m_right}) {
        // A tail longer than the loop wraps more than once: with a length of 100, sample 250 lands
        // on 50. The length has to be above 0.
        for (size_t i = length; i < samples->size(); ++i) (*samples)[i % length] += (*samples)[i];
        samples->resize(length);
    }
}

void Track::trim() {
    // About 43 dB below the peak. In a silent track this is 0, nothing lies below it, and the
    // length stays.
    const float faint = peak() / 150;
    size_t length = m_left.size();
    while (length > 0 && std::abs(m_left[length - 1]) < faint && std::abs(m_right[length - 1]) < faint)
        --length;
    resize(length);
    fadeOut(std::min(0.05f, float(length) / 4 / sampleRate));
}

void Track::fadeOut(float seconds) {
    const size_t fade = std::min(m_left.size(), size_t(seconds * sampleRate));
    for (Samples* samples : {&m_left, &m_right})
        for (size_t i = 0; i < fade; ++i) (*samples)[samples->size() - 1 - i] *= float(i) / fade;
}

void Track::amplify(float factor) {
    for (Samples* samples : {&m_left, &m_right})
        for (float& value : *samples) value *= factor;
}

void Track::soften(float peak) {
    // Up to 0.6 of the peak nothing changes; above, tanh bends the rest so that it stays within
    // the peak. With 0.4, a value of 0.4 becomes 0.24 + 0.16 * tanh(1), about 0.36.
    const float from = peak * 0.6f, room = peak - from;
    for (Samples* samples : {&m_left, &m_right})
        for (float& value : *samples)
            if (const float beyond = std::abs(value) - from; beyond > 0)
                value = std::copysign(from + room * std::tanh(beyond / room), value);
}

float Track::peak() const {
    float peak = 0;
    for (const Samples* samples : {&m_left, &m_right})
        for (const float value : *samples) peak = std::max(peak, std::abs(value));
    return peak;
}

float Track::loudness() const {
    std::vector<double> powers = powersOf(m_left);
    const std::vector<double> right = powersOf(m_right);
    for (size_t i = 0; i < powers.size(); ++i) powers[i] += right[i];
    // Windows of 0.4 s; what is silent, and then what lies far below the rest, doesn't count.
    std::vector<double> windows;
    for (size_t i = 0; i + 4 <= powers.size(); ++i)
        windows.push_back((powers[i] + powers[i + 1] + powers[i + 2] + powers[i + 3]) / 4);
    // Averages powers, not LUFS. With windows at -20 and -50, the first pass takes both and gives
    // about -23; the second then asks for more than -33, and -20 remains.
    const auto meanAbove = [&](float gate) {
        double sum = 0;
        int count = 0;
        for (const double power : windows)
            if (toLufs(power) > gate) sum += power, ++count;
        return toLufs(count > 0 ? sum / count : 0);
    };
    return meanAbove(meanAbove(-70) - 10);
}
