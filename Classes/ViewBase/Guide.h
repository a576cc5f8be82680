#pragma once

#include <vector>

#include "engine/Node.h"

class Sprite;
class UITutorial;

// One step of a lesson: what is lit, where the pointer stands, who speaks.
struct GuideStep {
    enum Light { Dark, Round, Square, Thin };
    enum Pointer { None, Hand, Up, Right, Down };

    static Ref<Node> spriteOf(Light light);  // Null for the first of each.
    static Ref<Sprite> spriteOf(Pointer pointer);

    Weak<Node> lit;
    bool clickable = false;  // The player is to touch it; everything else is blocked either way.
    Light light = Square;
    Pointer pointer = None;
    int seat = 0;  // Of the pointer at what is lit, as UITutorialTarget counts them.
    double delay = 0.3;
    Ref<Node> speech;    // Above the shade. Alone it needs a button that leads on.
    Weak<Node> alsoLit;  // A second thing, only to be looked at.
    Light alsoLight = Thin;
};

// A lesson as rows of data, kept by the page that gives it:
//     m_guide.start({{.lit = m_pNodeTeam}, {.lit = m_pMenuItemBack, .clickable = true}});
// Whatever the player was to do calls next(). It rests while another page is pushed over its own, and the end
// of the page is also the end of its lesson.
class Guide {
public:
    Guide() = default;
    Guide(const Guide&) = delete;
    ~Guide();

    void start(std::vector<GuideStep> steps);
    void next();
    void stop();
    bool isRunning() const { return m_step < m_steps.size(); }

private:
    class Watch;

    void show();
    void uncover();
    void hide();
    void rest();

    std::vector<GuideStep> m_steps;
    std::size_t m_step = 0;
    Weak<UITutorial> m_overlay;
    bool m_wasCovered = false;  // At the last look.
    Weak<Watch> m_watch;
};
