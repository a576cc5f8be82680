#pragma once

#include <span>

#include "Drawing.h"
#include "Gaits.h"
#include "tools/resources/Clip.h"

// A drawing whose strokes hang on bones: a hero or a beast that can stand for a picture or move in a clip.
// Its feet are at the origin; from the front it looks to the right, from the rear to the left.
class Puppet {
public:
    Puppet(Drawing drawing, Stroke::Side side);

    // Without the shadow on the ground.
    std::vector<Stroke> posed(const Stance& stance) const;
    // `detail`: pixels of its pictures to a point.
    Clip animated(std::span<const Gait> gaits, float scale, float detail) const;

    const Drawing& drawing() const { return m_drawing; }
    std::string style() const { return m_drawing.text("style", "swing"); }
    bool isPerson() const { return m_drawing.joints.empty(); }

private:
    struct Part {
        std::string bone;
        std::vector<Stroke> strokes;  // around the joint
    };

    Point jointOf(const std::string& bone) const;
    Placing placingOf(const std::string& bone, const Stance& stance) const;
    void addPoses(Layer& layer, const std::string& bone, const Gait& gait, int start, float scale) const;

    Drawing m_drawing;
    bool m_isMirrored;
    std::vector<Part> m_parts;  // the farthest first
};
