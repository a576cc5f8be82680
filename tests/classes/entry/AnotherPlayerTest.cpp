// Two players, one after the other, on one device.
#include <functional>

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/Modules/Activities/Activity/MActivity.h"
#include "Classes/Modules/Activities/Activity/MAnnounce.h"
#include "Classes/Modules/Activities/MoneyTree/MMoneyTree.h"
#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/MGuildMission.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Collection/MCollection.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Gem/MGem.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Social/Exploration/MExploration.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/Modules/Social/Farm/MFarmKitchen.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/Modules/Tasks/BeStrong/MBeStrong.h"
#include "Classes/Modules/Tasks/ChallengeTask/MChallengeTask.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/Modules/Town/Notification/Award/MAward.h"
#include "Classes/Modules/Town/Notification/MNSystem.h"
#include "Classes/Wiring/Wiring.h"
#include "engine/Director.h"
#include "engine/core/Settings.h"
#include "tests/support/Server.h"
#include "tests/support/Tables.h"
#include "tests/support/TempDir.h"

using namespace standin;

namespace {

// What the veteran has beyond what the stand-in server knows of.
constexpr const char* LaterReply = R"({
    "player": {"clan": {"clan_id": "c1"}, "food": {"dish": {"use": 1}}},
    "spirit": {"list": {"s": {}}}, "userlist": {"7": {"name": "丙"}}, "friend": {"friend": {"7": {"status": 1}}},
    "samurai": {"default_lineup": 3, "free_capsule": 5, "lineup_title": {"1": {"hp": 9}}},
    "clan": {"name": "守夜人"}, "clanlist": {"c2": {"server_id": "4"}}, "arena": {"score": 5}, "tower": {"prestige": 5},
    "trialarena": {"lineup": {"strength": 5}}, "chess": {"light": 5}, "spboss": {"money": 5}, "board_new": 1,
    "piaoliu": {"task": {"t": {}}}, "explore": {"ex_area": "forest"}, "farm": {"land": {"1": {}}},
    "activity_list": {"money_tree": {"tree": {"used_free_times": 2}},
                      "lucky_table": {"wheel": {"expired_time": ["2000-1-1", "2099-1-1"], "free_time": 4}}},
    "task": {"grow_task": {"grow_task_1001": {"status": 1}}, "new_task": {"goal_1": {"status": 1}},
             "clan_day_finish": 1, "clan_task_max_finish_times": 5}})";

// Something that shows of a player. Each manager that knows of one has a row.
#define SHOWN(query)                                \
    {                                               \
#query, []() -> JsonValue { return query; } \
    }
const struct {
    // The query's own source text, made by the macro, so that a failure names the row that leaked.
    const char* name;
    // A lambda without captures, hence a plain function pointer. It asks at the moment of the
    // call, so the same row can be read before and after a change of player.
    JsonValue (*ask)();
} Shown[] = {
    SHOWN(MPlayerData::record()),
    SHOWN(OtherPlayers::nameOfUID("7")),
    SHOWN(MPlayerData::getFreeCapsule()),
    SHOWN(PlayerSettings::getIntegerForKey("hero_order")),
    SHOWN(MTutorial::isPending("formation_back")),
    SHOWN(MHero::myHeros().size()),
    SHOWN(MHero::maxNum()),
    SHOWN(MHero::usedCardAtIndex(0)),
    SHOWN(MHero::nameOfId("card_ts")),
    SHOWN(MHero::natureOfId("card_ts")),
    SHOWN(MFormation::formation()),
    SHOWN(MFormation::countOfHerosInTeam(0)),
    SHOWN(MFormation::defaultFormation()),
    SHOWN(MFormation::hpOfFormation(0)),
    SHOWN(MFormation::hpOfTitle(0)),
    SHOWN(MBag::size()),
    SHOWN(MEquip::curNum()),
    SHOWN(MEquip::equipNum("equip_1202")),
    SHOWN(MGem::getSelGemData().id),
    SHOWN(MGoblin::myGoblins().size()),
    SHOWN(MEgg::eventTab()),
    SHOWN(int(MCollection::collectedHeros().size())),
    SHOWN(MLevel::lastWorld()),
    SHOWN(MBeStrong::getCanDoNum()),
    SHOWN(MAward::count()),
    SHOWN(MNSystem::count()),
    SHOWN(MFriend::countOfFriends()),
    SHOWN(BattleManager::sharedManager()->launch().parameters),
    SHOWN(BattleManager::sharedManager()->getBattleBeginLv()),
    SHOWN(MGuild::serverIdOfGuild("c2")),
    SHOWN(MGuild::name()),
    SHOWN(MGuildMission::canTakeFinalAward()),
    SHOWN(MArena::arenaScore()),
    SHOWN(MTower::get_prestige_oftower()),
    SHOWN(MTrialArena::strength()),
    SHOWN(MChess::light()),
    SHOWN(MSPBoss::SPCoin()),
    SHOWN(MDrift::countOfTask()),
    SHOWN(MExploration::get_explore_ex_area()),
    SHOWN(MFarm::isAssarted(1)),
    SHOWN(MFarmKitchen::usingFood()),
    SHOWN(MAnnounce::hasNewAnnounce()),
    SHOWN(MActivity::timesForFreeTurnplate()),
    SHOWN(MMoneyTree::getActivityUsedFreeTime()),
    SHOWN(MTask::numofGrowReward()),
    SHOWN(MChallengeTask::completeNum()),
};
#undef SHOWN

// Compares players by their answers to the table above. after() plays events on a device of its
// own and returns the answers, so two histories can be set against each other row by row.
class AnotherPlayer : public ServerTest {
protected:
    using Answers = std::vector<JsonValue>;

    // Creates the player by a named pattern and lets the test server's command answer directly,
    // without a connection. The uid must be new to the server, and the reply can be fed to as many
    // devices as needed.
    JsonValue firstReplyOf(const Players::Identity& identity, const char* pattern) {
        players.create(identity, pattern);
        return players.play(identity.uid, JsonValue::list({"Player.user_init"}),
                            *Commands::find("Player.user_init"));
    }

    // What shows after this has happened on a new device.
    static Answers after(const std::function<void()>& events) {
        // The order of these locals matters, as they are destroyed in reverse: session and
        // director end while the folder still exists, and the folder goes last. The writable
        // folder is set before the settings are opened in it, so nothing of an earlier device is
        // found.
        const TempDir dir;
        Files::setWritableDir(dir.path());
        Settings::device().open(dir / "settings.json");
        Director director;
        const Session session;
        wireFeatures();
        loadAllTables();
        events();
        // Asked while the director and the session are still alive. The answers are values and
        // outlive both.
        return ask();
    }

    // Answers come in the order of the table, so the same index means the same query in every
    // result.
    static Answers ask() {
        Answers answers;
        for (const auto& shown : Shown) answers.push_back(shown.ask());
        return answers;
    }

    // Gives data to everybody who may want it. The four modules below take theirs only from
    // replies to their own requests, so a merge alone would leave them empty and their rows
    // couldn't tell two players apart.
    static void receive(const JsonValue& data) {
        ManagerLists::merge(data);
        for (Module* onlyOwnReplies : std::initializer_list<Module*>{
                 MLevel::instance(), MDrift::instance(), MGuild::instance(), MTrialArena::instance()})
            onlyOwnReplies->updateData(data);
    }

    // Leaves traces of the kinds a logout has to clear: data from replies, saved settings, choices
    // held in static variables and the parameters of the last battle. The data comes first, since
    // the choices after it are made by a player who is already in the game.
    static void playAWhile() {
        receive(JsonValue::parse(LaterReply));
        MPlayerData::instance()->enterGame();
        PlayerSettings::setIntegerForKey("hero_order", 3);
        MHero::instance()->setUsedCards({"hero_1003"});
        MGem::setSelGemData({.id = "item_7101"});
        MEgg::eventTab() = 2;
        // The result isn't needed; the call is made for what the manager remembers of it.
        MBeStrong::getNeedDo({}, 2);
        BattleManager::sharedManager()->initBattleParam(
            {.parameters = JsonValue::object({{"stage", "dungeon_1_1_1"}})});
        // After the parameters have been set, so that the level at the start of a battle is this
        // player's.
        BattleManager::sharedManager()->notePlayer();
    }
};

// The newcomer alone on a fresh device is the yardstick. The same newcomer after the veteran's
// logout has to give the same answers, and whatever differs was left behind by the veteran.
TEST_F(AnotherPlayer, seesNothingOfTheOneBefore) {
    const JsonValue veteran = firstReplyOf({"1", "甲", "card_4101"}, "veteran");
    const JsonValue newcomer = firstReplyOf({"2", "乙", "card_4102"}, "new");
    Answers ofVeteran;
    // Each call of after() begins with an empty device, so this result can't be touched by the
    // second history below.
    const Answers alone = after([&] { receive(newcomer); });
    const Answers second = after([&] {
        receive(veteran);
        playAWhile();
        ofVeteran = ask();  // Also fills whatever a manager works out only when it is asked.
        MLoginServer::logout();
        receive(newcomer);
    });
    for (std::size_t row = 0; row < std::size(Shown); ++row) {
        // Compared as written text, which covers numbers, lists and objects alike and makes a
        // failure readable.
        EXPECT_EQ(second[row].write(), alone[row].write()) << Shown[row].name;
        // The check on the test itself: a row that answers the same for both players would pass
        // the comparison above even if everything leaked. A new row therefore needs something in
        // the veteran's data or in playAWhile() that sets it apart.
        EXPECT_NE(ofVeteran[row].write(), alone[row].write())
            << Shown[row].name << " can't tell the two apart";
    }
}

// A reload may bring a whole record or only what has changed. Parts must add to what is known,
// while a whole record also removes what it lacks.
TEST_F(AnotherPlayer, isNotWhomAReloadWithOnlyTheChangesLeaves) {
    for (const char* pattern : {"new", "veteran"}) {
        JsonValue record = firstReplyOf({"1", "赵云", "card_4101"}, pattern);
        // Some servers tell all counts with each change, others each hero whole who has fought.
        JsonValue afterAnHour = record;
        // The bag and the equipment are empty here, which means that nothing has changed and not
        // that everything is gone; max_num is still sent along.
        afterAnHour.edit("bag").set("data", JsonValue::object());
        afterAnHour.edit("equip").set("equip_list", JsonValue::object());
        // Copied before the loop below cuts the heroes down to their exp, so here they stay whole.
        // The counts are taken out instead, which gives the second manner of reply.
        JsonValue withWholeHeroes = afterAnHour;
        for (const char* store : {"bag", "equip"}) withWholeHeroes.edit(store).remove("max_num");
        JsonValue withOneFind = record;
        withOneFind.edit("bag").set("data", JsonValue::object({{"item_1001", 2}}));
        // Walks through the record and writes into the copy, so the members aren't changed while
        // they are being read.
        for (const auto& [key, hero] : record["samurai"]["samurai"].members())
            afterAnHour.edit("samurai").edit("samurai").set(key, JsonValue::object({{"exp", hero["exp"]}}));
        // Only the checks inside matter; the returned answers are dropped.
        after([&] {
            ManagerLists::merge(record, true);
            const Answers known = ask();
            // The replies are merged one after another into the same state, not each into a fresh
            // one, so a loss by an earlier one would also show in the later ones. The first is a
            // null value, as when a reply carries nothing.
            for (const auto& [kind, changes] : {std::pair("nothing new", JsonValue()),
                                                {"all counts", afterAnHour},
                                                {"whole heroes", withWholeHeroes},
                                                {"one find", withOneFind}}) {
                ManagerLists::merge(changes, true);
                EXPECT_TRUE(ask() == known) << pattern << " lost something by " << kind;
            }
            record.edit("samurai").edit("samurai").remove("hero_2009");
            // Has to follow the removal, because it counts the heroes that remain. Otherwise the
            // record would claim one more than it lists.
            record.edit("samurai").set("used_num", record["samurai"]["samurai"].size());
            ManagerLists::merge(record, true);
            // Asking for a key that is gone gives an empty id, so this tells a removed hero from
            // one that merely wasn't updated.
            EXPECT_EQ(MHero::idOfKey("hero_2009"), "") << "what a whole record lacks has gone";
        });
    }
}

}  // namespace
