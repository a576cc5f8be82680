#pragma once

#include <vector>

#include "Classes/ViewBase/Guide.h"

class CityButtons;
class CityTown;
class VCity;
struct CityStep;
struct Lesson;

// Gives the lessons that begin in the city. Of those that are due only the first is given: the town is
// brought to its place and held there, a building or a button is lit, and the guide speaks.
class CityGuide {
public:
    CityGuide(VCity& city, CityTown& town, CityButtons& buttons)
        : m_city(city), m_town(town), m_buttons(buttons) {}

    // After so many seconds, in which nothing can be touched. False when none is due.
    bool startDueLesson(double delay);
    // The player has done what was asked; the town can be moved again.
    void stop();
    // Not what merely reaches into the light beside the button that is meant.
    bool lets(const Node* button) const { return !m_guide.isRunning() || button == m_meant.get(); }

    void showEquMergeGuide();

private:
    bool canGive(const Lesson& lesson) const;
    void begin(const Lesson& lesson);
    void give(const std::vector<CityStep>& steps);
    GuideStep stepOf(const CityStep& step, std::function<void()> onward);
    void holdTownAt(float progress);
    void wait(double seconds, std::function<void()> then);
    void revealSmithy();

    VCity& m_city;
    CityTown& m_town;
    CityButtons& m_buttons;
    Guide m_guide;
    Weak<Node> m_meant;  // What the lesson ends with.
    double m_delay = 0;  // Of the next step, while notices are still to be read.
};
