#pragma once

#include <map>
#include <string>
#include <vector>

// How a figure that looks to the right holds itself at one moment. Units of the drawing, degrees clockwise.
struct Stance {
    float time = 0;  // 0 to 1 of its motion
    float x = 0, y = 0, lean = 0, head = 0;
    float arm = 0, weapon = 0;   // the weapon's and the prop's angles are to the upright, not to the arm
    float offarm = 0, prop = 0;  // the other hand and what it holds
    float stride = 0;            // the legs, against each other
    float sway = 0;              // cape, tail and long hair
    float tilt = 0;              // the whole figure, in a picture
    float tall = 1;              // what it gains in height it loses in breadth
    bool winces = false;
};

struct Gait {
    std::string name;
    int frames;
    bool loops;
    std::vector<Stance> stances;  // from time 0 to 1
};

// A drawing's own motions, by name: the frames, then for each stance its time and the values that differ from
// rest, as in `24 0.3 y=-20 tall=1.1 0.6 tall=0.8`.
using Moves = std::map<std::string, std::vector<std::string>>;

// Every motion that the game asks of a figure, in one way of fighting: swing, thrust, shoot, cast, beast or
// flyer. Its own motions take the place of the style's.
std::vector<Gait> gaitsOf(const std::string& style, const Moves& moves = {});
// How it stands for a picture: card, talk, exclaim, ponder, point, wander, strike, leap or cheer.
Stance portraitStanceOf(const std::string& style, const std::string& pose);
