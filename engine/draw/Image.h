#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Pixels in memory: rows from the top, four bytes a pixel, colours multiplied with their alpha.
struct Image {
    static constexpr int LongestSide = 8192, LargestArea = 16 << 20;

    int width = 0;
    int height = 0;
    std::vector<std::uint32_t> pixels;

    Image() = default;
    Image(int w, int h) : width(w), height(h), pixels(static_cast<std::size_t>(w) * h) {}

    std::uint32_t& at(int x, int y) { return pixels[static_cast<std::size_t>(y) * width + x]; }
    std::uint32_t at(int x, int y) const { return pixels[static_cast<std::size_t>(y) * width + x]; }
    bool isOpaque() const;
    // A part of it; what lies outside is transparent.
    Image part(int x, int y, int w, int h) const;

    // Any usual picture format, told by its content. Null with a log line when it can't be read.
    static std::optional<Image> decode(std::string_view bytes, std::string_view nameForLog);
    static std::optional<Image> load(std::string_view path);  // Through the search paths.
    // Without decoding it. Null, and nothing is logged, unless the file looks whole and sensible.
    struct Extent {
        int width, height;
    };
    static std::optional<Extent> measure(const std::string& fullPath);
    bool savePng(const std::string& fullPath) const;
};
