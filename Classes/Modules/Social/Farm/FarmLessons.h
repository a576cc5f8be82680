#pragma once

#include "Classes/Modules/Player/Tutorial/Lesson.h"

// The lessons that begin on the farm, beside Lessons::Farm, which leads there.
namespace Lessons {
extern const Lesson Sowing, Watering, Spring, Expedition;
}
