// Whole waves on the stage: they end, and end as the rules say, whatever happens to the playing.
#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/BattleField.h"
#include "Classes/Battle/Field/BattleLog.h"
#include "Classes/Battle/Field/GiftItem.h"
#include "Classes/Battle/Field/Steps/Reactions.h"
#include "Classes/Battle/Field/Units/Floaters.h"
#include "Classes/Battle/Rules/Battle.h"
#include "Classes/Battle/Rules/Skills/Formula.h"
#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "tests/support/Battles.h"
#include "tests/support/Game.h"
#include "tests/support/Requests.h"
#include "tests/support/Tables.h"
#include "tests/support/TempDir.h"

namespace {

// Plays battles on the stage in simulated time and checks what they report, show and leave behind.
// start opens a scene from a reply that the test has built or bent, and playOn steps the director
// until a request has gone out or the failure message is up. Tests that need a certain moment wait
// in loops of pass instead, and reach the battle through posted events, taps and direct calls. The
// battle manager is one shared object, so start forgets earlier requests and switches auto battle
// on anew.
class BattlePlay : public GameTest {
protected:
    BattlePlay() {
        // The writable directory and the settings file both lie in the temporary directory, so
        // what a battle saves goes there and not among the real files.
        Files::setWritableDir(dir.path());
        Settings::device().open(dir / "settings.json");
        Files::addSearchPathInFront("general/download/formula");
        loadAllTables();
        setLogLevel(LogLevel::Error);
    }
    // The constructor set the level to errors for the whole process, so it goes back to Info for
    // the tests that run later, whatever it was before.
    ~BattlePlay() override { setLogLevel(LogLevel::Info); }

    void start(Battle_Pattern kind, const JsonValue& reply) {
        director.run(make<Node>());
        // playOn takes a non-empty list as the end of a wave, so a request left from an earlier
        // start would make it return at once.
        requests.sent.clear();
        MNetwork::instance()->onLogout();
        scene = battles::open(kind, reply);
        pass(0.3);
        // Leaving a battle switches this off, as aBattleThatIsLeftLeavesNothingBehind checks, so
        // it is set again after the scene has opened.
        battle.setAutoBattle(true);
    }
    // Until the wave is reported, or the player is told why not. False when it stands still.
    bool playOn(int framesPerSecond = 15, const std::function<void(int frame)>& meanwhile = nullptr) {
        // The limit is 400 seconds of simulated time at whatever rate: 6000 frames at 15 a second,
        // 400 frames at one a second.
        for (int frame = 0; frame < 400 * framesPerSecond; ++frame) {
            // The message has to be searched for on the stage, so that is done on frames 0, 16, 32
            // and so on; it must stay up for 16 frames to be sure of being noticed.
            if (!requests.sent.empty() || (frame % 16 == 0 && seen("战斗数据异常，请重新挑战"))) return true;
            // This runs before the step, so a tap or event made for a frame is already there when
            // that frame is stepped.
            if (meanwhile) meanwhile(frame);
            director.step(1.0 / framesPerSecond);
        }
        return false;
    }

    // Members are destroyed from the last up, so the scene is let go before the requests and the
    // directory it may still use.
    TempDir dir;
    Requests requests{log};
    BattleManager& battle = *BattleManager::sharedManager();
    Ref<BattleScene> scene;
};

// The reply is fought once by the rules alone, and that result is the measure for seven runs on
// the stage that differ in frame rate, speed, interruptions and art. A rule that hung on timing or
// on a loaded picture would show as a different request, log or final state.
TEST_F(BattlePlay, theSameReplyGivesTheSameBattleHoweverItIsPlayed) {
    const JsonValue reply = battles::reply(10, 2000);
    std::string blows;
    // The formula and the text are declared before the battle because it is built with the one and
    // appends to the other by reference, so both must outlive it.
    rules::Formula formula;
    rules::Battle alone({.data = reply["data"],
                         .skills = MCondition::instance()->skills(),
                         .recordBattle = [&](const std::string& line) { blows += line + '\n'; }},
                        formula);
    // start switches auto battle on too; with it off here, the two battles would not be fought
    // under the same orders.
    alone.setAutoBattle(true);
    alone.spellGiftSkill();
    while (alone.fightNext().kind != rules::Step::Kind::Over) continue;
    // Guards the comparison below: if hardly anything were recorded, equal lists would prove
    // little.
    ASSERT_GT(alone.getRecordBeSkill().size(), 2);

    // In each 50 frames, 7 to 22 are stepped while paused, which makes 16 frames or about half a
    // second at the 30 a second of this case.
    const auto pauses = [](int frame) {
        if (frame % 50 == 7) BattleEvent::Pause.post();
        if (frame % 50 == 23) BattleEvent::Resume.post();
    };
    const auto tapsCutIns = [this](int frame) {
        if (frame % 9 == 0) tap(Vec2{700, 560});
    };
    struct Case {
        const char* name;
        int framesPerSecond;
        bool isFast;
        std::function<void(int)> meanwhile;
        bool hasArt = true;
    };
    for (const Case& how : {Case{"15", 15, false},
                            {"60", 60, false},
                            {"240 fast", 240, true},
                            {"15 fast", 15, true},
                            {"paused", 30, true, pauses},
                            {"tapped", 30, false, tapsCutIns},
                            {"without art", 30, true, nullptr, false}}) {
        SCOPED_TRACE(how.name);
        if (!how.hasArt) {
            // These three directories stay reachable through links named after the last part of
            // their path, so download/formula becomes formula in the temporary directory.
            for (const char* kept : {"ccb", "fonts", "download/formula"})
                std::filesystem::create_directory_symlink(
                    std::filesystem::absolute(RESOURCES) / "general" / kept,
                    dir / std::filesystem::path(kept).filename().string());
            // This replaces the whole list of paths and the loop does not restore it, so the case
            // without art has to stay last. Pictures are dropped as well because the cases before
            // have run with them.
            Files::setSearchPaths({dir.path(), dir / "formula"});
            Picture::dropAll();
        }
        start(Battle_Pattern::Campaign, reply);
        battle.setBattleSpeedUp(how.isFast);
        ASSERT_TRUE(playOn(how.framesPerSecond, how.meanwhile));

        // The whole request is compared, so besides the outcome the recorded skills must agree
        // entry by entry, and the lineup must be the one in the reply.
        EXPECT_EQ(requests.dataOf(0)[1],
                  JsonValue::list({"Guanka.fight_check", alone.getRecordBeSkill(),
                                   reply["data"]["corps"]["lineup"], int(alone.checkResult())}));
        // The log is closed before it is read, so that lines still held in a buffer reach the
        // file. What stands before the heading is left out of the comparison.
        battle.log().close();
        EXPECT_TRUE(dir.read("test_1_battle.txt").ends_with("回合记录 开始:\n\n" + blows));
        // The stage must have caught up with the rules unit by unit, with the heroes back on their
        // own spots and not where a blow had taken them.
        for (const rules::Unit& unit : alone.units()) {
            const BattleHero& shown = *scene->getBattleField()->heroOf(unit.index);
            EXPECT_EQ(shown.state(), unit.state()) << unit.sid;
            EXPECT_EQ(shown.position(), shown.home().feet) << unit.sid;
        }
    }
}

// Calls with the whole value once for each member, down to `depth`, replaced by each of these or gone.
void spoilEach(const JsonValue& value, int depth,
               const std::function<void(JsonValue, const std::string&)>& visit) {
    // For {"a": {"b": 1}} and a depth of 2 the visits are: a gone, a as -7, a without b, and a
    // with b as "x".
    for (const auto& [name, member] : value.members()) {
        // Puts a spoiled part back into a copy of this level and hands the copy on. Passed as the
        // visitor of the next level down, it wraps layer by layer, so the outermost visitor gets a
        // whole reply and a path that has grown from the front.
        const auto with = [&, name = std::string(name)](JsonValue part, const std::string& path) {
            JsonValue whole = value;
            part.isNull() ? void(whole.remove(name)) : whole.set(name, part);
            visit(whole, name + "/" + path);
        };
        for (const JsonValue& wrong : {JsonValue(), member.isInt() ? JsonValue("x") : JsonValue(-7)})
            with(wrong, wrong.write());
        // These members are still removed and replaced themselves but not entered, which keeps
        // down the number of battles to play.
        const bool hasItsLike = name == "2" || name == "card_5012" || name == "card_5019" || name == "skills";
        if (depth > 1 && !hasItsLike) spoilEach(member, depth - 1, with);
    }
}

TEST_F(BattlePlay, aBrokenReplyEndsInAResultOrAMessage) {
    JsonValue reply = battles::reply(1, 300);
    reply.edit("data").set("max_round", 2);
    // Five levels reach from the data down to a single value of a hero, as in
    // data/corps/samurai/card_4101/hp. The limit of two rounds keeps the many battles short.
    spoilEach(reply, 5, [this](const JsonValue& broken, const std::string& path) {
        start(Battle_Pattern::TowerBoss, broken);
        EXPECT_TRUE(playOn(1)) << path;
    });
}

TEST_F(BattlePlay, oddWavesEnd) {
    // Each change is laid over an ordinary reply: places 0, 11 and -3, a maximum of zero hit
    // points, huge wave counts, and a huge limit of rounds with fighters that have no hit points.
    // 2000000000 still fits a signed 32-bit integer, but twice that does not.
    for (const char* change : {
             R"({"enemy": {"lineup": {"0": {"hp": 5}, "11": {"hp": 5}, "-3": {"hp": 5}}}})",
             R"({"enemy": {"lineup": {"1": {"hp_max": 0, "sid": "../monster_"}}}})",
             R"({"friend": {"round": {"1": "sulk"}}, "fight_times": 2000000000, "this_time": 2000000000})",
             R"({"max_round": 2000000000, "enemy": {"lineup": {"1": {"hp": 0}}},
                 "corps": {"samurai": {"card_4101": {"hp": 0}, "card_5012": {"hp": 0}, "card_5019": {"hp": 0}}}})",
         }) {
        JsonValue reply = battles::reply(1);
        Module::updateData(reply.edit("data"), JsonValue::parse(change));
        start(Battle_Pattern::Campaign, reply);
        EXPECT_TRUE(playOn()) << change;
    }
}

TEST_F(BattlePlay, aBadScriptCostsTheSkillsButNotTheBattle) {
    Files::addSearchPathInFront(dir.path());
    // In turn the script raises an error, runs forever, eats memory, returns a table that contains
    // itself, and does not parse. playOn counts frames and not real time, so a script that was not
    // stopped would hang this test instead of failing it.
    for (const char* body :
         {"error('no')", "while true do end", "local t = {} for i = 1, 1e9 do t[i] = ('x'):rep(1e6) .. i end",
          "local t = {} t.t = t return t", "end end"}) {
        dir.write("formula.lua", std::string("function run_formula(input) ") + body + " end");
        // The manager is shared by the passes of this loop, so a formula kept from the last one
        // would hide the file just written.
        battle.forgetFormula();
        start(Battle_Pattern::Campaign, battles::reply(1));
        EXPECT_TRUE(playOn()) << body;
    }
}

TEST_F(BattlePlay, aPauseHoldsTheFieldAndTheWaitsAfterIt) {
    start(Battle_Pattern::TowerBoss, battles::reply(3));
    // The first pass pauses in the middle of the fighting, from round 2 on; the second once the
    // status is Idle but the report has not gone out, when only the waits at the end of the wave
    // are left to hold.
    for (const bool isOver : {false, true}) {
        while (isOver ? battle.getStatus() != FightStatus::Idle : battle.getRound() < 2) pass(0.1);
        BattleEvent::Pause.post();
        pass(0.1);
        // The pause has had 0.1 seconds to take hold before the count is taken; the 20 seconds
        // after that must add no action.
        const int actions = scene->getBattleField()->getBattle().getActionCount();
        pass(20);
        EXPECT_EQ(scene->getBattleField()->getBattle().getActionCount(), actions);
        EXPECT_TRUE(requests.sent.empty());
        BattleEvent::Resume.post();
    }
    // The report that was held back must still come, which shows that Resume sets the stopped
    // waits going again.
    EXPECT_TRUE(playOn());
}

TEST_F(BattlePlay, aSkippedWaveIsNotReportedAgainWhenItEnds) {
    start(Battle_Pattern::DriftBoss, battles::reply(1));
    pass(3);
    // Two skips in a row must still make one report.
    BattleEvent::Skip.post();
    BattleEvent::Skip.post();
    // The battle runs on to a result of its own after the skip. That ending is another occasion to
    // report, so the requests are counted after it.
    pass(120, 15);
    EXPECT_NE(scene->getBattleField()->getBattle().checkResult(), Battle_Result::Undecided);
    EXPECT_EQ(requests.sent.size(), 1u);
}

TEST_F(BattlePlay, aTouchOnACardOrdersTheUltimateOnlyWhereThatIsThePlayersToDo) {
    struct Case {
        Battle_Pattern kind;
        int energy;
        bool isOrdered;
    };
    // 100 energy is just enough and 99 is not, while in a SuperBoss battle the touch orders
    // nothing even at 100.
    for (const auto& [kind, energy, isOrdered] : {Case{Battle_Pattern::Campaign, 100, true},
                                                  {Battle_Pattern::Campaign, 99, false},
                                                  {Battle_Pattern::GuildDefend, 100, true},
                                                  {Battle_Pattern::SuperBoss, 100, false}}) {
        JsonValue reply = battles::reply(1);
        JsonValue& hero = reply.edit("data").edit("corps").edit("samurai").edit("card_5019");
        hero.set("energy", energy);
        hero.edit("skills").remove("2");
        start(kind, reply);
        while (battle.getStatus() != FightStatus::Fighting) pass(0.1);
        // The tap lands on the card of the hero whose energy was set above; the order is read back
        // from place 3 of the own team.
        tap(Vec2{1100, 60});
        EXPECT_EQ(scene->getBattleField()->getBattle().getTeamHero(TeamType::Own, 3)->isCastBiSkill,
                  isOrdered)
            << int(kind) << ' ' << energy;
    }
}

TEST_F(BattlePlay, aBuffKeepsItsSlotAndASeventhWaitsForOne) {
    start(Battle_Pattern::Campaign, battles::reply(1));
    BattleHero& enemy = *scene->getBattleField()->getTeamHero(TeamType::Enemy, 1);
    // Gives one digit for each slot, the number of its children, so "101000" means that the first
    // and third are filled.
    const auto slots = [&] {
        std::string filled;
        for (const Ref<Node>& slot : member(*scene, "m_BufBar").node()->children())
            filled += '0' + slot->childCount();
        return filled;
    };
    const auto buff = [](const char* name) { return rules::Buffer{.name = name, .effectType = "frozen"}; };
    // The second "a" stays in the first slot instead of taking another. When "b" goes, its slot is
    // left empty and "c" does not move up.
    for (const char* name : {"a", "b", "a", "c"}) enemy.addBuff(buff(name));
    enemy.removeBuff(buff("b"));
    EXPECT_EQ(slots(), "101000");
    // With "a" and "c" in place, "d" to "g" fill the four free slots and "h" is the seventh.
    // Removing "a" lets "h" in; had it been dropped, one slot would now be empty.
    for (const char* name : {"d", "e", "f", "g", "h"}) enemy.addBuff(buff(name));
    enemy.removeBuff(buff("a"));
    EXPECT_EQ(slots(), "111111");
    enemy.follow({.isDead = true});
    EXPECT_EQ(slots(), "000000");
}

TEST_F(BattlePlay, aPoisonedOneWhoIsSetOnFireShowsTheFire) {
    start(Battle_Pattern::Campaign, battles::reply(1));
    while (battle.getStatus() != FightStatus::Fighting) pass(0.1);
    BattleHero& enemy = *scene->getBattleField()->getTeamHero(TeamType::Enemy, 1);
    // Both buffs have the same name and differ in effectType, so the later one must take over the
    // slot and bring its own description.
    for (const char* look : {"de_poison", "burn"}) enemy.addBuff({.name = "de_poison", .effectType = look});
    const Node& slots = *member(*scene, "m_BufBar").node();
    tap(slots.children().front()->children().front());
    pass(0.1);
    EXPECT_TRUE(seen(MCondition::instance()->bufOfDes("burn")));
}

TEST_F(BattlePlay, aLightGoesWithItsBuffAlthoughOthersShareItsTag) {
    start(Battle_Pattern::Campaign, battles::reply(1));
    // A separate node for the lights lets them be counted without those of the scene.
    const Ref<Node> lights = make<Node>();
    const Ref<BattleHero> hero =
        make<BattleHero>(scene->getBattleField()->getBattle().unit(0), BattleHero::Stand{}, *lights);
    const rules::Buffer frozen{.name = "cold", .effectType = "frozen"},
        other{.name = "antiDark", .effectType = "antiDark"};
    // The shared tag is the point of this test; with different tags it would prove nothing about
    // telling the two apart.
    ASSERT_EQ(frozen.getBufTag(), other.getBufTag());
    // Removing the other buff leaves the one light that "cold" brought. In the second pass "cold"
    // is still there and is added again, and its removal must leave no light, so adding it twice
    // may not pile them up.
    for (const bool isBringerGone : {false, true}) {
        for (const rules::Buffer& buff : {frozen, other}) hero->addBuff(buff);
        hero->removeBuff(isBringerGone ? frozen : other);
        EXPECT_EQ(lights->childCount(), !isBringerGone);
    }
}

TEST_F(BattlePlay, aBurstOfSparksEndsAndThoseOfABuffGoOn) {
    const Ref<Node> ground = make<Node>();
    director.run(ground);
    const EffectArt sparks{"download/particles/", "buff_burn.plist", effects::Light};
    effects::play(ground, sparks, {});
    const Node* const lasting = effects::loop(ground, sparks, {});
    // After one second both are there; by the fifth the burst has removed itself and the looping
    // one is left.
    pass(1);
    EXPECT_EQ(ground->childCount(), 2);
    pass(4);
    ASSERT_EQ(ground->childCount(), 1);
    EXPECT_EQ(ground->children().front(), lasting);
}

TEST_F(BattlePlay, aSkillsHitShakesTheGroundAndACardShowsNoMoreThanItsMaximum) {
    start(Battle_Pattern::Campaign, battles::reply(1));
    // The reaction is shown directly, without a blow from the rules. Its 1241 hit points exceed
    // the maximum of 1089, so the card must read 1089/1089.
    showReaction(*scene->getBattleField(),
                 {.kind = rules::Event::Kind::SkillStruck, .unit = 0, .after = {.hp = 1241, .hpMax = 1089}});
    pass(0.1);
    EXPECT_TRUE(member(*scene, "m_BackgroudNode").node()->isActing());
    EXPECT_TRUE(seen("1089/1089"));
}

TEST_F(BattlePlay, whatAnOlderBattleHasPostedIsLostOnTheNewOne) {
    start(Battle_Pattern::TowerBoss, battles::reply(1));
    // No frame is passed between this post and the next opening, so the Exit is still on its way
    // when the new scene arrives.
    BattleEvent::Exit.post();
    scene = battles::open(Battle_Pattern::TowerBoss, battles::reply(1));
    pass(1);
    EXPECT_EQ(VScene::running(), scene.get());
    EXPECT_TRUE(playOn());
}

TEST_F(BattlePlay, whoHasLeftHearsNoMoreOfARefusedCheck) {
    start(Battle_Pattern::TowerBoss, battles::reply(1, 1));
    ASSERT_TRUE(playOn());
    // The player leaves between the check and its answer, so the refusal finds no battle to show
    // its message on.
    BattleEvent::Exit.post();
    pass(0.2);
    requests.answer(R"({"err_id": 100179})");
    pass(0.2);
    EXPECT_FALSE(seen("确定"));
}

TEST_F(BattlePlay, onlyTheCampaignsCheckWaitsForTheMarch) {
    for (const Battle_Pattern kind : {Battle_Pattern::Campaign, Battle_Pattern::GuildStage}) {
        JsonValue reply = battles::reply(1, 1);
        reply.edit("data").set("fight_times", 3);
        start(kind, reply);
        ASSERT_TRUE(playOn());
        // The answer to the check of wave 1 already brings wave 2. After 0.2 seconds GuildStage
        // has moved on to it, while Campaign still counts wave 1.
        reply.edit("data").set("this_time", 2);
        requests.answer(JsonValue::object({{"data", reply["data"]}}).write());
        pass(0.2);
        EXPECT_EQ(battle.getNowFightTimes(), kind == Battle_Pattern::Campaign ? 1 : 2);
    }
}

TEST_F(BattlePlay, aWaveIsFoughtOnceItsOpeningDialogueIsOver) {
    Files::addSearchPathInFront(dir.path());
    dir.write(
        "download/config/battle_guide.json",
        R"({"test_1": {"type": "talk", "battle_begin": 1, "round_0": {"1": {"card_5012": {"小九": "走！"}}}}})");
    start(Battle_Pattern::Campaign, battles::reply(1, 1));
    // False is what is wanted here: although auto battle is on, 400 seconds go by without a report
    // because the dialogue waits for a tap.
    EXPECT_FALSE(playOn());
    ASSERT_TRUE(seen("走！"));
    tap(Vec2{640, 360});
    EXPECT_TRUE(playOn());
}

TEST_F(BattlePlay, aGuideAsksForNoUltimateThatIsAlreadyOrdered) {
    Files::addSearchPathInFront(dir.path());
    dir.write("download/config/battle_guide.json", R"({"test_1": {"type": "guide", "round_1": {
        "1": {"card_5019": {"月华": "看我的！"}},
        "action_end": {"type": "indicator", "widget": "beskill", "cardId": "card_5019"}}}})");
    JsonValue reply = battles::reply(1);
    reply.edit("data").edit("corps").edit("samurai").edit("card_5019").set("energy", 100);
    start(Battle_Pattern::Campaign, reply);
    while (battle.getStatus() != FightStatus::Fighting) pass(0.1);
    // This orders the ultimate before the guide comes to ask for it.
    tap(Vec2{1100, 60});
    EXPECT_TRUE(playOn(15, [this](int frame) {
        // These taps close the dialogue but miss the card at 1100, 60, so a guide that still
        // waited for a touch there would hold the battle until playOn gives up.
        if (frame % 9 == 0) tap(Vec2{700, 560});
    }));
}

TEST_F(BattlePlay, neighboursShareAWordThatWouldRunAcrossItself) {
    start(Battle_Pattern::Campaign, battles::reply(1));
    // The long word is shown once for the whole row, the short one over each of the three heroes.
    // All are asked for without a frame in between, so they meet on the layer.
    for (const auto& [word, copies] : {std::pair{"火属性攻击无效", 1}, {"连击", 3}}) {
        const Ref<Node> layer = make<Node>();
        layer->setSize(Director::DesignSize);
        for (BattleHero* hero : scene->getBattleField()->team(TeamType::Own))
            floaters::showWord(*layer, *hero, word);
        EXPECT_EQ(layer->childCount(), copies) << word;
    }
}

TEST_F(BattlePlay, aSummonedSpiritCastsInTheMonstersPlace) {
    JsonValue reply = battles::reply(1, 90000);
    JsonValue& data = reply.edit("data");
    data.remove("friend");
    // With one hero and no friends the blow has nobody else to land on, and 90000 hit points let
    // him outlive those before it.
    data.set("corps", JsonValue::parse(R"({"lineup": {"1": "h"},
        "samurai": {"h": {"id": "h", "sid": "card_4101", "hp": 90000, "hp_max": 90000}}})"));
    data.edit("enemy").edit("lineup").edit("1").edit("skills").set(
        "2", JsonValue::parse(R"({"skill_7001": {"monster_spirit": "yq_501"}})"));
    start(Battle_Pattern::Campaign, reply);
    const BattleField& field = *scene->getBattleField();
    while (field.playedStep().skill != "skill_7001" && requests.sent.empty()) pass(0.1);
    // The step has begun, but the hero must keep these points while the cut-in is up and lose some
    // after it has closed.
    const int hp = field.getTeamHero(TeamType::Own, 1)->state().hp;
    pass(0.5);
    ASSERT_TRUE(seen("单击跳过"));
    EXPECT_EQ(field.getTeamHero(TeamType::Own, 1)->state().hp, hp);
    while (seen("单击跳过")) pass(0.1);
    pass(1);
    EXPECT_LT(field.getTeamHero(TeamType::Own, 1)->state().hp, hp);
}

TEST_F(BattlePlay, numbersThatComeTogetherDoNotCoverEachOther) {
    start(Battle_Pattern::Campaign, battles::reply(3));
    const BattleField& field = *scene->getBattleField();
    // Two numbers belong to the same enemy and one to another, and no frame passes between them.
    for (const int pos : {1, 1, 3})
        floaters::showNumber(field.tipLayer(), *field.getTeamHero(TeamType::Enemy, pos),
                             {.value = 1234567, .rate = 1.25f});
    const auto& numbers = field.tipLayer().children();
    ASSERT_EQ(numbers.size(), 3u);
    // Only the height is compared, so even numbers of different enemies must lie more than 35
    // apart vertically.
    for (const auto& [a, b] : {std::pair{0, 1}, {0, 2}, {1, 2}})
        EXPECT_GT(std::abs(numbers[a]->position().y - numbers[b]->position().y), 35) << a << b;
}

TEST_F(BattlePlay, theFallenDropOnceAndATouchPicksOneGiftUp) {
    start(Battle_Pattern::Campaign, battles::reply(1, 90000));
    BattleField& field = *scene->getBattleField();
    // Walks the field afresh on each call, since a pointer from an earlier walk may belong to a
    // gift that has been picked up.
    const auto lying = [&] {
        std::vector<GiftItem*> gifts;
        UITool::walk(field, [&](Node& node) {
            if (auto* gift = dynamic_cast<GiftItem*>(&node)) gifts.push_back(gift);
        });
        return gifts;
    };
    // The same enemy falls twice, yet the three gifts counted below are those of a single drop.
    for (int falls = 0; falls < 2; ++falls) field.dropAwards(*field.getTeamHero(TeamType::Enemy, 1));
    // The wait goes on while a cut-in is up, because that would take the tap meant for a gift.
    do pass(0.1);
    while (battle.getRound() < 2 || seen("单击跳过"));
    ASSERT_EQ(lying().size(), 3u);
    tap(lying().front()->worldBox().middle());
    pass(0.2);
    EXPECT_EQ(lying().size(), 2u);
    field.collectAllDropItem();
    EXPECT_TRUE(lying().empty());
}

TEST_F(BattlePlay, aWavesClosingDialogueHandsOverTheGiftsOfAVictoryOnly) {
    Files::addSearchPathInFront(dir.path());
    dir.write("download/config/battle_guide.json", R"({"test_1": {"type": "talk",
        "round_end": {"1": {"card_5012": {"小九": "打完了！"}}}}})");
    for (const bool isWon : {true, false}) {
        JsonValue reply = battles::reply(1, isWon ? 1 : 90000);
        // For the defeat the enemy also gets an attack far beyond the usual, so that the wave is
        // lost within the time playOn allows.
        if (!isWon) reply.edit("data").edit("enemy").edit("lineup").edit("1").set("attack", 90000);
        start(Battle_Pattern::Campaign, reply);
        BattleField& field = *scene->getBattleField();
        // Dropped by hand, so that gifts lie on the field in the defeat too, where this enemy need
        // not fall.
        field.dropAwards(*field.getTeamHero(TeamType::Enemy, 1));
        ASSERT_TRUE(playOn(15, [this](int frame) {
            if (frame % 9 == 0) tap(Vec2{700, 560});
        }));
        bool areLeft = false;
        UITool::walk(field, [&](Node& node) { areLeft |= dynamic_cast<GiftItem*>(&node) != nullptr; });
        EXPECT_EQ(areLeft, !isWon);
    }
}

TEST_F(BattlePlay, aBattleThatIsLeftLeavesNothingBehind) {
    start(Battle_Pattern::Campaign, battles::reply(10));
    battle.setBattleSpeedUp(true);
    while (!seen("单击跳过")) pass(0.1);
    // Weak references do not keep the nodes alive, so those that still point to something
    // afterwards are held by somebody else.
    std::vector<Weak<Node>> nodes;
    UITool::walk(*scene, [&](Node& node) { nodes.emplace_back(&node); });
    // The reference held by the test has to go too, or it would keep the whole scene alive and
    // spoil the count.
    scene = nullptr;
    director.run(make<Node>());
    pass(0.5);
    EXPECT_EQ(std::ranges::count_if(nodes, [](const Weak<Node>& node) { return node.get(); }), 0);
    // The battle was left at raised speed, in auto battle and during a cut-in, and neither setting
    // may carry over to what follows.
    EXPECT_EQ(director.scheduler().speed(), 1);
    EXPECT_FALSE(battle.getAutoBattle());
}

}  // namespace
