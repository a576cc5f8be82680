/*
 * Makes a sound from rows of notes and writes it as a 16-bit mono WAV file. makeSound walks the
 * rows twice, first to find the length and then to play, because play wraps notes round the end of
 * the track and so needs its final size. pitchesOf turns notes into frequencies, play adds each
 * onto the track, and writeWav scales the sum by its loudest sample.
 */
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "Recipe.h"

namespace {

constexpr int rate = 22050;

// "A4", "F#3", or "G4+B4" for several at once; "-" rests.
std::vector<float> pitchesOf(const std::string& text) {
    // The place of a letter is its number of half tones above C; the spaces stand where the sharps
    // lie.
    constexpr std::string_view names = "C D EF G A B";
    std::vector<float> pitches;
    std::istringstream notes(text);
    for (std::string note; std::getline(notes, note, '+');) {
        if (note == "-") continue;
        const size_t step = names.find(note[0]);
        if (step == std::string_view::npos || !std::isdigit(note.back()))
            throw std::runtime_error("There is no note " + note);
        // Counted from C4, so A4 is 9 and gives 440; F#3 is 5 + 1 - 12 = -6, fifteen half tones
        // below A4, and gives about 185.
        const int half = int(step) + (note[1] == '#') + 12 * (note.back() - '0' - 4);
        pitches.push_back(440 * std::exp2((half - 9) / 12.f));
    }
    return pitches;
}

struct Voice {
    const char* name;
    float attack, decay;  // seconds to full loudness, and until a third is left
    float overtones[4];   // loudness of the first multiples
    float stretch;        // bells ring a little sharp above their first tone
    float slide, noise;   // octaves the tone falls while it decays; breath in it
};

constexpr Voice voices[] = {
    {"bell", 0.003f, 0.45f, {1, 0.35f, 0.25f, 0.08f}, 0.012f, 0, 0},
    {"pluck", 0.002f, 0.3f, {1, 0.5f, 0.22f, 0.12f}, 0.001f, 0, 0.02f},
    {"pad", 0.35f, 1.6f, {1, 0.3f, 0.08f, 0.02f}, 0, 0, 0},
    {"tap", 0.001f, 0.035f, {1, 0.3f, 0.1f, 0}, 0.05f, 0.8f, 0.15f},
    {"drum", 0.002f, 0.13f, {1, 0.2f, 0, 0}, 0.3f, 1.2f, 0.12f},
    {"wind", 0.12f, 0.22f, {0.1f, 0, 0, 0}, 0, -0.5f, 1},
    {"blade", 0.02f, 0.07f, {0.25f, 0.1f, 0.08f, 0}, 0.2f, 0.7f, 1},
    {"boom", 0.004f, 0.26f, {0.7f, 0.2f, 0, 0}, 0.4f, 1, 1.6f},
    {"drip", 0.004f, 0.06f, {1, 0.1f, 0, 0}, 0, -0.9f, 0},
};

const Voice& voiceOf(const std::string& name) {
    for (const Voice& voice : voices)
        if (name == voice.name) return voice;
    throw std::runtime_error("There is no voice " + name);
}

// A sound that is longer than the rest of the track goes on at its beginning, so that music loops without a
// seam.
void play(std::vector<float>& track, float start, float pitch, const Voice& voice, float loudness) {
    // After six decays about 0.25% of the loudness is left. The length is capped at the track's
    // size, so a note never adds to the same sample twice.
    const size_t first = size_t(start * rate),
                 length = std::min(track.size(), size_t((voice.attack + voice.decay * 6) * rate));
    float phase = 0, breath = 0;
    uint32_t random = uint32_t(pitch);
    for (size_t i = 0; i < length; ++i) {
        const float time = float(i) / rate;
        // Rise, decay, and a fade over the last hundredth of a second that avoids a click where
        // the note is cut off.
        const float level = std::min(1.f, time / voice.attack) *
                            std::exp(-std::max(0.f, time - voice.attack) / voice.decay) *
                            std::min(1.f, float(length - i) / (0.01f * rate));
        // Summed step by step so that the wave stays whole while the pitch slides. With a slide of
        // 1 the pitch has halved after one decay and stays there.
        phase += pitch * std::exp2(-voice.slide * std::min(1.f, time / voice.decay)) / rate;
        float value = 0;
        for (int k = 0; k < 4; ++k)
            value += voice.overtones[k] *
                     std::sin(2 * float(M_PI) * phase * (k + 1) * (1 + voice.stretch * k)) *
                     std::exp(-k * time / voice.decay);
        random = random * 1664525u + 1013904223u;
        // The noise runs from -1 to 1 and is smoothed more for low pitches: at 440 the factor is
        // about 0.08, and from a quarter of the rate upwards it is 1.
        breath += (float(random >> 8) / (1 << 23) - 1 - breath) * std::min(1.f, pitch * 4 / rate);
        track[(first + i) % track.size()] += loudness * level * (value + voice.noise * 2 * breath);
    }
}

template <class T>
void put(std::ostream& file, T value) {
    // Low byte first on any machine, as WAV wants. The type of the value sets the number of bytes,
    // so the casts at the calls matter.
    for (size_t i = 0; i < sizeof value; ++i) file.put(char(value >> 8 * i));
}

void writeWav(const std::filesystem::path& path, const std::vector<float>& track, float volume) {
    // Keeps a track of nothing but rests from dividing by zero.
    float peak = 0.001f;
    for (float value : track) peak = std::max(peak, std::abs(value));
    const uint32_t bytes = uint32_t(track.size() * 2);
    std::ofstream file(path, std::ios::binary);
    file << "RIFF";
    put(file, 36 + bytes);
    file << "WAVEfmt ";
    put(file, uint32_t(16));
    put(file, uint16_t(1));
    put(file, uint16_t(1));
    put(file, uint32_t(rate));
    put(file, uint32_t(rate * 2));
    put(file, uint16_t(2));
    put(file, uint16_t(16));
    file << "data";
    put(file, bytes);
    // The loudest sample becomes volume times 32000, so 16000 for 0.5; a volume above about 1.02
    // would leave the range of int16_t.
    for (float value : track) put(file, uint16_t(int16_t(value / peak * volume * 32000)));
}

}  // namespace

// Up to three rows of notes at the pace of "beat": the tune in the voice of the line, chords for four beats
// each, and a bass for two. An effect rings out, "music" loops.
std::vector<std::string> makeSound(const Recipe& recipe, const std::filesystem::path& folder) {
    const bool music = recipe.kind == "music";
    const float beat = recipe.number("beat", music ? 0.4f : 0.09f);
    struct Row {
        std::string notes;
        const Voice& voice;
        float beats, loudness;
    };
    const Row rows[] = {
        {recipe.text("notes"), voiceOf(music ? recipe.text("voice", "pluck") : recipe.kind), 1, 1},
        {recipe.text("chords"), voiceOf("pad"), 4, 0.28f},
        {recipe.text("bass"), voiceOf("pluck"), 2, 0.7f}};
    auto walk = [&](auto&& visit) {
        for (const Row& row : rows) {
            std::istringstream notes(row.notes);
            float time = 0;
            for (std::string note; notes >> note; time += beat * row.beats) visit(row, note, time);
        }
    };
    float length = 0;
    // The longest row decides: three tune notes at a beat of 0.4 last 1.2 seconds and one chord
    // 1.6, so the track gets 1.6.
    walk([&](const Row& row, const std::string&, float time) {
        length = std::max(length, time + beat * row.beats);
    });
    if (length == 0) throw std::runtime_error("There are no notes");
    // An effect gets room for its tail; music does not, as its tails wrap to the start.
    if (!music) length += rows[0].voice.attack + rows[0].voice.decay * 4;

    std::vector<float> track(size_t(length * rate));
    walk([&](const Row& row, const std::string& note, float time) {
        for (float pitch : pitchesOf(note)) play(track, time, pitch, row.voice, row.loudness);
    });
    writeWav(folder / recipe.path, track, recipe.number("volume", music ? 0.35f : 0.5f));
    return {recipe.path};
}
