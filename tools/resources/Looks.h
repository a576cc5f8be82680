#pragma once

#include "Canvas.h"
#include "Recipe.h"
#include "Registry.h"

// A look fills the canvas from the values of its line in a list of pictures.
using Looks = Registry<void (*)(Canvas&, const Recipe&)>;

// The colour, lighter at the top and darker at this height.
Paint gradient(Color color, float height, float light = 0.18f, float dark = 0.3f);
Paint goldPaint(float y, float height);
// A rounded plate that fills the picture: soft gradient, light upper edge, thin border. Gives its inside.
Shape plate(Canvas& canvas, const Paint& ground, float radius, const Paint& border, float borderWidth = 2);
// The line's "text" in gold, if it has one.
void caption(Canvas& canvas, const Recipe& recipe, float size, Point at);
// The same as the name of an icon, in white. The kit's emblems have theirs alike.
void iconName(Canvas& canvas, const Recipe& recipe, float size, Point at);
// A symbol with its shadow.
void sign(Canvas& canvas, const std::string& name, Point at, float radius, const Paint& paint,
          float degrees = 0);
