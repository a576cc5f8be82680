// What a battle sends, remembers, fetches and reads from its tables.
#include "Classes/Battle/Field/BattleGuideScript.h"
#include "Classes/Battle/Field/BattleSettings.h"
#include "Classes/Battle/Field/GiftItem.h"
#include "Classes/Battle/Scene/Loading/BattleNeeds.h"
#include "Classes/Battle/Scene/Loading/LoadBattle.h"
#include "Classes/Battle/Scene/Loading/SoundDownload.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Entry/GameServer/ResConfig.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "engine/core/Text.h"
#include "tests/support/Battles.h"
#include "tests/support/Tables.h"
#include "tests/support/Updates.h"
#include "tests/support/Zip.h"

namespace {

// Checks what surrounds a battle: the commands it sends, the settings it keeps, the guide scripts
// and tables it reads, and the art and sound it fetches. A test writes its own files into the
// temporary directory, which the constructor puts in front of the search paths, and feeds player
// data in through hear. Several tests gather their findings as text in log and compare what take
// returns. Downloads run against a local test server, and until or untilIdle waits for them.
class BattleSession : public UpdatesTest {
protected:
    BattleSession() { Files::addSearchPathInFront(dir.path()); }
    static void hear(const std::string& data) { ManagerLists::merge(JsonValue::parse(data)); }

    BattleManager& battle = *BattleManager::sharedManager();
};

TEST_F(BattleSession, eachKindHasItsCommands) {
    // At step 6 neither command carries the tutorial mark that the next test finds at steps 4 and
    // 5.
    hear(R"({"player": {"guide": {"step": 6}}})");
    const JsonValue parameters = JsonValue::parse(
        R"({"stage": "s", "area": "a", "subArea": "b", "fighterRank": 9, "boss_id": "B", "chess_id": "c", "floor": 7, "rob": true, "rank": 4,
        "trial_id": "t", "guild_id": "g", "uid": "u"})");
    // The position in this list is the number of the Battle_Pattern, so the order has to follow
    // the enum. "null" stands for a kind that has no check to send.
    const std::pair<const char*, const char*> commands[] = {
        {R"(["Guanka.fight","s","3",""])", R"(["Guanka.fight_check",{"5":"1"},{"1":"h"},2])"},
        {R"(["Piaoliu.fight_boss","a","b","3",""])", R"(["Piaoliu.fight_boss_check"])"},
        {R"(["Clan.clan_guard",2])", R"(["Clan.clan_guard_check",{"5":"1"},{"1":"h"}])"},
        {R"(["Guanka.fight","s"])", R"(["Guanka.fight_check",{"5":"1"},{"1":"h"},2])"},
        {R"(["Arena.fight",0,9])", "null"},
        {R"(["spboss.fight_boss","B",3,""])", "null"},
        {R"(["Chess.fight_chess","c",3])", "null"},
        {R"(["Chess.fight_chess_boss","c",3,""])", "null"},
        {R"(["Tower.boss_fight",3,7,""])", R"(["Tower.boss_fight_check",{"5":"1"},2])"},
        {R"(["Tower.owner_fight",3,7,true])", "null"},
        {R"(["Guanka.clan_fight","s","3",""])", R"(["Guanka.clan_fight_check",{"5":"1"},{"1":"h"},2])"},
        {R"(["TrialArena.fight",4])", "null"},
        {R"(["TrialArena.clan_guard","t","true"])", R"(["TrialArena.clan_guard_check",{"5":"1"},{"1":"h"}])"},
        {R"(["TrialArena.fight_spboss","t",3,""])", "null"},
        {R"(["Clan.clan_battle_guard","g","u"])", "null"},
    };
    for (int kind = 0; const auto& [opening, check] : commands) {
        // No parameter is 3, so the 3 in many of the openings is the 2 given here, counted from
        // one.
        const BattleLaunch launch{&battles::kindOf(static_cast<Battle_Pattern>(kind++)), parameters, 2};
        battle.initBattleParam(launch);
        battle.beginWave(JsonValue::parse(R"({"data": {"corps": {"lineup": {"1": "h"}}}})"));
        // These two values come back in the checks: the record as {"5":"1"} and Lose as the
        // closing 2, for the kinds that send them.
        battle.endWave(Battle_Result::Lose, JsonValue::parse(R"({"5": "1"})"));
        EXPECT_EQ(launch.kind->opening(launch).write(), opening);
        EXPECT_EQ((launch.kind->check ? launch.kind->check(battle) : JsonValue()).write(), check);
    }
}

TEST_F(BattleSession, theTutorialIsMarkedOnItsFightAndOnTheLastWaveOfItsWin) {
    struct Case {
        int step, wave, openingLength, checkLength;
    };
    // At step 4 the opening is one argument longer. At step 5 it is the check, and only in wave 2
    // of 2; in wave 1 it keeps its usual length of 4.
    for (const auto& [step, wave, openingLength, checkLength] :
         {Case{4, 2, 5, 4}, {5, 1, 4, 4}, {5, 2, 4, 5}}) {
        hear(formatText(R"({"player": {"guide": {"step": %1%}}})", {step}));
        battle.beginWave(
            JsonValue::parse(formatText(R"({"data": {"this_time": %1%, "fight_times": 2}})", {wave})));
        EXPECT_EQ(battle.kind().opening({}).size(), openingLength);
        EXPECT_EQ(battle.kind().check(battle).size(), checkLength);
    }
}

TEST_F(BattleSession, anExchangeChangesTheLineupThatIsReported) {
    battle.beginWave(JsonValue::parse(
        R"({"data": {"corps": {"lineup": {"1": "a", "4": "d"}, "samurai": {"a": {"pos": 1}, "d": {"pos": 4}}}}})"));
    // Both places are taken, so the two heroes trade them, and the position kept with each hero
    // has to follow.
    battle.switchHero(4, 1);
    EXPECT_EQ(battle.kind().check(battle)[2].write(), R"({"1":"d","4":"a"})");
    EXPECT_EQ(battle.getHeroByOnlyId("d")["hero_pos"].asInt(), 1);
    // Place 2 is empty, so "a" simply moves there and the entry for place 4 disappears instead of
    // staying behind empty. With that the back team is gone.
    battle.switchHero(4, 2);
    EXPECT_EQ(battle.getLineup().write(), R"({"1":"d","2":"a"})");
    EXPECT_FALSE(battle.isBackTeamExist());
}

TEST_F(BattleSession, speedIsKeptForTheDeviceAndAutoFightForAPlayerWhoMay) {
    loadAllTables();
    using enum Battle_Pattern;
    // Speed is recorded for both kinds, but the guided fight must not keep it, and that of the
    // duel must not spread to the stage fight.
    for (const BattleKind* kind : {&MArena::Duel, &MLevel::GuidedFight})
        BattleSettings::recordSpeed(*kind, true);
    EXPECT_TRUE(BattleSettings::isRecordedFast(MArena::Duel));
    EXPECT_FALSE(BattleSettings::isRecordedFast(MLevel::StageFight) ||
                 BattleSettings::isRecordedFast(MLevel::GuidedFight));

    hear(R"({"player": {"uid": "a", "level": 99}})");
    BattleSettings::recordAutoBattle(Campaign, true);
    // What was recorded in Campaign also holds for TowerBoss, but not for GuildDefend.
    EXPECT_TRUE(BattleSettings::getRecordAutoBattle(TowerBoss));
    EXPECT_FALSE(BattleSettings::getRecordAutoBattle(GuildDefend));
    // The record is still there, but at level 1 the player may not use it, so the level is checked
    // when reading too.
    hear(R"({"player": {"level": 1}})");
    EXPECT_FALSE(BattleSettings::getRecordAutoBattle(Campaign));
}

TEST_F(BattleSession, aGuideScriptIsOfOneStageAndSaysEachThingOnce) {
    dir.write(
        "download/config/battle_guide.json",
        R"({"d_1_10_1": {"round_1": {}}, "d_1_2_1": {"type": "talk", "round_2": {"1": 1}, "round_2_hero13": {"1": 2},
                  "round_2_card_7": {"1": 3}, "battle_begin": 1, "round_0": {"1": 4}},
            "d_1_2_2": {"type": "talk", "round_0": {"1": 5}}})");
    BattleGuideScript& guide = battle.guide();
    // "d_1_1" is also the beginning of "d_1_10_1", so a search by bare prefix would wrongly find a
    // guide here.
    guide.loadGuide("d_1_1", true);
    EXPECT_FALSE(guide.isTutorial() || guide.isTalkMode());
    guide.loadGuide("d_1_10", false);
    EXPECT_TRUE(guide.isTutorial());
    guide.loadGuide("d_1_2", false);
    EXPECT_TRUE(guide.takeRoundTalk({1, 2}).isNull()) << "a stage that was fought before is silent";

    guide.loadGuide("d_1_2", true);
    // Taking a talk uses it up, so the second request for the same wave and round finds nothing.
    for (const int expected : {1, 0}) EXPECT_EQ(guide.takeRoundTalk({1, 2})["1"].asInt(), expected);
    // The entry for the card comes first, then the one for its place, where hero13 matches the own
    // team and place 3, and then nothing is left.
    for (const int expected : {3, 2, 0})
        EXPECT_EQ(guide.takeHeroTalk({1, 2}, "card_7", TeamType::Own, 3)["1"].asInt(), expected);
    // Wave 1 has battle_begin and gives its talk once. Wave 2 has a round_0 as well but no
    // battle_begin, so its 5 is not given out.
    for (const auto& [wave, expected] : {std::pair{1, 4}, {1, 0}, {2, 0}})
        EXPECT_EQ(guide.takeOpeningTalk(wave)["1"].asInt(), expected) << "only where one is announced";
}

TEST_F(BattleSession, theLessonOnElementsWaitsForTheFirstImmunityAndThenForTheNextTurn) {
    dir.write("download/config/battle_guide.json",
              R"({"wuxing_guide": {"guanka": {"1": "d_1_3"}, "action_end": {"des": "look"}}})");
    BattleGuideScript& guide = battle.guide();
    // Both may come in later battles.
    const auto tipAfter = [&](const char* stage) {
        guide.loadGuide(stage, true);
        guide.loadGuide("", false);
        guide.noteImmunity();
        guide.loadGuide("", false);
        return guide.takeWuxingTip();
    };
    // The table ties the lesson to d_1_3, so an immunity after d_1_2 brings no tip, and it must
    // not use up the one that is due later.
    EXPECT_EQ(tipAfter("d_1_2"), "");
    EXPECT_EQ(tipAfter("d_1_3"), "look");
    EXPECT_EQ(tipAfter("d_1_3"), "") << "once on a device";
}

TEST_F(BattleSession, sceneryAndSkillsAreReadAsTheTablesWriteThem) {
    dir.write("download/json/effect_scene.json",
              R"({"bg": {"effect": "a.plist;b;c;d", "coordi": "100,200;300,400;5", "alpha": "n;n;c"},
                  "snow": {"effect": "a.plist", "coordi": ""}})");
    dir.write(
        "download/json/skill_list.json",
        R"({"s": {"effects1": "x", "alpha": "n", "skill_range": "3", "alpha_num": "0", "soundeffect2": "hit"}})");
    MCondition& tables = *MCondition::instance();
    // Called after both files are written, so that the tables take in the new contents.
    tables.onUpdateFinished();
    for (const EnvItem& item : tables.getSceneEnvir("bg"))
        log += formatText("%1%@%2%,%3%:%4%/%5% ", {item.art.name, int(item.place.x), int(item.place.y),
                                                   item.art.blend.source, item.art.blend.destination});
    // Heights are turned over against 720: 200 becomes 520 and 400 becomes 320. The incomplete "5"
    // ends at 0,720 and the absent fourth place at 0,0. The same "n" gives different blends for
    // the plist and for the picture b.
    EXPECT_EQ(take(), "a.plist@100,520:768/1 b@300,320:770/771 c@0,720:768/1 d@0,0:770/1 ");
    EXPECT_EQ(tables.getSceneEnvir("snow").front().place, (Vec2{0, 720})) << "it falls from the top";

    EXPECT_EQ(tables.getSkillCastEffect("s").blend, Blend{});
    EXPECT_EQ(tables.getSkillOnEffect("s").blend, (Blend{770, 1}));
    // The skill has a sound for the hit but none for the cast, so the joined text shows that the
    // first is empty and the second gets its ending.
    EXPECT_EQ(tables.getSkillCastSound("s") + tables.getSkillOnSound("s"), "hit.mp3");
    // Two results in one number: 3 for the skill in the table and 1 as the default for an unknown
    // one.
    EXPECT_EQ(tables.getSkillRangeType("s") * 10 + tables.getSkillRangeType("none"), 31);
    EXPECT_EQ(tables.getSkillOnEffectType("s"), MCondition::Spread::ThriceEach);
    EXPECT_EQ(tables.getSkillOnEffectType("none"), MCondition::Spread::OnEach);
}

TEST_F(BattleSession, anAwardFallsInAHandfulOfPiecesThatAddUp) {
    struct Case {
        const char* award;
        int pieces, total;
    };
    // Three items fall one by one and coins and experience as one piece each, but 940 items are
    // bundled into 21 pieces. The sum shows that dividing them loses nothing.
    for (const auto& [award, pieces, total] : {Case{R"({"item": {"i": 3}})", 3, 3},
                                               {R"({"coin": 500, "exp": 3000})", 2, 3500},
                                               {R"({"item": {"i": 900, "j": 40}})", 21, 940}}) {
        const std::vector<Element> fallen = GiftItem::piecesOf(JsonValue::parse(award));
        int sum = 0;
        for (const Element& piece : fallen) sum += piece.count;
        EXPECT_EQ(std::pair(int(fallen.size()), sum), std::pair(pieces, total)) << award;
    }
}

TEST_F(BattleSession, onlyWhatIsMissingIsFetchedAndNoIdLeavesItsFolder) {
    dir.write("download/json/monster_list.json",
              R"({"monster_9": {"model": "card_99", "skill1": "skill_9"}})");
    dir.write("download/json/skill_list.json",
              R"({"skill_9": {"effects1": "skill_9_a", "effects2": "skill_9_b"},
        "skill_8": {"effects1": "burst_red", "effects2": "skill_8_b"}, "skill_7": {"effects1": "skill_7?x=_a"}})");
    loadAllTables();
    ResConfig::sharedResConfig()->setDownloadUrl("/");
    // The ids sit at different depths. card_99 is wanted twice, by hero c and as the model of
    // monster_9, but is fetched once; "card_../x" and the effect with a question mark must not
    // turn into an address.
    const JsonValue reply = JsonValue::parse(R"({"data": {"list": [{"sid": "card_97"}], "corps": {
        "beskill": {"id": "skill_8"}, "a": {"sid": "card_4101", "skill_7": {}}, "b": {"sid": "card_../x"},
        "c": {"sid": "card_99"}, "d": {"sid": "card_9341"}}, "enemy": {"lineup": {"1": {"sid": "monster_9"}}}}})");
    const BattleLaunch launch{&MDrift::BossFight,
                              JsonValue::parse(R"({"background": "download/background/bg_new.png"})")};
    for (const ResItem& item : missingForBattle(launch, reply)) log += item.url + ' ';
    // Effects are fetched by pack: burst_red needs burst.zip, and both effects of skill_9 come
    // from skill_9.zip.
    EXPECT_EQ(take(),
              "/design/skill_effect/burst.zip /design/skill_effect/skill_8.zip /design/character/card_99.zip "
              "/design/skill_effect/skill_9.zip "
              "/sound/area_special_monster_9.zip /design/bg/bg_new.png ");
    // Once the sound is recorded as present it drops out of the list, and five of the six items
    // remain.
    BattleSettings::recordStageSound("area_special_monster_9");
    EXPECT_EQ(missingForBattle(launch, reply).size(), 5u);
}

TEST_F(BattleSession, artThatDidNotComeIsOfferedAgainAndVoicesAreNotWaitedFor) {
    loadAllTables();
    director.run(make<Node>());
    ResConfig::sharedResConfig()->setDownloadUrl(server.url());
    server.put("/sound/test.zip", {zipOf({{"dungeon_1.mp3", "1"}})});
    // The pack "none" is not on the server and its failure must not hold up the battle, whereas
    // the card added next has to arrive first.
    std::vector<ResItem> missing = voicePacksOf({"test", "none"});
    missing.push_back(*ResConfig::sharedResConfig()->itemOf("card_99_f.sprites"));
    LoadBattle::openBattle(
        {.kind = &MLevel::StageFight, .parameters = JsonValue::parse(R"({"stage": "test"})")},
        battles::reply(1), missing);
    until([&] { return seen("重试"); });
    // The voice pack is stored although the card has failed, and the battle still does not open.
    until([&] { return dir.read("sound/soundRecord.json").find("test") != std::string::npos; });
    EXPECT_FALSE(VScene::running<BattleScene>());

    // The card is put on the server only now, so the first attempt has to fail and the retry has
    // to ask again.
    server.put("/design/character/card_99.zip", {zipOf({{"card_99_f.png", "1"}})});
    pass(0.5);
    tap(seen("重试"));
    until([] { return VScene::running<BattleScene>(); });
    EXPECT_TRUE(dir.has("download/animates/hero/card_99_f.png"));
}

// One archive is good, one has an entry that climbs out of its folder, and one is not an archive
// at all; gone.zip and gone.png are not on the server.
TEST_F(BattleSession, soundPacksTellTheTruth) {
    server.put("/good.zip", {zipOf({{"deep/a.mp3", "a"}})});
    server.put("/sly.zip", {zipOf({{"../out.mp3", "b"}})});
    server.put("/page.zip", {"<html>"});
    struct Case {
        std::vector<const char*> files;
        bool keepAsIs;
        const char* news;
    };
    // When unpacking, each pack has its own news, and a failure does not stop the packs after it.
    // When files are kept as they are, one message covers the whole list: the two present files
    // succeed unopened, and one absent file makes it a failure.
    for (const auto& [files, keepAsIs, news] : {Case{{"sly.zip", "gone.zip", "page.zip", "good.zip"},
                                                     false,
                                                     "7解压失败 7解压失败 7解压失败 8解压成功 "},
                                                {{"page.zip", "sly.zip"}, true, "8下载成功 "},
                                                {{"gone.png", "page.zip"}, true, "7下载失败 "}}) {
        JsonValue urls;
        for (const char* file : files) urls.append(server.url() + file);
        const auto report = [this](SoundDownload::eDownloadCode code, const std::string& text) {
            // Progress is left out so that the outcomes alone are compared.
            if (code != SoundDownload::Progress) log += std::to_string(code) + text + ' ';
        };
        const auto awaited = SoundDownload::begin(urls, "packs/", report, keepAsIs);
        untilIdle();
        EXPECT_EQ(take(), news);
    }
    EXPECT_EQ(dir.read("packs/sound/deep/a.mp3"), "a");
    EXPECT_TRUE(dir.has("packs/sly.zip"));
    // "../out.mp3" seen from packs/sound would be packs/out.mp3, so that is where an escaped entry
    // would lie. An unpacked archive is removed, and a failed download leaves no file behind.
    EXPECT_FALSE(dir.has("packs/out.mp3") || dir.has("packs/good.zip") || dir.has("packs/gone.png"));
}

}  // namespace
