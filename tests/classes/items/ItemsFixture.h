#pragma once

#include "engine/core/Settings.h"
#include "engine/core/Text.h"
#include "tests/support/Game.h"
#include "tests/support/Requests.h"
#include "tests/support/Tables.h"
#include "tests/support/TempDir.h"

// The game's own tables, and a server that the test speaks for.
class ItemsTest : public GameTest {
protected:
    ItemsTest() {
        Files::setWritableDir(dir.path());
        Settings::device().open(dir / "settings.json");
        loadAllTables();
    }

    static void reply(const std::string& data) { ManagerLists::merge(JsonValue::parse(data)); }
    static void hold(const std::string& items) { reply(R"({"bag": {"data": )" + items + "}}"); }
    static void own(const std::string& pieces) { reply(R"({"equip": {"equip_list": )" + pieces + "}}"); }

    // The commands that wait, which are then answered with nothing.
    std::string sent() { return requests.answerAll(); }

    TempDir dir;
    Requests requests{log};
};
