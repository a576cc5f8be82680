// The stand-in server's fights, played by a client that is nothing but the rules.
#include "tests/support/Server.h"

using namespace standin;

namespace {

using enum Battle_Pattern;
using Fights = ServerTest;

// Both opening stages are fought in order with no third argument, and the guide is read afterwards
// from the player's record. Only then comes the first real stage, with a helper, 9001.
TEST_F(Fights, newPlayerWinsTheFirstBattlesWithoutATap) {
    become("new");
    for (const char* stage : {"dungeon_0_0_0", "dungeon_0_0_1"})
        EXPECT_EQ(playStage(ask({"Guanka.fight", stage}))["win"], 1) << stage;
    EXPECT_EQ(player()["guide"]["step"], 2);
    const JsonValue last = playStage(ask({"Guanka.fight", "dungeon_1_1_1", "1", "9001"}));
    EXPECT_EQ(last["win"], 1);
    EXPECT_GE(last["guanka"]["dungeon_1_1_1"]["star"].asInt(), 1);
    // The battle reported last must be the last of its series: the number of this battle has to
    // equal the number of battles.
    EXPECT_EQ(last["this_time"], last["fight_times"]);
}

TEST_F(Fights, whateverThePlayerTapsIsAccepted) {
    // Twelve battles go through the teams 1, 2, 3 by battle % 3 + 1, so each team fights four
    // times.
    for (int battle = 0; battle < 12; ++battle) {
        // The counters of guild fights are cleared and bp is filled before each battle. Without
        // this a later battle could be refused for its number or its price, which would say
        // nothing about taps.
        change(R"({"clan_total_times": 0, "clan_frequency_guanka": null, "player": {"bp": {"num": 100}}})");
        const JsonValue first =
            ask({"Guanka.clan_fight", "guild_1_2", std::to_string(battle % 3 + 1), "9002"});
        const JsonValue last = playStage(first, "Guanka.clan_fight_check", true);
        // The battle may end either way. A refusal would come as a bare text, which has no "win",
        // and the message then shows the whole answer.
        EXPECT_TRUE(last.has("win")) << last.write();
    }
}

// One battle is asked for and played honestly, then reported wrongly five times before the true
// report is sent. The cases change one thing each: the result, the ultimates or the lineup.
TEST_F(Fights, checkThatDisagreesIsRefused) {
    const JsonValue data = ask({"Guanka.clan_fight", "guild_1_2", "1", ""});
    const JsonValue lineup = data["corps"]["lineup"];
    const Report honest = play(GuildStage, data);
    JsonValue doubled = lineup;
    // The hero of place 1 is put into place 2 as well, so the same hero would stand in the lineup
    // twice.
    doubled.set("2", lineup["1"]);
    struct Case {
        const char* ultimates;
        JsonValue lineup;
        int result;
    };
    // The first case leaves the ultimates empty and claims a defeat, 2. The others claim the
    // victory, 1, with ultimates or a lineup that the battle can't have had.
    for (const Case& cheat : {Case{"{}", lineup, 2},
                              {R"({"1": "1"})", lineup, 1},
                              {R"({"1": "skill_6001"})", lineup, 1},
                              {R"({"999": "1"})", lineup, 1},
                              {"{}", doubled, 1}})
        EXPECT_TRUE(
            ask({"Guanka.clan_fight_check", JsonValue::parse(cheat.ultimates), cheat.lineup, cheat.result})
                .isText())
            << cheat.ultimates;
    // This is the same battle that the five refusals were about, so a refusal must neither end it
    // nor use it up. The accepted report leads on to battle 2 of the series.
    EXPECT_EQ(ask({"Guanka.clan_fight_check", honest.ultimates, lineup, honest.result})["this_time"], 2);
}

TEST_F(Fights, woundsGoOnAndTheLeaderFollowsAnExchange) {
    const JsonValue data = ask({"Guanka.clan_fight", "guild_1_2", "1", ""});
    JsonValue lineup = data["corps"]["lineup"];
    // The heroes of places 1 and 4 change places. Both are taken from the untouched reply, since
    // after this line the copy no longer knows who stood in place 1.
    lineup.set("1", data["corps"]["lineup"]["4"]);
    lineup.set("4", data["corps"]["lineup"]["1"]);
    const JsonValue next =
        ask({"Guanka.clan_fight_check", play(GuildStage, data).ultimates, lineup, 1})["corps"];
    // The lineup sent with the check must come back for the next battle. The leader is named by
    // place: 4 is where the hero of place 1 went, and the beskill must change with the exchange.
    EXPECT_EQ(next["lineup"], lineup);
    EXPECT_EQ(next["leader"], 4);
    EXPECT_NE(next["beskill"]["id"], data["corps"]["beskill"]["id"]);
    EXPECT_GT(next["samurai"]["hero_leader"]["energy"].asInt(), 0);
    // The hero asked about is the one who moved from place 4 to place 1.
    EXPECT_EQ(next["samurai"][lineup["1"].textView()]["fight_times"].asInt(), 0);
}

TEST_F(Fights, firstReviveIsFreeAndTheNextCostsMore) {
    // Foes this strong make sure of the defeats that the test needs.
    change(R"({"kept": {"foes": 20000}})");
    // There is no lost battle yet, so there is nothing to revive from.
    EXPECT_TRUE(ask({"Guanka.revive"}).isText());
    JsonValue lost = playStage(ask({"Guanka.fight", "dungeon_1_1_1", "1", ""}));
    EXPECT_EQ(lost["win"], 2);
    EXPECT_EQ(lost["free_num"], 1);
    // Gold is noted after the first defeat, so the comparisons below see just what the revives
    // take.
    const int gold = player()["gold"].asInt();
    lost = playStage(ask({"Guanka.revive"}));
    EXPECT_EQ(lost["free_num"], 0);
    EXPECT_EQ(player()["gold"], gold);
    // The price comes from the second defeat's reply, and the gold is gone as soon as the revive
    // is granted. This battle is left unplayed, which is why the last request of the test finds no
    // defeat to revive from.
    const JsonValue again = ask({"Guanka.revive"});
    EXPECT_EQ(player()["gold"], gold - lost["cost"].asInt());
    // A revive goes on with the same battle: the foe in place 1 keeps the wounds of the earlier
    // attempts.
    EXPECT_LT(again["enemy"]["lineup"]["1"]["hp"].asInt(), again["enemy"]["lineup"]["1"]["hp_max"].asInt());
    EXPECT_TRUE(ask({"Guanka.revive"}).isText()) << "nobody has lost";
}

TEST_F(Fights, outcomeInTheReplyIsTheOneThatTheClientPlays) {
    // With foes at 20 every kind of battle must be won, result 1, and with 900 lost, result 2.
    // Testing both keeps a server that gives a fixed answer from passing.
    for (const auto& [foes, result] :
         {std::pair{R"({"kept": {"foes": 20}})", 1}, {R"({"kept": {"foes": 900}})", 2}}) {
        become("veteran");
        change(foes);
        const JsonValue war = meet(GuildVersus);
        // A braced list is evaluated from left to right, so the requests go out in the order
        // written, and all of them are answered before the first battle is played.
        const std::pair<Battle_Pattern, JsonValue> replies[] = {
            {Arena, ask({"Arena.fight", 0, 7})},
            {Arena, ask({"Arena.boss_fight"})},
            {SuperBoss, ask({"spboss.fight_boss", meet(SuperBoss)["boss_id"], 1, "9001"})},
            {ChessRobber, ask({"Chess.fight_chess", meet(ChessRobber)["chess_id"], 2})},
            {ChessBoss, ask({"Chess.fight_chess_boss", meet(ChessBoss)["chess_id"], 1, ""})},
            {TrialFight, ask({"TrialArena.fight", 3})},
            {TrialSuperBoss, ask({"TrialArena.fight_spboss", "11", 1, ""})},
            {GuildVersus, ask({"Clan.clan_battle_guard", war["guild_id"], war["uid"]})},
        };
        for (const auto& [kind, data] : replies) {
            // The reply names the outcome before the client has played anything. The client's own
            // calculation from the same data must then arrive at the same one.
            EXPECT_EQ(data["win"], result) << int(kind) << data.asText();
            EXPECT_EQ(play(kind, data).result, result) << int(kind);
        }

        // The battles from here on tell their outcome in a separate check. This one's check
        // carries no report at all, so the server has to know the result by itself, and a second
        // check must find nothing left to pay.
        const JsonValue lair = meet(DriftBoss);
        EXPECT_EQ(play(DriftBoss, ask({"Piaoliu.fight_boss", lair["area"], lair["subArea"], "1", ""})).result,
                  result);
        EXPECT_EQ(ask({"Piaoliu.fight_boss_check"})["win"], result);
        EXPECT_TRUE(ask({"Piaoliu.fight_boss_check"}).isText()) << "one prize for one fight";
        meet(GuildDefend);
        // For the two guard battles the ultimates that were used go back with the check, because
        // the server needs them to repeat the battle.
        const Report guard = play(GuildDefend, ask({"Clan.clan_guard", 1}), true);
        EXPECT_EQ(ask({"Clan.clan_guard_check", guard.ultimates, {}})["win"], result);
        const Report trial = play(TrialDefend, ask({"TrialArena.clan_guard", "1", "true"}), true);
        EXPECT_EQ(ask({"TrialArena.clan_guard_check", trial.ultimates, {}})["win"], result);
    }
}

TEST_F(Fights, towerTellsTheOutcomeThatTheClientPlays) {
    // The pretended noon lasts until the end of the test. By the real clock the duel could fall
    // into the tower's truce and be refused.
    const calendar::Pretence climbingHours(*calendar::momentOf("12:00"));
    for (const auto& [foes, result] :
         {std::pair{R"({"kept": {"foes": 20}})", 1}, {R"({"kept": {"foes": 900}})", 2}}) {
        become("veteran");
        change(foes);
        // The duel with a floor's owner has its outcome in the reply, like the arena's. The
        // guardian's comes with the check, which is given the ultimates and the result.
        const JsonValue duel = ask({"Tower.owner_fight", 7, 13, false});
        EXPECT_EQ(duel["win"], result) << duel.asText();
        EXPECT_EQ(play(TowerOwner, duel).result, result);
        const Report guardian = play(TowerBoss, ask({"Tower.boss_fight", 7, 17, ""}), true);
        EXPECT_EQ(ask({"Tower.boss_fight_check", guardian.ultimates, guardian.result})["win"], result);
    }
}

TEST_F(Fights, bossKeepsItsWounds) {
    change(R"({"kept": {"foes": 900}})");
    const JsonValue boss = meet(SuperBoss)["boss_id"];
    // One lost fight is enough to wound the boss, and its record in the reply shows what is left.
    const JsonValue left = ask({"spboss.fight_boss", boss, 1, ""})["spboss_info"];
    EXPECT_LT(left["hp"].asInt(), left["hp_max"].asInt());
    // The script's foes are nine times as strong as the boss's record says.
    const auto healthOf = [&](const JsonValue& id) {
        // Each call is a fight of its own and returns the foe as it enters the battle. It also
        // wounds the boss again, so a second call for the same boss would show less health.
        return ask({"spboss.fight_boss", id, 1, ""})["enemy"]["lineup"]["1"];
    };
    EXPECT_EQ(healthOf(boss)["hp"].asInt(), 9 * left["hp"].asInt());
    // Wounds belong to one boss and not to the player: the next one met has its full health.
    const JsonValue other = healthOf(meet(SuperBoss)["boss_id"]);
    EXPECT_EQ(other["hp"], other["hp_max"]);
}

// Each is cast as a gift, in a wave that has something for every kind of deed to do.
TEST_F(Fights, everySkillOfTheWorldDoesSomething) {
    // The hero "a" starts at 300 of 900 health and the foe at 5000 of 20000, so healing has room
    // on both sides. The second hero gives skills for comrades somebody to work on.
    JsonValue data =
        JsonValue::parse(R"({"rand_list": [1], "corps": {"lineup": {"1": "a", "2": "b"}, "samurai": {
        "a": {"sid": "card_1", "hp": 300, "hp_max": 900, "attack": 200, "defense": 90, "velocity": 99, "skill_size": 100},
        "b": {"sid": "card_2", "hp_max": 500}}},
        "enemy": {"lineup": {"1": {"sid": "monster_1", "hp": 5000, "hp_max": 20000, "attack": 99, "defense": 20, "velocity": 50}}}})");
    for (const auto& [id, row] : skills.members()) {
        JsonValue skill = row;
        // Skills may ask for certain heroes. Without the condition each of them can be cast by
        // "a".
        skill.remove("samurai_condition");
        // Skills of stage 4 answer a blow, so they are filed under "4" and one fight step must
        // follow before they can act. The others go under "2" and are cast as a gift straight
        // away.
        const bool followsBlow = row["stage"] == 4;
        data.set("max_round", 1);
        data.edit("corps").edit("samurai").edit("a").set(
            "skills", JsonValue::object({{followsBlow ? "4" : "2", JsonValue::object({{id, skill}})}}));
        std::string answer;
        // A later line of this kind replaces an earlier one. If none is written the answer stays
        // empty and the search below fails, so a skill that does nothing is named by its id.
        const auto listen = [&](const std::string& line) {
            if (line.starts_with("\n处理后数据")) answer = line;
        };
        rules::Battle wave({.data = data, .recordBattle = listen}, formula);
        wave.spellGiftSkill();
        if (followsBlow) wave.fightNext();
        EXPECT_NE(answer.find("\"p1\""), std::string::npos) << id;
    }
}

}  // namespace
