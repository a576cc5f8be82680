// What a blow, a cure or a skill does to hit points and energy, and how many numbers it draws.
#include "tests/rules/Wave.h"

namespace {

// A unit with effects on itself from the start.
std::string with(const std::string& effect, int value, const std::string& more = "") {
    // The text in more goes before the gift and brings its comma along only if there is one:
    // with("god", 1) gives {gift: {buff: {god: {a1: {value: 1}}}}}. In a gift, a1 is the giver's
    // own position 1.
    return "{" + more + (more.empty() ? "" : ",") + "gift: {buff: {" + effect +
           ": {a1: {value: " + std::to_string(value) + "}}}}}";
}

// clang-format off
TEST(Rules, plainBlow) {
    // A row holds its name, the own units, the enemies and further settings, then the number of
    // actions and the outcome: own units | enemies | numbers drawn. A unit shows its hit points,
    // and its energy after a slash unless that is 0. A plain blow draws one number for the dodge
    // and, if it hits, one for the critical. Damage is rounded up: 101 * 1.25 = 126.25 costs 127.
    // Percents are summed before they apply: 30 - 7 + 4 makes 127, where multiplying them would
    // make 126.
    expectOutcomes({
        {{"attack less defense", "{}", "{defense: 30}"}, 1, "1000/20 | 930 | 2"},
        {{"a tenth at least", "{attack: 1000}", "{defense: 950}"}, 1, "1000/20 | 900 | 2"},
        {{"one at least", "{attack: 0}", "{defense: 5}"}, 1, "1000/20 | 999 | 2"},
        {{"pierce", with("skip_def", 50, "attack: 1000"), "{defense: 1201}"}, 1, "1000/20 | 601 | 2"},
        {{"fire burns wood", "{attack: 101, stype: 1}", "{stype: 3}"}, 1, "1000/20 | 873 | 2"},
        {{"wood fears fire", "{attack: 101, stype: 3}", "{stype: 1}"}, 1, "1000/20 | 924 | 2"},
        {{"light and dark restrain each other", "{stype: 6}", "{stype: 7}"}, 2, "875/25 | 875 | 4"},
        {{"a boss's rates are only shown", "{stype: 3}", "{stype: 1}", "{kind: 5}"}, 1, "1000/20 | 925 | 2"},
        {{"just hit", "{}", "{evasion: 20}", "{rand_list: [9000]}"}, 1, "1000/20 | 900 | 2"},
        {{"dodged", "{}", "{evasion: 20}", "{rand_list: ['9001']}"}, 1, "1000/20 | 1000 | 1"},
        {{"a dodger gains nothing", "{evasion: 200}", "{velocity: 1}"}, 1, "1000 | 1000 | 1"},
        {{"critical", "{attack: 101, lucky: 100}", "{}"}, 1, "1000/20 | 848 | 2"},
        {{"a double in the list is 0", "{}", "{}", "{rand_list: [5000, 55.0]}"}, 1, "1000/20 | 850 | 2"},
        {{"no list: always 100", "{lucky: 2}", "{}", "{rand_list: []}"}, 1, "1000/20 | 850 | 2"},
        {{"invincible", with("god", 1), "{velocity: 1}"}, 1, "1000/5 | 1000 | 0"},
        {{"immune", "{stype: 7}", with("immune_by_stype_7", 1)}, 1, "1000/20 | 1000 | 0"},
        {{"percents add up", with("add_atk_dmg", 30, "stype: 2, occupation: 3"),
          "{gift: {buff: {sub_dmg_by_stype_s2: {a1: {value: 7}}}, debuff: {add_dmg_by_occupation_o3: {a1: {value: 4}}}}}"},
         1, "1000/20 | 873 | 2"},
        {{"below nothing", "{}", with("sub_def_dmg", 150)}, 1, "1000/20 | 999 | 2"},
        {{"a buff for nobody", "{}", "{gift: {buff: {sub_def_dmg: {a0: {value: 50}}}}}"}, 1, "1000/20 | 900 | 2"},
        {{"rebound", "{attack: 101}", with("rebound", 30)}, 1, "969/20 | 899 | 2"},
        {{"the dead send nothing back", "{}", with("rebound", 30, "hp: 100")}, 1, "1000/20 | 0 | 2"},
        {{"single precision", "{attack: 16777217, stype: 1}", "{stype: 3, hp: 30000000}"}, 1, "1000/20 | 9028480 | 2"},
        {{"products in 64 bits", "{attack: 50000000}", "{hp: 60000000}"}, 1, "1000/20 | 10000000 | 2"},
        {{"enemy heroes gain energy in duels", "{}", "{}", "{kind: 4}"}, 2, "900/25 | 900/25 | 4"},
        {{"but not elsewhere", "{}", "{sid: card_2}"}, 2, "900/25 | 900 | 4"},
    });
}

// After each blow one number decides whether another follows, up to three blows. With a chance of
// 5000 all three come and draw 2 + 1 + 2 + 1 + 2 = 8; when each is dodged it is 1 + 1 + 1 + 1 + 1
// = 5.
TEST(Rules, furtherBlows) {
    // If either side is dead, the chance isn't drawn at all, which is why the rebound that kills
    // the striker leaves the count at 2. A buff with rounds takes the place of a gift of the same
    // name: the gift's 9000 would have succeeded against 5000, but the buff's 20 decides. The
    // skill after a blow gets the full 100, though its victim had a single point left to lose.
    expectOutcomes({
        {{"three at most, energy once", with("double_hit", 5000), "{}"}, 1, "1000/20 | 700 | 8"},
        {{"a chance of 0 draws too", with("double_hit", 0), "{}"}, 1, "1000/20 | 900 | 3"},
        {{"also after a dodge", with("double_hit", 5000), "{evasion: 200}"}, 1, "1000/20 | 1000 | 5"},
        {{"not at the dead", with("double_hit", 5000), "{hp: 150}, {}"}, 1, "1000/20 | 0 1000 | 5"},
        {{"not by the dead", with("double_hit", 5000, "hp: 10"), with("rebound", 50)}, 1, "0/20 | 900 | 2"},
        {{"the buff hides the gift",
          "{gift: {buff: {double_hit: {a1: {value: 9000}}}}}, {gift: {buff: {double_hit: {a1: {value: 20, round: 2}}}}}", "{}"},
         1, "1000/20 1000 | 900 | 3"},
        {{"a skill follows with the whole damage", "{afterBlow: repeat_blow}", "{hp: 1}, {}"}, 1, "1000/20 | 0 900 | 3"},
        {{"but no dodged blow", "{afterBlow: repeat_blow}", "{evasion: 200}, {}"}, 1, "1000/20 | 1000 1000 | 1"},
    });
}

// A unit of occupation 4 cures instead of striking. It draws one number, for the critical, as a
// cure can't be dodged.
TEST(Rules, healing) {
    // The braces of gift and buff stay open, so that a row can add to the buffs or close them.
    const std::string cared = "gift: {buff: {treat_addition: {a1: {value: 10}}";
    // The cure is 30 % of the attack: 90 of 300, or 135 when critical. It goes to the unit at 80,
    // since the one at 50 is already full. Raised by 10 %, 100 points give 111 at once but 110
    // over time, and both results must stay. Healing ticks before poison: at full health the heal
    // is lost and 950 remain, while the other order would end at 1000. Sickness and poison stop at
    // 1 point. A resisted death costs a third number, even at a chance of 0.
    expectOutcomes({
        {{"the fewest hit points, not full", "{occupation: 4, attack: 300, hp: 50, hp_max: 50}, {hp: 120}, {hp: 80}", "{}"},
         1, "50/20 120 170 | 1000 | 1"},
        {{"critical", "{occupation: 4, attack: 300, lucky: 100, hp: 500}", "{}"}, 1, "635/20 | 1000 | 1"},
        {{"110 % at once", "{hp: 500, " + cared + "}}, turn: {add_hp: {p1: 100}}}", "{}"}, 1, "611 | 1000 | 0"},
        {{"110 % over time", "{hp: 500, " + cared + ", add_hp: {a1: {value: 100}}}}, turn: {}}", "{}"}, 1, "610 | 1000 | 0"},
        {{"sickness leaves the last point", "{hp: 30, gift: {debuff: {sick: {a1: {value: 200}}}}, turn: {add_hp: {p1: 100}}}", "{}"},
         1, "1 | 1000 | 0"},
        {{"so does poison", "{hp: 30}", "{gift: {debuff: {poison: {b1: {value: 50, round: 2}}}}}"}, 1, "1/20 | 900 | 2"},
        {{"which needs rounds to tick", "{}", "{gift: {debuff: {poison: {b1: {value: 50}}}}}"}, 1, "1000/20 | 900 | 2"},
        {{"heals tick before poison",
          "{gift: {debuff: {poison: {a1: {value: 50, round: 2}}}, buff: {add_hp: {a1: {value: 50}}}}}", "{}"},
         1, "950/20 | 900 | 2"},
        {{"nothing but revival helps the dead",
          "{gift: {add_hp: {p2: 9}, set_attr: {hp_max: {p2: 500}}, buff: {hp_max: {a2: {value: 5}}}, add_energy: {a2: 7}}}, {hp: 0}", "{}"},
         0, "1000 0/7 | 1000 | 0"},
        {{"revival, also of the living", "{hp: 5, gift: {revive: [1, 2]}}, {hp: 0}", "{}"}, 0, "1000 1000 | 1000 | 0"},
        {{"a greater maximum fills in the first fight only",
          "{hp: 5, gift: {buff: {hp_max: {a1: {value: 50}, a2: {value: 50}}}}}, {hp: 5, fight_times: 1}", "{}"},
         0, "1050 5 | 1000 | 0"},
        {{"death resisted", "{}", with("death_resist", 5000, "hp: 50")}, 1, "1000/20 | 1 | 3"},
        {{"or not", "{}", with("death_resist", 0, "hp: 50")}, 1, "1000/20 | 0 | 3"},
    });
}

TEST(Rules, skillResults) {
    // The same p1 means the caster's own side for add_hp and the opposite side for skill_dmg.
    const std::string both = "{add_hp: {p1: 500}, skill_dmg: {p1: 200}}";
    // The rows with both results tell the order apart. Damage first: the 200 rebound kills the
    // caster with its 100 points, and the healing can't help the dead. Healing first: 100 + 500 -
    // 200 leaves 400. The counting script deals 1, 2, 3 with each cast, so the enemy loses 1 + 3
    // and the own unit 2; after an error the count starts again and the third action deals 1.
    expectOutcomes({
        {{"rounded up, less defense", "{turn: {skill_dmg: {p2: 120.4}}}", "{}, {defense: 20}"}, 1, "1000 | 1000 899 | 1"},
        {{"from the other side", "{}", "{velocity: 1, turn: {skill_dmg: {p1: '50'}}}"}, 1, "950/5 | 1000 | 1"},
        {{"nobody there", "{turn: {skill_dmg: {p4: 50}, revive: [5], pure: {c1: 1}}}", "{}"}, 1, "1000 | 1000 | 0"},
        {{"p10 takes the place of p1", "{turn: {skill_dmg: {p1: 10, p10: 200}}}", "{}"}, 1, "1000 | 800 | 1"},
        {{"but a gift applies both", "{gift: {skill_dmg: {p1: 10, p10: 200}}}", "{}"}, 0, "1000 | 790 | 2"},
        {{"death before damage", "{turn: {skill_dmg: {p1: 10}, effect: {kill: {b1: {value: 1}}}}}", with("god", 1)}, 1, "1000 | 0 | 0"},
        {{"warded off with one number", "{turn: {effect: {kill: {b1: {value: 1}}}}}", with("kill_void", 5000)}, 1, "1000 | 1000 | 1"},
        {{"the dead draw none", "{turn: {effect: {kill: {b1: {value: 1}}}}}", with("kill_void", 1, "hp: 0") + ", {}"}, 1, "1000 | 0 1000 | 0"},
        {{"each lowered stat draws", "{turn: {debuff: {attack: {b1: {value: -60, round: 1}}, lucky: {b1: {value: -1, round: 1}}}}}",
          with("sub_attr_void", 4999)}, 2, "960/5 | 1000 | 4"},
        {{"side 1 first", with("rebound", 100), "{velocity: 1, hp: 100, turn: " + both + "}, {}"}, 1, "800/5 | 0 1000 | 1"},
        {{"unless the art says otherwise", with("rebound", 100), "{velocity: 1, hp: 100, turn: " + both + "}, {}",
          "{table: {turn: {effects2: hit}}}"}, 1, "800/5 | 400 1000 | 1"},
        {{"which a single effect doesn't", with("rebound", 100), "{velocity: 1, hp: 100, turn: " + both + "}, {}",
          "{table: {turn: {effects2: hit, alpha_num: '1'}}}"}, 1, "800/5 | 0 1000 | 1"},
        {{"the caster's new buff counts", "{turn: {buff: {add_atk_dmg: {a1: {value: 50, round: 1}}}, skill_dmg: {p1: 100}}}", "{}"},
         1, "1000 | 850 | 1"},
        {{"energy once in the opening", "{gift: {add_energy: {a1: 0, a2: -30}}}, {gift: {add_energy: {a1: 50}}}", "{}"},
         0, "1000 1000/-30 | 1000 | 0"},
        {{"the store is handed on", "{turn: count}", "{turn: count}"}, 3, "998/5 | 996 | 3"},
        {{"and lost with an error", "{turn: count}", "{turn: fail}"}, 3, "1000 | 998 | 2"},
        {{"an ultimate's energy goes first", "{energy: 100, ultimate: own_energy}", "{}", "{auto: true}"}, 1, "1000 | 990 | 1"},
    });
}

TEST(Rules, lifeOfBuffs) {
    // Gives a unit two skills that each put an attack buff on itself, a_1 before b_2. They work
    // once, before the first action.
    const auto attack = [](const std::string& first, const std::string& second = "{}") {
        return "{skills: {2: {a_1: {does: {buff: {attack: {a1: " + first + "}}}}, b_2: {does: {buff: {attack: {a1: " + second + "}}}}}}}";
    };
    // A turn skill without results uses up the turn, so that only the other side's blows change
    // the outcome.
    const std::string idle = "{turn: {}}";
    // The attack is 100, so the hit points lost give away each blow: 320 over three blows is 110 +
    // 110 + 100, a buff of 10 that lasted two rounds. The amount counts without its sign: -20
    // replaces 10, and once it has run out the 10 doesn't return, hence 80 + 100. A limit of 30 %
    // includes 300 of 1000 but not 301.
    expectOutcomes({
        {{"two rounds", attack("{value: 10, round: 2}"), idle}, 5, "1000/60 | 680 | 6"},
        {{"round 0 is for ever", attack("{value: 10, round: 0}"), idle}, 5, "1000/60 | 670 | 6"},
        {{"the greater amount replaces", attack("{value: 10, round: 9}", "{value: -20, round: 1}"), idle}, 3, "1000/40 | 820 | 4"},
        {{"the lesser doesn't", attack("{value: 20, round: 1}", "{value: 10, round: 9}"), idle}, 3, "1000/40 | 780 | 4"},
        {{"of equals the longer", attack("{value: 10, round: 2}", "{value: 10, round: 1}"), idle}, 3, "1000/40 | 780 | 4"},
        {{"a gift adds to a buff", attack("{value: 10}", "{value: 10, round: 1}"), idle}, 1, "1000/20 | 880 | 2"},
        {{"a passive counts at its limit", "{hp: 300, gift: {buff: {attack: {a1: {value: 50, condition_type: 1, condition_val: 30}}}}}", idle},
         1, "300/20 | 850 | 2"},
        {{"and not above", "{hp: 301, gift: {buff: {attack: {a1: {value: 50, condition_type: 1, condition_val: 30}}}}}", idle},
         1, "301/20 | 900 | 2"},
        {{"cleansing takes effects, not buffs",
          "{gift: {buff: {attack: {a1: {value: 10, round: 2}}}, effect: {add_atk_dmg: {a1: {value: 50, round: 2}}}, pure: {a1: 1}}}", idle},
         1, "1000/20 | 890 | 2"},
        {{"the frozen lose their turn", "{gift: {debuff: {cold: {b1: {value: 1, round: 1}}}}}", "{}"}, 4, "900/45 | 800 | 6"},
        {{"the sealed their skills", "{gift: {debuff: {seal_skill: {b1: {value: 1, round: 1}}}}}", idle}, 4, "900/45 | 800 | 6"},
    });
}

TEST(Rules, zombies) {
    // Raises position 1, which is dead in each of these rows, for two rounds.
    const std::string raises = "gift: {buff: {zombie: {a1: {value: 1, round: 2}}}}";
    // A raised unit shows -1 hit points and goes back to 0 when it falls. In seven actions it
    // strikes twice and its giver three times, which takes 500 from the enemy. The enemy's blows
    // go to the giver, as the raised one is no target. Only a death during the fight ends the
    // giver's buff; one that was dead before keeps its zombie standing.
    expectOutcomes({
        {{"it strikes and isn't struck", "{hp: 0}, {" + raises + "}", "{}"}, 3, "-1/20 900/25 | 800 | 6"},
        {{"until its time is up", "{hp: 0}, {" + raises + "}", "{}"}, 7, "0/40 800/70 | 500 | 14"},
        {{"or its giver dies", "{hp: 0}, {hp: 50, " + raises + "}, {}", "{velocity: 1}"}, 1, "0 0 1000 | 1000 | 2"},
        {{"a giver that was dead all along keeps it", "{hp: 0}, {hp: 0, " + raises + "}, {}", "{velocity: 1}"}, 1, "-1 0 900/5 | 1000 | 2"},
        {{"no target: a turn without a deed", "{hp: 0, " + raises + "}", "{hp: 0}"}, 1, "-1 | 0 | 0"},
    });
}
// clang-format on

}  // namespace
