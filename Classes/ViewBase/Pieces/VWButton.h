#pragma once

#include <string>

#include "Classes/ViewBase/VWidget.h"

class CCHierarchiesSprite;

// The look of a button that glows: two animations of download/animates/button/ on each other.
class VWButton : public VWidget {
public:
    // Null when the picture of one can't be read.
    static Ref<VWButton> create(const std::string& front, const std::string& back);
    // The same, laid on a page's main button, to which it then belongs. Null without either.
    static VWButton* layOn(Node* button, const std::string& front, const std::string& back = "bottom");

    // Lights up once, from the start again if it still does.
    void highLight();

    // A button that says "not now" doesn't glow.
    void visit(Canvas& canvas) const override;

private:
    Ref<CCHierarchiesSprite> m_front;
};
