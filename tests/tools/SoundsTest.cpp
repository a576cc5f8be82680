// Measures the sounds that the build has made.
#include <gtest/gtest.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <map>
#include <span>
#include <sstream>

#include "engine/core/JsonValue.h"
#include "engine/core/Text.h"
#include "engine/core/Unzip.h"
#include "tests/support/TempDir.h"
#include "tools/resources/sound/Track.h"

namespace {

// Decodes a whole file on construction and keeps its two sides apart. A file that can't be opened
// throws, which fails the test that asked for it.
struct Sound {
    explicit Sound(const std::filesystem::path& path) : name(path.filename()) {
        OggVorbis_File file;
        if (ov_fopen(path.c_str(), &file) != 0) throw std::runtime_error(name + " can't be read");
        channels = ov_info(&file, -1)->channels;
        EXPECT_EQ(ov_info(&file, -1)->rate, sampleRate) << name;
        float** decoded;
        int section;
        // The count is per channel: 0 at the end, negative on an error. Both end the loop, and
        // what was read so far stays.
        for (long count; (count = ov_read_float(&file, &decoded, 4096, &section)) > 0;) {
            left.insert(left.end(), decoded[0], decoded[0] + count);
            // With one channel this is index 0 again, so the right side is a copy of the left.
            right.insert(right.end(), decoded[channels - 1], decoded[channels - 1] + count);
        }
        ov_clear(&file);
    }

    // Lays each side fully on its own side of a track, so that the loudness is measured in stereo.
    Track track() const {
        constexpr float aloneLeft = -1, aloneRight = 1;
        Track track;
        track.add(left, 0, 1, {.pan = aloneLeft});
        track.add(right, 0, 1, {.pan = aloneRight});
        return track;
    }
    float seconds() const { return float(left.size()) / sampleRate; }

    std::string name;
    int channels = 0;
    Samples left, right;
};

std::vector<std::filesystem::path> filesIn(const std::string& folder) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry :
         std::filesystem::directory_iterator(RESOURCES "/general/download/sounds/" + folder))
        files.push_back(entry.path());
    // Without this, a test that loops over an empty folder would pass.
    EXPECT_FALSE(files.empty());
    return files;
}

// The widest swing to either side: samples from -0.6 to 0.4 give 0.6. Needs at least one sample.
float peakOf(std::span<const float> samples) {
    const auto [lowest, highest] = std::ranges::minmax(samples);
    return std::max(-lowest, highest);
}

// The share of its energy above this tone.
double shareAbove(float hertz, std::span<const float> samples) {
    // The loop is a state variable filter: low and band carry over from sample to sample, and high
    // is what remains above the tone. This step suits only tones far below the sample rate.
    // Silence gives 0 / 0, which is not a number and so fails the EXPECT_GT of the callers.
    const double step = 2 * M_PI * hertz / sampleRate;
    double low = 0, band = 0, heard = 0, all = 0;
    for (const double sample : samples) {
        low += step * band;
        const double high = sample - low - 1.5 * band;
        band += step * high;
        heard += high * high;
        all += sample * sample;
    }
    return heard / all;
}

// A tone at full strength on one side, which the standard gives as -3.01.
TEST(Sounds, LoudnessIsThatOfTheStandard) {
    Samples tone(5 * sampleRate);
    for (std::size_t i = 0; i < tone.size(); ++i) tone[i] = std::sin(2 * M_PI * 997 * i / sampleRate);
    Track track;
    track.add(tone, 0, 1, {.pan = -1});
    EXPECT_NEAR(track.loudness(), -3.01, 0.05);
}

TEST(Sounds, EffectsRingOutAndCanBeHeardOnAPhone) {
    for (const auto& file : filesIn("effects")) {
        const Sound effect(file);
        const float peak = peakOf(effect.left);
        // With a peak of 0.5 the first sample must stay below 0.02, or the start would click. The
        // last fiftieth of a second must stay below about 0.017, so that the effect has died away
        // and isn't cut off.
        EXPECT_LT(std::abs(effect.left.front()), peak / 25) << effect.name;
        EXPECT_LT(peakOf(std::span(effect.left).last(sampleRate / 50)), peak / 30) << effect.name;
        EXPECT_GT(shareAbove(300, effect.left), 0.3) << effect.name;
    }
}

void expectEquallyLoud(const Sound& music) {
    // One loudness for all pieces, so that none jumps out after another.
    EXPECT_NEAR(music.track().loudness(), -23, 0.5) << music.name;
    EXPECT_LT(std::max(peakOf(music.left), peakOf(music.right)), 0.55f)
        << music.name << " leaves no room for effects";
}

void expectWidthAndAir(const Sound& music) {
    EXPECT_GT(shareAbove(3000, music.left), 0.01) << music.name;
    // Needs at least three seconds of music. The share must be there from the beginning, not only
    // on average.
    EXPECT_GT(shareAbove(300, std::span(music.left).first(3 * sampleRate)), 0.3) << music.name;
    double apart = 0, all = 0;
    for (std::size_t i = 0; i < music.left.size(); ++i) {
        const double left = music.left[i], right = music.right[i];
        // The share is 0 for equal sides, about 1 for unrelated ones and 2 for opposite ones. A
        // file with one channel has equal sides and fails.
        apart += (left - right) * (left - right);
        all += left * left + right * right;
    }
    EXPECT_GT(apart / all, 0.05) << music.name << " is hardly stereo";
}

void expectNoSeam(const Sound& music) {
    for (const Samples* side : {&music.left, &music.right}) {
        // When the music repeats, the first sample follows the last. That step may be at most
        // twice the steepest among the last 200: 0.01 there allows 0.02. Needs more than 200
        // samples.
        float steepest = 0;
        for (std::size_t i = side->size() - 200; i < side->size(); ++i)
            steepest = std::max(steepest, std::abs((*side)[i] - (*side)[i - 1]));
        EXPECT_LE(std::abs(side->front() - side->back()), 2 * steepest) << music.name << " clicks";
        // Near silence in the last tenth of a second would be heard as a pause at each repeat.
        EXPECT_GT(peakOf(std::span(*side).last(sampleRate / 10)), peakOf(*side) / 50)
            << music.name << " has a gap";
    }
}

TEST(Sounds, MusicIsFullAndRepeatsWithoutASeam) {
    for (const auto& entry : filesIn("BGM")) {
        const Sound music(entry);
        const bool isHeardMost = music.name == "arena.mp3";
        EXPECT_GE(music.seconds(), isHeardMost ? 240 : 60) << music.name;
        expectEquallyLoud(music);
        expectWidthAndAir(music);
        // These two are held to length, loudness and width like the rest, but not to a seamless
        // repeat.
        if (music.name != "win_s.mp3" && music.name != "lose_s.mp3") expectNoSeam(music);
    }
}

TEST(Sounds, EveryLineOfAStoryIsSpokenForAsLongAsItIsRead) {
    const struct { const char *table, *prefix; } tables[] = {{"serif.json", ""}, {"serif2.json", "serif2_"}};
    std::ostringstream manners;
    // The line break before each list lets its first line be found like the others by the search
    // below.
    for (const auto& list : std::filesystem::directory_iterator("resources/sounds/voices"))
        manners << '\n' << std::ifstream(list.path()).rdbuf();
    // One unpacked folder for each stage, shared by both tables and kept to the end, so that no
    // archive is unpacked twice.
    std::map<std::string, std::unique_ptr<TempDir>> packs;
    for (const auto& [table, prefix] : tables) {
        std::ifstream file(std::string(RESOURCES "/general/download/json/") + table);
        const JsonValue lines = JsonValue::parse(std::string(std::istreambuf_iterator<char>(file), {}));
        EXPECT_FALSE(lines.empty());
        for (const auto& [key, row] : lines.members()) {
            const std::string speaker = row["chara_id_1"].asText();
            // The break before and the space after make it a whole name at the start of a line:
            // speaker 1 is not found in a line for 12.
            EXPECT_TRUE(contains(manners.str(), '\n' + speaker + ' '))
                << speaker << " has no voice of their own";
            // The key up to its last underscore: 3_2_10 belongs to 3_2.
            const std::string stage(key.substr(0, key.rfind('_')));
            auto& folder = packs[stage];
            if (!folder) {
                folder = std::make_unique<TempDir>();
                ASSERT_EQ(unzip(RESOURCES "/general/served/sound/" + stage + ".zip", folder->path()),
                          UnzipResult::Done);
            }
            // The prefix tells the lines of the second table from those of the first within a
            // pack.
            const Sound voice(*folder / (prefix + std::string(key) + ".mp3"));
            const float characters = float(countCharacters(row["speak"].textView()));
            // A line of 20 characters must last between 1.6 and 10 seconds. The extra second above
            // gives very short lines room.
            EXPECT_GT(voice.seconds(), 0.08f * characters) << key;
            EXPECT_LT(voice.seconds(), 0.45f * characters + 1) << key;
            EXPECT_GT(peakOf(voice.left), 0.1f) << key;
        }
    }
}

}  // namespace
