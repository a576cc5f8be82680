/*
 * Holds the lessons as constant rows, each with its condition, its start in the city and its steps
 * by place. The helpers at the top build steps that several rows share. Lesson::teach() and
 * Lesson::visit() match a page's place string against the rows, so a place must be spelt exactly
 * as the page passes it. Several rows answer to the same place, such as "house", "smithy" or "hero
 * bag"; there the order of Lesson::all() decides among those that are due. Conditions are plain
 * functions, asked anew each time, so a lambda used as one cannot capture anything.
 */
#include "Classes/Modules/Player/Tutorial/Lessons.h"

#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Items/Equip/Model/ForgeGuide.h"
#include "Classes/Modules/Items/Equip/Model/Smithy.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/Modules/Town/City/Features.h"

namespace Lessons {

namespace {

using Npc = VWTutorialNPC;
constexpr Vec2 OnRight = Npc::POS_NPC_RIGHT_DOWN;

// The step is a template parameter so that each number yields a plain function of its own, which
// isWanted can point to.
template <int step>
bool isForcedStep() {
    // The number alone is not enough: the step counts only while the tutorial is forcing.
    return MTutorial::isForcing() && MTutorial::step() == step;
}

// The way into the house for lessons that go on to the heroes or the formation; only the words
// differ.
InCity toHouse(const char* words) {
    return {
        .scroll = 0.6f,
        .steps = {{.building = Building::House, .words = words, .speaker = CityStep::Right, .delay = 0.5}}};
}

// Answers at "house", the place where toHouse() leads, and lights the way to the hero bag.
LessonStep toHeroes(const char* words) {
    return {.place = "house", .lit = "m_pMenuItemHeros", .words = words, .delay = 0.6, .npc = OnRight};
}

// The cells are still coming in; the light is laid where the first has come to rest.
LessonStep firstHero(std::string_view place, const char* words) {
    // No lit is named, so the page hands over the node and teach() does not ask whether it is
    // visible. With a member named, a cell still on its way in would be passed over.
    return {.place = place,
            .words = words,
            .seat = 6,
            .delay = 0.5,
            .npc = OnRight,
            .text = Npc::POS_TEXT_MIDDLE_DOWN};
}

// Works on a copy and overwrites pointer and seat, so values for these two in the row itself would
// be lost. The seat goes in as the second argument instead.
LessonStep fromAbove(LessonStep step, int seat = 3) {
    step.pointer = GuideStep::Down;
    step.seat = seat;
    return step;
}

// A function rather than a value, because the leader is not known when the rows are built and may
// change later.
std::string ownLeader() { return MPlayerData::leader_card(); }

// The server's answer leads on.
void beginPotential() {
    // The phase is set before the request goes out, so it is there whenever the answer comes. The
    // mark finished next is the one that isForcingPotential() waits for: once it is set the lesson
    // is no longer due, and only the phase still tells the pages that it is under way.
    Potential.setPhase(Begun);
    MTutorial::finishTutorial("samurai_wash");
}

// ready has to be passed on in either case. If the award is no longer pending there is nothing to
// fetch, and it is called at once; otherwise the lesson in the city would never begin.
void fetchGuidedPiece(ForView<> ready) {
    MTutorial::isForcing_forge_award() ? Smithy::goto_get_a_equip(ready) : ready();
}

// The same pattern for merging, but it hangs on the mark "equip", while the lesson itself hangs on
// "m_equip". A player who has been given the materials but has not merged goes straight on.
void fetchGuidedMaterials(ForView<> ready) {
    MTutorial::isForcing_duanzao_hecheng_facailiao() ? Smithy::goto_get_duanzaocailiao(ready) : ready();
}

}  // namespace

// Two steps in the city: the first is only read and goes on at the ok point, the second lights the
// altar. As the row has no steps by place, teach() never picks it on a page.
const Lesson Summoning{.name = "summoning",
                       .isWanted = isForcedStep<MTutorial::SummonStep>,
                       .city = InCity{.scroll = 1,
                                      .steps = {{.words = "yd_zh_1", .ok = Vec2{600, 450}},
                                                {.building = Building::Altar, .words = "yd_zh_2"}}}};

// Shares the place "house" with toHeroes(), but lights the formation instead of the heroes. The 4
// is the seat given to fromAbove() in place of its usual 3.
const Lesson Lineup{
    .name = "lineup",
    .isWanted = isForcedStep<MTutorial::LineupStep>,
    .city = toHouse("yd_sz_1"),
    .steps = {fromAbove(
        {.place = "house", .lit = "m_pMenuItemFormation", .words = "yd_sz_2", .delay = 0.6, .npc = OnRight},
        4)}};

// The step has no words; the gate is lit without a speech.
const Lesson Campaign{.name = "campaign",
                      .isWanted = isForcedStep<MTutorial::CombinationStep>,
                      .city = InCity{.scroll = 0.5f, .steps = {{.building = Building::Gate, .delay = 0.2}}}};

// These steps are played outside the city; only a request that failed ends there.
const Lesson BackToBattle{.name = "back to battle",
                          .isWanted = [] { return MTutorial::step() < MTutorial::FreeStep; },
                          .city = InCity{.scroll = 0.5f,
                                         .steps = {{.building = Building::Gate,
                                                    .pointer = CityStep::Left,
                                                    .words = "yd_zc2_1",
                                                    .text = {340, 572}}}}};

// Shows nothing, since its InCity has neither steps nor a building to enter. It is wanted during
// the whole forced tutorial, also while Summoning, Lineup or Campaign are, so it has to stand
// behind them in the list or it would take their turn.
const Lesson ForcedElsewhere{.name = "forced elsewhere", .isWanted = MTutorial::isForcing, .city = InCity{}};

// Enters the house directly instead of lighting it, then leads by way of the leader's card to the
// strengthening page. That page and the materials page each have two places, one before and one
// after the choice, because the same page needs another light by then. Each place also has its own
// count of tries. The last step lights the property area besides the button.
const Lesson Strengthening{
    .name = "strengthening",
    .isWanted = MTutorial::isForcingHeroStrenth,
    .city = InCity{.enters = Building::House},
    .hero = ownLeader,
    .steps = {
        toHeroes("yd_wjqh_1"),
        firstHero("hero bag", "yd_wjqh_2"),
        {.place = "hero", .lit = "m_pMenuItemStren", .words = "yd_wjqh_10"},
        {.place = "strengthening, empty",
         .lit = "m_pMenuItemMidSel",
         .words = "yd_wjqh_3",
         .seat = 6,
         .npc = OnRight},
        firstHero("materials", "yd_wjqh_4"),
        fromAbove(
            {.place = "materials, picked", .lit = "m_pMenuItemEnsure", .words = "yd_wjqh_5", .delay = 0.2}),
        {.place = "strengthening, filled",
         .lit = "m_pMenuItemStren",
         .words = "yd_wjqh_7",
         .text = {500, 590},
         .alsoLit = "m_pPropArea"},
    }};

// Takes the same way through house and hero bag as Strengthening, but lights the house first and
// on the hero page points to another button. After the equipping the page hands over the node to
// light, as no member is named.
const Lesson Wearing{.name = "wearing",
                     .isWanted = ForgeGuide::isSwearEquipStart,
                     .city = toHouse("yd_shibai1_2"),
                     .hero = ownLeader,
                     .steps = {
                         toHeroes("yd_shibai1_3"),
                         firstHero("hero bag", "yd_shibai1_4"),
                         fromAbove({.place = "hero", .lit = "m_pMenuItemAuto", .words = "yd_shibai1_5"}),
                         {.place = "hero, equipped",
                          .words = "yd_shibai1_6",
                          .light = GuideStep::Round,
                          .pointer = GuideStep::Up,
                          .seat = 9,
                          .text = Npc::POS_TEXT_RIGHT},
                     }};

// Its first place comes before the city: the end of the drift, once "boss" is marked and "ending"
// is not. The lesson then goes on through the house to one fixed card, not to the leader as in the
// two rows above.
const Lesson Awakening{.name = "awakening",
                       .isWanted = MTutorial::isDriftEnding,
                       .city = toHouse("yd_jx_01"),
                       .hero = [] { return std::string("card_2009"); },
                       .steps = {
                           {.place = "drift is over",
                            .words = "yd_pl_16",
                            .light = GuideStep::Round,
                            .text = Npc::POS_TEXT_RIGHT},
                           toHeroes("yd_jx_02"),
                           firstHero("hero bag", "yd_jx_03"),
                           {.place = "hero", .lit = "m_pMenuItemAwake", .words = "yd_jx_04"},
                           {.place = "awakening", .words = "yd_jx_05", .npc = OnRight},
                       }};

// Has no start in the city and waits until the player opens a hero. The first step is only read:
// m_pNodePotential must be visible for teach() to give it, but show() does not light it. Its ok
// runs beginPotential(), and the second place follows when the potential has been opened. By then
// the lesson may no longer be due, which show() allows and teach() does not.
const Lesson Potential{
    .name = "potential",
    .isWanted = MTutorial::isForcingPotential,
    .steps = {
        {.place = "hero, unled",
         .lit = "m_pNodePotential",
         .words = "yd_qianneng_06",
         .ok = Vec2{600, 450},
         .then = beginPotential},
        fromAbove(
            {.place = "hero, potential opened", .lit = "m_pMenuItemPotential", .words = "yd_qianneng_01"}),
    }};

// Begins on the launch page, without a way through the city. The first step lights the formation
// button, the second the free slot that the page hands over.
const Lesson Support{.name = "support",
                     .isWanted = MFormation::shouldTutorialFormationBack,
                     .steps = {
                         fromAbove({.place = "launch",
                                    .lit = "m_pMenuItemFormation",
                                    .words = "yd_hzwj_1",
                                    .delay = 0.5,
                                    .npc = OnRight,
                                    .text = Npc::POS_TEXT_LEFT}),
                         {.place = "free support slot", .words = "yd_hzwj_2", .text = {920, 640}},
                     }};

// The piece is fetched before the smithy is lit, so that there is something to forge when the
// player gets there. The name is taken from MTutorial because progress is kept under it; a
// different spelling would open a separate record. "piece" and "recipe" use the same words at two
// different buttons. "smithy" and "recipe" occur in Merging too, so while both are due the one
// listed first speaks there.
const Lesson Forging{
    .name = MTutorial::Forging,
    .isWanted = MTutorial::isForcing_forge_new,
    .city = InCity{.scroll = 0.2f,
                   .prepare = fetchGuidedPiece,
                   .steps = {{.building = Building::Smithy, .words = "yd_zbqh_1"}}},
    .steps = {
        {.place = "smithy", .lit = "m_pMenuItemBag", .words = "yd_zbqh_2", .npc = OnRight},
        {.place = "equipment bag",
         .words = "yd_zbqh_9",
         .seat = 6,
         .npc = OnRight,
         .text = Npc::POS_TEXT_MIDDLE_DOWN},
        {.place = "piece", .lit = "m_pMenuItemStren", .words = "yd_zbqh_10", .text = {920, 200}},
        {.place = "recipe", .lit = "m_pMenuItemMerge", .words = "yd_zbqh_10", .text = {920, 200}},
        {.place = "anvil",
         .lit = "m_pMenuItemStren",
         .words = "yd_zbqh_6",
         .pointer = GuideStep::None,
         .seat = 0,
         .text = Npc::POS_TEXT_RIGHT},
        {.place = "anvil, done",
         .words = "yd_zbqh_7",
         .pointer = GuideStep::Up,
         .seat = 9,
         .text = Npc::POS_TEXT_RIGHT},
    }};

// Wanted only from the opening of the gate up to three levels beyond it, and while "m_equip" is
// unmarked. At "recipes" the page hands over the node; the other two places name their button.
const Lesson Merging{
    .name = "merging",
    .isWanted = MTutorial::isForcing_duanzao_hecheng,
    .city = InCity{.scroll = 0.2f,
                   .prepare = fetchGuidedMaterials,
                   .steps = {{.building = Building::Smithy, .words = "yd_dz_6"}}},
    .steps = {
        {.place = "smithy", .lit = "m_pMenuItemEquMerge", .words = "yd_dz_1", .npc = OnRight},
        {.place = "recipes",
         .words = "yd_dz_2",
         .pointer = GuideStep::Up,
         .seat = 9,
         .npc = OnRight,
         .text = Npc::POS_TEXT_MIDDLE_DOWN},
        {.place = "recipe", .lit = "m_pMenuItemMerge", .words = "yd_dz_3"},
    }};

// Shares its condition with WearingSpirit except for the "spirit_exchange" mark: while that is 0
// this row is wanted, afterwards the other. The two are therefore never due together.
const Lesson MakingSpirit{
    .name = "spirits",
    .isWanted = [] { return MGoblin::isForcingGoblin() && MTutorial::isGoblinExchange(); },
    .city = InCity{.scroll = 0, .steps = {{.building = Building::Smithy, .words = "yd_spirit_07"}}},
    .steps = {{.place = "smithy",
               .lit = "m_pMenuItemGoblinExchange",
               .words = "yd_spirit_01",
               .seat = 6,
               .delay = 0}}};

// Takes over once a spirit has been exchanged, and begins on the hero page without a step in the
// city. It shares "hero, unled" with Potential, so the order of the list settles which of them
// speaks there first. The last step is only read; it lights nothing, and its ok merely stops the
// guide because no then is given.
const Lesson WearingSpirit{
    .name = "wearing a spirit",
    .isWanted = [] { return MGoblin::isForcingGoblin() && !MTutorial::isGoblinExchange(); },
    .steps = {
        fromAbove(
            {.place = "hero, unled", .lit = "m_pMenuItemGoblin", .words = "yd_spirit_04", .npc = OnRight}, 4),
        {.place = "spirit chooser",
         .words = "yd_spirit_05",
         .seat = 6,
         .delay = 0.6,
         .npc = OnRight,
         .text = {460, 300}},
        {.place = "hero, spirit worn",
         .words = "yd_spirit_06",
         .npc = OnRight,
         .text = Npc::POS_TEXT_LEFT_UP,
         .ok = Vec2{350, 420}},
    }};

// A single step in the city that lights a button instead of a building. It lights the same button
// as SevenDays, so if both are due the order of the list decides which words appear.
const Lesson Event888{.name = "888",
                      .isWanted = MTask::is888Start,
                      .city = InCity{.steps = {{.button = &Features::SevenDays,
                                                .words = "yd_pl_17",
                                                .speaker = CityStep::Right,
                                                .delay = 0.5}}}};

// Goes one place further than Event888: after the button it also lights the claim button of the
// first goal.
const Lesson SevenDays{
    .name = "seven days",
    .isWanted = MTask::isForcingArenaNewQiri,
    .city = InCity{.scroll = 0,
                   .steps = {{.button = &Features::SevenDays,
                              .words = "yd_lingqu_02",
                              .speaker = CityStep::Right,
                              .text = Npc::POS_TEXT_LEFT}}},
    .steps = {{.place = "first goal", .lit = "m_pMenuItemGet", .words = "yd_lingqu_03", .seat = 1}}};

// None of the three places names a member, so each page must hand over the node to light. If it
// passes null, teach() skips the row without using up a try.
const Lesson Tasks{.name = MTutorial::Tasks,
                   .isWanted = MTutorial::isForcingTask,
                   .city = InCity{.steps = {{.button = &Features::Tasks,
                                             .pointer = CityStep::Left,
                                             .words = "yd_rw2_1",
                                             .text = {700, 572}}}},
                   .steps = {
                       {.place = "tasks", .words = "yd_rw2_2", .seat = 6, .delay = 0.5, .npc = OnRight},
                       {.place = "growth tasks", .words = "yd_rw2_3", .delay = 0.5},
                       {.place = "tasks, claimed",
                        .words = "yd_rw2_4",
                        .light = GuideStep::Round,
                        .pointer = GuideStep::Up,
                        .seat = 9,
                        .delay = 0.5},
                   }};

// After a title has been put on, the close button is lit, so the lesson also leads the player out
// of the page.
const Lesson Titles{.name = "titles",
                    .isWanted = MTutorial::isForcingTitle,
                    .city = InCity{.scroll = 0,
                                   .steps = {{.button = &Features::Titles,
                                              .words = "yd_title_1",
                                              .speaker = CityStep::Right,
                                              .text = Npc::POS_TEXT_LEFT}}},
                    .steps = {
                        {.place = "titles", .words = "yd_title_2", .text = Npc::POS_TEXT_RIGHT_DOWN},
                        {.place = "titles, worn",
                         .lit = "m_pUIMenuItemClose",
                         .words = "yd_title_3",
                         .text = Npc::POS_TEXT_RIGHT_DOWN},
                    }};

// Starts with a step that is only read, then lights the ship. Its places follow one voyage, but
// the row stays wanted until all five marks are set: with "start", "eye", "slide" and "chest"
// marked and "boss" at 0 it is still due. m_pMenuItemDrift appears twice without conflict, because
// findLit() searches only the page that is passed in. The closing words, at "drift is over",
// belong to Awakening.
const Lesson Drift{
    .name = "drift",
    .isWanted = MTutorial::isForcingDrift,
    .city = InCity{.scroll = 0.7f,
                   .steps = {{.words = "yd_pl_01", .ok = Vec2{640, 450}},
                             {.building = Building::Ship, .pointer = CityStep::Left, .words = "yd_pl_03"}}},
    .steps = {
        {.place = "ship",
         .lit = "m_pMenuItemDrift",
         .words = "yd_pl_04",
         .pointer = GuideStep::Down,
         .seat = 4,
         .npc = OnRight,
         .text = Npc::POS_TEXT_MIDDLE_UP},
        {.place = "drift areas", .words = "yd_pl_05", .seat = 6, .text = Npc::POS_TEXT_RIGHT_UP},
        {.place = "drift area chosen",
         .lit = "m_pMenuItemDrift",
         .words = "yd_pl_06",
         .pointer = GuideStep::Down,
         .seat = 2},
        {.place = "drift map",
         .lit = "m_pMenuItemEye",
         .words = "yd_pl_07",
         .pointer = GuideStep::Down,
         .seat = 5,
         .npc = OnRight,
         .text = Npc::POS_TEXT_LEFT_UP},
        {.place = "boss found",
         .words = "yd_pl_09",
         .light = GuideStep::Round,
         .npc = OnRight,
         .text = Npc::POS_TEXT_RIGHT_UP},
        {.place = "drift start",
         .lit = "m_pMenuItemGo",
         .words = "yd_pl_11",
         .pointer = GuideStep::Down,
         .seat = 2,
         .text = Npc::POS_TEXT_RIGHT},
        {.place = "drift chest", .words = "yd_pl_13", .light = GuideStep::Round, .seat = 6, .npc = OnRight},
    }};

// Wanted while either "enter_farm" or "get_farm_resource" is unmarked, so marking the entry alone
// does not cut off the second step. That step waits 1.2 instead of the usual 0.3 before it
// appears.
const Lesson Farm{
    .name = "farm",
    .isWanted = MTutorial::isForcingFarm,
    .city = InCity{.scroll = 1,
                   .steps = {{.building = Building::Farm, .pointer = CityStep::Left, .words = "yd_nc_1"}}},
    .steps = {
        {.place = "mine",
         .lit = "m_pMenuItemMineral",
         .words = "yd_nc_2",
         .light = GuideStep::Round,
         .seat = 6,
         .npc = OnRight,
         .text = Npc::POS_TEXT_LEFT_DOWN},
        {.place = "gathered", .words = "yd_nc_3", .seat = 6, .delay = 1.2, .text = Npc::POS_TEXT_RIGHT},
    }};

// Only points to the building. The row falls away when "clan" is marked or as soon as the player
// belongs to a guild, whichever comes first.
const Lesson Guild{.name = "guild",
                   .isWanted = MTutorial::isForcingGuild,
                   .city = InCity{.scroll = 0,
                                  .steps = {{.building = Building::Guild,
                                             .words = "yd_gh_1",
                                             .speaker = CityStep::Right,
                                             .text = {700, 572}}}}};

// Leads from the hub through the arena and the choice of an opponent to the challenge button. At
// "arena_opponent" the page hands over the node, as no member is named; the other places need
// theirs to be visible before teach() gives the step.
const Lesson Arena{.name = "arena",
                   .isWanted = MTutorial::isForcingArena,
                   .city = InCity{.scroll = 0,
                                  .steps = {{.building = Building::Arena,
                                             .pointer = CityStep::Left,
                                             .words = "yd_jjc_1",
                                             .speaker = CityStep::Right,
                                             .text = Npc::POS_TEXT_MIDDLE_DOWN}}},
                   .steps = {{.place = "competition_hub",
                              .lit = "m_pMenuItemDrift",
                              .words = "yd_jjc_2",
                              .pointer = GuideStep::Down,
                              .seat = 3,
                              .npc = Npc::POS_NPC_RIGHT_DOWN},
                             {.place = "arena", .lit = "m_pMenuItemTeam", .words = "yd_jjc_3"},
                             {.place = "arena_opponent", .words = "yd_jjc_8"},
                             {.place = "arena_duel", .lit = "m_pMenuItemChallenge", .words = "yd_jjc_5"}}};

}  // namespace Lessons
