// A wave of 3 against 10 in which every action is a skill, beside a bare LuaJIT program that builds the same
// argument tables and calls the same script as often.
#include <lua.hpp>

#include "Classes/Battle/Rules/Battle.h"
#include "Classes/Battle/Rules/Skills/Formula.h"
#include "Classes/Battle/Rules/Teams.h"
#include "benchmarks/Bench.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace {

// Both the wave's max_round and the loop of the bare program take this number; if they differed,
// the ratio would compare unequal work.
constexpr int rounds = 30;

JsonValue fighterWith(const JsonValue& skills, const std::string& sid) {
    JsonValue unit = JsonValue::parse(
        R"({"hp": 900000, "hp_max": 900000, "attack": 300, "defense": 60, "velocity": 100, "lucky": 10, "stype": 1})");
    unit.set("id", sid);
    unit.set("sid", sid);
    JsonValue sweep = skills["skill_2004"];
    sweep.remove("samurai_condition");
    // The sweep goes in without its samurai_condition, for cards and monsters alike, while
    // skill_1401 under "99" keeps its whole entry.
    unit.edit("skills").edit("1").set("skill_2004", sweep);
    unit.edit("skills").edit("99").set("skill_1401", skills["skill_1401"]);
    return unit;
}

JsonValue fullestWave(const JsonValue& skills) {
    JsonValue data =
        JsonValue::object({{"max_round", rounds}, {"rand_list", JsonValue::list({7000, 20, 4100})}});
    for (int pos = 1; pos <= 10; ++pos) {
        const std::string slot = std::to_string(pos);
        data.edit("enemy").edit("lineup").set(slot, fighterWith(skills, "monster_" + slot));
        if (pos > 3) continue;
        // The enemy's lineup holds the fighters themselves, but the own one holds only keys into
        // "samurai": for pos 2, lineup "2" is "2" and samurai "2" is card_2. From pos 4 on there
        // are only monsters.
        data.edit("corps").edit("lineup").set(slot, slot);
        data.edit("corps").edit("samurai").set(slot, fighterWith(skills, "card_" + slot));
    }
    return data;
}

// Writes a value as a Lua table constructor, calling itself for what is nested: the list [1, null]
// becomes {1,nil,}. Lua allows the comma before the closing brace.
std::string constructorOf(const JsonValue& value) {
    if (!value.isList() && !value.isObject()) return value.isNull() ? "nil" : value.write();
    std::string text = "{";
    for (const JsonValue& item : value.items()) text += constructorOf(item) + ",";
    // The quoted name in brackets keeps a key such as "1" a string; a bare 1 would be a different
    // key in Lua.
    for (const auto& [name, member] : value.members())
        text += "[" + JsonValue(name).write() + "]=" + constructorOf(member) + ",";
    return text + "}";
}

// A function "wave" that makes the calls of so many rounds.
std::string bareProgram(const JsonValue& data) {
    using Values = rules::Teams::Values;
    rules::Teams teams(data, rules::rulesOf(Battle_Pattern::Campaign));
    std::string calls;
    for (const TeamType team : {TeamType::Own, TeamType::Enemy}) {
        const JsonValue input = JsonValue::object({
            {"team", teams.getDocument(team, Values::Live)},
            {"enemy", teams.getDocument(getOtherTeam(team), Values::Live)},
            {"base_team", teams.getDocument(team, Values::AtLoad)},
            {"base_enemy", teams.getDocument(getOtherTeam(team), Values::AtLoad)},
            {"skill_info", teams.all().front().skills.getSkill("skill_2004")->info},
            {"fire_idx", "1"},
            {"sname", "skill_2004"},
            {"stype", "1"},
            {"section", 1},
            {"round", 1},
            {"store", JsonValue::object()},
        });
        // The constructor stands inside the loop, so Lua builds the tables anew for each call
        // instead of sharing one set. Teams of 3 and 10 make 13 calls a round, 390 in 30 rounds.
        calls += formatText("for unit = 1, %1% do run_formula(%2%) end ",
                            {teams.of(team).size(), constructorOf(input)});
    }
    return formatText("function wave() for round = 1, %1% do %2% end end", {rounds, calls});
}

double bareMs(const std::string& script, const JsonValue& data) {
    lua_State* lua = luaL_newstate();
    luaL_openlibs(lua);
    // The script is loaded first, and its failure keeps the program from being loaded. Both are
    // compiled here, outside the timing, which leaves only the short chunk "wave()" to compile in
    // each run.
    CHECK(luaL_dofile(lua, script.c_str()) == 0 && luaL_dostring(lua, bareProgram(data).c_str()) == 0);
    const double ms = shortestMs(15, [&] { CHECK(luaL_dostring(lua, "wave()") == 0); });
    lua_close(lua);
    return ms;
}

const Benchmark battleRules("rules", [] {
    Files::setSearchPaths({"general"});
    const std::string script = Files::fullPath("download/formula/formula.lua");
    const JsonValue skills = JsonValue::parse(Files::read("download/json/skill_list.json").value_or(""));
    const JsonValue data = fullestWave(skills);
    // Made once and shared by all runs, as the bare side also loads its script before the clock
    // starts.
    rules::Formula formula(script);
    int actions = 0;
    const double ours = shortestMs(15, [&] {
        // Each run needs a battle of its own, since the loop below plays it to the end. Its
        // construction therefore counts in wave_ms.
        rules::Battle wave({.data = data, .skills = skills}, formula);
        wave.spellGiftSkill();
        // The condition does the work: each call of fightNext takes the battle one step on, until
        // a step of kind Over ends the loop.
        while (wave.fightNext().kind != rules::Step::Kind::Over) {
        }
        actions = wave.getActionCount();
    });
    const double bare = bareMs(script, data);
    return Figures{{"actions", actions}, {"wave_ms", ours}, {"bare_lua_ms", bare}, {"ratio", ours / bare}};
});

}  // namespace
