// The stand-in server's ladders and tower: what it pays as time passes, and what it refuses.
#include <set>

#include "engine/core/Text.h"
#include "tests/support/Server.h"

using namespace standin;

namespace {

class Contests : public ServerTest {
protected:
    // The clock is set before the server is prepared, so that whatever is made there already
    // belongs to the pretended day.
    void SetUp() override { goTo("2027-02-02 10:30"), ServerTest::SetUp(); }
    void goTo(const char* moment) {
        // The new moment is worked out while the old pretence still holds, because one such as
        // "+7d" counts from the pretended time. After the reset it would count from the real one.
        const calendar::Time time = *calendar::momentOf(moment);
        m_clock.reset();
        m_clock.emplace(time);
    }
    const JsonValue& state() const { return players.all()["1"]["state"]; }

private:
    std::optional<calendar::Pretence> m_clock;
};

// The player at 12 beats the one at 7, and the two exchange ranks: the loser is then found at
// index 11, which is rank 12. A second challenge straight away is refused until the wait is over.
TEST_F(Contests, winnerAndLoserChangeRanksAndNobodyHoldsTwo) {
    change(R"({"kept": {"foes": 1}, "arena": {"rank": 12}})");
    const JsonValue beaten = ask({"Arena.enter"})["arena_fight_list"][0];
    EXPECT_EQ(ask({"Arena.fight", 0, beaten["rank"]})["new_rank"], 7);
    EXPECT_EQ(ask({"Arena.top_list"})["top_list"][11]["id"], beaten["id"]);
    EXPECT_EQ(ask({"Arena.fight", 0, 1}), "挑战冷却中");

    goTo("+7d");
    // The set keeps each id once, so 20 ids mean twenty different holders, even after a week of
    // challenges among the others.
    std::set<std::string> holders;
    for (const JsonValue& entry : ask({"Arena.top_list"})["top_list"].items())
        holders.insert(entry["id"].asText());
    EXPECT_EQ(holders.size(), 20u);
    EXPECT_GT(state()["arena"]["rank"].asInt(), 7) << "others have challenged meanwhile";
    // The rank that is told must be the one in the record, after the others have pushed the player
    // down.
    EXPECT_EQ(ask({"Arena.get_rank"})["arena_rank"], state()["arena"]["rank"]);
}

TEST_F(Contests, fifthOpponentIsNeverThePlayer) {
    // At 1, 4 and 5 there are fewer than five ranks ahead to offer, so the list can't be filled
    // from above alone. 6 is the first with five ahead, and 3001 lies far down.
    for (const int rank : {1, 4, 5, 6, 3001}) {
        change(formatText(R"({"arena": {"rank": %1%}})", {rank}));
        const JsonValue offers = ask({"Arena.enter"})["arena_fight_list"];
        EXPECT_EQ(offers.size(), 5);
        EXPECT_NE(offers[4]["rank"], rank);
    }
}

// With the heroes that the first world leaves behind. The guide leads to the last of the opponents.
TEST_F(Contests, newcomerWinsTheFirstDuel) {
    isAuto = true;
    // Four leaders on three days make twelve duels. The others' strength depends on the date, so a
    // single day would prove too little.
    for (const char* leader : {"card_4101", "card_4102", "card_4103", "card_4104"})
        for (const char* day : {"2027-02-02 19:10", "2027-03-14 19:10", "2027-07-01 19:10"}) {
            SCOPED_TRACE(leader + std::string(" ") + day);
            goTo(day);
            players.create({"1", "甲", leader});
            change(R"({"player": {"level": 23}, "samurai": {"samurai": {
                "hero_leader": {"level": 13}, "hero_5012": {"sid": "card_5012", "level": 13},
                "hero_3002": {"level": 13}, "hero_2009": {"level": 13}}}})");
            // The lineups are made after the heroes were raised, so that the new levels count in
            // the choice.
            for (const char* team : {"1", "5"}) ask({"Zerizur.auto_lineup", team, 0, ""});

            // The list has five offers, and the last of them has the index 4.
            const JsonValue offers = ask({"Arena.enter"})["arena_fight_list"];
            EXPECT_EQ(ask({"Arena.fight", 0, offers[4]["rank"]})["win"], 1);
        }
}

TEST_F(Contests, towerRefusesWhatTheClientLeavesUnchecked) {
    struct Case {
        const char *clock, *state, *command, *reason;
    };
    // Each case breaks one rule and leaves the others in order, since the first reason found is
    // the one answered. The same robbery of floor 13 is refused in three ways: by the hour at
    // 12:00, and at 23:00 by the missing orders or by an earlier robbery.
    for (const Case& c : {
             Case{"12:00", "{}", R"([3, 14, false])", "阵容不符合该层的规则"},
             {"12:00", R"({"kept": {"floors": {"14": {"occupy_rule": "11"}}}})", "[2, 14]",
              "阵容不符合该层的规则"},
             {"12:00", "{}", "[1, 15, false]", "保护时间"},
             {"12:00", "{}", "[0, 13]", "该层的层主已经变化"},
             {"12:00", "{}", "[1, 17, false]", "先战胜守层BOSS才有资格挑战层主"},
             {"12:00", "{}", "[1, 13, true]", "现在不是掠夺时间"},
             {"22:00:01", "{}", "[0, 16]", "休战时间"},
             {"23:00", R"({"tower": {"num": 0}})", "[1, 13, true]", "战令不足"},
             {"23:00", R"({"tower": {"rob_ids": ["9005"]}})", "[1, 13, true]", "您已抢过该层"},
         }) {
        // The clock comes first, then a new veteran, then the state of the case, so that nothing
        // of one case reaches the next. Changing the state before the new player would lose it.
        goTo(c.clock);
        become("veteran");
        change(c.state);
        JsonValue command = JsonValue::parse(c.command);
        // The name goes in front of the arguments, so [0, 13] is sent as ["Tower.owner_fight", 0,
        // 13].
        command.insert(0, "Tower.owner_fight");
        EXPECT_EQ(send(command), c.reason) << c.command;
    }
}

TEST_F(Contests, floorPaysEveryTenMinutesWithTheGuildsBonus) {
    change(R"({"tower": {"climb_floor": 15, "prestige": 0}, "player": {"clan": {"clan_id": "g"}}})");
    // This visit comes before the clock moves. Twenty minutes later two payments of 9 are due, 18
    // in all.
    ask({"Tower.enter"});
    goTo("+20m");
    EXPECT_EQ(ask({"Tower.enter"})["tower"]["prestige"], 2 * 9);
    // A second member of the guild joins after the 18 were paid, so the bonus of 1 counts for the
    // next ten minutes alone: 18 + 9 + 1 = 28.
    change(R"({"kept": {"others": {"9003": {"guild": "g"}}}})");
    goTo("+10m");
    EXPECT_EQ(ask({"Tower.enter"})["tower"]["prestige"], 3 * 9 + 1);
}

// Others rise in level at 5:00.
TEST_F(Contests, lordsStayForTheirTerm) {
    // On four days in a row the list is read just before and just after 5:00, at 4:59 and 5:01.
    for (const char* day : {"2027-02-04", "2027-02-05", "2027-02-06", "2027-02-07"}) {
        goTo((std::string(day) + " 04:59").c_str());
        const JsonValue before = ask({"Tower.tower_list", 1})["top_list"];
        goTo("+2m");
        const JsonValue after = ask({"Tower.tower_list", 1})["top_list"];
        // A floor may get a new lord in those two minutes, but then the time of the occupation
        // must change as well. Another lord with the old time would mean that the growing levels
        // had rewritten the past.
        for (const auto& [floor, lord] : before.members())
            EXPECT_TRUE(after[floor]["occupy_time"] != lord["occupy_time"] ||
                        after[floor]["_id"] == lord["_id"])
                << day << ", floor " << floor;
    }
}

TEST_F(Contests, lordIsUnseatedInTimeAndToldOfIt) {
    ask({"Tower.enter"});
    ask({"Tower.owner_fight", 0, 16});
    // Five days are far more than a lord can hold out. The loss is worked out when the player next
    // asks for something, here a rank in the arena.
    goTo("+5d");
    EXPECT_EQ(ask({"Arena.get_rank"})["player"]["tower_attacked"], 16);
    // Entering the tower shows the loss and its log, and counts as having been told: the notice of
    // floor 16 is back to 0 afterwards. It must be read before this visit.
    const JsonValue data = ask({"Tower.enter"});
    EXPECT_EQ(data["tower"]["occupy_floor"], 0);
    EXPECT_GT(data["tower"]["log"].size(), 3);
    EXPECT_EQ(player()["tower_attacked"], 0);
}

// The tables' scales: the veteran has something left to climb, and the trials neither fall at once nor never.
TEST_F(Contests, foesGrowTowardsTheTop) {
    isAuto = true;
    const auto beatsGuardian = [&](int floor) {
        // The floor below counts as climbed, so that the guardian asked for is the next one, and
        // one order is left to pay for the fight.
        change(formatText(R"({"tower": {"climb_floor": %1%, "num": 1}})", {floor - 1}));
        return play(Battle_Pattern::TowerBoss, ask({"Tower.boss_fight", 1, floor, ""})).result == 1;
    };
    // The veteran's strength must lie between these two floors, and in the same way between rank
    // 1440 and the boss of the arena.
    EXPECT_TRUE(beatsGuardian(17));
    EXPECT_FALSE(beatsGuardian(50));
    EXPECT_EQ(ask({"Arena.fight", 0, 1440})["win"], 1);
    EXPECT_EQ(ask({"Arena.boss_fight"})["win"], 2);

    for (const char* trial : {"1", "2", "3", "4", "5", "6", "7"}) {
        JsonValue wave = ask({"TrialArena.clan_guard", trial, "true"});
        // A trial goes on until the server answers with something other than a battle. The limit
        // of 30 ends one that would go on for ever, and the count below then reports it.
        for (int bosses = 0; bosses < 30 && wave.isObject(); ++bosses) {
            ask({"TrialArena.clan_guard_check", play(Battle_Pattern::TrialDefend, wave).ultimates});
            // The next battle is asked for without the "true" that began the trial, so it goes on
            // from the last one.
            wave = ask({"TrialArena.clan_guard", trial});
        }
        // The number is read from the server's record and not counted here, so battles that were
        // asked for but lost don't enter it.
        const int kills = state()["trialarena"]["guard_record"][trial]["num"].asInt();
        EXPECT_TRUE(kills >= 1 && kills < 30) << trial << ": " << kills;
    }
}

}  // namespace
