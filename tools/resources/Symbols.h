#pragma once

#include <string>

#include "Canvas.h"
#include "Registry.h"

using Symbols = Registry<Shape>;

// A sign that fills about the square from -1 to 1; throws when there is none of that name.
Shape symbolOf(const std::string& name);

// Corners at 0.92 and at `inner` from the middle.
Shape star(int points, float inner);
// The same shape several times around the middle.
Shape around(const Shape& shape, int times);
