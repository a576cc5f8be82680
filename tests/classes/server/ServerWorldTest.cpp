// What the rooms of the stand-in server share: time, other players, rankings, deeds, stocks and mail.
#include <set>

#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "tests/support/Server.h"
#include "tools/server/world/Deeds.h"
#include "tools/server/world/Mail.h"
#include "tools/server/world/Ranking.h"
#include "tools/server/world/Stock.h"

using namespace standin;

namespace {

// The example of docs/server.md.
void sendLantern(Turn& turn) {
    // An item that has no row is refused here, before anything is paid.
    const JsonValue& lantern = turn.row("json/item.json", turn.text(1));
    // Refuses by throwing if there is too little gold, so the deed and the mail below don't come
    // about.
    turn.pay("gold", 20);
    deeds::raise(turn, "lantern_sent");
    sendMail(turn, {.text = "灯已送到。", .award = JsonValue::object({{"coin", lantern["sell"]}})});
}

// Notes, for who has "diary" in `kept`, what each day's end looked like.
void writeDiary(Turn& turn, calendar::Span ended) {
    // The schedule runs for whoever plays, so players without a diary are passed over.
    if (!turn.kept.has("diary")) return;
    // Uses the day that has ended, not the present one, as several days may be made up for at
    // once. "6: 2 1" means the 6th, two tries and one lantern.
    const std::string line =
        formatText("%1%: %2% %3%", {calendar::dateOf(ended.begin).day, turn.kept["today"]["tries"].asInt(),
                                    deeds::today(turn, "lantern_sent")});
    turn.kept.edit("diary").append(line);
}

// As with the schedule below, constructing it makes it known to the server.
const Commands commands = {{"Test.lantern", sendLantern}};
const Schedule diary(calendar::Daily, writeDiary);

struct ServerWorld : ServerTest {
    ServerWorld() { Clock::takeOver(1799202600); }  // Wednesday, the 6th, 10:30.
    ~ServerWorld() override { Clock::giveBack(); }

    // Moments are read from the clock as it stands, so successive calls move on: "4:59:59" at
    // 10:30 is the next morning. A text that is no moment throws at value().
    static void waitUntil(const char* moment) {
        Clock::takeOver(static_cast<double>(calendar::momentOf(moment).value()));
    }
    // Runs work as player 1 without a command. A refusal in it comes out as an exception, which
    // aStockIsLimitedAndRenewed relies on.
    void turn(const std::function<void(Turn&)>& work) { players.play("1", {}, work); }
    const JsonValue& state() const { return players.all()["1"]["state"]; }
    const JsonValue& kept() const { return players.all()["1"]["kept"]; }
};

TEST_F(ServerWorld, aCommandIsPaidCountedAndMailedOrNoneOfIt) {
    // 30 gold are enough for one lantern of 20, not for two. The inbox is emptied so that the
    // count of mails is exact.
    change(R"({"inbox": null, "player": {"gold": 30}})");
    EXPECT_EQ(ask({"Test.lantern", "item_1003"})["player"]["inbox_num"], 1);
    EXPECT_EQ(ask({"Test.lantern", "item_1003"}), JsonValue("钻石不足"));
    // One of each, though the command was given twice. Its own name is counted without sendLantern
    // doing so, and pay has noted the gold.
    EXPECT_EQ(kept()["deeds"],
              JsonValue::parse(R"({"Test.lantern": 1, "lantern_sent": 1, "spent:gold": 20})"));
    EXPECT_EQ(ask({"Inbox.take_all", 1})["take"], JsonValue::parse(R"({"coin": 200})"));
}

TEST_F(ServerWorld, theCommandsThatExistRaiseTheirDeeds) {
    ask({"Guanka.sweep", "dungeon_1_1_1", 3});
    playStage(ask({"Guanka.fight", "dungeon_1_1_2", "1", ""}));
    ask({"Capsule.capsule", "gold10", JsonValue::object({{"gold", 2500}})});
    ask({"Bag.use_item", "item_8002", 2});
    // Three stages swept and one fought make four won. The ten-fold summon counts as ten summons
    // and as one summoned_ten.
    for (const auto& [deed, times] : {std::pair{"stage_won", 4},
                                      {"stage_won:dungeon_1_1_2", 1},
                                      {"stage_swept", 3},
                                      {"summoned:gold", 10},
                                      {"summoned_ten", 1},
                                      {"spent:gold", 2500},
                                      {"spent:item_8002", 2}})
        EXPECT_EQ(kept()["deeds"][deed], times) << deed;
}

TEST_F(ServerWorld, deedsCountByTheirDays) {
    // Wednesday 10:30, Thursday 4:59:59 and 5:00, then Monday 5:00. Days and weeks change at five,
    // so the first two fall on the same day and the last starts a new week.
    for (const char* moment : {"now", "4:59:59", "5:00", "mon 5:00"}) {
        waitUntil(moment);
        ask({"Test.lantern", "item_1003"});
    }
    turn([](Turn& now) {
        EXPECT_EQ(deeds::ever(now, "lantern_sent"), 4);
        EXPECT_EQ(deeds::today(now, "lantern_sent"), 1);
        EXPECT_EQ(deeds::within(now, "lantern_sent", calendar::Weekly.at(Turn::now(), -1)), 3);
        // Five days before Monday the 11th is Wednesday the 6th, which has two lanterns. The week
        // before has three, with Thursday's.
        EXPECT_EQ(deeds::within(now, "lantern_sent", calendar::Daily.at(Turn::now(), -5)), 2);
    });
    waitUntil("+50d");
    ask({"Test.lantern", "item_1003"});
    // The counts of days long past are dropped, so the save doesn't grow without end.
    EXPECT_EQ(kept()["deeds_of_day"].size(), 1);
}

TEST_F(ServerWorld, whatFellDueIsMadeUpForAsOfItsTime) {
    change(R"({"kept": {"diary": [], "today": {"tries": 2}}})");
    ask({"Test.lantern", "item_1003"});
    waitUntil("+3d");
    // The refused command is the first one after three days. The days that ended are still noted,
    // and the two looks that follow must not note them again.
    EXPECT_TRUE(ask({"Test.lantern", "nothing"}).isText()) << "a refusal loses none of it";
    for (int look = 0; look < 2; ++look) ask({"Player.user_init"});
    EXPECT_EQ(kept()["diary"].write(), R"(["6: 2 1","7: 0 0","8: 0 0"])");
    EXPECT_EQ(player()["accumulate_login"], 5);
    EXPECT_EQ(player()["continue_login"], 1);
}

TEST_F(ServerWorld, aPreparedPartHoldsTimesAndNulls) {
    // A plain null leaves the entry out, while "@null" stores a null. "@+2m" becomes the present
    // time plus 120 seconds, even inside a list; "@home" is no moment and stays text.
    change(R"({"orchard": {"1": "@null", "2": {"ripe": ["@+2m"], "note": "@home"}, "3": null}})");
    EXPECT_EQ(state()["orchard"].write(), R"({"1":null,"2":{"note":"@home","ripe":[1799202720]}})");
}

TEST_F(ServerWorld, everyOtherPlayerIsWholeAndNobodyElse) {
    turn([](Turn& now) {
        std::set<std::string> names, codes;
        const std::vector<Other> everybody = others::all(now);
        for (const Other& other : everybody) {
            SCOPED_TRACE(other.uid);
            names.insert(other.name), codes.insert(other.code);
            // Counts characters, not bytes: a Chinese one takes three bytes in UTF-8.
            EXPECT_LE(countCharacters(other.name), 8);
            EXPECT_LE(other.lastVisit(), Turn::now());
            EXPECT_NE(others::stageOf(now, other), "");
            std::set<std::string> types;
            const JsonValue lineup = others::lineupOf(now, other);
            for (const JsonValue& hero : lineup.items()) types.insert(hero["sid"].asText());
            // A set drops duplicates, so equal sizes mean that no hero stands in a lineup twice.
            // Names and codes are checked in the same way below.
            EXPECT_EQ(std::ssize(types), lineup.size());
            EXPECT_GE(lineup.size(), 3);
            EXPECT_EQ(others::summaryOf(now, other)["leader"]["attack"], lineup[0]["attack"]);
        }
        EXPECT_EQ(names.size(), everybody.size());
        EXPECT_EQ(codes.size(), everybody.size());
        for (const OtherGuild& guild : others::guilds(now))
            EXPECT_GE(others::membersOf(now, guild.id).size(), 3u) << guild.id;
    });
    // Names of these other players count as taken too, though no such player was created.
    EXPECT_EQ(ask({"Bag.use_item", "item_1030", 1, "江上客"}), JsonValue("名字已被使用"));
}

TEST_F(ServerWorld, othersRiseAndKeepWhatHasBecomeOfThem) {
    Other before;
    turn([&](Turn& now) {
        before = others::of(now, "9100");
        others::moveToGuild(now, "9100", "clan_112");
    });
    waitUntil("+60d");
    turn([&](Turn& now) {
        const Other after = others::of(now, "9100");
        EXPECT_GT(after.level, before.level);
        // Both are measured at the later time, so the difference comes from what has changed in
        // the player and not from the clock.
        EXPECT_GT(others::strengthOf(now, after), others::strengthOf(now, before));
        EXPECT_EQ(others::summaryOf(now, after)["clan"]["clan_name"], JsonValue("三人成虎"));
    });
}

TEST_F(ServerWorld, othersActTheSameHoweverOftenThePlayerLooks) {
    // Starts from the same time and the same player at each call, then spreads the looks over
    // exactly one day. The division is in whole numbers, so looks should divide 86400: 32 of them
    // are 2700 seconds apart.
    const auto actsOfADay = [&](int looks) {
        Clock::takeOver(1799202600);
        become("veteran");
        std::vector<calendar::Time> times;
        for (int look = 0; look < looks; ++look) {
            Clock::advance(86400 / looks);
            turn([&](Turn& now) {
                for (const Act& act : others::actsSinceLastCommand(now, "duel", 2 * calendar::hour))
                    times.push_back(act.time);
            });
        }
        return times;
    };
    const auto once = actsOfADay(1);
    // One act in two hours on average makes about 12 a day. The comparison after it wants the same
    // times, not just as many.
    EXPECT_NEAR(once.size(), 12, 1);
    EXPECT_EQ(actsOfADay(32), once);
}

TEST_F(ServerWorld, aStockIsLimitedAndRenewed) {
    constexpr Stock stock{"test", calendar::Daily};
    // Costs 10 light, gives 3 money and can be bought twice in a period.
    const StockLine offer{"a", JsonValue::object({{"light", 10}}), JsonValue::object({{"money", 3}}), 2};
    const JsonValue rows =
        JsonValue::parse(R"({"a": {}, "b": {}, "c": {}, "d": {}, "e": {}, "f": {}, "never": {"weight": 0}})");
    std::vector<std::string> shelf;
    change(R"({"chess": {"light": 35}, "spboss": {"money": 0}})");
    turn([&](Turn& now) { stock.sell(now, offer, 2), shelf = stock.shelf(now, rows, 9); });
    // Nine places are asked for, but the row of weight 0 isn't put out, which leaves six different
    // ones.
    EXPECT_EQ(std::set(shelf.begin(), shelf.end()).size(), 6u);
    waitUntil("4:59:59");
    // 15 light would pay for one more, so it is the limit of two that refuses this.
    EXPECT_THROW(turn([&](Turn& now) { stock.sell(now, offer); }), Turn::Refusal);
    turn([&](Turn& now) { EXPECT_EQ(stock.shelf(now, rows, 9), shelf); });
    waitUntil("5:00");
    // At five the limit is new, but two would cost 20 and 15 are left. One is bought below, and 5
    // remain.
    EXPECT_THROW(turn([&](Turn& now) { stock.sell(now, offer, 2); }), Turn::Refusal) << "too little light";
    turn([&](Turn& now) {
        EXPECT_NE(stock.shelf(now, rows, 9), shelf);
        shelf = stock.shelf(now, rows, 9);
        stock.sell(now, offer);
        stock.refresh(now);
        // The refresh renews the limit as well as the shelf: one had just been sold, yet two are
        // left.
        EXPECT_EQ(stock.left(now, offer), 2);
        EXPECT_NE(stock.shelf(now, rows, 9), shelf);
    });
    EXPECT_EQ(state()["chess"]["light"], 5);
    EXPECT_EQ(state()["spboss"]["money"], 9);
}

TEST(Ranking, aroundSomebodyStaysInsideItsEnds) {
    const Ranking ranking({{"e", 1}, {"b", 5}, {"c", 5}, {"a", 9}, {"d", 2}});
    // Places run from the highest score down: a, b, c, d, e. At an end the window shifts instead
    // of shrinking, so "a" gets abc. More places than there are give the whole ranking, an unknown
    // id gives none.
    for (const auto& [id, count, ids] :
         {std::tuple{"a", 3, "abc"}, {"c", 3, "bcd"}, {"e", 3, "cde"}, {"b", 9, "abcde"}, {"x", 3, ""}}) {
        std::string found;
        for (const Ranking::Place& place : ranking.around(id, count)) found += place.id;
        EXPECT_EQ(found, ids) << id;
    }
}

// --- Extreme numbers. It takes the sanitizers to see most of what can go wrong here.

const JsonValue extremes[] = {INT32_MAX, INT32_MIN, std::int64_t{1} << 31, INT64_MAX, INT64_MIN, 1e300};

// Goes down through objects and lists and replaces whole numbers only. Names of members and
// numbers written as text stay, so a command still reaches its handler and an id still finds its
// row.
JsonValue withEveryNumber(const JsonValue& value, const JsonValue& number) {
    JsonValue changed = value.isInt() ? number : value;
    for (const auto& [name, member] : value.members()) changed.set(name, withEveryNumber(member, number));
    for (int i = 0; value.isList() && i < value.size(); ++i)
        changed.editItem(i) = withEveryNumber(value[i], number);
    return changed;
}

TEST_F(ServerWorld, extremeNumbersDoNoHarm) {
    const JsonValue day = JsonValue::parse(R"([
        ["Player.user_init"], ["Player.gold_buy_energy", "energy"], ["Bag.use_item", "item_8002", 2],
        ["Bag.use_item", "item_1001"], ["Bag.use_item", "item_1018"], ["Resource.sell", {"item": {"item_4001": 1}}],
        ["Resource.sell", {"equip": ["v09"]}], ["Resource.expand", "bag"], ["Resource.explode_material", {"item_4001": 1}],
        ["Resource.jewel_contract", 1, "item_7201", 1], ["Equip.forge", "v06", 1], ["Zerizur.wash", "hero_5001", 1],
        ["Zerizur.forget", "hero_leader", 1], ["Zerizur.upgrade_skill", "hero_5001", "skill"], ["Zerizur.auto_lineup", 3, 1],
        ["Zerizur.auto_equip", 1], ["Zerizur.strengthen", "hero_3004", ["hero_1003"], 0], ["Zerizur.sell", ["hero_2001"]],
        ["Spirit.feed", "spirit_v3", {"item": {"item_3001": 1}, "spirit": ["spirit_v4"]}], ["Spirit.linbian", "spirit_v3", 1],
        ["Capsule.capsule", "gold", {"gold": 250}, 0], ["Capsule.capsule", "gold", {"gold": 0}], ["Capsule.capsule_score_activity"],
        ["Capsule.capsule", "item_1014", {"item": {"item_1014": 1}}], ["Resource.exchange", "fetter_5", 2],
        ["Activity.complete_activity", "capsule_score", "weekly", 1], ["Guanka.sweep", "dungeon_1_1_1", 2],
        ["Friend.assist_list"], ["Guanka.fight", "dungeon_1_1_1", 1, "9001"], ["Arena.fight", 0, 7],
        ["spboss.fight_boss", "b", 1, ""], ["Clan.clan_guard", 1], ["Clan.get_clan_bp"], ["Inbox.take_all", 1]])");
    // Values that a veteran's save needn't contain. The numbers are mere places for
    // withEveryNumber to fill.
    const char* const counted =
        R"({"kept": {"foes": 1, "serial": 1, "seen": 1, "pulls_missed": 1, "today": {"free_revives": 1},
        "guild_guard": {"beaten": 1, "wounds": 1, "damage": 1}, "boss_wounds": {"super_boss:b": 1}, "others": {"9001": {"level": 1}}},
        "clan": {"bp_pool": 1}, "samurai": {"free_capsule": 1}, "player": {"pl": {"max_expired": [[1, 1]]}},
        "award": {"exp": 1, "energy": 1, "gold": 1, "light": 1, "item": {"item_1001": 1}}})";
    for (const JsonValue& extreme : extremes) {
        become("veteran");
        // Replies aren't looked at, as refusing is as good as carrying out. What counts is that no
        // extreme number makes the player rich or ruins them.
        for (const JsonValue& command : day.items()) send(withEveryNumber(command, extreme));
        EXPECT_GT(player()["gold"].asInt64(), 0);
        EXPECT_LT(player()["coin"].asInt64(), 3'000'000);

        // Now the commands are ordinary and the save is extreme, one part at a time, each on a new
        // veteran. The empty name stands for the values in counted.
        for (const char* area : {"player", "samurai", "equip", "bag", "spirit", "inbox", ""}) {
            become("veteran");
            const JsonValue part =
                *area ? JsonValue::object({{area, state()[area]}}) : JsonValue::parse(counted);
            change(withEveryNumber(part, extreme).write());
            for (const JsonValue& command : day.items()) send(command);
            EXPECT_LE(std::abs(player()["gold"].asInt64()), Turn::MostAmount);
        }
    }
}

TEST_F(ServerWorld, experienceRaisesALevelWhateverTheSaveSays) {
    // These are pieces of JSON put in as they are, so "x" arrives as a text and {} as an object
    // where a number belongs.
    for (const char* level : {"-1000000000000", R"("x")", "{}", "0"}) {
        become("new");
        change(formatText(R"({"player": {"level": %1%}})", {level}));
        // Comes as a change of its own, so the experience meets the odd level already in the save.
        change(R"({"award": {"exp": 500}})");
        EXPECT_GT(player()["level"].asInt(), 1) << level;
    }
}

}  // namespace
