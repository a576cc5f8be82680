#pragma once

#include "Classes/ModuleBase/Session.h"
#include "Classes/Wiring/ManagerLists.h"
#include "Classes/Wiring/Widgets.h"
#include "Classes/Wiring/Wiring.h"
#include "engine/Director.h"
#include "engine/core/Files.h"
#include "engine/core/JsonValue.h"
#include "engine/draw/Canvas.h"
#include "tests/support/Tables.h"
#include "tests/support/TempDir.h"

// The stage with managers and tables of its own, as after a login, and without a window.
struct GameStage {
    GameStage() {
        Files::setWritableDir(dir.path());
        Files::setSearchPaths({"general/download/images", "general/download/formula", "general/download",
                               "general/images", "general"});
        wireFeatures();
        registerWidgets();
        director.setOverlay(make<Node>());
        loadAllTables();
    }
    ~GameStage() { director.close(); }

    // All of a frame but the drawing by the graphics.
    void showFrame(double seconds = 1.0 / 60) {
        director.step(seconds);
        director.draw(canvas);
    }

    TempDir dir;
    Director director;
    Session session;
    Canvas canvas;
};
