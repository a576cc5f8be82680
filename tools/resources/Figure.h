#pragma once

#include "Canvas.h"
#include "Recipe.h"

// A small hero in a robe, drawn in parts so that he can stand on a card and walk in an animation. One unit is
// the radius of his head; the whole is about 4.6 high.
class Figure {
public:
    enum Part { Shadow, Cape, BackLeg, FrontLeg, BackArm, Body, Head, FrontArm, PartCount };

    // Takes the colours of the line, or some that go together.
    explicit Figure(const Recipe& recipe);

    // With its joint at the given place.
    void drawPart(Canvas& canvas, Part part, Point joint, float unit) const;
    // Standing, with the chin at the given place.
    void draw(Canvas& canvas, Point chin, float unit) const;

    // Where a part's joint is, from the chin, in units.
    static Point jointOf(Part part);

private:
    void drawHead(Canvas& canvas, Point joint, float unit) const;
    void drawBody(Canvas& canvas, Point joint, float unit) const;

    Color m_hair, m_robe, m_trim;
    bool m_longHair;
};
