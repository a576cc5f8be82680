#pragma once

#include "Classes/Modules/Player/Tutorial/Lesson.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"

// The lessons that pass through several rooms. One that a single room owns is declared and written there, and
// only named in Wiring/LessonOrder.cpp.
namespace Lessons {

extern const Lesson Summoning, Lineup, Campaign, BackToBattle, ForcedElsewhere;
extern const Lesson Strengthening, Wearing, Awakening, Potential, Support;
extern const Lesson Forging, Merging, MakingSpirit, WearingSpirit;
extern const Lesson Event888, SevenDays, Tasks, Titles;
extern const Lesson Drift, Farm, Guild, Arena;

// --- Phases
constexpr std::string_view Begun = MTutorial::Begun;    // It goes on, whatever the server has marked.
constexpr std::string_view UsingEye = "eye";            // Of the drift: in the dialog that uses it.
constexpr std::string_view LinedUp = "lined up";        // Of the arena: an opponent is next.
constexpr std::string_view Ending = MTutorial::Ending;  // Done but for its closing words.

}  // namespace Lessons
