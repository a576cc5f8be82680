/*
 * Runs the board at the kitchen's door, with its ways to the dishes and to the bathhouse. Whether
 * the Spring lesson holds here is settled on entry, before the board slides in, so the cook is
 * already out of the way when onSlidIn starts the guide.
 */
#include "Classes/Modules/Social/Farm/Kitchen/VWFarmKitchenEntry.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/Tutorial/Lesson.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"
#include "Classes/Modules/Social/Farm/FarmLessons.h"
#include "Classes/Modules/Social/Farm/MFarmKitchen.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/Widgets/Story/Greeting.h"

const ViewBindings<VWFarmKitchenEntry> VWFarmKitchenEntry::bindings = {
    {"m_pMenuItemFood", &VWFarmKitchenEntry::m_pMenuItemFood},
    {"m_pMenuItemBathhouse", &VWFarmKitchenEntry::m_pMenuItemBathhouse},
    {"m_pSpriteCook", &VWFarmKitchenEntry::m_pSpriteCook},
    {"m_pNodeGreeting", &VWFarmKitchenEntry::m_pNodeGreeting},
    {"onMenuFood", &VWFarmKitchenEntry::onMenuFood},
    {"onMenuBathhouse", &VWFarmKitchenEntry::onMenuBathhouse},
    {"onMenuRule", &VWFarmKitchenEntry::onMenuRule},
    {"onMenuClose", &VWFarmKitchenEntry::exit},
};

void VWFarmKitchenEntry::onEnter() {
    SlidingBoard::onEnter();
    if (!isFirstEntry()) return;
    MSound::playSound("npc.mp3");
    at(m_pMenuItemFood).ready(MFarmKitchen::instance()->isAvailable());
    at(m_pMenuItemBathhouse).ready(MBathhouse::instance()->isAvailable() && MBathhouse::isOpen());
    // The guide would stand and speak just where the cook does.
    const bool isTaught = Lessons::Spring.holdsAt("kitchen's door");
    at(m_pSpriteCook).visible(!isTaught);
    at(m_pNodeGreeting).visible(!isTaught);
    if (!isTaught) greet(m_pNodeGreeting, MLanguage::getString("欢迎光临！吃点东西，还是泡温泉？"));
}

void VWFarmKitchenEntry::onSlidIn() {
    // teach() stands first because its result decides the rest: "chat_start" is finished if the
    // guide really speaks and isBathhouseStart is not yet true. The lesson itself stays wanted
    // until isBathhouseEnd holds as well.
    if (Lesson::teach("kitchen's door", this, m_guide) && !MTutorial::isBathhouseStart())
        MTutorial::finishTutorial("chat_start");
}

void VWFarmKitchenEntry::onMenuFood() { MFarmKitchen::instance()->showView(); }

void VWFarmKitchenEntry::onMenuBathhouse() {
    // The guide is stopped before the bathhouse is entered, so it doesn't go on over what follows.
    m_guide.stop();
    MBathhouse::enterBathhouse();
}

void VWFarmKitchenEntry::onMenuRule() {
    constexpr int SpringRules = 7;
    VWRule::showRule(SpringRules);
}
