/*
 * Checks, cuts, loads and stores pictures in memory. load() reads a file and leaves the rest to
 * decode(); savePng() works on a copy, in which divided() takes the alpha out of the colours
 * again, as PNG wants them.
 */
#include "engine/draw/Image.h"

#include <SDL_image.h>

#include <algorithm>
#include <memory>

#include "engine/core/Files.h"
#include "engine/core/Log.h"

namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

std::uint32_t divided(std::uint32_t pixel) {
    const std::uint32_t alpha = pixel >> 24;
    if (alpha == 255 || alpha == 0) return pixel;
    const auto scaled = [&](int shift) {
        // A colour of 64 under an alpha of 128 becomes 128. The limit keeps a colour greater than
        // its alpha from running into the bits of the next.
        return std::min(255u, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha) << shift;
    };
    return alpha << 24 | scaled(0) | scaled(8) | scaled(16);
}

}  // namespace

bool Image::isOpaque() const {
    return std::all_of(pixels.begin(), pixels.end(), [](std::uint32_t pixel) { return pixel >> 24 == 255; });
}

Image Image::part(int x, int y, int w, int h) const {
    Image piece(std::max(0, w), std::max(0, h));
    // With x = -3, w = 10 and a width of 5, columns 3 to 7 of the piece come from 0 to 4; the
    // others keep the zeros they were made with.
    const int left = std::max(0, -x), right = std::min(piece.width, width - x);
    for (int row = std::max(0, -y); row < std::min(piece.height, height - y) && left < right; ++row)
        std::copy_n(&pixels[static_cast<std::size_t>(y + row) * width + x + left], right - left,
                    &piece.at(left, row));
    return piece;
}

std::optional<Image> Image::load(std::string_view path) {
    const auto bytes = Files::read(path);
    if (!bytes) return std::nullopt;
    return decode(*bytes, path);
}

bool Image::savePng(const std::string& fullPath) const {
    Image straight = *this;
    std::transform(straight.pixels.begin(), straight.pixels.end(), straight.pixels.begin(), divided);
    // The surface borrows these pixels, so `straight` must outlive it.
    const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(straight.pixels.data(), width, height, 32,
                                                             width * 4, SDL_PIXELFORMAT_RGBA32),
                          SDL_FreeSurface);
    if (surface && IMG_SavePNG(surface.get(), fullPath.c_str()) == 0) return true;
    logError("Picture %s can't be written: %s", fullPath.c_str(), SDL_GetError());
    return false;
}
