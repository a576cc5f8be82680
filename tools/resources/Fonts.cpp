/*
 * Paints a bitmap font: one small canvas for each letter, joined on a sheet, with a text file that
 * tells where each lies and how far the pen moves. The letter lines are collected while the sheet
 * fills, but written last, because the header before them needs the sheet's final size.
 */
#include <cmath>
#include <fstream>
#include <stdexcept>

#include "Recipe.h"
#include "Sheet.h"

namespace {

// Splits UTF-8 into code points: a byte of the form 10xxxxxx continues the letter before it. The
// text must not begin with such a byte, as there would be no letter to add it to.
std::vector<std::string> lettersOf(const std::string& text) {
    std::vector<std::string> letters;
    for (char c : text)
        if ((c & 0xc0) == 0x80)
            letters.back() += c;
        else
            letters.emplace_back(1, c);
    return letters;
}

// The first byte loses its length marker, and each later one adds six bits. For é, the bytes C3
// A9, that is 3 << 6 | 0x29 = 233.
unsigned codeOf(const std::string& letter) {
    const unsigned char first = letter[0];
    unsigned code = first < 0x80 ? first : first & (0x7f >> letter.size());
    for (size_t i = 1; i < letter.size(); ++i) code = code << 6 | (letter[i] & 0x3f);
    return code;
}

}  // namespace

// Coloured letters with an edge, as a picture and the text form of a .fnt file beside it.
std::vector<std::string> makeFont(const Recipe& recipe, const std::filesystem::path& folder) {
    const float size = recipe.number("size", 40), edge = recipe.number("rim", size * 0.07f);
    const Color color = recipe.color("color", "gold");
    // The margin holds the edge and a little more on each side. Size 40 gives an edge of 2.8, a
    // margin of ceil(4.4) = 5 and a height of 46 + 10 = 56.
    const int margin = int(std::ceil(edge + size * 0.04f)), height = int(size * 1.15f) + 2 * margin;
    const std::filesystem::path path = folder / recipe.path,
                                image = std::filesystem::path(recipe.path).replace_extension(".png");

    Sheet sheet(512);
    std::string lines;
    const std::vector<std::string> letters = lettersOf(recipe.text("letters", "0123456789+-*/%:,. x"));
    for (const std::string& letter : letters) {
        // The game writes * for a multiplication sign.
        const std::string shown = letter == "*" ? "×" : letter;
        const float advance = widthOf(shown, size);
        Canvas canvas(int(std::ceil(advance)) + 2 * margin, height);
        canvas.write(shown,
                     {.at = {float(margin), height / 2.f},
                      .size = size,
                      .paint = Paint(mix(color, colorOf("white"), 0.6f), color, height * 0.2f, height * 0.8f),
                      .edge = recipe.color("edge", "ink"),
                      .edgeWidth = edge,
                      .fromLeft = true});
        const Sheet::Place place = sheet.add(canvas);
        char line[200];
        // The id comes from the letter of the recipe, not from the sign shown, so × is found under
        // *. The negative xoffset takes back the margin left of the pen, and the edge widens the
        // advance so that neighbours' edges have room.
        std::snprintf(
            line, sizeof line,
            "char id=%u x=%d y=%d width=%d height=%d xoffset=%d yoffset=0 xadvance=%d page=0 chnl=0\n",
            codeOf(letter), place.x, place.y, place.width, place.height, -margin,
            int(std::lround(advance + edge)));
        lines += line;
    }
    const Canvas joined = sheet.joined();
    joined.savePng(folder / image);
    std::ofstream(path)
        << "info face=\"" << path.stem().string() << "\" size=" << size
        << " bold=0 italic=0 charset=\"\" unicode=1 stretchH=100 smooth=1 aa=1 padding=0,0,0,0 spacing=2,2\n"
        << "common lineHeight=" << height << " base=" << int(height / 2.f + size * 0.36f)
        << " scaleW=" << joined.width() << " scaleH=" << joined.height() << " pages=1 packed=0\n"
        << "page id=0 file=\"" << image.filename().string() << "\"\n"
        << "chars count=" << letters.size() << "\n"
        << lines;
    return {recipe.path, image.string()};
}
