/*
 * The ground that the hero tests stand on: it loads the tables and feeds the managers with replies
 * in the server's form, so tests reach the managers the way a real reply would. What a helper
 * sends is merged into what is there, so later calls build on earlier ones.
 */
#pragma once

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Wiring/ManagerLists.h"
#include "engine/Director.h"
#include "tests/support/Managers.h"
#include "tests/support/Tables.h"

// The packaged cast, and a player of level 1 who leads with card_4101 and owns whom the test says.
class HeroTest : public ManagerTest {
protected:
    using Keys = MHero::Keys;

    HeroTest() {
        loadAllTables();
        receive(R"({"player": {"uid": "1", "name": "甲", "level": 1, "leader_card": "card_4101"}})");
    }

    // A failed ASSERT leaves this function but not the test that called it.
    static void receive(const std::string& data) {
        std::string error;
        ManagerLists::merge(JsonValue::parse(data, &error));
        ASSERT_EQ(error, "");
    }
    // A free hero of level 1, unless `members` says otherwise.
    static void own(const std::string& key, int number, const std::string& members = "") {
        // `members` is the inside of a JSON object without its braces, and is laid over these
        // defaults last, so it can replace any of them.
        JsonValue hero = JsonValue::parse(R"({"level": 1, "max_lv": 50, "status": 1})");
        hero.set("sid", "card_" + std::to_string(number));
        Module::updateData(hero, JsonValue::parse("{" + members + "}"));
        receive(R"({"samurai": {"samurai": {")" + key + R"(": )" + hero.write() + "}}}");
    }
    // Teams and slots count from 0 here and from 1 in the data: team 0 and its first hero become
    // "1" and "1". An empty key is sent as an empty slot, and the heroes named lose the free
    // status that `own` gave them.
    static void lineUp(int team, const Keys& keys) {
        JsonValue data;
        JsonValue& list = data.edit("samurai").edit("lineup").edit(std::to_string(team + 1)).edit("list");
        for (std::size_t slot = 0; slot < keys.size(); ++slot) list.set(std::to_string(slot + 1), keys[slot]);
        for (const std::string& key : keys)
            if (!key.empty()) data.edit("samurai").edit("samurai").edit(key).set("status", 0);
        ManagerLists::merge(data);
    }
    // The written table takes the place of the packaged one of that name, but not before
    // everything is loaded again.
    void useTable(const std::string& name, const std::string& rows) {
        dir.write("download/json/" + name, rows);
        loadAllTables();
    }

    Director director;
};
