#pragma once

#include "Classes/ModuleBase/Session.h"
#include "Classes/Wiring/ManagerLists.h"
#include "Classes/Wiring/Widgets.h"
#include "Classes/Wiring/Wiring.h"
#include "engine/Director.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/core/JsonValue.h"
#include "engine/draw/Canvas.h"
#include "tests/support/Tables.h"
#include "tests/support/TempDir.h"

// Everything is open, no lesson is due, and there is news of all kinds.
inline constexpr const char* Veteran =
    R"({"player": {"uid": "7", "name": "百战老将", "level": 40, "exp": 14100, "gold": 20000,
    "coin": 2000000, "guild_gp": 2000, "leader_card": "card_4101", "inbox_num": 3, "friend_gift": 1, "chat_id": 1,
    "guide": {"step": 6, "pemoki_step": {"start": 1, "eye": 1, "slide": 1, "chest": 1, "boss": 1, "ending": 1,
        "guide888": 1, "growup_task": 1, "swear_new": 1, "title": 1, "enter_farm": 1, "get_farm_resource": 1,
        "clan": 1, "arena": 1, "spirit_exchange": 1, "spirit_equip": 1}}}})";

// The veteran, logged in, in made-up time.
struct Stay {
    Stay() {
        Files::setWritableDir(dir.path());
        Files::setSearchPaths({"general/download/images", "general/download", "general/images", "general"});
        Clock::takeOver(now);
        wireFeatures();
        registerWidgets();
        director.setOverlay(make<Node>());
        loadAllTables();
        ManagerLists::merge(JsonValue::parse(Veteran));
    }
    ~Stay() {
        director.close();
        Clock::giveBack();
    }

    void pass(int frames, double seconds = 1.0 / 60) {
        for (int i = 0; i < frames; ++i) {
            Clock::takeOver(now += seconds);
            director.step(seconds);
            director.draw(canvas);
        }
    }

    TempDir dir;
    double now = 1704254400;
    Director director;
    Session session;
    Canvas canvas;
};
