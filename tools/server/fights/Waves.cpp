// Fights that the player steers and the server checks wave by wave: the campaign, the two first battles,
// guild stages and the tower's bosses. The one that is running is "stage_fight" in `kept`.
#include <algorithm>

#include "tools/server/Commands.h"

#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "tools/server/commands/Campaign/Stages.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/fights/Fights.h"

namespace standin {

namespace {

// Names both the daily allowance in the terms and the count of those used today.
constexpr const char* freeRevives = "free_revives";

// A fight lives on between commands as JSON. running reads it, a command changes its own copy, and
// no change lasts until keep writes it back. A new field needs a place in both, and in running at
// the same position as here, since the struct is filled in order.
struct Fight {
    Battle_Pattern kind;
    std::string stage;
    std::string assistant;
    JsonValue groups;  // Of monsters, one a wave.
    int percent = 100;
    JsonValue award;
    JsonValue wave;
    int revives = 0;
    bool isLost = false;

    static Fight running(const Turn& turn) {
        const JsonValue& kept = turn.kept["stage_fight"];
        Turn::require(!kept.isNull(), "战斗已经结束");
        return {Battle_Pattern(kept["kind"].asInt()),
                kept["stage"].asText(),
                kept["assistant"].asText(),
                kept["groups"],
                kept["percent"].asInt(),
                kept["award"],
                kept["wave"],
                kept["revives"].asInt(),
                kept["is_lost"].asBool()};
    }

    void keep(Turn& turn) const {
        turn.kept.set("stage_fight", JsonValue::object({{"kind", static_cast<int>(kind)},
                                                        {"stage", stage},
                                                        {"assistant", assistant},
                                                        {"groups", groups},
                                                        {"percent", percent},
                                                        {"award", award},
                                                        {"wave", wave},
                                                        {"revives", revives},
                                                        {"is_lost", isLost}}));
    }

    // Counts from 1. Before the first wave "this_time" isn't set yet, and openNextWave takes that
    // as 0.
    int waveNumber() const { return wave["this_time"].asInt(); }
    bool isLastWave() const { return waveNumber() == groups.size(); }
};

// Each wave's monsters share its part of the coins. The things fall from the first monster of the last wave.
void hideAward(Fight& fight) {
    JsonValue& monsters = fight.wave.edit("enemy").edit("lineup");
    const Amount coins = fight.award["coin"].asAmount();
    const int waves = fight.groups.size(), number = fight.waveNumber();
    // The difference of two running totals, so that rounding loses no coin: 100 coins in 3 waves
    // make 33, 33 and 34.
    Amount left = coins * number / waves - coins * (number - 1) / waves;
    int sharers = monsters.size();
    for (const auto& [slot, monster] : monsters.members()) {
        JsonValue drop;
        // Divides what is left by those still to get a share, so the last one takes the rest: 34
        // coins for 3 monsters fall as 11, 11 and 12.
        const Amount share = left / sharers--;
        left -= share;
        if (share > 0) drop.set("coin", share);
        for (const char* kind : {"item", "card", "equip"})
            if (fight.isLastWave() && slot == "1" && fight.award.has(kind)) drop.set(kind, fight.award[kind]);
        if (!drop.isNull()) monsters.edit(slot).set("award", drop);
    }
}

// The order matters. hideAward needs the new number and the new monsters, openWave then tells the
// finished wave and adds its random numbers, and keep comes last so that the kept wave holds the
// numbers that checkWave will need.
void openNextWave(Turn& turn, Fight& fight) {
    const int number = fight.waveNumber() + 1;
    fight.wave.set("this_time", number);
    fight.wave.set("enemy", monstersOf(turn, fight.groups[number - 1].asText(), fight.percent));
    hideAward(fight);
    openWave(turn, fight.wave);
    fight.keep(turn);
}

// Lays out what stays the same through all waves; openNextWave adds the number, the monsters and
// the random numbers.
void begin(Turn& turn, Fight fight, const JsonValue& terms, const JsonValue& corps) {
    fight.wave = JsonValue::object({{"corps", corps},
                                    {"friend", friendOf(turn, fight.assistant)},
                                    {"max_round", terms["max_round"]},
                                    {"fight_times", fight.groups.size()}});
    openNextWave(turn, fight);
}

void fightStage(Turn& turn) {
    Fight fight{.kind = Battle_Pattern::Campaign, .stage = turn.text(1), .assistant = turn.text(3)};
    beginStage(turn, fight.stage);
    for (const std::string& group : wavesOfStage(turn, fight.stage)) fight.groups.append(group);
    // Drawn before the fight, because the monsters carry their drops from the moment a wave opens.
    // win hands over this same award.
    fight.award = drawStageAward(turn, fight.stage);

    if (!isFirstBattle(fight.stage)) return begin(turn, fight, termsOf(turn, "stage"), corpsNamedAt(turn, 2));
    // A first battle brings its own lineup of guests and its own strength of monsters; only the
    // round limit comes from the common terms.
    const JsonValue& cast = termsOf(turn, fight.stage);
    fight.percent = cast["percent"].asInt();
    begin(turn, fight, termsOf(turn, "stage"), guestsOf(turn, cast["guests"], cast["level"].asInt()));
}

int freeRevivesLeft(const Turn& turn) {
    return termsOf(turn, "stage")[freeRevives].asInt() - usedToday(turn, freeRevives);
}

// The price rises with each revive, and free ones count as well: with a base of 20, the revive
// after two free ones costs 60.
int reviveGold(const Turn& turn, const Fight& fight) {
    return termsOf(turn, "stage")["revive_gold"].asInt() * (fight.revives + 1);
}

// The fight is kept, not removed, so that revive can take it up again. Until then isLost makes
// checkWaves refuse further reports.
void lose(Turn& turn, Fight& fight) {
    fight.isLost = true;
    fight.keep(turn);
    tellDefeat(turn, fight.wave["corps"]);
    turn.tell("free_num", freeRevivesLeft(turn));
    turn.tell("cost", reviveGold(turn, fight));
}

void win(Turn& turn, const Fight& fight) {
    // Removed before anything is given, so that the same victory can't be reported again.
    turn.kept.remove("stage_fight");
    Victory victory{.stage = fight.stage, .award = fight.award, .assistant = fight.assistant};
    // One revive weighs as much as the loss of all stars.
    victory.deaths = fullStars * fight.revives;
    for (const auto& [key, hero] : fight.wave["corps"]["samurai"].members()) {
        victory.deaths += hero["hp"].asInt() == 0;
        // Heroes that aren't in the player's own state take part in the count of deaths but aren't
        // passed on.
        if (turn.state["samurai"]["samurai"].has(key)) victory.heroKeys.emplace_back(key);
    }
    if (fight.kind != Battle_Pattern::Campaign) {
        raiseFor(turn, fight.kind, "fight_won");
        // Joins the award before tellVictory, which both gives it and tells it.
        if (const int friendship = friendshipBy(turn, victory.assistant))
            victory.award.set("friendship", friendship);
        tellVictory(turn, victory.award);
        // Each death costs a star, but a victory leaves at least one.
        turn.tell("star", std::max(fullStars - victory.deaths, 1));
        turn.tellWhole({"player", "exp"});
        return;
    }
    finishStage(turn, victory);
    turn.tell("win", 1);
}

// The heroes rise, and go on against what is left of the wave.
void revive(Turn& turn) {
    Fight fight = Fight::running(turn);
    Turn::require(fight.kind == Battle_Pattern::Campaign && fight.isLost, "现在无法复活");
    // Free revives go first; gold is asked for when none is left today.
    if (freeRevivesLeft(turn) > 0)
        useToday(turn, freeRevives);
    else
        turn.pay("gold", reviveGold(turn, fight));
    // Raised after the payment, because reviveGold already counts the revive being bought.
    ++fight.revives;
    fight.isLost = false;
    restore(fight.wave.edit("corps"));
    // Draws new random numbers, so the fight goes on with others than those that lost it. The
    // wave's number stays, and keep must follow so that the next check replays with the new ones.
    openWave(turn, fight.wave);
    fight.keep(turn);
}

using enum Battle_Pattern;

const Commands commands = {
    {"Guanka.fight", fightStage},
    {"Guanka.fight_check", [](Turn& turn) { checkWaves(turn, Campaign, turn.argument(2), turn.number(3)); }},
    {"Guanka.revive", revive},
};

const Foe foes[] = {
    {MLevel::StageFight, R"({"world": "word_1", "scene": "scene_1", "stage": "dungeon_1_1_1"})"},
    {MLevel::GuidedFight, R"({"stage": "dungeon_0_0_0"})"},
};

}  // namespace

void beginWaves(Turn& turn, Battle_Pattern kind, const JsonValue& terms, const JsonValue& corps,
                const std::string& assistant) {
    // The price is due when the fight starts, however it ends.
    turn.pay(terms["price"]);
    begin(turn,
          {.kind = kind,
           .assistant = assistant,
           .groups = terms["groups"],
           .percent = percentOfMonsters(turn, terms),
           .award = terms["award"]},
          terms, corps);
}

// Returns true only when this report wins the whole fight; a lost wave and a won one with more to
// come both give false. A result of 1 claims a victory, any other number a defeat.
bool checkWaves(Turn& turn, Battle_Pattern kind, const JsonValue& lineup, int result) {
    Fight fight = Fight::running(turn);
    // The kind must match, so that the command of one kind can't settle a fight of another.
    Turn::require(fight.kind == kind && !fight.isLost, "战斗已经结束");
    const Battle_Result reported = result == 1 ? Battle_Result::Win : Battle_Result::Lose;
    // The wave becomes what the replay left of it, so wounds, energy and a spent team skill go
    // along into the next one.
    fight.wave = checkWave(turn, kind, fight.wave, turn.argument(1), reported).after;
    turn.tell("this_time", fight.waveNumber());
    turn.tell("fight_times", fight.groups.size());
    if (reported == Battle_Result::Lose) {
        lose(turn, fight);
    } else if (fight.isLastWave()) {
        win(turn, fight);
        return true;
    } else {
        // Their guide asks for the team skill, whatever the player did before.
        if (isFirstBattle(fight.stage)) fight.wave.edit("corps").remove("beskill");
        // The new lineup holds from the next wave on, so it comes after the check and before the
        // opening, which tells the corps.
        rearrange(turn, fight.wave.edit("corps"), lineup);
        openNextWave(turn, fight);
    }
    return false;
}

}  // namespace standin
