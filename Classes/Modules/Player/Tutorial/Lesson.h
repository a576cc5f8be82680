#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/Modules/Town/City/Building.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"

struct Feature;

// What a lesson shows at one place: a page, or a moment on a page.
struct LessonStep {
    std::string_view place;
    std::string_view lit;  // A member of the page's scene file; none: the node that the page hands over.
    const char* words = nullptr;
    GuideStep::Light light = GuideStep::Square;
    GuideStep::Pointer pointer = GuideStep::Right;
    int seat = 1;
    double delay = 0.3;
    Vec2 npc = VWTutorialNPC::POS_NPC_LEFT_DOWN;
    Vec2 text = VWTutorialNPC::POS_TEXT_MIDDLE_UP;
    std::string_view alsoLit;
    std::optional<Vec2> ok;    // The player is only to read, goes on here,
    void (*then)() = nullptr;  // and this follows.
};

struct CityStep {
    enum Side { Left, Right };

    std::optional<Building> building;  // What is lit: this,
    const Feature* button = nullptr;   // or the button that leads there, or nothing.
    Side pointer = Right;
    const char* words = nullptr;
    Side speaker = Left;
    Vec2 text = VWTutorialNPC::POS_TEXT_MIDDLE_UP;
    std::optional<Vec2> ok;  // The player is only to read, and goes on here.
    double delay = 0.3;
};

// How a lesson begins when the player arrives in the city.
struct InCity {
    static constexpr std::string_view Place = "city";

    std::optional<float> scroll;
    void (*prepare)(ForView<> ready) = nullptr;  // Fetches what the lesson needs.
    std::vector<CityStep> steps;
    std::optional<Building> enters;  // In place of steps.
};

// A lesson is a row: when it is wanted, and what it shows at each place that it passes. A page only says
// where the player is, and knows none of them:
//     Lesson::teach("house", this, m_guide);
// No place gives a lesson more than twice a login. At the third time it is let go everywhere: the player may
// lack what it needs, and would be led round in a circle with no way to earn that. Only the forced tutorial
// insists.
struct Lesson {
    const char* name;
    bool (*isWanted)();
    std::optional<InCity> city;
    std::string (*hero)() = nullptr;  // The type to which it leads in the hero bag.
    std::vector<LessonStep> steps;

    // Of those that are due at one place the first is given. The list is in Wiring/LessonOrder.cpp.
    static std::span<const Lesson* const> all();
    // Gives the step for this place, if a lesson is due there and what it lights can be seen.
    static bool teach(std::string_view place, Node* page, Guide& guide);
    // The same in two halves, for a page that has to get ready: the due lesson, if any, with a try used up;
    static const Lesson* visit(std::string_view place);
    // and its step, also after the lesson's end.
    void show(std::string_view place, Node* page, Guide& guide) const;

    bool isDue() const;
    // Has the place a try left? If not, the lesson is let go. takeTry() also uses it up.
    bool holdsAt(std::string_view place) const;
    bool takeTry(std::string_view place) const;

    // What its pages tell each other; the server knows nothing of it. At a login there is none.
    void setPhase(std::string_view phase) const;
    bool isInPhase(std::string_view phase) const;
};
