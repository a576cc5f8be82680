// Who acts when, what the script is told, and what the field is told.
#include "tests/rules/Wave.h"
#include "tools/replay/Replay.h"

namespace {

using rules::Event;
using rules::Step;

// "a1" is the own position 1, "b2" the enemy's 2; then the skill, if any.
std::string describe(const Wave& wave, const Step& step) {
    // The end comes first, because such a step has a result to tell and no unit that acts.
    if (step.kind == Step::Kind::Over) return step.result == Battle_Result::Win ? "won" : "lost";
    // A team skill is cast by nobody and gets position 0, as in "a0:t_1".
    const int pos = step.actor == rules::nobody ? 0 : wave.battle.unit(step.actor).pos;
    return (step.team == TeamType::Own ? "a" : "b") + std::to_string(pos) +
           (step.skill.empty() ? "" : ":" + step.skill);
}

struct Order {
    WaveCase wave;
    std::string actions;
};

void expectOrders(std::initializer_list<Order> orders) {
    for (const Order& order : orders) {
        Wave wave(order.wave);
        std::string actions;
        // The words expected also say how many actions to carry out: "a1 b1 lost" runs three. What
        // would come after them isn't looked at.
        for (std::size_t left = split(order.actions, " ").size(); left > 0; --left)
            actions += describe(wave, wave.act()) + (left > 1 ? " " : "");
        EXPECT_EQ(actions, order.actions) << order.wave.what;
    }
}

std::vector<Event::Kind> kindsOf(const rules::Events& events) {
    std::vector<Event::Kind> kinds;
    // Changed is left out, so the lists below needn't name it.
    for (const Event& event : events)
        if (event.kind != Event::Kind::Changed) kinds.push_back(event.kind);
    return kinds;
}

// clang-format off
TEST(Rules, turnsAndEnds) {
    // Equal speed is settled by side, own first, and then by position. The order is fixed when a
    // round starts, so the speed given to a2 in round 1 lets it go ahead of a1 only in round 2. A
    // side without the living loses at once, even with 2147483647 rounds to go, and a raised unit
    // doesn't count as living. The friend stands at position 6 and acts at the end of the rounds
    // that its table names: plainly in the first, with its ultimate in the second, not at all in
    // the third.
    expectOrders({
        {{"speed, side, position", "{}, {}", "{}, {velocity: 1}"}, "b2 a1 a2 b1 b2"},
        {{"new speed counts from the next round", "{turn: {buff: {velocity: {a2: {value: 5, round: 2}}}}}, {}", "{}"},
         "a1:turn a2 b1 a2 a1:turn"},
        {{"the dead are passed over", "{}", "{hp: 1}, {}"}, "a1 b2 a1"},
        {{"no back row", "{}, {}, {}, {velocity: 9}", "{}"}, "a1 a2 a3 b1 a1"},
        {{"no enemies", "{}", ""}, "won"},
        {{"out of rounds", "{}", "{}", "{max_round: 1}"}, "a1 b1 lost"},
        {{"nobody left", "{hp: 0}", "{hp: 0}"}, "lost"},
        {{"and no last round in sight", "{hp: 0}", "{hp: 0}", "{max_round: 2147483647}"}, "lost"},
        {{"a zombie holds no field", "{hp: 0, gift: {buff: {zombie: {a1: {value: 1, round: 9}}}}}", "{}"}, "lost"},
        {{"the friend comes last", "{}", "{}", "{friend: {samurai: {ultimate: {}}, round: {1: dance, 2: skill_attack}}}"},
         "a1 b1 a6 a1 b1 a6:ultimate a1 b1 a1"},
        {{"and needs no energy", "{}", "{}", "{friend: {samurai: {ultimate: {}, skill_size: 0}, round: {1: skill_attack}}}"},
         "a1 b1 a6:ultimate"},
        {{"but not to a duel", "{}", "{}", "{kind: 4, friend: {samurai: {}, round: {1: normal}}}"}, "a1 b1 a1"},
    });
    // No action is taken, so the outcome shows who was put up. An empty text or an empty object
    // leaves its place out: of two own units one remains, and of three enemy places only the one
    // with 7 hit points.
    expectOutcomes({
        {{"nobody stands in an empty place", "{}, {}", "{}", "{corps: {lineup: {1: '', 2: '2'}}, enemy: {lineup: {1: '', 2: {hp: 7}, 3: {}}}}"},
         0, "1000 | 7 | 0"},
        {{"nor in a duel", "{}, {}", "{}, {}", "{kind: 4, corps: {lineup: {1: '', 2: '2'}}, enemy: {lineup: {1: '', 2: '2'}}}"},
         0, "1000 | 1000 | 0"},
    });
}

TEST(Rules, choiceOfTurnSkills) {
    // The text in more is put before the skills as it is, so it must bring its own comma.
    const auto knows = [](const std::string& skills, const std::string& more = "") { return "{" + more + " skills: {1: {" + skills + "}}}"; };
    const std::string idle = "{turn: {}}";
    // Equal priorities go by the number at the end of the id, not by its letters: c_2 comes before
    // b_3. A cool-down of 2 leaves out two of the unit's turns, so a skill cast in round 1 returns
    // in round 4. Where no skill fits, the unit strikes plainly and the step has no skill name. A
    // chance of 50 includes the number 50 but not 51.
    expectOrders({
        {{"priority, then id", knows("a_1: {sort: 2}, b_3: {sort: 1}, c_2: {sort: 1}"), idle}, "a1:c_2"},
        {{"cool-down", knows("s: {samurai_condition: {skill_round: 2}}"), idle}, "a1:s b1:turn a1 b1:turn a1 b1:turn a1:s"},
        {{"after another", knows("a_1: {samurai_condition: {skill_condition: 1, skill_param: b_2}}, b_2: {}"), idle},
         "a1:b_2 b1:turn a1:a_1 b1:turn a1:b_2"},
        {{"below 30 %", knows("s: {samurai_condition: {skill_condition: 2, skill_param: '3099'}}", "hp: 299,"), idle}, "a1:s"},
        {{"not at 30 %", knows("s: {samurai_condition: {skill_condition: 2, skill_param: '3099'}}", "hp: 300,"), idle}, "a1"},
        {{"from round 2", knows("s: {samurai_condition: {skill_condition: 3, skill_param: '2'}}"), idle}, "a1 b1:turn a1:s"},
        {{"for the fallen", "{hp: 1}, " + knows("s: {samurai_condition: {skill_condition: 4, skill_param: '1'}}"), "{}"}, "a1 a2 b1 a2:s"},
        {{"by chance", knows("s: {samurai_condition: {skill_range: 50}}"), idle, "{rand_list: [50, 51]}"}, "a1:s b1:turn a1"},
        {{"a great range is certain", knows("s: {range: 10001, samurai_condition: {skill_range: 1}}"), idle}, "a1:s"},
    });
    // Draws must not depend on whether a skill can be used, or every later number would shift. The
    // cooling skill takes 1 number in the first turn, and 1 more before the 2 of the blow in the
    // second, 4 in all. Two numbers for each of three enemies make 6, though one of them is dead.
    expectOutcomes({
        {{"a cooling skill draws all the same", knows("s: {samurai_condition: {skill_round: 2, skill_range: 5000}}"), idle}, 3, "1000/20 | 900 | 4"},
        {{"numbers for each enemy, dead or alive", knows("s: {range: {1: ot, 2: '2'}}"), "{hp: 0}, {}, {}"}, 1, "1000 | 0 1000 1000 | 6"},
        {{"a count must be a text", knows("s: {range: {1: num, 2: 2}}"), "{}"}, 1, "1000 | 1000 | 0"},
    });
}

TEST(Rules, ultimatesSpiritsAndTeamSkills) {
    const std::string full = "{energy: 100, ultimate: {}}";
    // Gives a unit with full energy a skill u that waits until its condition, of the given type
    // and value, is met.
    const auto waitsFor = [](int type, int value) {
        return formatText("{energy: 100, skills: {99: {u: {before_condition_type: '%1%', before_condition: %2%, "
                          "samurai_condition: {need_skill_size: 1}}}}}", {type, value});
    };
    const std::string spirit = "{spirit: {power: 20, skills: {1: {ghost: {}}}}}";
    // The text ends at the enemy's order, and each row adds the number and closes the braces.
    const std::string teams = "corps: {beskill: {id: t_1, before_condition: 2, order: 1}}, enemy: {beskill: {id: t_2, before_condition: 2, order: ";
    // Ultimates come between the ordinary turns and don't replace them: on auto both sides cast
    // first and then still act. The enemy with the limit of 40 % holds back while the player has
    // 492 of 1000, and casts after its own blow has left 392. Team skills wait for round 2; the
    // lower order goes first, and equal orders favour the enemy.
    expectOrders({
        {{"only when asked", full, full}, "a1 b1"},
        {{"on auto, the enemy's too", full, full, "{auto: true}"}, "a1:ultimate b1:ultimate a1 b1"},
        {{"never on auto in the first battle", full, full, "{kind: 3, auto: true}"}, "a1 b1"},
        {{"always against a boss", full, full, "{kind: 1}"}, "a1:ultimate b1:ultimate a1"},
        {{"not for nothing", "{skill_size: 0, ultimate: {}}", "{}", "{kind: 1}"}, "a1 b1"},
        {{"when an ally is dead", "{hp: 1}, " + waitsFor(4, 1), "{}", "{kind: 1}"}, "a1 a2 b1 a2:u"},
        {{"the enemy looks at the player's wounds", "{hp: 492}", waitsFor(5, 40), "{kind: 1}"}, "a1 b1 b1:u"},
        {{"only the leader's spirit", spirit + "," + spirit, "{}"}, "a1 a2 b1 a1:ghost a1 a2"},
        {{"none for a guard boss", "{}", spirit, "{kind: 12}"}, "a1 b1 a1 b1"},
        {{"the lower order first", "{}", "{}", "{kind: 4, " + teams + "2}}}"}, "a1 b1 a0:t_1 b0:t_2 a1"},
        {{"else the enemy", "{}", "{}", "{kind: 4, " + teams + "1}}}"}, "a1 b1 b0:t_2 a0:t_1 a1"},
        {{"auto casts no team skill", "{}", "{}", "{auto: true, " + teams + "1}}}"}, "a1 b1 a1 b1"},
    });
}
// clang-format on

TEST(Rules, ordersStandUntilTheyAreCarriedOut) {
    // The enemy's b1 is the player's first unit, as a and b are seen from the giver. That unit has
    // the energy for its ultimate but is frozen in round 1.
    Wave wave({.own = "{energy: 100, ultimate: {}}, {ultimate: {}}",
               .enemy = "{gift: {debuff: {cold: {b1: {value: 1, round: 1}}}}}",
               .more = "{corps: {beskill: {id: t_7, before_condition_type: 3, before_condition: 2}}}"});
    EXPECT_EQ(wave.opening.teamSkillRounds, 1);
    // The second unit has an ultimate but no energy, so the order is refused.
    EXPECT_FALSE(wave.battle.orderUltimate(1));
    EXPECT_TRUE(wave.battle.orderUltimate(0));
    EXPECT_EQ(wave.act().deed, Step::Deed::Nothing) << "frozen";
    // These two actions finish the first round. Nobody is next until fightNext() opens the second,
    // which brings the wait for the team skill down to 0.
    wave.act(2);
    EXPECT_EQ(wave.battle.getNextFightHero(), nullptr);
    EXPECT_EQ(wave.battle.fightNext().teamSkillRounds, 0);
    wave.battle.orderTeamSkill();
    wave.act(3);
    // The ultimate ordered before the frozen turn wasn't lost: after three actions the team skill
    // stands under 4 and the ultimate of unit 1 under 5.
    EXPECT_EQ(wave.battle.getRecordBeSkill(), loose("{4: t_7, 5: '1'}"));
}

TEST(Rules, scriptSeesTheBattleFromItsCastersSide) {
    // The echo skill returns what it was told, and the log keeps that result as text. So the
    // script's input can be read without a hook in the battle.
    const Wave wave(
        {.own = "{id: h, hp: 500, gift: {buff: {attack: {a1: {value: 5}}}}}",
         .enemy =
             "{}, {spirit: {sid: fox, nature: 3, skills: {2: {s_1: {code: echo, range: {1: mt, 2: '1'}}}}}}",
         .more = "{rand_list: [7, 8], friend: {samurai: {attack: 9}}}"});
    const std::string prefix = "技能执行结果：\n";
    const auto line =
        std::ranges::find_if(wave.log, [&](auto& text) { return text.starts_with(prefix + "{\"echo"); });
    // Must stop here if the line is missing, since the next statement reads through it.
    ASSERT_NE(line, wave.log.end());
    const JsonValue input = JsonValue::parse(line->substr(prefix.size()))["echo"];
    // On the way back, texts of digits have become numbers, and the sides lists.
    for (const auto& [name, value] :
         loose("{section: 2.0, round: 0.0, fire_idx: 12.0, stype: 2.0, sname: s_1, randnum: [7.0, 8.0]}")
             .members())
        EXPECT_EQ(input[name], value) << name;
    // The caster is an enemy's spirit, so "team" is the enemy's side: two units and the spirit.
    // The player's units are under "enemy".
    EXPECT_EQ(input["team"].size(), 3);
    EXPECT_EQ(input["team"][1]["sid"], "") << "the spirit, as 12";
    // The gift of 5 % shows in the current value, while the base value stays at 100.
    EXPECT_EQ(input["enemy"][0]["attack"], 105.0);
    EXPECT_EQ(input["base_enemy"][0]["attack"], 100.0);
    EXPECT_EQ(input["enemy"][1]["attack"], 9.0) << "the friend, as 6";
}

TEST(Rules, aBlowASkillAndACureEachNameTheirOwnDrawAndOnlyABlowMeetsAnImmunity) {
    const std::string skill = "turn: {skill_dmg: {p1: 50}}",
                      fireproof = "{gift: {buff: {antiFire: {a1: {value: 10000, round: 9}}}}}";
    // Each line must be there exactly once: a missing one and a doubled one both fail.
    for (const auto& [own, line] :
         {std::pair<std::string, const char*>{"{lucky: 1}", "暴击参数 = 50 随机数 5000"},
          {"{" + skill + "}", "暴击 随机数 5000"},
          {"{occupation: 4, lucky: 200}", "\n治疗暴击 随机数 5000触发治疗 暴击"}}) {
        Wave wave({.own = own});
        wave.act();
        EXPECT_EQ(std::ranges::count(wave.log, line), 1) << own;
    }
    // The same ward answers with a different event for a blow and for a skill, and neither may
    // leave any other event beside it.
    for (const auto& [own, kind] : {std::pair<std::string, Event::Kind>{"{stype: 1}", Event::Kind::Immune},
                                    {"{stype: 1, " + skill + "}", Event::Kind::Blocked}})
        EXPECT_EQ(kindsOf(Wave({.own = own, .enemy = fireproof}).act().impacts.at(0).events),
                  std::vector{kind});
}

TEST(Rules, eventsComeInTheOrderOfShowing) {
    using enum Event::Kind;
    // One blow sets everything off: the poisoned striker hits critically, the whole damage comes
    // back and kills it, and the dead unit it had raised falls with it.
    Wave wave(
        {.own = "{hp: 100, stype: 1, lucky: 100, gift: {debuff: {poison: {a1: {value: 10, round: 3}}}, buff: "
                "{zombie: {a2: {value: 1, round: 3}}}}}, {hp: 0}, {}",
         .enemy = "{stype: 3, gift: {buff: {rebound: {a1: {value: 100}}}}}",
         .more = "{kind: 2}"});
    EXPECT_EQ(kindsOf(wave.opening.before), (std::vector{Tip, BuffAdded, BuffAdded, Raised}));
    const Step step = wave.act();
    EXPECT_EQ(kindsOf(step.before), std::vector{Poisoned});
    // Poison takes its 10 of 100 before the turn, so the rebound meets a striker with 90.
    EXPECT_EQ(step.before[0].after.hp, 90);
    ASSERT_EQ(step.impacts.size(), 1u);
    const rules::Events& events = step.impacts[0].events;
    EXPECT_EQ(kindsOf(events), (std::vector{Score, Struck, EffectAtWork, BuffRemoved, ReboundStruck, Died,
                                            BuffRemoved, ZombieFell}));
    // 100 * 1.25 * 1.5 is 187.5, so 188 are taken and 812 remain. The number shown leaves out the
    // rate of 1.25: 188 / 1.25 is 150.4, rounded up to 151.
    const Event& hit = *std::ranges::find(events, Struck, &Event::kind);
    EXPECT_EQ(std::tuple(hit.amount, hit.shown, hit.rate, hit.isCritical, hit.after.hp),
              std::tuple(188, 151, 1.25f, true, 812));
}

TEST(Rules, aRefreshedBuffKeepsTheLookOfTheLongerOne) {
    const auto cold = [](const std::string& more) {
        return "{gift: {debuff: {cold: {a1: {value: 1, " + more + "}}}}}";
    };
    // Both units put the same amount on position 1. The second gift is shorter and names no look,
    // so the first one's rounds and look must stand.
    const Wave wave({.own = cold("round: 3, effect: frozen") + ", " + cold("round: 2")});
    EXPECT_EQ(wave.opening.before.back().buff.effectType, "frozen");
}

TEST(Rules, anyReplyComesToAnEnd) {
    // Wrong types, places outside the field, the greatest integers and a count too big for 32 bits
    // must neither hang nor throw. The formula's path leads nowhere, so no script helps, and each
    // battle ends with result 2.
    for (const char* data : {
             "[]",
             "{max_round: 3, corps: 5, enemy: {lineup: [1]}, friend: {samurai: 1, round: {1: normal}}}",
             "{max_round: 3, rand_list: x, corps: {lineup: {0: a, '-1': a, 1: 7, 2: a}, samurai: {a: {hp: 1, "
             "skills: [1]}}},"
             " enemy: {lineup: {11: {hp: 1}, 10: {hp: 2147483647, attack: 2147483647, lucky: 2147483647, "
             "spirit: 1}}}}",
             "{max_round: 2, corps: {lineup: {1: a}, samurai: {a: {hp: 1, skills: {1: {s: {range: {1: mt, 2: "
             "'9999999999'}}}}}}},"
             " enemy: {lineup: {1: {hp: 1, occupation: 4}}}}",
         }) {
        const JsonValue report =
            replay(JsonValue::object({{"formula", "/nowhere.lua"}, {"data", loose(data)}}));
        EXPECT_EQ(report["result"], 2) << data;
    }
}

TEST(Rules, ultimateThatFeedsItselfLosesOnTime) {
    // Each cast gives back the 100 energy it needs, so on auto the round would go on for ever. A
    // limit on actions has to end the battle, at the latest with the 10001st.
    Wave wave({.own = "{energy: 100, ultimate: {add_energy: {a1: 100}}}", .more = "{auto: true}"});
    EXPECT_EQ(wave.act(10'001).result, Battle_Result::Lose);
}

TEST(Replay, reportsEveryAction) {
    const JsonValue report =
        replay(loose("{kind: 0, data: {max_round: 5, rand_list: [5000], corps: {lineup: {1: h}, samurai: {h: "
                     "{hp: 90, hp_max: 90, "
                     "attack: 60, skill_size: 100}}}, enemy: {lineup: {2: {hp: -5}, 10: {sid: monster_1, hp: "
                     "100, attack: 30}}}}}"));
    // The first entry is the state before anyone acts, with side and position 0; the enemy's -5
    // hit points are already shown as 0. "drawn" is a running total, 2 more with each blow. The
    // monster goes from 100 to 40 to 0, and the own unit from 90 to 60. Its energy grows by 20 for
    // each blow it deals and 5 for the one it takes, 45 in the end.
    EXPECT_EQ(report, loose(R"({result: 1, ultimates: {}, actions: [
        {round: 1, side: 0, pos: 0, drawn: 0, own: [[90, 0]], enemy: [[100, 0], [0, 0]]},
        {round: 1, side: 1, pos: 1, drawn: 2, own: [[90, 20]], enemy: [[40, 0], [0, 0]]},
        {round: 1, side: 2, pos: 10, drawn: 4, own: [[60, 25]], enemy: [[40, 0], [0, 0]]},
        {round: 2, side: 1, pos: 1, drawn: 6, own: [[60, 45]], enemy: [[0, 0], [0, 0]]}]})"));
}

}  // namespace
