// The bosses of the drift areas. One that isn't beaten keeps its wounds and may flee to another sub-area; a
// trap holds it for one more fight, with doubled harm.
#include "Classes/ModuleBase/Module.h"

#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Adventure/Adventure.h"
#include "tools/server/commands/Adventure/DriftArea.h"
#include "tools/server/commands/Player/Player.h"

namespace standin {

namespace {

// The boss is placed first: advance then finds it at the flag and stops, where it would otherwise
// go on to complete the sub-area.
void bringBossTo(DriftArea& area, int boss, const std::string& part) {
    area.editBoss(boss).set("area", part);
    area.advance(part, area.stepsLeft(part));
}

// In place of the sub-area, "boss_run" asks for the last boss again.
void fightDriftBoss(Turn& turn) {
    DriftArea area = DriftArea::asked(turn);
    // A copy, because drift_boss is written again after the fight.
    const JsonValue last = turn.kept["drift_boss"];
    const bool isTrapped = turn.text(2) == "boss_run";
    // The trap works only in the area of the last fight, and only while that boss is unbeaten, as
    // a victory removes drift_boss.
    Turn::require(!isTrapped || last["area"].textView() == area.id, "BOSS已经逃走了");
    const std::string part = isTrapped ? last["part"].asText() : area.partAt(2);
    if (isTrapped) {
        turn.pay("item", JsonValue::object({{"item_1013", 1}}));
        // A boss that fled left its sub-area completed and the player back at its start; this
        // returns both to the flag, as the check below demands.
        bringBossTo(area, last["boss"].asInt(), part);
    }
    const int boss = area.bossIn(part);
    Turn::require(boss >= 0 && area.stepsLeft(part) == 0, "BOSS不在这里");

    const std::string group = area.row["area_boss"][boss].asText();
    // The group's full health also limits the stored health that goes into the fight.
    const int whole = healthOfGroup(turn, group);
    const JsonValue terms = isTrapped ? JsonValue::object({{"double_hurt", 2}}) : JsonValue();
    const RaidOutcome outcome =
        fightStandingBoss(turn, {Battle_Pattern::DriftBoss, terms, "", corpsNamedAt(turn, 3), turn.text(4)},
                          {group, Turn::bounded(area.state()["boss"][boss]["hp"], whole), whole});
    // Two records for two uses: drift_boss serves the trap and the check, while drift_outcome is
    // used up by a single check.
    turn.kept.set("drift_boss", JsonValue::object({{"area", area.id}, {"part", part}, {"boss", boss}}));
    turn.kept.set("drift_outcome", outcome.bossInfo());
}

void letBossFlee(Turn& turn, DriftArea& area, int boss, const std::string& part) {
    constexpr int FleeChance = 50;
    if (!turn.chance("boss_flees", FleeChance)) return;
    JsonValue refuges;
    // Sub-areas with a living boss are left out, which includes the one it flees from, so bossIn
    // has one boss at most to find after a flight.
    for (const std::string& other : area.parts)
        if (area.bossIn(other) < 0) refuges.set(other, 1);
    const std::string refuge = turn.draw("refuge", refuges);
    // No refuge left means that the boss stays where it is.
    if (refuge.empty()) return;
    area.editBoss(boss).set("area", refuge);
    // The sub-area it leaves counts as completed, with its award, although the boss lives on
    // elsewhere.
    area.complete(part);
}

void passArea(Turn& turn, DriftArea& area) {
    // The count outlives the reset. It opens the quick drift, meets the condition of later areas
    // and changes the shuffle of the lairs.
    Turn::addTo(area.edit("finish_times"), 1);
    area.reset();
    turn.give(area.row["passthrough"]);
    turn.tell("pass_area", area.id);
    turn.tell("pass_award", area.row["passthrough"]);
}

// The lesson of awakening follows the first boss, however that went, and needs two of a kind.
JsonValue giftOfFirstBoss(Turn& turn) {
    // The mark is set by the first call that gets this far, so the cards and coin come once; later
    // calls return an empty award to build on.
    if (turn.state["player"]["guide"]["pemoki_step"]["ending"].toBool() ||
        std::exchange(turn.kept.edit("had_first_boss"), true).toBool())
        return JsonValue::object();
    for (const char* step : {"start", "eye", "slide", "chest", "boss"}) finishGuide(turn, step);
    return JsonValue::object({{"card", JsonValue::object({{"card_2009", 2}})}, {"coin", 10000}});
}

void checkDriftBoss(Turn& turn) {
    const JsonValue outcome = turn.kept["drift_outcome"], fought = turn.kept["drift_boss"];
    // Removing the outcome doubles as the test, so one fight can't be settled twice. Both records
    // were copied before this.
    Turn::require(turn.kept.remove("drift_outcome"), "战斗已经结束");
    // Built directly and not through asked, so a fight already begun can still be settled after
    // the area has closed.
    DriftArea area(turn, fought["area"].asText());
    const int boss = fought["boss"].asInt();
    // Health is stored first, as the flight and the test for beaten bosses both read it from the
    // state.
    area.editBoss(boss).set("hp", outcome["hp"]);
    turn.tell("boss_hp", outcome["hp"]);
    turn.tell("boss_max_hp", outcome["hp_max"]);

    JsonValue award = giftOfFirstBoss(turn);
    // A survivor keeps drift_boss in place, which is what the trap asks for, and has an even
    // chance to flee.
    if (outcome["hp"].asInt() > 0) {
        turn.give(award);
        turn.tell("win", 2);
        return letBossFlee(turn, area, boss, fought["part"].asText());
    }
    turn.kept.remove("drift_boss");
    const JsonValue& group = turn.row("json/monster_group.json", area.row["area_boss"][boss].textView());
    Module::mergeData(award, drawAward(turn, "boss_drop", group["monster_item_1"]));
    tellVictory(turn, award);
    // The last victory passes the whole area and lays it afresh; an earlier one completes only
    // this sub-area.
    area.areBossesBeaten() ? passArea(turn, area) : area.complete(fought["part"].asText());
}

const Commands driftBossCommands = {
    {"Piaoliu.fight_boss", fightDriftBoss},
    {"Piaoliu.fight_boss_check", checkDriftBoss},
};

// Sets the stage for a drift boss: the four areas count as passed, drift_4 is laid anew, and its
// first boss waits at the flag of the first sub-area.
const Foe driftFoe(MDrift::BossFight, [](Turn& turn) {
    for (const char* passed : {"drift_1", "drift_2", "drift_3", "drift_4"})
        DriftArea(turn, passed).edit("finish_times") = 1;
    DriftArea area(turn, "drift_4");
    area.reset();
    bringBossTo(area, 0, area.parts.front());
    return JsonValue::object({{"area", area.id}, {"subArea", area.parts.front()}});
});

}  // namespace

}  // namespace standin
