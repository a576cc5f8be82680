// What the rooms do at their doors and at the login, before any page of theirs would open.
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Activities/Activity/MAnnounce.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/Modules/Shop/PayMentVip/Receipts.h"
#include "Classes/Modules/Social/Exploration/MExploration.h"
#include "Classes/Modules/Social/Farm/MFarmKitchen.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Wiring/ManagerLists.h"
#include "engine/core/Settings.h"
#include "tests/support/Game.h"
#include "tests/support/Requests.h"
#include "tests/support/Tables.h"
#include "tests/support/TempDir.h"

namespace {

struct Page : VScene {};

// Sets up a level 1 player with uid 7 standing on a plain page. The writable directory and the
// settings file are redirected before tables and player data are loaded, so a run starts from its
// own empty storage. The final second lets the page finish arriving before a door is tried.
struct Doors : GameTest {
    Doors() {
        Files::setWritableDir(dir.path());
        Settings::device().open(dir / "settings.json");
        loadAllTables();
        ManagerLists::merge(
            JsonValue::parse(R"({"player": {"uid": "7", "level": 1, "accumulate_login": 3}})"));
        page->runScene();
        pass(1);
    }

    TempDir dir;
    Ref<VScene> page = make<Page>();
};

TEST_F(Doors, aShutDoorSaysWhyAndLeavesThePlayerWhereTheyAre) {
    // Pins the server's clock to an hour of war; otherwise the answer of the last door would
    // depend on when the test runs.
    const long duringWar = ServerClock::dateTimeToTime("2026-1-5 15:00:00");
    ServerClock::instance()->updateGMT(ServerClock::nowTime(), JsonValue::object({{"gmt", duringWar}}));
    const std::pair<void (*)(), std::string> doors[] = {
        {[] { MExploration::instance()->showView(); }, Gates::Expeditions.prompt()},
        {[] { MFarmKitchen::instance()->showView(); }, Gates::Kitchen.prompt()},
        {[] { MGuild::showGuard(true); }, Gates::Guild.prompt()},
        {MGuild::showVersus, "阵容没有武将，本次霸业战无法参战。"},
    };
    // A refusal has to show its message and leave the running page as it was. The three seconds at
    // the end let a message go before the next knock.
    for (const auto& [knock, answer] : doors) {
        knock();
        pass(0.5);
        EXPECT_TRUE(seen(answer)) << answer;
        EXPECT_EQ(VScene::running(), page.get()) << answer;
        pass(3);
    }
}

TEST_F(Doors, noticesWaitForTheBoardOnlyUntilItHasHadItsTurn) {
    // The key ends in the player's uid, and 3 equals the accumulate_login of the login above, so
    // the board counts as having had its turn.
    Settings::device().set("current_accumulate_login7", 3);
    EXPECT_TRUE(MAnnounce::getIsInCity());
    MAnnounce::setIsInCity(false);
    EXPECT_FALSE(MAnnounce::getIsInCity());
}

TEST_F(Doors, eachOwnReceiptIsSentOnceAndKeptUntilItIsConfirmed) {
    dir.write("receipts.json", R"([{"uid": "8", "receipt": "other"}, {"uid": "7", "receipt": "bad"},
                                   {"uid": "7", "receipt": "good"}, {"uid": "7", "receipt": "last"}])");
    std::string sent;
    Requests server(log);
    MPayMentVip::checkReceipts();
    // Answering a request brings on the next, hence the loop until none is left. The last element
    // of a command is the receipt, or the command's own name when it has no arguments, as with the
    // closing pay.get_user_order.
    while (!server.sent.empty()) {
        const JsonValue command = server.dataOf(0)[1];
        sent += command[command.size() - 1].asText() + " ";
        server.answer(command[1] == JsonValue("good") ? R"({"err_id": 0, "data": {"pay_status": true}})"
                                                      : R"({"err_id": 0, "data": {"pay_status": false}})");
    }
    EXPECT_EQ(sent, "bad good last pay.get_user_order ");
    // Only "good" was confirmed by pay_status and removed. The refused ones stay in the file but
    // are not sent again in this round, and the receipt of player 8 is neither sent nor touched.
    EXPECT_EQ(Receipts::of("7"), (std::vector<std::string>{"bad", "last"}));
    EXPECT_EQ(Receipts::of("8"), std::vector<std::string>{"other"});
}

}  // namespace
