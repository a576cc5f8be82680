// A list gives the tune and the chords; second voice, accompaniment, bass and drums follow from the band.
#include "Music.h"

#include <algorithm>
#include <cmath>
#include <random>
#include <sstream>
#include <stdexcept>

#include "Phrase.h"

namespace {

// Figure and bass are one bar, in which 1 is the root of the chord. The drums' 1 to 6 are those of `drumKit`.
struct Band {
    const char* name;
    const char *softLead, *lead, *second;
    const char *figure, *bass;
    const char *softDrums, *drums, *fill;  // The fill ends a full phrase.
    float hall;
};

// clang-format off
constexpr Band bands[] = {
    {"calm", "chime", "flute", "fiddle", "15 1'3' 5'3' 1'5", "1 - - -",
     "0 0 0 0", "2 0 0 0", "2 0 0 0", 0.42f},
    {"lively", "zither", "flute", "fiddle", "01' 51' 03' 51'", "1 - 5 -",
     "0 4 0 4", "2 45 02 45", "2 45 44 55", 0.28f},
    {"march", "flute", "horn", "fiddle", "1' 51' 3' 51'", "1 -1 5 1",
     "2 0 2 04", "1 33 2 3", "1 33 2-22 23", 0.3f},
    {"battle", "zither", "horn", "fiddle", "11' 51' 11' 53'", "11 01 11 51",
     "1 42 01 4", "16 32 61 36", "16 32 2222 1133", 0.18f},
};
// clang-format on

struct Drum {
    const char *voice, *note;
    float loudness;
};

constexpr Drum drumKit[] = {{"drum", "A2", 0.62f}, {"drum", "E3", 0.3f},   {"tap", "A4", 0.6f},
                            {"block", "A5", 0.3f}, {"block", "E6", 0.18f}, {"blade", "A7", 0.12f}};

const Band& bandOf(const std::string& name) {
    for (const Band& band : bands)
        if (name == band.name) return band;
    throw std::runtime_error("There is no band \"" + name + '"');
}

Phrase barOf(const std::string& beats) { return Phrase("1: " + beats); }

// A chord's third gives way to a note of the five-tone scale, against which no tune of ours rubs.
Degree inChord(Degree root, Degree degree) {
    const int step = (root + degree) % 7;
    return root + degree + (degree % 7 != 2 ? 0 : step == 3 ? 1 : step == 6 ? -1 : 0);
}

// How badly a held pitch goes with what the tune does during these two beats. It belongs below the tune.
float frictionOf(int pitch, const Phrase& tune, float beat) {
    constexpr float ofInterval[] = {2, 12, 4, 0, 0, 1, 10, 0.5f, 0, 0, 3, 10};
    float friction = 0;
    for (const Phrase::Tone& tone : tune.tones) {
        const float together = std::min(beat + 2, tone.beat + tone.beats) - std::max(beat, tone.beat);
        const int below = halfStepsOf(tone.degree) - pitch;
        if (together > 0) friction += together * (below <= 0 ? 14 : ofInterval[below % 12] + below * 0.12f);
    }
    return friction;
}

// Notes of the chords, two beats each or longer, that go best with the tune and move by small steps.
std::vector<Phrase::Tone> secondVoiceOf(const Phrase& tune) {
    std::vector<Phrase::Tone> line;
    for (int beat = 0; beat < tune.beats; beat += 2) {
        std::vector<Degree> choices;
        for (const int octave : {-14, -7, 0})
            for (const Degree degree : {0, 2, 4})
                choices.push_back(inChord(tune.roots[beat / beatsInBar], degree) + octave);
        const Degree best = std::ranges::min(choices, {}, [&](Degree degree) {
            const int leap = line.empty() ? 1 : std::abs(degree - line.back().degree);
            return frictionOf(halfStepsOf(degree), tune, beat) + 0.6f * std::abs(leap - 1);
        });
        if (beat % beatsInBar != 0 && best == line.back().degree)
            line.back().beats += 2;
        else
            line.push_back({float(beat), 2, best});
    }
    return line;
}

class Players {
public:
    enum class Manner { WithoutTune, Soft, Full };

    Players(Track& track, const Recipe& recipe)
        : m_track(track),
          m_band(bandOf(recipe.text("band"))),
          m_key(pitchOf(recipe.text("key", "C5"))),
          m_beatSeconds(60 / recipe.number("pace", 90)) {}

    void play(const Phrase& phrase, Manner manner) {
        const bool isFull = manner == Manner::Full;
        if (manner != Manner::WithoutTune) playTune(phrase, isFull ? m_band.lead : m_band.softLead);
        if (manner != Manner::Soft)
            for (const Phrase::Tone& tone : secondVoiceOf(phrase))
                sound(m_band.second, tone, m_key + halfStepsOf(tone.degree), isFull ? 0.26f : 0.4f);
        if (isFull && !m_wasFull) sound("gong", {}, rootFrom("E3", phrase.roots[0]), 0.16f);
        for (const Degree& root : phrase.roots) {
            accompany(root, isFull);
            drum(!isFull ? m_band.softDrums : &root == &phrase.roots.back() ? m_band.fill : m_band.drums);
            m_beat += beatsInBar;
        }
        m_wasFull = isFull;
    }

    float seconds() const { return m_beat * m_beatSeconds; }
    float hall() const { return m_band.hall; }

private:
    // The root's pitch in the octave that begins with this note.
    int rootFrom(const char* note, Degree root) const {
        return pitchOf(note) + (m_key + halfStepsOf(root) - pitchOf(note) + 120) % 12;
    }

    void playTune(const Phrase& phrase, const char* voice) {
        // What dies away at once has to be struck harder.
        const float loudness = Voice::named(voice).decay < 1 ? 0.85f : 0.55f;
        for (Phrase::Tone tone : phrase.tones) {
            tone.beats -= 0.08f;  // A breath, which parts two notes of one pitch.
            sound(voice, tone, m_key + halfStepsOf(tone.degree), loudness);
        }
    }

    void accompany(Degree root, bool isFull) {
        const auto above = [&](const char* lowest, Degree degree) {
            return rootFrom(lowest, root) + halfStepsOf(inChord(root, degree)) - halfStepsOf(root);
        };
        for (const Phrase::Tone& tone : barOf(m_band.figure).tones)
            sound("zither", tone, above("C3", tone.degree), 0.2f);
        for (const Phrase::Tone& tone : barOf(m_band.bass).tones)
            sound("bass", tone, above("F2", tone.degree), isFull ? 0.3f : 0.24f);
        for (const Degree degree : {0, 4}) sound("pad", {0, beatsInBar - 0.3f}, above("E3", degree), 0.055f);
    }

    void drum(const char* bar) {
        for (const Phrase::Tone& tone : barOf(bar).tones) {
            const Drum& drum = drumKit[tone.degree];
            sound(drum.voice, tone, pitchOf(drum.note), drum.loudness);
        }
    }

    // As a hand plays it: stronger on the beat, and never twice quite alike.
    void sound(const char* voice, const Phrase::Tone& tone, int pitch, float loudness) {
        const auto chance = [this] { return float(m_random() % 1000) / 1000; };
        const float stress = std::fmod(tone.beat, 2.f) == 0   ? 1
                             : std::fmod(tone.beat, 1.f) == 0 ? 0.9f
                                                              : 0.8f;
        m_track.play(Voice::named(voice),
                     {(m_beat + tone.beat) * m_beatSeconds + 0.008f * chance(), tone.beats * m_beatSeconds,
                      pitch, loudness * stress * (0.92f + 0.16f * chance())});
    }

    Track& m_track;
    const Band& m_band;
    int m_key;
    float m_beatSeconds;
    int m_beat = 0;  // at which the next bar begins
    bool m_wasFull = false;
    std::minstd_rand m_random;
};

}  // namespace

float playMusic(Track& track, const Recipe& recipe) {
    using enum Players::Manner;
    Players players(track, recipe);
    std::istringstream order(recipe.text("order", "A"));
    for (std::string word; order >> word;) {
        const Phrase phrase(recipe.text({char(std::tolower(word.back()))}));
        if (phrase.beats == 0 || word.size() != 1u + (word[0] == '-'))
            throw std::runtime_error("There is no phrase " + word);
        players.play(phrase, word[0] == '-' ? WithoutTune : std::isupper(word[0]) ? Full : Soft);
    }
    track.reverberate(players.hall());
    return players.seconds();
}
