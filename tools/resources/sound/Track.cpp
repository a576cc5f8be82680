#include "Track.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <fstream>
#include <numeric>
#include <stdexcept>

namespace {

template <class T>
void put(std::string& bytes, T value) {
    for (size_t i = 0; i < sizeof value; ++i) bytes += char(value >> 8 * i);
}

// Adds what goes back and forth between two walls, duller each time.
void addEchoes(Samples& echoes, const Samples& sound, size_t delay) {
    Samples onItsWay(delay);
    float dull = 0;
    for (size_t i = 0; i < sound.size(); ++i) {
        float& back = onItsWay[i % delay];
        echoes[i] += back;
        dull += (back - dull) * 0.6f;
        back = sound[i] + dull * 0.76f + 1e-12f;  // Never so small that the processor slows down.
    }
}

// Smears single echoes into a wash.
void scatter(Samples& echoes, size_t delay) {
    Samples onItsWay(delay);
    for (size_t i = 0; i < echoes.size(); ++i) {
        float& back = onItsWay[i % delay];
        const float in = echoes[i] + back * 0.6f;
        echoes[i] = back - in * 0.6f;
        back = in;
    }
}

}  // namespace

void Track::play(const Voice& voice, const Note& note) {
    Samples& sound = m_played[{&voice, note.pitch, voice.release > 0 ? std::lround(note.length * 1000) : 0}];
    if (sound.empty()) sound = voice.play(note.pitch, note.length);
    const size_t first = size_t(note.start * sampleRate);
    m_samples.resize(std::max(m_samples.size(), first + sound.size()));
    for (size_t i = 0; i < sound.size(); ++i) m_samples[first + i] += sound[i] * note.loudness;
}

void Track::reverberate(float share) {
    constexpr size_t walls[] = {743, 877, 1009, 1153, 1297, 1447};
    m_samples.resize(m_samples.size() + 2 * sampleRate);
    Samples echoes(m_samples.size());
    for (const size_t delay : walls) addEchoes(echoes, m_samples, delay);
    for (const size_t delay : {241, 113, 37}) scatter(echoes, delay);
    for (size_t i = 0; i < echoes.size(); ++i) m_samples[i] += echoes[i] * share / 3;
}

void Track::cutRumble() {
    constexpr float hertz = 90, step = 2 * float(M_PI) * hertz / sampleRate;
    float low = 0, band = 0;
    for (float& value : m_samples) {
        low += step * band;
        value -= low + band * 1.4f;
        band += step * value;
    }
}

void Track::loopAt(float seconds) {
    const size_t length = size_t(seconds * sampleRate);
    for (size_t i = length; i < m_samples.size(); ++i) m_samples[i % length] += m_samples[i];
    m_samples.resize(length);
}

void Track::trim() {
    const float faint = peak() / 150;
    while (!m_samples.empty() && std::abs(m_samples.back()) < faint) m_samples.pop_back();
    const size_t fade = std::min<size_t>(m_samples.size() / 4, sampleRate / 20);
    for (size_t i = 0; i < fade; ++i) m_samples[m_samples.size() - 1 - i] *= float(i) / fade;
}

void Track::amplify(float factor) {
    for (float& value : m_samples) value *= factor;
}

float Track::peak() const {
    float peak = 0;
    for (const float value : m_samples) peak = std::max(peak, std::abs(value));
    return peak;
}

float Track::meanLevel() const {
    return std::sqrt(std::inner_product(m_samples.begin(), m_samples.end(), m_samples.begin(), 0.0) /
                     m_samples.size());
}

void Track::saveWav(const std::filesystem::path& path) const {
    if (m_samples.empty()) throw std::runtime_error("There are no notes");
    if (peak() > 1) throw std::runtime_error("It is too loud");
    const uint32_t size = uint32_t(m_samples.size() * 2);
    std::string bytes = "RIFF";
    put(bytes, 36 + size);
    bytes += "WAVEfmt ";
    put(bytes, uint32_t(16));
    put(bytes, uint16_t(1));  // plain samples
    put(bytes, uint16_t(1));  // of one channel
    put(bytes, uint32_t(sampleRate));
    put(bytes, uint32_t(sampleRate * 2));
    put(bytes, uint16_t(2));
    put(bytes, uint16_t(16));
    bytes += "data";
    put(bytes, size);
    for (const float value : m_samples) put(bytes, uint16_t(int16_t(value * 32000)));
    std::ofstream(path, std::ios::binary) << bytes;
}
