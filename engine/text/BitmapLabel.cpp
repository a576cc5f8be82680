/*
 * Shows text as a row of sprites cut from a bitmap font's page, one for each character that the
 * font has. readFont() reads the font's description line by line, and findFont() keeps the result
 * so that labels share it. arrange() throws the sprites away and builds them anew from the text
 * and the font, so whatever changes either has to call it. Opacity and colour are passed to the
 * present sprites by their setters and to new ones by arrange().
 */
#include "engine/text/BitmapLabel.h"

#include <algorithm>
#include <map>
#include <memory>
#include <unordered_map>

#include "engine/Sprite.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace {

struct BitmapFont {
    struct Glyph {
        Ref<Picture> picture;
        Vec2 offset;  // Of the picture's top left, from the pen at the top of the line, downwards.
        float advance = 0;
    };
    float lineHeight = 0;
    std::unordered_map<char32_t, Glyph> glyphs;
    // From the previous character and the one that follows it to the change in the pen's position.
    // An ordered map, since the standard library has no hash for pairs.
    std::map<std::pair<char32_t, char32_t>, float> kernings;
};

// "char id=48 x=1 file="a b.png"" as a map from name to value.
std::map<std::string, std::string> readFields(std::string_view line) {
    std::map<std::string, std::string> fields;
    for (auto equals = line.find('='); equals != std::string_view::npos; equals = line.find('=')) {
        // The name runs from the last blank before the = up to it. Without a blank, npos + 1 wraps
        // to 0 and the name starts at the line's beginning.
        const std::string name(
            line.substr(line.find_last_of(" \t", equals) + 1, equals - line.find_last_of(" \t", equals) - 1));
        line.remove_prefix(equals + 1);
        const bool quoted = line.starts_with('"');
        if (quoted) line.remove_prefix(1);
        const auto end = std::min(line.find(quoted ? '"' : ' '), line.size());
        // Takes a quoted value whole, so blanks and = in a file name don't start another field.
        // The closing quote stays behind, but the next name begins after a blank and so leaves it
        // out.
        fields[name] = std::string(line.substr(0, end));
        line.remove_prefix(end);
    }
    return fields;
}

std::shared_ptr<BitmapFont> readFont(const std::string& file) {
    const auto text = Files::read(file);
    if (!text) {
        logWarning("No bitmap font %s", file.c_str());
        return nullptr;
    }
    auto font = std::make_shared<BitmapFont>();
    // The page read last. Characters are cut from it, so those that come before a usable page are
    // skipped.
    Ref<Picture> page;
    for (const std::string& line : split(*text, "\r\n")) {
        auto fields = readFields(line);
        const auto number = [&](const char* name) {
            return static_cast<float>(
                std::clamp(leadingInt(fields[name]), -Image::LongestSide, Image::LongestSide));
        };
        const auto character = [&](const char* name) {
            return static_cast<char32_t>(leadingInt(fields[name]));
        };
        if (line.starts_with("common ")) {
            font->lineHeight = number("lineHeight");
        } else if (line.starts_with("page ")) {
            // "fonts/big.fnt" gives "fonts/". Without a slash, npos + 1 wraps to 0 and the folder
            // is empty.
            const std::string folder = file.substr(0, file.rfind('/') + 1);
            if (const auto path = Files::safePath(folder, fields["file"])) page = Picture::find(*path);
        } else if (line.starts_with("char ") && page) {
            const Rect place{number("x"), number("y"), number("width"), number("height")};
            font->glyphs[character("id")] = {
                make<Picture>(page, place), {number("xoffset"), number("yoffset")}, number("xadvance")};
        } else if (line.starts_with("kerning ")) {
            font->kernings[{character("first"), character("second")}] = number("amount");
        }
    }
    return font;
}

std::shared_ptr<BitmapFont> findFont(const std::string& file) {
    static std::unordered_map<std::string, std::shared_ptr<BitmapFont>> fonts;
    static int generation = 0;
    if (generation != Picture::generation()) fonts.clear();  // They were read from files that are gone.
    generation = Picture::generation();
    auto& font = fonts[file];
    // A font that couldn't be read stays null in the table, so the next label that asks tries the
    // file again.
    if (!font) font = readFont(file);
    return font;
}

}  // namespace

BitmapLabel::BitmapLabel(std::string_view text, std::string_view fontFile)
    : m_text(text), m_fontFile(fontFile) {
    setAnchor({0.5f, 0.5f});
    arrange();
}

void BitmapLabel::setText(std::string_view text) {
    if (text == m_text) return;
    m_text = text;
    arrange();
}

// Arranges even when the name is the same, which also brings in a font that findFont() has read
// anew.
void BitmapLabel::setFontFile(std::string_view fontFile) {
    m_fontFile = fontFile;
    arrange();
}

void BitmapLabel::arrange() {
    removeAllChildren();
    const auto font = findFont(m_fontFile);
    // Without a font the label is left with no sprites and no size.
    if (!font) return setSize({});
    float x = 0;
    int index = 0;
    char32_t previous = 0;
    // Counts characters without a glyph too, so a sprite's index is its character's place in the
    // text.
    for (std::string_view rest = m_text; !rest.empty(); ++index) {
        const char32_t character = takeCharacter(rest);
        const auto glyph = font->glyphs.find(character);
        // Leaves the pen and `previous` alone, so the characters on either side of a missing one
        // are kerned as neighbours.
        if (glyph == font->glyphs.end()) continue;
        if (const auto kerning = font->kernings.find({previous, character}); kerning != font->kernings.end())
            x += kerning->second;
        const auto& [picture, offset, advance] = glyph->second;
        Ref<Sprite> sprite = make<Sprite>(picture);
        // The font measures down from the top of the line to the picture's top, while the position
        // is that of the sprite's centre, counted upwards. With a line height of 40, an offset of
        // 6 and a picture 20 high, y is 40 - 6 - 10 = 24.
        sprite->setPosition(x + offset.x + picture->size().width / 2,
                            font->lineHeight - offset.y - picture->size().height / 2);
        // New sprites know nothing of what was set on the label before, so they get it here.
        sprite->setOpacity(opacity());
        sprite->setColor(color());
        addChild(sprite, 0, index);
        x += advance;
        previous = character;
    }
    // The width is where the pen ends up, not where the last picture does.
    setSize({x, font->lineHeight});
}

void BitmapLabel::setOpacity(int opacity) {
    Node::setOpacity(opacity);
    for (const auto& glyph : children()) glyph->setOpacity(opacity);
}

void BitmapLabel::setColor(Color color) {
    Node::setColor(color);
    for (const auto& glyph : children()) glyph->setColor(color);
}
