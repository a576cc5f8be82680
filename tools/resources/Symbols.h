#pragma once

#include <string>

#include "Canvas.h"

// A sign that fills about the square from -1 to 1; throws when there is none of that name.
Shape symbolOf(const std::string& name);
