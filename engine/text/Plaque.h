#pragma once

#include "engine/Sprite.h"
#include "engine/text/Label.h"

// A label on a nine-slice that grows with its text. The two hide and fade together, and an empty text has
// no ground. The node's size and colour are those of the text.
class Plaque : public Label {
public:
    // `padding` lies on each side of the text; the ground is never smaller than its picture.
    Plaque(Ref<Picture> ground, Size padding);

    void draw(Canvas& canvas) const override;

private:
    Ref<NineSlice> m_ground;  // No child: what fades a whole tree, or counts its children, doesn't meet it.
    Size m_padding;
};
