/*
 * Dims the whole layer evenly, then lays a second coat over its top 90 units, which fades out in
 * the 80 units below them.
 */
#include "Classes/ViewBase/Pieces/DialogShade.h"

void DialogShade::draw(Canvas& canvas) const {
    constexpr float Bars = 90, Fading = 80;
    const Paint clear{.color = color(), .opacity = 0};
    const Paint dark{.color = color(), .opacity = static_cast<std::uint8_t>(opacity())};
    const float width = size().width, foot = size().height - Bars;
    ColorLayer::draw(canvas);
    canvas.gradient({0, foot, width, Bars}, {dark, dark, dark, dark});
    canvas.gradient({0, foot - Fading, width, Fading}, {clear, clear, dark, dark});
}
