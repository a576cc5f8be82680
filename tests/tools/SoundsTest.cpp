// Measures the sounds that the build has made.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <span>
#include <vector>

namespace {

constexpr int rate = 22050;

struct Sound {
    std::string name;
    std::vector<std::int16_t> samples;
};

std::vector<Sound> soundsIn(const std::string& folder) {
    constexpr int headerBytes = 44;
    std::vector<Sound> sounds;
    for (const auto& entry :
         std::filesystem::directory_iterator(RESOURCES "/general/download/sounds/" + folder)) {
        Sound& sound = sounds.emplace_back(entry.path().filename());
        sound.samples.resize((entry.file_size() - headerBytes) / 2);
        std::ifstream(entry.path(), std::ios::binary)
            .seekg(headerBytes)
            .read(reinterpret_cast<char*>(sound.samples.data()), sound.samples.size() * 2);
    }
    EXPECT_FALSE(sounds.empty());
    return sounds;
}

int peakOf(std::span<const std::int16_t> samples) {
    const auto [lowest, highest] = std::ranges::minmax(samples);
    return std::max(-lowest, +highest);
}

// The share of its energy that is left by a speaker which gives up below 300 Hz.
double heardOnPhone(std::span<const std::int16_t> samples) {
    constexpr double step = 2 * M_PI * 300 / rate;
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

TEST(Sounds, EffectsRingOutAndCanBeHeardOnAPhone) {
    for (const auto& [name, samples] : soundsIn("effects")) {
        const int peak = peakOf(samples);
        EXPECT_LT(std::abs(samples.front()), peak / 100) << name;
        EXPECT_LT(peakOf(std::span(samples).last(rate / 50)), peak / 50) << name;
        EXPECT_GT(heardOnPhone(samples), 0.3) << name;
    }
}

TEST(Sounds, MusicLastsAMinuteAndRepeatsWithoutAClickOrAGap) {
    for (const auto& [name, samples] : soundsIn("BGM")) {
        EXPECT_GT(heardOnPhone(std::span(samples).first(3 * rate)), 0.3) << name;
        if (name == "win_s.mp3" || name == "lose_s.mp3") continue;
        EXPECT_GE(samples.size(), 60u * rate) << name;
        int steepest = 0;
        for (std::size_t i = samples.size() - 100; i < samples.size(); ++i)
            steepest = std::max(steepest, std::abs(samples[i] - samples[i - 1]));
        EXPECT_LE(std::abs(samples.front() - samples.back()), 2 * steepest) << name;
        EXPECT_GT(peakOf(std::span(samples).last(rate / 10)), peakOf(samples) / 50) << name;
    }
}

}  // namespace
