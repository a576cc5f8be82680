/*
 * Defines four guided lessons that begin on the farm as constant data: a condition that says when
 * the lesson is wanted, and its steps, each tied to a named place. Pages reach a step by that
 * name, as VFarmHelp does with "friends' water" and VWFarmKitchenEntry with "kitchen's door", so a
 * place must be renamed on both sides at once. Watering alone also moves a phase and runs a
 * function after each of its steps.
 */
#include "Classes/Modules/Social/Farm/FarmLessons.h"

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"
#include "Classes/Modules/Social/Exploration/MExploration.h"
#include "Classes/Modules/Social/Farm/MFarm.h"

namespace Lessons {
namespace {

using FarmGuide = VWTutorialNPC;

// Field 1 must be opened and bare, and there must be a seed in stock, or the step at "seeds" would
// have nothing to offer.
bool canSow() {
    return MTutorial::isFarmSeed() && MFarm::isAssarted(1) && !MFarm::isTherePlant(1) &&
           !MFarm::seeds().empty();
}

// Stays wanted until both bathhouse marks are set: with the start set and the end not, !(true &&
// false) is true, so the lesson can come back on a later visit. An unavailable or closed bathhouse
// holds it back in either case.
bool canBathe() {
    return MBathhouse::instance()->isAvailable() && MBathhouse::isOpen() &&
           !(MTutorial::isBathhouseStart() && MTutorial::isBathhouseEnd());
}

// An empty hero list holds the lesson back even while exploring is forced, and so does any explore
// time other than 0.
bool canDepart() {
    return MTutorial::isForcingExplore() && MExploration::get_explore_ex_time() == 0 &&
           !MHero::get_tansuo_CCArrayOf_myheros().empty();
}

// Follows the first step of Watering. The phase moves on before the farm is asked for, so code run
// by that page already finds the new phase.
void returnToPot() {
    Watering.setPhase(Ending);
    MFarm::instance()->showView();
}

// Follows the last step of Watering. The phase is emptied too, so none is left behind by a
// finished lesson.
void endWatering() {
    Watering.setPhase("");
    MTutorial::finishTutorial("water");
}

}  // namespace

const Lesson Sowing{.name = "sowing",
                    .isWanted = canSow,
                    .steps = {
                        {.place = "field",
                         .words = "yd_nc_4",
                         .light = GuideStep::Round,
                         .pointer = GuideStep::Down,
                         .seat = 3,
                         .text = FarmGuide::POS_TEXT_RIGHT_UP},
                        {.place = "seeds",
                         .words = "yd_nc_5",
                         .seat = 6,
                         .delay = 0.6,
                         .npc = FarmGuide::POS_NPC_RIGHT_DOWN,
                         .text = {450, 200}},
                        {.place = "planting",
                         .lit = "m_pMenuItemPlant",
                         .words = "yd_nc_6",
                         .seat = 6,
                         .text = FarmGuide::POS_TEXT_RIGHT},
                    }};

// The steps lie on two pages: the first is taught among the friends, and its .then opens the farm
// for the second.
const Lesson Watering{.name = "watering",
                      .isWanted = MTutorial::isFarmHelp,
                      .steps = {
                          {.place = "friends' water",
                           .words = "yd_jiaoshui_01",
                           .delay = 0.5,
                           .text = {860, 220},
                           .alsoLit = "m_pNodeTutorial",
                           .ok = Vec2{1000, 90},
                           .then = returnToPot},
                          {.place = "pot",
                           .words = "yd_jiaoshui_02",
                           .light = GuideStep::Round,
                           .text = {800, 440},
                           .alsoLit = "m_pMenuItemWatering",
                           .ok = Vec2{800, 310},
                           .then = endWatering},
                      }};

// The name in .lit is also a key of VWFarmKitchenEntry::bindings; keep the two alike.
const Lesson Spring{.name = "spring",
                    .isWanted = canBathe,
                    .steps = {{.place = "kitchen's door",
                               .lit = "m_pMenuItemBathhouse",
                               .words = "yd_lt_1",
                               .pointer = GuideStep::Down,
                               .seat = 4,
                               .delay = 0,
                               .npc = FarmGuide::POS_NPC_RIGHT_DOWN}}};

const Lesson Expedition{.name = "expedition",
                        .isWanted = canDepart,
                        .steps = {
                            {.place = "camp",
                             .lit = "m_pMenuItemTansuo",
                             .words = "yd_explore_01",
                             .light = GuideStep::Round,
                             .text = FarmGuide::POS_TEXT_RIGHT_DOWN},
                            {.place = "party", .lit = "m_pSelectRoute", .words = "yd_explore_02"},
                            {.place = "party, chosen",
                             .lit = "m_pMenuItemRoute",
                             .words = "yd_explore_03",
                             .delay = 1,
                             .text = FarmGuide::POS_TEXT_RIGHT_DOWN},
                            {.place = "routes",
                             .words = "yd_explore_04",
                             .pointer = GuideStep::Up,
                             .seat = 9,
                             .text = FarmGuide::POS_TEXT_RIGHT_DOWN},
                            {.place = "departure", .lit = "m_pMenuItemDepart", .words = "yd_explore_05"},
                        }};

}  // namespace Lessons
