#pragma once

#include "Classes/ModuleBase/Session.h"
#include "Classes/ViewBase/Busy.h"
#include "Classes/ViewBase/Widgets.h"
#include "tests/support/Stage.h"

// A stage with managers of its own, and the overlay that carries what lies above all pages.
class GameTest : public StageTest {
protected:
    GameTest() {
        registerWidgets();
        Ref<Node> overlay = make<Node>();
        overlay->addChild(Connecting::instance());
        overlay->addChild(Loading::instance());
        director.setOverlay(overlay);
        Connecting::show(false);
        Loading::show(false, true);
    }

    Session session;
};
