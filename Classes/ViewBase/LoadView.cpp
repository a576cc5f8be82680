/*
 * Gives a pressed scale of 1.1 to each image button in a tree that has no face for its selected
 * state.
 */
#include "Classes/ViewBase/LoadView.h"

#include "libs/UI/UIMenu.h"
#include "libs/UI/UITool.h"

void pressButtons(Node& node) {
    constexpr float PressedScale = 1.1f;
    UITool::walk(node, [](Node& each) {
        auto* item = dynamic_cast<UIMenuItemImage*>(&each);
        if (item && !item->face(MenuItem::Selected)) item->setSelectedScale(PressedScale);
    });
}
