#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <random>

#include "Classes/Battle/Rules/Battle.h"
#include "Classes/Battle/Rules/Skills/Formula.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "tools/server/Commands.h"
#include "tools/server/Players.h"

namespace standin {

// One player of the stand-in server, and a client that is nothing but the battle's rules.
class ServerTest : public testing::Test {
protected:
    struct Report {
        JsonValue ultimates;
        int result;
    };

    void SetUp() override {
        Files::setPackageRoots({std::filesystem::absolute(RESOURCES)});
        Files::setSearchPaths({"general/download/formula", "general/download", "general"});
        setLogSink([](LogLevel, std::string_view line) { ADD_FAILURE() << line; });
        skills = JsonValue::parse(Files::read("json/skill_list.json").value_or(""));
        become("veteran");
    }
    void TearDown() override {
        setLogSink(nullptr);
        calendar::setOffset(0);
        Files::setPackageRoots({std::filesystem::current_path()});
        Files::setSearchPaths({""});
    }

    // What a stage gives shall not depend on the hour at which a test runs.
    void become(const char* pattern) {
        players.create({"1", "甲", "card_4101"}, pattern);
        change(R"({"kept": {"activities": {"doubling": {"off": true}}}})");
    }
    void change(std::string_view part) {
        players.play("1", {}, [&](Turn& turn) { Players::applyPart(turn, JsonValue::parse(part)); });
    }
    // The reply's data as it arrives, or the reason of a refusal.
    JsonValue ask(std::initializer_list<JsonValue> command) { return send(JsonValue::list(command)); }
    JsonValue send(const JsonValue& command) {
        try {
            const auto* answer = Commands::find(command[0].textView());
            return JsonValue::parse(players.play("1", command, *answer).write());
        } catch (const Turn::Refusal& refusal) {
            return refusal.reason;
        }
    }
    // The launch of the driver's `battle` step, which may set the clock.
    JsonValue meet(Battle_Pattern kind) {
        JsonValue launch;
        players.play("1", {}, [&](Turn& turn) { launch = Foe::find(static_cast<int>(kind))->wanted(turn); });
        return launch;
    }
    const JsonValue& player() const { return players.all()["1"]["state"]["player"]; }

    // A restless player taps heroes, the team skill and the auto switch at any moment.
    Report play(Battle_Pattern kind, const JsonValue& data, bool isRestless = false) {
        rules::Battle wave({.kind = kind, .data = data, .skills = skills}, formula);
        rules::Step step = wave.spellGiftSkill();
        wave.setAutoBattle(isAuto);
        bool mayCombine = false;
        while (step.kind != rules::Step::Kind::Over) {
            mayCombine |= step.teamSkillRounds == 0;
            if (isRestless) {
                if (finger() % 5 == 0) wave.setAutoBattle(finger() % 2);
                if (const auto* hero = wave.getTeamHero(TeamType::Own, int(finger() % 4)))
                    wave.orderUltimate(hero->index);
                if (finger() % 3 == 0 && std::exchange(mayCombine, false)) wave.orderTeamSkill();
            }
            step = wave.fightNext();
        }
        return {wave.getRecordBeSkill(), static_cast<int>(step.result)};
    }

    // Wave after wave; gives the last reply.
    JsonValue playStage(JsonValue data, const char* check = "Guanka.fight_check", bool isRestless = false) {
        while (data.has("corps")) {
            const Report report = play(Battle_Pattern::Campaign, data, isRestless);
            data = ask({check, report.ultimates, data["corps"]["lineup"], report.result});
        }
        return data;
    }

    Players players{std::filesystem::absolute("tools/server/players/"), {}};
    JsonValue skills;
    rules::Formula formula;
    std::mt19937 finger{1};
    bool isAuto = false;
};

}  // namespace standin
