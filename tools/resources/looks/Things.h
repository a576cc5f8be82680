#pragma once

#include <string>
#include <vector>

#include "tools/resources/Canvas.h"

// A thing that can be owned, drawn as parts that lie on each other in the square from -1 to 1.
struct Thing {
    // Main and Accent are the recipe's colours; the others are what their names say.
    enum Stuff { Main, Accent, Gold, Wood, Steel, Paper, Dark, Shine };
    struct Part {
        Shape shape;
        Stuff stuff = Main;
        bool isFlat = false;  // Painted on what lies below: no outline, no shading.
    };

    std::vector<Part> parts;
    float degrees = 0;  // Long things lie aslant, and have the diagonal for themselves.
};

// Throws when there is none of that name.
const Thing& thingOf(const std::string& name);
