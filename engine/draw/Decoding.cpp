// Pictures from the two formats that the game uses. Each is judged by its header before any memory is taken.
#include <png.h>

#include <algorithm>
#include <csetjmp>
#include <cstdio>
#include <memory>
// Behind <cstdio>, which it needs.
#include <jpeglib.h>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/draw/Image.h"

namespace {

// A file of a few kilobytes may hold an area that takes hundreds of megabytes.
bool isSensible(unsigned width, unsigned height) {
    return width > 0 && height > 0 && width <= Image::LongestSide && height <= Image::LongestSide &&
           width * height <= Image::LargestArea;
}

std::uint32_t scaledBy(std::uint32_t pixel, std::uint32_t factor) {
    if (factor == 0) return 0;
    const auto scaled = [=](int shift) { return (((pixel >> shift & 255) * factor + 127) / 255) << shift; };
    return scaled(0) | scaled(8) | scaled(16);
}

// Both give what went wrong; empty when the picture stands.
std::string decodePng(std::string_view bytes, Image& image) {
    png_image png{.version = PNG_IMAGE_VERSION};
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return png.message;
    if (!isSensible(png.width, png.height)) return png_image_free(&png), "size";
    const bool hasAlpha = png.format & PNG_FORMAT_FLAG_ALPHA;
    png.format = PNG_FORMAT_RGBA;
    png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
    image = Image(static_cast<int>(png.width), static_cast<int>(png.height));
    if (!png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr)) return png.message;
    if (!hasAlpha) return {};
    for (std::uint32_t& pixel : image.pixels)
        if (const std::uint32_t alpha = pixel >> 24; alpha != 255)
            pixel = alpha << 24 | scaledBy(pixel, alpha);
    return {};
}

// Each pass goes over the whole picture, and a few bytes make one. Real files have up to ten.
void limitPasses(j_common_ptr state) {
    constexpr int MostPasses = 32;
    if (reinterpret_cast<j_decompress_ptr>(state)->input_scan_number > MostPasses)
        state->err->error_exit(state);
}

// The library leaves by a long jump, so nothing that must be destroyed is made in here.
bool readJpeg(jpeg_decompress_struct& jpeg, jpeg_progress_mgr& progress, std::jmp_buf& wayOut,
              std::string_view bytes, Image& image) {
    if (setjmp(wayOut)) return false;
    jpeg_create_decompress(&jpeg);
    jpeg.progress = &progress;
    jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    jpeg_read_header(&jpeg, TRUE);
    if (!isSensible(jpeg.image_width, jpeg.image_height)) return false;
    jpeg.out_color_space = jpeg.num_components == 4 ? JCS_CMYK : JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    image = Image(static_cast<int>(jpeg.output_width), static_cast<int>(jpeg.output_height));
    while (jpeg.output_scanline < jpeg.output_height) {
        auto* row = reinterpret_cast<JSAMPROW>(&image.at(0, static_cast<int>(jpeg.output_scanline)));
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    return true;
}

std::string decodeJpeg(std::string_view bytes, Image& image) {
    std::jmp_buf wayOut;
    jpeg_error_mgr errors{};
    jpeg_decompress_struct jpeg{.err = jpeg_std_error(&errors), .client_data = &wayOut};
    errors.error_exit = [](j_common_ptr state) {
        std::longjmp(*static_cast<std::jmp_buf*>(state->client_data), 1);
    };
    errors.output_message = [](j_common_ptr) {};
    jpeg_progress_mgr progress{.progress_monitor = limitPasses};
    const bool isRead = readJpeg(jpeg, progress, wayOut, bytes, image);
    if (isRead && jpeg.out_color_space == JCS_CMYK)
        for (std::uint32_t& pixel : image.pixels) {
            // Files with this marker hold what the inks leave of the light, the others the inks.
            const std::uint32_t light = jpeg.saw_Adobe_marker ? pixel : ~pixel;
            pixel = 0xff000000 | scaledBy(light, light >> 24);
        }
    jpeg_destroy_decompress(&jpeg);
    return isRead ? "" : "broken, or too large";
}

// Fewer where the file ends.
std::string bytesAt(std::FILE& file, long place, std::size_t count) {
    std::string bytes(count, '\0');
    const bool isThere = std::fseek(&file, place, SEEK_SET) == 0;
    bytes.resize(isThere ? std::fread(bytes.data(), 1, count, &file) : 0);
    return bytes;
}

// A whole picture may go on behind its end: some tools leave a few bytes there. What lies before `start` may
// hold the end of another one, such as a camera's preview.
bool hasEnd(std::FILE& file, std::string_view end, long start) {
    constexpr long Length = 4096;
    std::fseek(&file, 0, SEEK_END);
    return contains(bytesAt(file, std::max(start, std::ftell(&file) - Length), Length), end);
}

// Both formats write the highest byte first.
unsigned numberOf(std::string_view bytes) {
    unsigned number = 0;
    for (const unsigned char byte : bytes) number = number << 8 | byte;
    return number;
}

std::optional<Image::Extent> extentOf(std::string_view width, std::string_view height) {
    if (!isSensible(numberOf(width), numberOf(height))) return std::nullopt;
    return Image::Extent{static_cast<int>(numberOf(width)), static_cast<int>(numberOf(height))};
}

std::optional<Image::Extent> measureJpeg(std::FILE& file) {
    std::string segment;
    for (long place = 2; (segment = bytesAt(file, place, 9)).size() == 9 && segment[0] == '\xff';
         place += 2 + numberOf(segment.substr(2, 2)))
        if (std::string_view("\xc0\xc1\xc2").find(segment[1]) != std::string_view::npos)  // A frame begins.
            return hasEnd(file, "\xff\xd9", place) ? extentOf(segment.substr(7, 2), segment.substr(5, 2))
                                                   : std::nullopt;
    return std::nullopt;
}

}  // namespace

std::optional<Image::Extent> Image::measure(const std::string& fullPath) {
    const std::unique_ptr<std::FILE, int (*)(std::FILE*)> file(std::fopen(fullPath.c_str(), "rbe"),
                                                               std::fclose);
    if (!file) return std::nullopt;
    const std::string head = bytesAt(*file, 0, 24);
    if (head.size() == 24 && head.starts_with("\x89PNG") && hasEnd(*file, "IEND", 24))
        return extentOf(head.substr(16, 4), head.substr(20, 4));
    if (head.starts_with("\xff\xd8")) return measureJpeg(*file);
    return std::nullopt;
}

std::optional<Image> Image::decode(std::string_view bytes, std::string_view nameForLog) {
    Image image;
    const std::string fault = bytes.starts_with("\x89PNG")    ? decodePng(bytes, image)
                              : bytes.starts_with("\xff\xd8") ? decodeJpeg(bytes, image)
                                                              : "neither PNG nor JPEG";
    if (fault.empty()) return image;
    logWarning("Picture %.*s can't be read: %s", static_cast<int>(nameForLog.size()), nameForLog.data(),
               fault.c_str());
    return std::nullopt;
}
