#pragma once

#include <cmath>
#include <string>
#include <vector>

#include "Canvas.h"
#include "Recipe.h"
#include "Registry.h"

constexpr int frameRate = 24;  // unless a clip has its own

// Pixels from the animation's origin, y downwards; degrees clockwise.
struct Pose {
    int frame = 0;
    float x = 0, y = 0, angle = 0, scale = 1, alpha = 1;
    float stretch = 1;  // of the height, on top of the scale
};

struct Picture {
    std::string name;
    Canvas canvas;
    Point joint;  // the point that a pose places and turns around
};

struct Layer {
    size_t picture;
    std::vector<Pose> poses;  // by frame; what lies between two is interpolated
};

struct Motion {
    std::string name;
    int start, length;
    bool loop;
};

// A cut-out animation: pictures, and how they move.
struct Clip {
    std::vector<Picture> pictures;
    std::vector<Layer> layers;  // topmost first
    std::vector<Motion> motions;
    std::vector<std::pair<int, std::string>> events;
    int framesPerSecond = frameRate;
    int sheetWidth = 512;

    int length() const { return motions.empty() ? 0 : motions.back().start + motions.back().length; }
};

inline float wave(float turns) { return std::sin(turns * 2 * float(M_PI)); }

// A kind makes a clip from the values of its line in a list of animations.
using AnimationKinds = Registry<Clip (*)(const Recipe&)>;
