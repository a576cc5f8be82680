#pragma once

#include "engine/Layer.h"

// What dims the page under a dialog. It is darkest where a page has its title and bars, which would look out
// above the dialog.
class DialogShade : public ColorLayer {
public:
    explicit DialogShade(int opacity = 192) : ColorLayer({0, 0, 0}, opacity) {}

    void draw(Canvas& canvas) const override;
};
