// What holds for every command of the stand-in server.
#include <regex>
#include <set>

#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "tests/support/Server.h"

using namespace standin;

namespace {

struct ServerRules : ServerTest {
    // One test takes the clock over. The destructor also runs after a failed ASSERT, so the tests
    // that follow get the real time back.
    ~ServerRules() override { Clock::giveBack(); }
    JsonValue say(const char* command) { return send(JsonValue::parse(command)); }
};

TEST_F(ServerRules, everyCommandThatTheClientSpellsHasItsAnswer) {
    // The group captures the name without its quotes, such as Bag.use_item. The pattern holds a
    // bracket followed by a quote, which would end a raw string that has no delimiter.
    const std::regex command(R"re("([A-Za-z]{3,}\.[a-z_]{3,})")re");
    const std::regex other(
        R"((account|game)\..*|.*\.(png|jpg|plist|fnt|ttf|ccbi|json|lua|zip|txt|log|php|html|xml))");
    int commands = 0;
    // The path is relative: the tests must run in the directory that holds Classes, or the
    // iterator throws.
    for (const auto& file : std::filesystem::recursive_directory_iterator("Classes")) {
        if (file.path().extension() != ".cpp") continue;
        const std::string source = Files::read(std::filesystem::absolute(file).string()).value_or("");
        // Most lines need no closer look.
        for (const std::string& line : split(source, "\n")) {
            // The pattern needs both characters, so no command is lost by this.
            if (line.find('"') == line.npos || line.find('.') == line.npos) continue;
            for (std::sregex_iterator found(line.begin(), line.end(), command), end; found != end; ++found) {
                if (std::regex_match(found->str(1), other)) continue;
                ++commands;
                EXPECT_TRUE(Commands::find(found->str(1))) << found->str(1) << " of " << file;
            }
        }
    }
    // Counts spellings, not different commands. Without this limit the test would pass if the
    // search found nothing, say because no file could be read.
    EXPECT_GT(commands, 80);
}

TEST_F(ServerRules, whatMakesNoSenseIsRefusedAndChangesNothing) {
    change(
        R"({"player": {"jewel_energy": {"num": 0}}, "samurai": {"samurai": {"spare": {"sid": "card_1001"}}}})");
    const JsonValue before = players.all();
    for (const char* command : {
             R"(["Resource.sell", {}])",
             R"(["Resource.sell", {"item": {"item_4001": -1}}])",
             R"(["Resource.sell", {"item": {"item_4001": "5"}}])",
             R"(["Resource.sell", {"item": {"item_4001": 1, "item_4002": 46}}])",
             R"(["Resource.sell", {"equip": "v09"}])",
             R"(["Resource.sell", {"equip": ["v09", "v09"]}])",
             R"(["Resource.sell", {"equip": ["v09", "v01"]}])",
             R"(["Resource.explode_material", {}])",
             R"(["Resource.explode_material", {"item_4001": "5"}])",
             R"(["Resource.explode_material", {"item_4001": 1, "item_1001": 1}])",
             R"(["Equip.inlay_jewel", {}, "v09"])",
             R"(["Bag.use_item", "item_8002", -1])",
             R"(["Bag.use_item", "item_8002", 4])",
             R"(["Inbox.take", "mail_03", {"item": {}}])",
             R"(["Inbox.take", "mail_03", {"friendship": {}}])",
             R"(["Inbox.take", "mail_03", {"friendship": 1, "gold": 1}])",
             R"(["Zerizur.sell", ["spare", "spare"]])",
             R"(["Zerizur.strengthen", "hero_3004", ["spare", "spare"]])",
             R"(["Zerizur.strengthen", "hero_3004", ["spare", "hero_3003"]])",
             R"(["Zerizur.awake", "spare", "spare"])",
             R"(["Zerizur.equip", "nobody", "v09"])",
             R"(["Zerizur.set_default_lineup", 5])",
             R"(["Zerizur.change_lineup", 1, 6, "spare"])",
             R"(["Spirit.remove_spirit", "", "spirit_v3"])",
             R"(["Spirit.feed", "spirit_v3", {"spirit": ["spirit_v4", "spirit_v4"]}])",
             R"(["Guanka.sweep", "dungeon_1_1_1", -10])",
             R"(["Capsule.capsule", "gold", {"gold": -1}])",
         }) {
        EXPECT_TRUE(say(command).isText()) << command;
        // ASSERT, because after one unwanted change all later comparisons would fail too. Selling
        // v09 twice, for example, starts with a sale that would be possible by itself, so a
        // handler that took the first before it judged the second would have to put it back.
        ASSERT_TRUE(players.all() == before) << command;
    }
}

TEST_F(ServerRules, aNameIsOnePlayersAlone) {
    players.create({"2", "乙", "card_4101"});
    // The space in front is dropped before names are compared, or " 乙" would pass as a new name.
    // The next line shows that it isn't stored either.
    EXPECT_EQ(say(R"(["Bag.use_item", "item_1030", 1, " 乙"])"), JsonValue("名字已被使用"));
    EXPECT_EQ(say(R"(["Bag.use_item", "item_1030", 1, " 丙"])")["player"]["name"], JsonValue("丙"));
}

TEST_F(ServerRules, theGuidedSummonIsToldAgainOnlyWhenItHasHappened) {
    const char* const guided = R"(["Capsule.capsule", "gold", {"gold": 0}, 1])";
    become("new");
    EXPECT_TRUE(say(guided).isText());
    change(R"({"player": {"guide": {"step": 2}}})");
    const JsonValue first = say(guided);
    // Lowers the limit between the two calls: the repeat has to bring the same award and used_num
    // again, so it is neither a second summon nor refused for want of room.
    change(R"({"samurai": {"max_num": 1}})");
    const JsonValue again = say(guided);
    EXPECT_EQ(again["award"], first["award"]);
    EXPECT_EQ(again["samurai"]["used_num"], first["samurai"]["used_num"]);
}

TEST_F(ServerRules, whoeverItHasNamedCanBeAskedAbout) {
    const JsonValue event = say(R"(["Capsule.capsule_score_activity"])");
    ASSERT_FALSE(event["userlist"].empty());
    for (const auto& [uid, rival] : event["userlist"].members())
        EXPECT_TRUE(ask({"Player.leader_info", uid})["f_leader"].has(uid)) << uid;
}

TEST_F(ServerRules, mailsWithTheSameHeroGiveEachTheirOwn) {
    change(R"({"inbox": {"a": {"type": 1, "award": {"card": {"card_5001": {"num": 1, "level": 3}}}},
                         "b": {"type": 1, "award": {"card": {"card_5001": {"num": 1, "level": 4}}}}}})");
    // A multiset, so that two heroes of the same level would show as {3, 3} instead of merging
    // into one entry.
    std::multiset<int> levels;
    const JsonValue taken = say(R"(["Inbox.take_all", 1])");
    for (const auto& [key, hero] : taken["samurai"]["samurai"].members())
        if (hero["sid"].textView() == "card_5001") levels.insert(hero["level"].asInt());
    EXPECT_EQ(levels, (std::multiset{3, 4}));
}

TEST_F(ServerRules, theDaysTriesComeBackAtFive) {
    // Day 20000 starts at midnight UTC. Three hours earlier it is 21:00 UTC, which is 5:00 in zone
    // 8. The test starts six hours before that, at 23:00.
    constexpr double five = 20000. * 86400 - 3 * 3600;  // In zone 8.
    Clock::takeOver(five - 6 * 3600);
    const std::string scene(
        (*say(R"(["Guanka.get_activity_scene"])")["activity_scene"].members().begin()).name);
    const std::string stage(
        (*ask({"Guanka.get_activity_stages", scene})["activity_stages"].members().begin()).name);
    const auto tries = [&] {
        return ask({"Guanka.get_activity_scene"})["activity_scene"][scene]["residue_degree"].toInt();
    };
    const int all = tries();
    // Starting the fight already costs the try; no result is sent. One second before five it is
    // still missing, at five exactly it is back.
    ask({"Guanka.fight", stage, 1, ""});
    Clock::takeOver(five - 1);
    EXPECT_EQ(tries(), all - 1);
    Clock::takeOver(five);
    EXPECT_EQ(tries(), all);
}

}  // namespace
