/*
 * Turns a parsed score into sound on a track. Parts are walked scene by scene: a scene's phrase
 * first gets a table of beat times, then its roles play against that table, and the clock moves to
 * the table's end only when they are all done. Tunes, chords and figures find their pitches
 * differently, but except for drums they meet in one place that adds stress, chance and position.
 * Key, phrase, seat and loudness are shared state, set before any tone sounds.
 */
#include "Music.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <random>
#include <stdexcept>

#include "Harmony.h"
#include "Instrument.h"

namespace {

// Who sits where, and how they like to play.
struct Seat {
    enum Manner { Plain, Graces, Glides, Plucks };

    const char *name, *instrument;
    const char* lowest;  // From which their chords and figures rise.
    float loudness;
    Track::Place place;
    Manner manner;
    int desks = 1;  // Several who play alike, to the left and right of the place.
};

// clang-format off
constexpr Seat seats[] = {
    {"flute",    "flute",    "C5", 0.40f, {-0.15f, 0.30f}, Seat::Graces},
    {"xiao",     "xiao",     "G4", 0.42f, {0.15f, 0.45f},  Seat::Graces},
    {"fiddle",   "fiddle",   "D4", 0.36f, {0.25f, 0.30f},  Seat::Glides},
    {"violins",  "violin",   "G3", 0.20f, {-0.35f, 0.45f}, Seat::Plain, 3},
    {"cellos",   "cello",    "C3", 0.28f, {0.4f, 0.40f},   Seat::Plain, 2},
    {"sheng",    "sheng",    "G4", 0.20f, {0.3f, 0.35f},   Seat::Plain},
    {"horns",    "horn",     "G3", 0.30f, {-0.1f, 0.50f},  Seat::Plain, 2},
    {"suona",    "suona",    "D4", 0.4f, {0.1f, 0.35f},   Seat::Graces},
    {"choir",    "choir",    "G3", 0.18f, {0, 0.60f},      Seat::Plain, 4},
    {"zither",   "zither",   "G3", 0.62f, {-0.4f, 0.22f},  Seat::Plucks},
    {"lute",     "lute",     "A3", 1.00f, {0.4f, 0.18f},   Seat::Plucks},
    {"dulcimer", "dulcimer", "G3", 0.80f, {0.1f, 0.25f},   Seat::Plucks},
    {"qin",      "qin",      "D3", 0.75f, {-0.1f, 0.30f},  Seat::Plucks},
    {"bass",     "bass",     "D2", 0.5f, {0, 0.08f},      Seat::Plucks},
    {"bells",    "chime",    "C5", 0.14f, {0.5f, 0.50f},   Seat::Plain},
    {"kit",      "drum",     "A2", 1,     {0, 0.20f},      Seat::Plain},
};

struct Drum {
    char sign;
    const char *voice, *note;
    float loudness, pan;
};
constexpr Drum drums[] = {
    {'D', "drum", "G2", 0.42f, 0},       {'d', "drum", "D3", 0.26f, -0.2f},   {'t', "tap", "A4", 0.24f, 0.3f},
    {'b', "block", "A5", 0.14f, 0.35f},  {'B', "block", "E5", 0.16f, -0.35f}, {'s', "shaker", "A7", 0.06f, 0.5f},
    {'c', "cymbal", "E6", 0.10f, -0.4f}, {'g', "gong", "E4", 0.15f, 0.45f},   {'G', "gong", "A2", 0.26f, -0.1f},
    {'p', "chime", "E7", 0.07f, -0.5f},
};
// clang-format on

template <class Row>
const Row& rowOf(const Row* begin, const Row* end, const std::string& name) {
    const Row* const found = std::find_if(begin, end, [&](const Row& row) { return name == row.name; });
    if (found == end) throw std::runtime_error("there is no player " + name);
    return *found;
}

// Half steps up to the next tone of the major scale. The pitch must count from the key note, not
// from middle C. The second remainder brings negative ones into the table: -1 becomes 11, whose
// entry is 1.
int stepAbove(int pitch) {
    constexpr int up[] = {2, 1, 2, 1, 1, 2, 1, 2, 1, 2, 1, 1};
    return up[(pitch % 12 + 12) % 12];
}

class Orchestra {
public:
    Orchestra(Track& track, const Score& score) : m_track(track), m_score(score) {}

    void play(const Part& part) {
        m_key = pitchOf(part.key);
        for (const Scene& scene : part.scenes) {
            m_phrase = &m_score.phrases.at(scene.phrase);
            const bool slows = part.slowsDown && &scene == &part.scenes.back();
            beginPhrase(60 / part.pace, slows);
            for (const Scene::Role& role : scene.roles) play(role, part.loudness);
            m_now = m_beats.back();
        }
    }

    float now() const { return m_now; }

private:
    void beginPhrase(float seconds, bool slows) {
        // Holds one entry more than the phrase has beats, so that the last is its end. A slowing
        // phrase stretches its last four beats by 1.08, 1.11, 1.20 and 1.35.
        m_beats.assign(1, m_now);
        for (int beat = 0; beat < m_phrase->beats; ++beat) {
            const int last = beat - (m_phrase->beats - 4);
            const float slower = slows && last >= 0 ? 1.08f + 0.03f * last * last : 1;
            m_beats.push_back(m_beats.back() + seconds * slower);
        }
    }

    float timeOf(float beat) const {
        // Stops at the last whole beat, so that the phrase's end is reckoned with that beat's
        // length. Of 4 beats with 5 entries, beat 4 becomes entry 3 plus one full beat. The phrase
        // needs at least one beat.
        const size_t whole = std::min(size_t(std::max(beat, 0.f)), m_beats.size() - 2);
        return m_beats[whole] + (beat - whole) * (m_beats[whole + 1] - m_beats[whole]);
    }

    void play(const Scene::Role& role, float loudness) {
        m_seat = &rowOf(std::begin(seats), std::end(seats), role.player);
        m_loudness = role.loudness * loudness;
        const int lowest = pitchOf(m_seat->lowest) + 12 * role.octave;
        if (const auto line = m_phrase->lines.find(role.line); line != m_phrase->lines.end()) {
            Line tune = line->second;
            for (Tone& tone : tune) tone.pitch += m_key + 12 * role.octave;
            if (role.line != "tune") m_loudness *= 0.7f;  // Which leads.
            playTune(tune);
        } else if (role.line == "chords") {
            playChords(lowest);
        } else {
            const Figure& figure = m_score.figures.at(role.line);
            // The figure starts anew until the phrase is full, and signs that would begin behind
            // the end are dropped: 4 beats in a phrase of 6 play one and a half times.
            for (int beat = 0; beat < m_phrase->beats; beat += figure.beats)
                for (Tone tone : figure.signs) {
                    tone.beat += beat;
                    if (tone.beat < m_phrase->beats) playSign(figure.kind, tone, lowest);
                }
        }
    }

    void playSign(const std::string& kind, Tone tone, int lowest) {
        // For a figure, the reader leaves the written character in the pitch.
        const char sign = char(tone.pitch);
        if (kind == "drums") return strike(sign, tone);
        const Chord& chord = chordAt(tone.beat);
        if (sign < '1' || sign > '9') throw std::runtime_error(std::string("a figure has no ") + sign);
        const int number = sign - '0';
        if (kind == "bass") {
            // The chord's bass at its first place from lowest upwards. With lowest -22 and both
            // bass and key 0, (0 + 22) % 12 is 10, which gives -12.
            const int bass = lowest + ((chord.bass + m_key - lowest) % 12 + 12) % 12;
            // 3 and 5 take the chord's third and fifth, 8 the octave of the bass and 1 the bass
            // itself, which isn't the root in a chord like 4/6.
            const size_t note = number == 3 ? 1 : number == 5 ? 2 : 0;
            const int above = ((chord.notes[note] + m_key - bass) % 12 + 12) % 12;
            tone.pitch = bass + (number == 8 ? 12 : number == 1 ? 0 : above) + 12 * tone.octave;
        } else {
            tone.pitch = notesUpwards(chord, m_key, lowest, number).back() + 12 * tone.octave;
        }
        sound(tone, 0.95f, 0);
    }

    const Chord& chordAt(float beat) const {
        // The last chord that has begun, so chords must be in order of time. The small allowance
        // catches beats that fell a little short when fractions were added up.
        const auto next = std::ranges::upper_bound(m_phrase->chords, beat + 0.01f, {}, &Chord::beat);
        return next == m_phrase->chords.begin() ? *next : *std::prev(next);
    }

    void playChords(int lowest) {
        if (m_seat->manner == Seat::Plucks) {
            for (const Chord& chord : m_phrase->chords) {
                float late = 0;
                for (const int pitch : notesUpwards(chord, m_key, lowest, 5)) {
                    sound({.beat = chord.beat, .beats = chord.beats, .pitch = pitch}, 0.6f, late);
                    late += 0.035f;
                }
            }
            return;
        }
        m_loudness *= 0.5f;  // Three voices, which lie behind the tune.
        for (const Line& line : setForVoices(m_phrase->chords, m_key, lowest, 3)) playTune(line);
    }

    void playTune(const Line& line) {
        for (size_t i = 0; i < line.size(); ++i) {
            Tone tone = line[i];
            // A neighbour counts only if it touches this tone; across a rest there is none. Both
            // are found before the shortening below, which would open a gap.
            const Tone* const before =
                i > 0 && line[i - 1].end() > tone.beat - 0.01f ? &line[i - 1] : nullptr;
            const Tone* const after =
                i + 1 < line.size() && tone.end() > line[i + 1].beat - 0.01f ? &line[i + 1] : nullptr;
            // A breath parts two notes of one pitch, and ends a line.
            if (!after || after->pitch == tone.pitch) tone.beats -= std::min(0.12f, tone.beats * 0.2f);
            // Positive when the note before was higher, since a slide counts from where it comes.
            // A marked slide with no leap rises from 2 half steps below. A gliding seat takes 0.6
            // of a small leap: from 2 below it starts at -1.2.
            const int leap = before ? before->pitch - tone.pitch : 0;
            float slide = 0;
            if (tone.slides)
                slide = leap != 0 ? float(std::clamp(leap, -5, 5)) : -2;
            else if (m_seat->manner == Seat::Glides && std::abs(leap) <= 4)
                slide = 0.6f * leap;
            // The tune swells towards its middle.
            const float arch = 0.88f + 0.16f * std::sin(float(M_PI) * std::fmod(tone.beat, 16.f) / 16);
            // A shake wins over a touch. The touch is for long tones on a whole beat that aren't
            // reached from above, measured after the breath: 1.5 beats before a rest are 1.38 by
            // now and get none.
            if (tone.shakes)
                shake(tone, arch);
            else if (m_seat->manner == Seat::Graces && tone.beats >= 1.4f && leap <= 0 &&
                     std::fmod(tone.beat, 1.f) == 0)
                grace(tone, arch);
            else
                sound(tone, arch, 0, slide);
        }
    }

    // A quick touch of the next tone above, on the beat.
    void grace(Tone tone, float force) {
        // 75 milliseconds in beats: 0.1125 at 90 beats a minute. The tone loses as much as the
        // touch takes, so its end stays in place.
        const float length = 0.075f / (m_beats[1] - m_beats[0]);
        Tone touch = tone;
        touch.beats = length;
        touch.pitch += stepAbove(tone.pitch - m_key);
        sound(touch, force * 0.85f, 0);
        tone.beat += length;
        tone.beats -= length;
        sound(tone, force, 0, 0.5f);
    }

    // Strings repeat the tone, wind alternates with the next one.
    void shake(const Tone& tone, float force) {
        const float beat = m_beats[1] - m_beats[0];
        // About 12 strokes a second: 2 beats at 90 a minute last 1.33 seconds and get 16.
        const int count = std::max(2, int(std::lround(tone.beats * beat * 12)));
        for (int i = 0; i < count; ++i) {
            Tone stroke = tone;
            stroke.beats = tone.beats / count;
            stroke.beat = tone.beat + i * stroke.beats;
            if (m_seat->manner != Seat::Plucks && i % 2 == 1) stroke.pitch += stepAbove(tone.pitch - m_key);
            const float swell = 0.55f + 0.35f * std::sin(float(M_PI) * (i + 1) / (count + 1));
            sound(stroke, i == 0 ? force : force * swell, 0);
        }
    }

    void strike(char sign, const Tone& tone) {
        // The tone gives only its time. Pitch and pan come from the drum, and the length is fixed.
        const Drum* const drum = std::ranges::find(drums, sign, &Drum::sign);
        if (drum == std::end(drums)) throw std::runtime_error(std::string("there is no drum ") + sign);
        const float force = stressOf(tone.beat) * (0.9f + 0.2f * chance());
        m_track.add(instrument(drum->voice).play({.pitch = pitchOf(drum->note), .seconds = 0.2f}),
                    timeOf(tone.beat) + 0.004f * chance(), drum->loudness * m_loudness * force,
                    {drum->pan, m_seat->place.hall});
    }

    // Stronger on the beat, and never twice quite alike.
    void sound(const Tone& tone, float force, float late, float slide = 0) {
        force *= stressOf(tone.beat) * (0.94f + 0.12f * chance());
        const float start = timeOf(tone.beat), length = timeOf(tone.end()) - start;
        for (int desk = 0; desk < m_seat->desks; ++desk) {
            // Runs from -0.5 to 0.5. Three desks are -7, 0 and 7 cents out of tune, and the
            // violins' pans become -0.8, -0.35 and 0.1.
            const float side = m_seat->desks == 1 ? 0 : float(desk) / (m_seat->desks - 1) - 0.5f;
            const Stroke stroke{.pitch = tone.pitch,
                                .seconds = length,
                                .force = std::min(1.f, force * (0.55f + 0.45f * m_loudness)),
                                .slide = slide,
                                .cents = 14 * side,
                                .chance = unsigned(m_random())};
            Track::Place place = m_seat->place;
            place.pan = std::clamp(place.pan + 0.9f * side, -0.9f, 0.9f);
            m_track.add(instrument(m_seat->instrument).play(stroke), start + late + 0.012f * chance(),
                        m_seat->loudness * m_loudness * force, place);
        }
    }

    float stressOf(float beat) const {
        // Beats count from the start of the phrase, so a phrase has to begin with a bar. In bars
        // of 4, the beats get 1, 0.9, 0.95 and 0.9, and what lies between gets 0.8.
        const float inBar = std::fmod(beat, float(m_score.beatsInBar));
        return inBar < 0.01f                  ? 1
               : std::fmod(beat, 2.f) < 0.01f ? 0.95f
               : std::fmod(beat, 1.f) < 0.01f ? 0.9f
                                              : 0.8f;
    }

    Instrument& instrument(const char* name) {
        // Made at first use and kept for the whole score, as an instrument remembers its notes.
        // Seats and drums that name the same one share it.
        auto& made = m_instruments[name];
        if (!made) made = Instrument::named(name);
        return *made;
    }

    float chance() { return float(m_random() % 1000) / 1000; }

    Track& m_track;
    const Score& m_score;
    std::map<std::string, std::unique_ptr<Instrument>> m_instruments;
    const Phrase* m_phrase = nullptr;
    const Seat* m_seat = nullptr;
    std::vector<float> m_beats;  // When each begins.
    float m_now = 0, m_loudness = 1;
    int m_key = 0;
    // Starts from the standard's default seed, so the draws are the same in each run.
    std::minstd_rand m_random;
};

}  // namespace

std::vector<float> playScore(Track& track, const Score& score) {
    Orchestra orchestra(track, score);
    std::vector<float> times;
    for (const Part& part : score.parts) {
        // Noted before the part moves the clock on.
        times.push_back(orchestra.now());
        orchestra.play(part);
    }
    times.push_back(orchestra.now());
    track.reverberate();
    return times;
}
