/*
 * Builds a reply as JSON text from one pattern, varied by arithmetic alone, so the same count and
 * hero types give the same text on each run.
 */
#pragma once

#include <string>

#include "Classes/Modules/Heroes/Character/MHero.h"

// A reply with so many whole records, five of them in a lineup.
inline std::string rosterOf(int count) {
    const MHero::Keys types = MHero::allHeros(MHero::AllHeroes, MHero::ByDefault);
    const JsonValue pattern =
        JsonValue::parse(R"({"max_lv": 60, "lock": 0, "search": 0, "velocity": 120, "lucky": 20,
        "evasion": 5, "extra_hp": 0, "extra_attack": 0, "extra_defense": 0, "equip": {"1": "", "2": "", "3": "", "4": ""},
        "skill": {"skill": {"name": "skill_1101", "level": 1}, "talent_one": {"name": "skill_2001", "level": 1},
        "talent_two": {"name": "skill_3010"}}})");
    JsonValue data;
    for (int i = 0; i < count; ++i) {
        const std::string key = "hero_" + std::to_string(100000 + i);
        JsonValue hero = pattern;
        // Each value feeds the next and stays below 10007: for the first hero exp is 13 and
        // strength 2890.
        int scatter = i;
        for (const char* name : {"exp", "strength", "hp", "attack", "defense", "add_time"})
            hero.set(name, scatter = (scatter * 7919 + 13) % 10007);
        // Steps of 11 through the types, which mustn't be empty, or the remainder would divide by
        // zero.
        hero.set("sid", types[i * 11 % types.size()]);
        // From 1 to 60, so never above the pattern's max_lv.
        hero.set("level", 1 + scatter % 60);
        hero.set("awake_lv", i % 3);
        hero.set("status", i < 5 ? 0 : 1);
        data.edit("samurai").edit("samurai").set(key, hero);
        // Places count from 1: "1" holds hero_100000 and "5" hero_100004.
        if (i < 5) data.edit("samurai").edit("lineup").edit("1").edit("list").set(std::to_string(i + 1), key);
    }
    return data.write();
}
