// The music as it is written: what can be told of it without an ear.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "tools/resources/sound/Harmony.h"
#include "tools/resources/sound/Score.h"

namespace {

// Reads every score, keyed by file name without its ending. The path is relative, so the tests
// must run from the folder that holds resources. An empty folder fails here, where the loops over
// it would pass unnoticed.
std::map<std::string, Score> allScores() {
    std::map<std::string, Score> scores;
    for (const auto& entry : std::filesystem::directory_iterator("resources/sounds/scores")) {
        std::ostringstream text;
        text << std::ifstream(entry.path()).rdbuf();
        scores.emplace(entry.path().stem(), Score::parse(text.str()));
    }
    EXPECT_FALSE(scores.empty());
    return scores;
}

// Brings an interval within one octave, 0 to 11. The second step is for negative ones, whose
// remainder is negative in C++: -5 gives 7.
int classOf(int interval) { return (interval % 12 + 12) % 12; }

// Only refers to the two names, so it must not outlive the score they come from. Beats count from
// 0 and are told from 1: beat 5 in bars of 4 is bar 2, beat 2.
struct Place {
    const std::string& piece;
    const std::string& phrase;
    int beatsInBar;
    std::string at(float beat) const {
        return piece + ", " + phrase + ", bar " + std::to_string(int(beat) / beatsInBar + 1) + ", beat " +
               std::to_string(int(beat) % beatsInBar + 1);
    }
};

// How many beats two things sound at once, negative if they lie apart. From beat 1 for 2 and from
// beat 2 for 4 gives 3 - 2 = 1.
float together(const auto& a, const auto& b) {
    return std::min(a.beat + a.beats, b.beat + b.beats) - std::max(a.beat, b.beat);
}

// A half step above a note of the chord, and held.
void expectOnChords(const Line& line, const Phrase& phrase, const Place& place) {
    for (const Tone& tone : line)
        for (const Chord& chord : phrase.chords) {
            // Passing notes go free: only a tone of a beat or more that shares at least 0.9 of a
            // beat with the chord is judged.
            if (tone.beats < 1 || together(tone, chord) < 0.9f) continue;
            const auto stands = [&](int steps) {
                return std::ranges::any_of(chord.notes,
                                           [&](int note) { return classOf(tone.pitch - note) == steps; });
            };
            // A tone that belongs to the chord may stand a half step above another of its notes,
            // as C does above B in a chord of C, E, G and B.
            EXPECT_TRUE(stands(0) || !stands(1)) << place.at(tone.beat) << ": it rubs against its chord";
        }
}

void expectNoFriction(const Line& above, const Line& below, const Place& place) {
    for (const Tone& high : above)
        for (const Tone& low : below) {
            const int interval = classOf(high.pitch - low.pitch);
            // 1 and 11 are a half step up or down, whatever octaves lie between. Shorter meetings
            // than two beats are allowed.
            if (together(high, low) >= 2) {
                EXPECT_TRUE(interval != 1 && interval != 11) << place.at(high.beat) << ": two lines rub";
            }
        }
}

// Two lines that go side by side in fifths or octaves sound like one.
void expectOwnWays(const Line& above, const Line& below, const Place& place) {
    // The tone that sounds at a beat, or null in a rest. The 0.01 lets a tone that starts on the
    // beat count and one that ends there not, despite rounding.
    const auto sounding = [](const Line& line, float beat) {
        const auto found = std::ranges::find_if(
            line, [&](const Tone& tone) { return tone.beat < beat + 0.01f && tone.end() > beat + 0.01f; });
        return found == line.end() ? nullptr : &*found;
    };
    for (float beat = 1; beat < above.back().end(); ++beat) {
        const Tone *high = sounding(above, beat - 1), *low = sounding(below, beat - 1);
        const Tone *nextHigh = sounding(above, beat), *nextLow = sounding(below, beat);
        // Lines only go side by side if both move. A rest, a repeated upper pitch or a held lower
        // tone rules that out.
        if (!high || !low || !nextHigh || !nextLow || high->pitch == nextHigh->pitch || low == nextLow)
            continue;
        // 0 is a unison or octave, 7 a fifth. C over F and then D over G gives 7 twice and fails.
        const int interval = classOf(high->pitch - low->pitch);
        EXPECT_FALSE((interval == 0 || interval == 7) &&
                     interval == classOf(nextHigh->pitch - nextLow->pitch))
            << place.at(beat) << ": two lines go side by side";
    }
}

TEST(Scores, LinesGoWellTogether) {
    for (const auto& [piece, score] : allScores())
        for (const auto& [name, phrase] : score.phrases) {
            const Place place{piece, name, score.beatsInBar};
            for (const auto& [row, line] : phrase.lines) expectOnChords(line, phrase, place);
            // The second line is optional, but a phrase that has one needs a tune as well, or at
            // throws.
            const auto under = phrase.lines.find("under");
            if (under == phrase.lines.end()) continue;
            expectNoFriction(phrase.lines.at("tune"), under->second, place);
            expectOwnWays(phrase.lines.at("tune"), under->second, place);
        }
}

TEST(Scores, ChordsAreSetForVoicesThatMoveLittleAndNeverCross) {
    for (const auto& [piece, score] : allScores())
        for (const auto& [name, phrase] : score.phrases) {
            const std::vector<Line> voices = setForVoices(phrase.chords, 0, -5, 3);
            int leaps = 0;
            for (const Line& voice : voices)
                for (std::size_t i = 1; i < voice.size(); ++i)
                    leaps += std::abs(voice[i].pitch - voice[i - 1].pitch) > 5;
            // A leap is more than five half steps, and the two allowed are for all the voices of a
            // phrase together.
            EXPECT_LE(leaps, 2) << piece << ", " << name;
            for (const Chord& chord : phrase.chords) {
                // Voices must come lowest first, and each must lie truly above the one before, so
                // a shared pitch fails too. The count starts anew with each chord, below any pitch
                // in use.
                int before = -100;
                for (const Line& voice : voices)
                    for (const Tone& tone : voice)
                        if (together(tone, chord) > 0.5f) {
                            EXPECT_GT(tone.pitch, before) << piece << ", " << name << ", beat " << chord.beat;
                            before = tone.pitch;
                        }
            }
        }
}

TEST(Scores, MistakesAreNamedWithTheirPlace) {
    const std::string good = "phrase a\n chords 1 - - -\n tune 1 2 3 4\npart p\n a flute=tune\n";
    EXPECT_EQ(Score::parse(good).phrases.at("a").lines.at("tune").size(), 4u);
    const struct {
        const char *written, *wrong, *complaint;
    } cases[] = {{"1 2 3 4", "1 2 3", "line 3: the bar before"},
                 {"1 2 3 4", "1 2 x 4", "line 3: \"x\" has no note"},
                 {"1 2 3 4", "1 2 '3 4", "line 3: \"'3\" has a loose '"},
                 {"1 - - -", "1 - - - | 4 - - -", "phrase a: tune has 4 beats"},
                 {"1 - - -", "8 - - -", "line 2: \"8\" has no note"},
                 {"=tune", "=tuna", "phrase a has no tuna"},
                 {"\n a flute", "\n b flute", "there is no phrase b"}};
    for (const auto& [written, wrong, complaint] : cases) {
        std::string text = good;
        // The text to replace must occur in the good one: replace throws on npos, and here nothing
        // catches it.
        text.replace(text.find(written), std::string(written).size(), wrong);
        try {
            Score::parse(text);
            ADD_FAILURE() << wrong << " was taken";
        } catch (const std::exception& error) {
            EXPECT_NE(std::string(error.what()).find(complaint), std::string::npos) << error.what();
        }
    }
}

}  // namespace
