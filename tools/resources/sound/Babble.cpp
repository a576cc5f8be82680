/*
 * Turns text into invented speech in two passes. Speech reads the text once and lays out a
 * timetable of syllables, each with its start and length in seconds, its vowel, its opening and
 * its melody. Throat then renders them in that order into one shared buffer, where pauses are
 * stretches that no syllable writes to. Its filters, phase and loudness carry over from one
 * syllable to the next, so that neighbours run into each other. Chance comes from a hash of the
 * character and from noise seeded with the text's length.
 */
#include "Babble.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "Noise.h"
#include "engine/core/Text.h"

namespace {

constexpr float fullTurn = 2 * float(M_PI);

using Formants = std::array<float, 4>;
// The resonances of each vowel in hertz. speak() picks a row modulo 7, in two places, so a new row
// needs both changed.
constexpr Formants vowels[] = {{730, 1090, 2440, 3400}, {570, 840, 2410, 3300}, {500, 1400, 2450, 3400},
                               {300, 2250, 3000, 3600}, {320, 820, 2250, 3300}, {290, 1850, 2300, 3300},
                               {610, 1800, 2550, 3500}};
constexpr Formants closed = {260, 1100, 2200, 3300};

enum class Start { Vowel, Hum, Stop, Hiss, Breath };

struct Syllable {
    float start, length;
    Formants from, to;
    Start opening;
    float pitch, bend;  // Half steps around the speaker's voice, and how far it moves.
    float loudness;
    bool endsClause = false;
};

// What a text makes of the voice, clause by clause.
class Speech {
public:
    Speech(const Speaker& speaker, const std::string& text) : m_speaker(speaker) {
        for (std::string_view rest = text; !rest.empty();) {
            const char32_t sign = takeCharacter(rest);
            if (isMark(sign, U"，、：；,：;:"))
                endClause(0.16f);
            else if (isMark(sign, U"。."))
                endClause(0.3f);
            else if (isMark(sign, U"…"))
                endClause(0.22f), m_isTired = true;
            else if (isMark(sign, U"！!"))
                cryOut(), endClause(0.26f);
            else if (isMark(sign, U"？?"))
                ask(), endClause(0.3f);
            else if (sign > ' ' && !isMark(sign, U"“”‘’《》()（）—-"))
                speak(sign);
        }
        endClause(0);
    }

    std::vector<Syllable> syllables;
    float seconds() const { return m_now; }

private:
    static bool isMark(char32_t sign, std::u32string_view marks) { return marks.find(sign) != marks.npos; }

    void speak(char32_t sign) {
        // The product wraps around at 32 bits, which scatters neighbouring characters. The 24 bits
        // that are left choose tone, length, vowel, glide and opening, each from a higher place
        // than the one before.
        const unsigned chance = sign * 2654435761u >> 8;
        constexpr float pitches[] = {0.7f, -0.1f, -0.6f, 0.8f}, bends[] = {0, 0.7f, 0.3f, -1};
        constexpr Start openings[] = {Start::Vowel, Start::Hum, Start::Stop,   Start::Stop,
                                      Start::Hiss,  Start::Hum, Start::Breath, Start::Stop};
        const int tone = chance % 4;
        // It sinks towards the end of a clause.
        const float sinks = 0.18f * float(syllables.size() - m_clause);
        // 0.85 to 1.11 beats: at pace 7 that is 0.12 to 0.16 seconds, before tiredness stretches
        // it.
        const float length = (0.85f + 0.3f * (chance / 4 % 8) / 8) * (m_isTired ? 1.3f : 1) / m_speaker.pace;
        const Formants& vowel = vowels[chance / 32 % 7];
        const bool glides = chance / 256 % 4 == 0;
        // With lively 4, the third syllable of a clause sinks by 0.36, so tone 0 gives (0.7 -
        // 0.36) * 4 / 2 = 0.68 half steps. From the seventh on it sinks no further.
        syllables.push_back({m_now, length, vowel, glides ? vowels[chance / 1024 % 7] : vowel,
                             openings[chance / 8192 % 8],
                             (pitches[tone] - std::min(1.f, sinks)) * m_speaker.lively / 2,
                             bends[tone] * m_speaker.lively / 2, m_isTired ? 0.7f : 1});
        m_now += length;
    }

    // Moves m_clause on and clears the tiredness. So cryOut() and ask() must run before it, and
    // whoever wants the next clause tired must set the flag after it.
    void endClause(float pause) {
        if (syllables.size() > m_clause) {
            Syllable& last = syllables.back();
            last.length *= 1.25f;
            last.endsClause = true;
            m_now = last.start + last.length;
        }
        // A mark without a syllable before it only lengthens the pause, and at the very start not
        // even that.
        if (m_now > 0) m_now += pause;
        m_clause = syllables.size();
        m_isTired = false;
    }

    void cryOut() {
        for (size_t i = m_clause; i < syllables.size(); ++i) {
            syllables[i].loudness *= 1.35f;
            syllables[i].pitch += m_speaker.lively * 0.45f;
        }
    }

    void ask() {
        // Replaces the tone's own bend: the syllable climbs from half of lively below its pitch to
        // half above.
        if (syllables.size() > m_clause) syllables.back().bend = m_speaker.lively;
    }

    const Speaker& m_speaker;
    size_t m_clause = 0;  // Its first syllable.
    float m_now = 0;
    bool m_isTired = false;
};

// One resonance of the throat.
struct Resonance {
    float a = 0, b = 0, gain = 0, y1 = 0, y2 = 0;
    void tune(float hertz, float width) {
        // A wider resonance rings out sooner; r stays below 1, or the sound would grow without
        // end. The gain lets a constant input through at its own level.
        const float r = std::exp(-float(M_PI) * width / sampleRate);
        a = 2 * r * std::cos(fullTurn * std::min(hertz, 16000.f) / sampleRate);
        b = -r * r;
        gain = 1 - a - b;
    }
    float next(float x) {
        const float y = gain * x + a * y1 + b * y2;
        y2 = y1;
        return y1 = y;
    }
};

class Throat {
public:
    Throat(const Speaker& speaker, unsigned seed) : m_speaker(speaker), m_noise(seed) {}

    void say(const Syllable& syllable, Samples& samples) {
        const size_t first = size_t(syllable.start * sampleRate),
                     count = size_t(syllable.length * sampleRate);
        samples.resize(std::max(samples.size(), first + count));
        for (size_t i = 0; i < count; ++i) {
            const float time = float(i) / sampleRate, done = float(i) / count;
            // These settings hold for 32 samples. The first sample is among those that renew them,
            // so no syllable starts with the settings of the last.
            if (i % 32 == 0) move(syllable, time, done);
            samples[first + i] += next() * m_loudness * syllable.loudness;
        }
    }

private:
    void move(const Syllable& syllable, float time, float done) {
        const float open = std::clamp((time - 0.015f) / 0.045f, 0.f, 1.f),
                    closes = std::clamp((1 - done) / 0.25f, 0.f, 1.f);
        for (int i = 0; i < 4; ++i) {
            const float vowel = syllable.from[i] + (syllable.to[i] - syllable.from[i]) * done;
            const float now =
                syllable.opening == Start::Vowel ? vowel : closed[i] + (vowel - closed[i]) * open;
            m_throat[i].tune(now / m_speaker.size, 60 + 35.f * i + 60 * m_speaker.breath);
        }
        // The wavering counts from the beginning of the text, not of the syllable, and so runs on
        // evenly.
        const float steps = syllable.pitch + syllable.bend * (done - 0.5f) +
                            0.25f * std::sin(fullTurn * 5.5f * (syllable.start + time));
        m_step = m_speaker.hertz * std::exp2(steps / 12) / sampleRate;
        const bool isStop = syllable.opening == Start::Stop,
                   isNoise = syllable.opening == Start::Hiss || syllable.opening == Start::Breath;
        // What stands before the vowel: nothing for a moment, a hum, or air.
        const float voiced = isStop && time < 0.025f          ? 0
                             : isNoise                        ? std::clamp((time - 0.045f) / 0.02f, 0.f, 1.f)
                             : syllable.opening == Start::Hum ? 0.45f + 0.55f * open
                                                              : std::min(1.f, 0.3f + time / 0.02f);
        m_voice = voiced;
        // A stop bursts at 28 ms, just after its silence. Hiss and breath swell and fade within 65
        // ms, while the voice sets in from 45 ms on.
        m_air = m_speaker.breath * 0.25f * voiced +
                (isStop    ? 0.5f * std::exp(-std::abs(time - 0.028f) / 0.004f)
                 : isNoise ? 0.35f * std::sin(float(M_PI) * std::min(1.f, time / 0.065f))
                           : 0);
        m_isHissing = syllable.opening == Start::Hiss && time < 0.065f;
        // Only the end of a clause fades towards silence; inside it the sound falls to 0.35 at the
        // lowest, which keeps the syllables joined.
        m_target = syllable.endsClause ? closes : 0.35f + 0.65f * closes;
    }

    float next() {
        m_loudness += (m_target - m_loudness) * 0.002f;
        m_phase += m_step * (1 + 0.4f * m_speaker.rough * m_wobble);
        if (m_phase >= 1) {
            m_phase -= 1;
            // A rough voice beats unevenly, every other time weaker.
            m_wobble = m_noise.next() * 0.25f;
            m_isWeak = !m_isWeak;
        }
        // The breath that the cords let pass: it swells, and is cut off.
        const float flow = m_phase < 0.6f ? m_phase * (1.2f - 3 * m_phase) * 2.2f : 0;
        m_pulse += (flow * (m_isWeak ? 1 - 0.65f * m_speaker.rough : 1) - m_pulse) * 0.6f;
        const float air = m_noise.next();
        const float source = m_pulse * m_voice + air * m_air;
        float sound = 0;
        if (m_isHissing) {
            // The difference between neighbouring samples favours the high tones. A hiss bypasses
            // the resonances, which keep their state meanwhile.
            sound = 0.25f * (air - m_lastAir) * m_air;
        } else {
            sound = source;
            for (Resonance& resonance : m_throat) sound = resonance.next(sound);
            // Lips let the high tones out more easily.
            sound -= 0.9f * std::exchange(m_lastSound, sound);
        }
        m_lastAir = air;
        return sound;
    }

    const Speaker& m_speaker;
    Noise m_noise;
    std::array<Resonance, 4> m_throat;
    float m_phase = 0, m_step = 0, m_pulse = 0, m_wobble = 0, m_voice = 0, m_air = 0, m_lastAir = 0,
          m_lastSound = 0, m_loudness = 0, m_target = 1;
    bool m_isWeak = false, m_isHissing = false;
};

void hollowOut(Samples& samples, float share) {
    constexpr size_t ways[] = {661, 1327, 2801};
    samples.resize(samples.size() + sampleRate / 3);
    // Works in place, so what is added already holds earlier echoes and is echoed again, weaker by
    // half of share each time.
    for (const size_t way : ways)
        for (size_t i = way; i < samples.size(); ++i) samples[i] += samples[i - way] * share * 0.5f;
}

}  // namespace

Samples babble(const Speaker& speaker, const std::string& text) {
    const Speech speech(speaker, text);
    Samples samples;
    Throat throat(speaker, unsigned(text.size()));
    for (const Syllable& syllable : speech.syllables) throat.say(syllable, samples);
    if (speaker.hollow > 0) hollowOut(samples, speaker.hollow);
    return samples;
}
