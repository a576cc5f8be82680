/*
 * Greets the player on the first entry, then lets the guide take over if it has a lesson for the
 * house. The four doors all pass through go(), which ends the guide before the feature's page is
 * entered.
 */
#include "Classes/Modules/Town/City/VWHouse.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/Config/MConfig.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lesson.h"
#include "Classes/Modules/Town/City/Features.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "Classes/Widgets/Story/Greeting.h"
#include "engine/time/Actions.h"

const ViewBindings<VWHouse> VWHouse::bindings = {
    {"m_pMenuItemHeros", &VWHouse::m_pMenuItemHeros},
    {"m_pMenuItemFormation", &VWHouse::m_pMenuItemFormation},
    {"m_pMenuItemCollection", &VWHouse::m_pMenuItemCollection},
    {"m_pMenuItemCombination", &VWHouse::m_pMenuItemCombination},
    {"m_pMenuItemClose", &VWHouse::m_pMenuItemClose},
    {"m_pSpriteKeeper", &VWHouse::m_pSpriteKeeper},
    {"m_pNodeGreeting", &VWHouse::m_pNodeGreeting},
    {"onMenuHeros", &VWHouse::onMenuHeros},
    {"onMenuFormation", &VWHouse::onMenuFormation},
    {"onMenuCollection", &VWHouse::onMenuCollection},
    {"onMenuCombination", &VWHouse::onMenuCombination},
    {"onMenuClose", &VWHouse::exit, silent},
};

void VWHouse::onLoaded() { at(m_pSpriteKeeper).picture(VWTutorialNPC::imageOfNPC()); }

void VWHouse::onEnter() {
    SlidingBoard::onEnter();
    // Entering can happen again for the same board; the sound, the greeting and the guide belong
    // to the first time only.
    if (!isFirstEntry()) return;
    MSound::playSound("npc.mp3");
    greet(m_pNodeGreeting, MConfig::greetingOfHouse());
    startGuide();
}

void VWHouse::startGuide() {
    // Runs after greet(), so that a lesson that starts can hide a greeting already in place.
    if (Lesson::teach("house", this, m_guide))
        m_pNodeGreeting->setVisible(false);  // She has something else to say.
}

void VWHouse::go(const Feature& feature) {
    // A door pressed while the board slides away is ignored, or a page would open from a house
    // that is closing.
    if (isSlidingAway()) return;
    m_guide.stop();
    feature.enter();
}

void VWHouse::onMenuHeros() { go(Features::Heroes); }
void VWHouse::onMenuFormation() { go(Features::Lineups); }
void VWHouse::onMenuCollection() { go(Features::Handbook); }
void VWHouse::onMenuCombination() { go(Features::Combinations); }

void VWHouse::exit() {
    // The greeting goes at once and does not slide out with the board.
    m_pNodeGreeting->setVisible(false);
    SlidingBoard::exit();
}
