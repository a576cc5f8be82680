#pragma once

#include "Classes/Modules/Player/Tutorial/Lesson.h"

// The lessons that pass through several rooms. One that a single room owns is declared and written there, and
// only named in Wiring/LessonOrder.cpp.
namespace Lessons {

extern const Lesson Summoning, Lineup, Campaign, BackToBattle, ForcedElsewhere;
extern const Lesson Strengthening, Wearing, Awakening, Potential, Support;
extern const Lesson Forging, Merging, MakingSpirit, WearingSpirit;
extern const Lesson Event888, SevenDays, Tasks, Titles;
extern const Lesson Drift, Farm, Guild, Arena;

// The phase of one that is done but for its closing words.
constexpr std::string_view Ending = "ending";

}  // namespace Lessons
