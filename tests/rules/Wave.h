/*
 * Turns short texts into a reply for rules::Battle, fights it step by step and writes how it
 * stands as one line to compare. A WaveCase is read with loose(), filled up with defaults by
 * dataOf() and unitOf(), and handed to the battle in Wave's constructor, which also casts the gift
 * skills. From there act() moves the fight on and standing() reads it without changing it.
 * expectOutcomes() runs a table of such cases, each in a fresh Wave.
 */
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <regex>

#include "Classes/Battle/Rules/Battle.h"
#include "Classes/Battle/Rules/Skills/Formula.h"
#include "engine/core/Text.h"

// JSON whose names and words need no quotes; '3' is a text.
inline JsonValue loose(const std::string& text) {
    // Quoted text is tried first, so words inside it stay as they are. {hp: 900, 2: 'a b'} becomes
    // {"hp": 900, "2": "a b"}. Digits are quoted only before a colon, and null would turn into a
    // text.
    static const std::regex word(R"('([^']*)'|\b(?!true|false)([A-Za-z_]\w*)|\b(\d+)(?=:))");
    std::string error;
    const JsonValue value = JsonValue::parse(std::regex_replace(text, word, "\"$1$2$3\""), &error);
    EXPECT_EQ(error, "") << text;
    return value;
}

// A wave in a line or two. A side lists its units from position 1 on, each as what differs from 1000 hit
// points and 100 attack. "gift", "turn", "afterBlow" and "ultimate" give a unit a skill with that result.
struct WaveCase {
    const char* what = "";
    std::string own = "{}";
    std::string enemy = "{}";
    std::string more = "{}";  // Of the reply's data, beside "kind", "auto" and "table".
};

class Wave {
public:
    // The switch for automatic battle is set before the gift skills, so that it already holds for
    // them. The recorder keeps this object's address, so a copied Wave would still write into the
    // first one's log.
    explicit Wave(const WaveCase& given)
        : m_more(loose(given.more)),
          battle({.kind = kind(),
                  .data = dataOf(given),
                  .skills = m_more["table"],
                  .recordBattle = [this](const std::string& line) { log.push_back(line); }},
                 m_formula) {
        battle.setAutoBattle(m_more["auto"].asBool());
        opening = battle.spellGiftSkill();
    }

    // The next action, or the end.
    rules::Step act(int count = 1) {
        // New rounds pass uncounted; the end counts like an action. With a count of 0 nothing is
        // fought and a blank step comes back.
        rules::Step step;
        while (count > 0) {
            step = battle.fightNext();
            if (step.kind != rules::Step::Kind::NewRound) --count;
        }
        return step;
    }

    // Hit points, energy where there is some, and the numbers drawn: "1000/20 | 900 1000 | 2".
    std::string standing() const {
        std::string sides[2];
        for (const rules::Unit& unit : battle.units()) {
            if (unit.isFriend) continue;
            // The comparison serves as index: 0 for the own side, 1 for the enemy.
            sides[unit.team == TeamType::Enemy] +=
                std::to_string(unit.getHp()) + (unit.energy ? "/" + std::to_string(unit.energy) : "") + " ";
        }
        return sides[0] + "| " + sides[1] + "| " + std::to_string(battle.getDrawCount());
    }

private:
    Battle_Pattern kind() const { return Battle_Pattern(m_more["kind"].asInt()); }

    static JsonValue unitOf(const JsonValue& given, const char* sid) {
        JsonValue unit = loose("{hp: 1000, hp_max: 1000, attack: 100, skill_size: 100}");
        unit.set("sid", sid);
        // Given members come after the defaults, so a case may also replace "sid".
        for (const auto& [name, value] : given.members()) unit.set(name, value);
        for (auto [name, stage] :
             {std::pair{"turn", "1"}, {"gift", "2"}, {"afterBlow", "4"}, {"ultimate", "99"}}) {
            if (!given.has(name)) continue;
            JsonValue& skill = unit.edit("skills").edit(stage).edit(name);
            skill.set(given[name].isText() ? "code" : "does", given[name]);
            // As much as the default skill_size above. Compared as std::string, since two plain
            // literals would compare by address.
            if (stage == std::string("99")) skill.edit("samurai_condition").set("need_skill_size", 100);
        }
        return unit;
    }

    JsonValue dataOf(const WaveCase& given) const {
        JsonValue data =
            loose("{this_time: 2, max_round: 30, rand_list: [5000], corps: {leader: 1}, enemy: {leader: 1}}");
        // Own units, and both sides of a duel, stand in "samurai" with only their key in "lineup";
        // other enemies stand in "lineup" themselves.
        const bool isDuel = rules::rulesOf(kind()).isDuel;
        for (auto [name, units] : {std::pair{"corps", given.own}, {"enemy", given.enemy}}) {
            const bool isByKey = isDuel || name == std::string("corps");
            JsonValue& side = data.edit(name);
            for (const JsonValue& unit : loose("[" + units + "]").items()) {
                // Positions count from 1: with two units seated the next gets "3". An empty text
                // for a side seats nobody.
                const std::string pos = std::to_string(side["lineup"].size() + 1);
                side.edit("lineup").set(pos, isByKey ? JsonValue(pos) : unitOf(unit, "monster_1"));
                if (isByKey) side.edit("samurai").set(pos, unitOf(unit, "card_1"));
            }
            // Comes last, so {corps: {leader: 2}} replaces the default leader but leaves the
            // units.
            for (const auto& [member, value] : m_more[name].members()) side.set(member, value);
        }
        for (const char* name : {"max_round", "rand_list", "friend"})
            if (m_more.has(name)) data.set(name, m_more[name]);
        if (m_more.has("friend"))
            data.edit("friend").set("samurai", unitOf(m_more["friend"]["samurai"], "card_1"));
        return data;
    }

    // This, the formula and the log are declared before the battle because its initialiser uses
    // them.
    JsonValue m_more;
    rules::Formula m_formula{std::filesystem::absolute("tests/rules/formula.lua")};

public:
    std::vector<std::string> log;
    rules::Battle battle;
    rules::Step opening;
};

// How things stand after so many actions.
struct Outcome {
    WaveCase wave;
    int actions;
    const char* standing;
};

inline void expectOutcomes(std::initializer_list<Outcome> outcomes) {
    for (const Outcome& outcome : outcomes) {
        Wave wave(outcome.wave);
        wave.act(outcome.actions);
        EXPECT_EQ(wave.standing(), outcome.standing) << outcome.wave.what;
    }
}
