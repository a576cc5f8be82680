#pragma once

#include <string_view>

#include "engine/text/Label.h"

// A text with an outline, which can be read on any ground: words over fighters, tips, captions.
class StrokeLabel {
public:
    struct Look {
        float size = 24;
        Color color;
        float width = 2;  // Of the outline.
        Color outline{0, 0, 0};
        Size box;
        AlignX alignX = AlignX::Middle;
        AlignY alignY = AlignY::Middle;
        const char* font = "";
    };

    static Ref<Label> createLabel(std::string_view text, const Look& look);
};
