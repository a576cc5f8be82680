#pragma once

#include "engine/At.h"
#include "engine/Node.h"

// A hero's grade as a row of stars. It is as wide as they are, 36 points each, and stands by its anchor.
class HeroStars : public Node {
public:
    void setGrade(int grade);
};

void showStars(At stars, int grade);

// How far a hero is awakened: four pips, or for those who can go further a sign and "2/6". As wide as what it
// shows, 40 points high; it stands by its anchor.
class AwakeMarks : public Node {
public:
    // `coming` more levels blink.
    void show(int level, int cap, int coming = 0);
    // Goes from one level to the other, pip by pip, after a delay. Gives the seconds until it is over.
    double rise(int from, int to, int cap, double delay);

private:
    void showPips(int level, int cap, int coming);
    void showCount(int level, int cap, int coming);
};
