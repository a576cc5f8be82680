#pragma once

#include <string>
#include <string_view>

#include "engine/Node.h"

// A text made of the pictures of a bitmap font (the text form of .fnt files). Each glyph is a sprite of
// its own, a child with its index as tag, and may be moved, scaled or faded by itself.
class BitmapLabel : public Node {
public:
    BitmapLabel(std::string_view text, std::string_view fontFile);

    const std::string& text() const { return m_text; }
    void setText(std::string_view text);
    const std::string& fontFile() const { return m_fontFile; }
    void setFontFile(std::string_view fontFile);

    void setOpacity(int opacity) override;
    void setColor(Color color) override;
    std::string shownText() const override { return m_text; }

private:
    void arrange();

    std::string m_text;
    std::string m_fontFile;
};
