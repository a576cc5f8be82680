// The panels and cut-ins by themselves: what they show for which news, and that each wish counts once.
#include "Classes/Battle/CutIns/BattleSplash.h"
#include "Classes/Battle/Field/BattleField.h"
#include "Classes/Battle/Field/BattleSettings.h"
#include "Classes/Battle/Field/Units/BattleHero.h"
#include "Classes/Battle/Panels/BattleCombineSkill.h"
#include "Classes/Battle/Panels/BattlePvpPannel.h"
#include "Classes/Battle/Panels/Guild/BattleVersusTop.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/ViewBase/VWidget.h"
#include "engine/core/Settings.h"
#include "libs/UI/UITool.h"
#include "tests/support/Battles.h"
#include "tests/support/Game.h"
#include "tests/support/Tables.h"
#include "tests/support/TempDir.h"

namespace {

// Gives the panels a running director, the loaded tables and a settings file of their own. The
// battle manager is shared by the whole program and keeps its state from one case to the next, so
// a test that depends on it sets the battle up again for each case.
class BattlePanels : public GameTest {
protected:
    BattlePanels() {
        // Set before anything is recorded, so that the speeds saved by the tests land in the
        // temporary folder.
        Files::setWritableDir(dir.path());
        Settings::device().open(dir / "settings.json");
        loadAllTables();
    }

    template <class T>
    Ref<T> stage(Ref<T> panel) {
        // Each panel gets a fresh page, which takes the place of the one before, and a moment to
        // appear before the test touches it.
        const Ref<Node> page = make<Node>();
        page->addChild(panel);
        director.run(page);
        pass(0.2);
        return panel;
    }

    TempDir dir;
    BattleManager& battle = *BattleManager::sharedManager();
};

TEST_F(BattlePanels, theCounterOfAGuardClimbsAndThatOfADuelRushes) {
    struct Case {
        void (GuildMeters::*move)(int);
        int target;
        double seconds;
        const char* shown;
    };
    // Climbing adds one every 0.1 seconds, so 0.55 seconds turn 100 into 105. Rushing fits a step
    // every 0.05 seconds of a tenth of the gap, rounded up: a gap of 1001 gives 101, and five
    // steps in 0.275 seconds make 605. Most times lie between two steps, so a small drift does not
    // change the count. A lower target leaves a climbing counter alone but is taken over by a
    // rushing one.
    for (const auto& [move, target, seconds, shown] : {Case{&GuildMeters::climbTo, 1100, 0.55, "105"},
                                                       {&GuildMeters::climbTo, 102, 2, "102"},
                                                       {&GuildMeters::climbTo, 40, 2, "100"},
                                                       {&GuildMeters::rushTo, 103, 0.125, "102"},
                                                       {&GuildMeters::rushTo, 1101, 0.275, "605"},
                                                       {&GuildMeters::rushTo, 1101, 2, "1101"},
                                                       {&GuildMeters::rushTo, 40, 0.1, "40"}}) {
        const Ref<GuildMeters> meters = stage(GuildMeters::create());
        meters->setCombo(100);
        (*meters.*move)(target);
        pass(seconds, 200);
        EXPECT_EQ(member(*meters, "m_ComboLabel").node()->shownText(), shown) << target << ' ' << seconds;
    }
}

TEST_F(BattlePanels, theTeamSkillIsOrderedOnlyWhenItIsReadyAndThePlayersToCast) {
    using enum Battle_Pattern;
    struct Case {
        Battle_Pattern kind;
        int rounds;
        std::function<void()> then;
        bool isOrdered;
        const char* counter;
    };
    const auto waveEnds = [] { BattleEvent::WaveOver.post(Battle_Result::Win); };
    // The order goes through only at a countdown of 0 with no wave ended, no cast made and no ban
    // posted. In TrialDefend the label stays at "-" even when a later countdown of 2 holds the
    // skill back. The last two kinds refuse it although the countdown is 0.
    for (const auto& [kind, rounds, then, isOrdered, counter] :
         {Case{Campaign, 0, [] {}, true, "-"},
          {Campaign, 2, [] {}, false, "2"},
          {Campaign, 0, waveEnds, false, "0"},
          {Campaign, 0, [] { BattleEvent::TeamSkillCast.post(); }, false, "-"},
          {Campaign, 0, [] { BattleEvent::NoTeamSkill.post(); }, false, "-"},
          {TrialDefend, 0, [] {}, true, "-"},
          {TrialDefend, 0, [] { BattleEvent::TeamSkillIn.post(2); }, false, "-"},
          {Tutorial, 0, [] {}, false, "0"},
          {Arena, 0, [] {}, false, "0"}}) {
        // Also clears the order of the case before, which the shared manager would otherwise still
        // report.
        battle.initBattleParam({&battles::kindOf(kind)});
        const Ref<BattleCombineSkill> button = stage(BattleCombineSkill::create());
        button->setPosition(200, 200);
        // The countdown comes first, because the case's own event has to act on a button that
        // already knows it.
        BattleEvent::TeamSkillIn.post(rounds);
        then();
        pass(0.2);
        tap(Vec2{200, 200});
        EXPECT_EQ(battle.getCastOwnTeamSkill(), isOrdered) << int(kind) << ' ' << rounds;
        EXPECT_EQ(member(*button, "m_TeamSkillCountDownLabel").node()->shownText(), counter);
    }
}

TEST_F(BattlePanels, aRecordedFastSpeedNeedsThePermissionExceptBetweenGuilds) {
    // At level 0 the player lacks the permission, so the recorded fast speed falls back to 2 in
    // the duel while the guild fight still gets 3.6.
    ManagerLists::merge(JsonValue::parse(R"({"player": {"level": 0}})"));
    for (const BattleKind* kind : {&MArena::Duel, &MGuild::VersusFight}) {
        const bool isVersus = kind == &MGuild::VersusFight;
        battle.initBattleParam({kind});
        // Recorded before the panel is made, since its speed is checked right after its creation.
        BattleSettings::recordSpeed(*kind, true);
        isVersus ? void(BattleVersusTop::createPannel()) : void(BattlePvpPannel::createPannel());
        EXPECT_EQ(director.scheduler().speed(), isVersus ? 3.6 : 2);
    }
}

TEST_F(BattlePanels, aCutInEndsOnceByTimeOrByTapsWhateverItShows) {
    using enum CutIn::Kind;
    const Ref<BattleSplash> splash = stage(make<BattleSplash>());
    for (const CutIn::Kind kind : {Ultimate, TeamSkill, Spirit, Summons})
        for (const int taps : {0, 2}) {
            int ends = 0;
            splash->play({.kind = kind}, [&] { ++ends; });
            pass(1);
            for (int i = 0; i < taps; ++i) tap(Vec2{640, 360});
            // Two taps must give exactly one end, and none gives 0 at this point. The long wait
            // below then lets the time run out, which may end an untouched cut-in but must not
            // count a second time for a skipped one.
            EXPECT_EQ(ends, taps > 0);
            pass(15, 15);
            EXPECT_EQ(ends, 1) << int(kind);
        }
}

// The other side's team skill takes little more than two seconds.
TEST_F(BattlePanels, aCutInSaysAtOnceHowToSkipItUnlessThePanelsStillShine) {
    using enum CutIn::Kind;
    const Ref<BattleSplash> splash = stage(make<BattleSplash>());
    for (const CutIn& cutIn :
         {CutIn{.kind = Ultimate}, {.kind = TeamSkill, .team = TeamType::Enemy}, {.kind = Spirit}}) {
        splash->play(cutIn, [] {});
        pass(0.2);
        // Stays at -1 if no such text is found, which keeps a missing hint apart from one that is
        // merely faint.
        int opacity = -1;
        UITool::walk(*splash, [&](Node& node) {
            if (node.shownText() == "单击跳过") opacity = node.opacity();
        });
        EXPECT_EQ(opacity == 255, cutIn.kind != Spirit) << int(cutIn.kind) << ' ' << opacity;
    }
}

TEST_F(BattlePanels, aDialogInFrontOfACutInKeepsItsTouches) {
    struct Ranking : VWidget {
        Ranking() : VWidget(modalDialog()) {}
    };
    const Ref<BattleSplash> splash = stage(make<BattleSplash>());
    splash->play({}, [this] { log += "skipped"; });
    const Ref<Ranking> ranking = make<Ranking>();
    // The dialog is shown after the cut-in began, so it lies in front and takes the tap. Once it
    // has gone, the same tap has to reach the cut-in, which shows that it was neither skipped nor
    // stopped in the meantime.
    ranking->show();
    pass(0.5);
    tap(Vec2{640, 360});
    EXPECT_EQ(take(), "");
    ranking->exit();
    pass(0.5);
    tap(Vec2{640, 360});
    EXPECT_EQ(take(), "skipped");
}

TEST_F(BattlePanels, aMonstersBackdropReplacesTheOneBeforeAndGoesWithTheField) {
    Files::addSearchPathInFront("general/download/formula");
    director.run(make<Node>());
    const Ref<BattleScene> scene = battles::open(Battle_Pattern::Campaign, battles::reply(1));
    const Node& background = *member(*scene, "mBattleBg").node();
    pass(0.3);
    // Both are posted without a frame in between, so the second has to push out a backdrop that
    // has hardly begun.
    for (const char* animation : {"skill_1", "skill_2"}) BattleEvent::BackdropCame.post(animation);
    pass(0.5);
    EXPECT_EQ(background.childCount(), 1);
    scene->removeField();
    pass(0.5);
    EXPECT_EQ(background.childCount(), 0);
}

TEST_F(BattlePanels, whoSpeaksStandsInTheLightFromTheFirstFrameOn) {
    Files::addSearchPathInFront("general/download/formula");
    director.run(make<Node>());
    const Ref<BattleScene> scene = battles::open(Battle_Pattern::Campaign, battles::reply(1));
    pass(0.5);
    // Gives the id of the one hero in full light, or else the number of those lit. The loop ends
    // at the first place without a hero.
    const auto lit = [&] {
        int count = 0;
        std::string last;
        for (int i = 0; const BattleHero* hero = scene->getBattleField()->heroOf(i); ++i)
            if (hero->body().children().back()->color() == Color{}) ++count, last = hero->getID();
        return count == 1 ? last : std::to_string(count);
    };
    const std::string all = lit();
    scene->showGuide(JsonValue::parse(R"({"1": {"card_5012": {"小九": "走！"}},
                                          "2": {"card_5019": {"了尘": "善。"}},
                                          "3": {"": {"": "夜深了。"}}})"));
    // The third speech has no speaker, so nobody is lit and the answer is "0". After the last tap
    // the field looks as it did before the guide. No time passes between a tap and the next check,
    // so the light has to change at once.
    for (const std::string& speaker :
         {std::string("card_5012"), std::string("card_5019"), std::string("0"), all}) {
        EXPECT_EQ(lit(), speaker);
        tap(Vec2{640, 360});
    }
}

TEST_F(BattlePanels, onlyTheFirstBattlesTakeThePlayersButtonsAway) {
    Files::addSearchPathInFront("general/download/formula");
    // Added last and so searched first, which lets the guide written below win over another file
    // of that name. It has to be there before the battle opens.
    Files::addSearchPathInFront(dir.path());
    dir.write("download/config/battle_guide.json", R"({"test_1": {"type": "guide"}})");
    ManagerLists::merge(JsonValue::parse(R"({"player": {"level": 99}})"));
    BattleSettings::recordSpeed(battles::kindOf(Battle_Pattern::Campaign), true);
    // The script turns both battles into the Tutorial pattern, so the buttons and the speed must
    // depend on the kind the battle was opened with. Level 99 allows the recorded 3.6 in the
    // Campaign.
    for (const auto& [kind, hasButtons] :
         {std::pair{Battle_Pattern::Campaign, true}, {Battle_Pattern::Tutorial, false}}) {
        director.run(make<Node>());
        const Ref<BattleScene> scene = battles::open(kind, battles::reply(1));
        pass(0.5);
        EXPECT_EQ(battle.getBattlePattern(), Battle_Pattern::Tutorial) << "its script makes it one";
        for (const char* button : {"m_pauseMenu", "m_speedSwitch"})
            EXPECT_EQ(member(*scene, button).node()->isVisible(), hasButtons) << int(kind) << button;
        EXPECT_EQ(director.scheduler().speed(), hasButtons ? 3.6 : 2);
    }
}

TEST_F(BattlePanels, aPageThatCoveredTheBattleLeavesItsSpeedAsItWas) {
    Files::addSearchPathInFront("general/download/formula");
    director.run(make<Node>());
    battles::open(Battle_Pattern::GuildDefend, battles::reply(1));
    pass(0.5);
    // A speed of 1 is tried as well, because coming back must restore what was set and not a fixed
    // fast speed.
    for (const double speed : {3.6, 1.0}) {
        director.scheduler().setSpeed(speed);
        struct Shop : VScene {};
        const Ref<VScene> shop = make<Shop>();
        shop->pushScene();
        pass(0.5);
        EXPECT_EQ(director.scheduler().speed(), 1);
        shop->popScene();
        pass(0.5);
        EXPECT_EQ(director.scheduler().speed(), speed);
    }
}

TEST_F(BattlePanels, aCarriedPortraitLiesOverNeitherAPauseNorTheNextWave) {
    Files::addSearchPathInFront("general/download/formula");
    const Ref<BattleScene> scene = battles::open(Battle_Pattern::Campaign, battles::reply(1));
    pass(0.5);
    const int before = director.overlay()->childCount();
    // The pause comes second, as nothing here would resume the battle for another round.
    for (const bool isPause : {false, true}) {
        battle.setStatus(FightStatus::Waiting);
        touch(FingerEvent::Kind::Began, {470, 70});
        touch(FingerEvent::Kind::Moved, {800, 300});
        EXPECT_EQ(director.overlay()->childCount(), before + 1);
        isPause ? BattleEvent::Pause.post() : scene->showChangeHeroPannel(false);
        pass(0.2);
        // The finger is still down: moving it on must not bring the portrait back. It is lifted
        // afterwards so that the next round starts with a new touch.
        touch(FingerEvent::Kind::Moved, {700, 300});
        EXPECT_EQ(director.overlay()->childCount(), before);
        touch(FingerEvent::Kind::Ended, {700, 300});
    }
}

}  // namespace
