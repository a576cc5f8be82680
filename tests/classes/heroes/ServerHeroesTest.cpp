// The stand-in server keeps what the hero pages promise, and parts with no hero that is in use.
#include "Classes/Battle/Rules/Unit.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Widgets/Heroes/HeroFacts.h"
#include "tests/classes/heroes/HeroTest.h"
#include "tools/server/Commands.h"
#include "tools/server/Players.h"

using namespace standin;

namespace {

class ServerHeroes : public HeroTest {
protected:
    ServerHeroes() {
        players.create({"1", "甲", "card_4101"}, "veteran");
        // The server's player has to exist before this first command, whose reply fills the
        // managers with the veteran's heroes.
        ask({"Player.user_init"});
    }

    // Gives the reason of a refusal; else the managers take the reply.
    std::string ask(std::initializer_list<JsonValue> command) { return play(JsonValue::list(command)); }
    // An accepted command gives an empty text. The command's name must be a known one, since what
    // `find` gives is used unchecked. After a refusal neither the managers nor `reply` change;
    // `reply` still holds the last accepted answer.
    std::string play(const JsonValue& command) {
        try {
            reply = players.play("1", command, *Commands::find(command[0].textView()));
            ManagerLists::merge(reply);
            return "";
        } catch (const Turn::Refusal& refusal) {
            return refusal.reason;
        }
    }

    // The path is fixed against the working directory of this moment, so a later change of
    // directory doesn't matter.
    Players players{std::filesystem::absolute("tools/server/players/"), {}};
    JsonValue reply;
};

TEST_F(ServerHeroes, everyAwakeningGivesWhatItsPageShows) {
    int awakenings = 0;
    for (const char* key : {"hero_leader", "hero_5012", "hero_6001", "hero_4002", "hero_2009"})
        while (MHero::canAwake(key)) {
            const std::string material = MHero::awakeMaterials(key).front();
            MHero::Awakening promised = MHero::awakeningOf(key, material);
            // The promise is a gain, so the present value is added to it now; once the reply is
            // merged, the old values are gone.
            for (const auto prop : MHero::GrowingProps) promised.values[prop] += MHero::propOfKey(key, prop);
            const int cap = MHero::maxLvOfKey(key) + promised.levelCap;
            ASSERT_EQ(ask({"Zerizur.awake", key, material}), "") << key;
            EXPECT_EQ(MHero::maxLvOfKey(key), cap) << key;
            for (const auto prop : MHero::GrowingProps)
                EXPECT_EQ(MHero::propOfKey(key, prop), promised.values[prop]) << key;
            ++awakenings;
        }
    // Without this the test would pass even if no hero could be awakened.
    EXPECT_GT(awakenings, 5);
}

TEST_F(ServerHeroes, strengtheningCostsAndGivesWhatItsPageShows) {
    // The promise below is reckoned for the whole list while five cards are sent, so the one-tap
    // choice has to give exactly five.
    const Keys cards = MHero::getOneKeySelArray(MHero::Fire, "hero_3004");
    const MHero::Feeding promised = MHero::feedingOf("hero_3004", cards);
    const int coins = MPlayerData::coin(), exp = MHero::curExpOfkey("hero_3004"), heroes = MHero::curNum();
    ASSERT_EQ(ask({"Zerizur.strengthen", "hero_3004",
                   JsonValue::list({cards[0], cards[1], cards[2], cards[3], cards[4]})}),
              "");
    EXPECT_EQ(MPlayerData::coin(), coins - promised.fee);
    // The server may multiply the experience and says so in "double". The fraction is cut off: 101
    // times 1.5 would add 151.
    EXPECT_EQ(MHero::curExpOfkey("hero_3004"),
              exp + static_cast<int>(promised.exp * reply["double"].toDouble()));
    EXPECT_EQ(MHero::curNum(), heroes - 5);
}

TEST_F(ServerHeroes, noHeroInUseIsSoldOrFedAndNoneTwice) {
    const int heroes = MHero::curNum();
    // These heroes are bound in some way, "nobody" doesn't exist, and "hero_4002" makes a pair
    // with itself.
    for (const char* key : {"hero_leader", "hero_5001", "hero_3003", "hero_4005", "hero_4002", "nobody"}) {
        // The first of the two could be given away alone. A command must be refused as a whole,
        // not carried out for the half that is allowed.
        const JsonValue both = JsonValue::list({"hero_4002", key});
        EXPECT_NE(ask({"Zerizur.sell", both}), "") << key;
        EXPECT_NE(ask({"Zerizur.strengthen", "hero_3004", both}), "") << key;
    }
    EXPECT_NE(ask({"Zerizur.awake", "hero_4002", "hero_4002"}), "");
    // A refusal brings no reply to merge, so the roster is fetched anew; otherwise a hero lost on
    // the server would go unnoticed.
    ask({"Player.user_init"});
    EXPECT_EQ(MHero::curNum(), heroes);
    // Alone the hero can be sold, so it was the partner that caused the refusals above.
    EXPECT_EQ(ask({"Zerizur.sell", JsonValue::list({"hero_4002"})}), "");
}

TEST_F(ServerHeroes, valuesFollowWhatIsWornAndWhoStandsWhere) {
    // Both figures are taken before the weapon changes hands.
    const int attack = MHero::attackOfKey("hero_4002"), strength = MFormation::strengthOfFormation(0);
    ASSERT_EQ(ask({"Zerizur.equip", "hero_4002", "v01"}), "");
    // The server takes "v01" from its old wearer by itself, and the reply must tell of both
    // heroes.
    EXPECT_EQ(MHero::usedEquipOfKey("hero_5012", 1), "");
    EXPECT_GT(MHero::equipAddProp("hero_4002", MHero::Attack), 0);
    EXPECT_EQ(MHero::attackOfKey("hero_4002"), attack + MHero::equipAddProp("hero_4002", MHero::Attack));
    EXPECT_LT(MFormation::strengthOfFormation(0), strength);
    EXPECT_EQ(ask({"Zerizur.equip", "hero_5019", "v01"}), "职业不符");

    // Commands count from 1, so this is team 2 and slot 3 for the managers.
    ASSERT_EQ(ask({"Zerizur.change_lineup", "3", "4", "hero_5002"}), "");
    EXPECT_EQ(MFormation::leaderOfTeam(2), 1) << "the leader has gone to the back";
    // In the back a hero adds a tenth of its hp to the team, cut to a whole number.
    EXPECT_EQ(MFormation::hpOfFormation(2), MHero::hpOfKey("hero_5002") / 10);
    ASSERT_EQ(ask({"Zerizur.auto_lineup", "4", 0, ""}), "");
    EXPECT_EQ(MFormation::countOfHerosInTeam(3), 5);
    EXPECT_LE(MFormation::costOfFormation(3), MPlayerData::leadership());
    ASSERT_EQ(ask({"Zerizur.auto_lineup", "4", 0, "scene_105"}), "");
    // The scene asks for certain natures in the main slots, so the others aren't checked.
    for (int slot = 0; slot < MFormation::MainSlotCount; ++slot)
        EXPECT_LE(MHero::natureOfKey(MFormation::heroInFormation(3, slot)), MHero::Water) << "fire or water";
    ASSERT_EQ(ask({"Zerizur.auto_equip", "4"}), "");
    EXPECT_TRUE(MHero::isEquiped(MFormation::heroInFormation(3, 0)));
}

TEST_F(ServerHeroes, lineupThatTheServerChoosesStandsAsTheGuideTeachesIt) {
    // Career numbers as careerOfKey gives them.
    enum { Defender = 1, Healer = 4 };
    ASSERT_EQ(ask({"Zerizur.auto_lineup", "1", 0, ""}), "");
    EXPECT_EQ(MHero::careerOfKey(MFormation::heroInFormation(0, 0)), Defender);
    EXPECT_NE(MHero::careerOfKey(MFormation::heroInFormation(0, 1)), Healer);
    const auto strengthOf = [](int slot) {
        return MHero::strengthOfKey(MFormation::heroInFormation(0, slot));
    };
    // The new leader must be the strongest of the first three slots; leaderOfTeam gives a slot,
    // not a key.
    EXPECT_EQ(strengthOf(MFormation::leaderOfTeam(0)),
              std::max({strengthOf(0), strengthOf(1), strengthOf(2)}))
        << "who led before isn't among them";
}

TEST_F(ServerHeroes, afterEachChangeAHeroFightsWithTheValuesOfItsPage) {
    const char* const key = "hero_leader";
    const MHero::Keys food = MHero::myCards({MHero::ExpCard}, MHero::AllHeroes, MHero::GradeDesc);
    const std::string spirit = MGoblin::goblinOfHero(key);
    // The list is filled in before the first change, so food, material and spirit are picked from
    // the starting roster and must still be there when their turn comes. The changes pile up on
    // the same hero.
    const JsonValue changes[] = {
        JsonValue::list({"Zerizur.equip", key, MHero::usedEquipOfKey("hero_5012", MEquip::Weapon)}),
        JsonValue::list({"Zerizur.strengthen", key, JsonValue::list({food[0], food[1], food[2]})}),
        JsonValue::list({"Zerizur.awake", key, MHero::awakeMaterials(key).front()}),
        JsonValue::list({"Zerizur.wash", key, 10}),
        JsonValue::list({"Zerizur.forget", key, 2}),
        JsonValue::list({"Spirit.remove_spirit", key, spirit}),
    };
    for (const JsonValue& change : changes) {
        const auto before = HeroFacts::ofKey(key).values;
        ASSERT_EQ(play(change), "") << change.write();
        const auto shown = HeroFacts::ofKey(key).values;
        // A change without effect on the values would prove nothing about the fight.
        EXPECT_NE(shown, before) << change.write();

        // The fight comes after `shown` is taken, and its reply carries the hero as the battle
        // gets it.
        ASSERT_EQ(ask({"Guanka.fight", "dungeon_1_1_1", "1", ""}), "");
        // The unit is built by the battle's own rules from that reply. Its hp, attack and defense
        // include what the line-up adds, which is taken off again below; velocity and luck are
        // compared as they are.
        const rules::Unit unit(TeamType::Own, 1, reply["corps"]["samurai"][key]);
        // The lineup's page shows what the lineup adds beside the hero's own values.
        EXPECT_EQ((std::array{unit.hpMax - MFormation::hpOfFormation(0),
                              unit.stats[rules::Attack] - MFormation::attackOfFormation(0),
                              unit.stats[rules::Defense] - MFormation::defenseOfFormation(0),
                              unit.stats[rules::Velocity], unit.stats[rules::Lucky]}),
                  shown)
            << change.write();
    }
}

}  // namespace
