#include "Classes/Modules/Town/City/VWHouse.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/Config/MConfig.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lesson.h"
#include "Classes/Modules/Town/City/Features.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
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

void VWHouse::onLoaded() {
    m_pSpriteKeeper->setPictureOf(*VWTutorialNPC::imageOfNPC());
    at(m_pNodeGreeting, 0).text(MLanguage::getString(MConfig::greetingOfHouse(), {MPlayerData::name()}));
}

void VWHouse::onEnter() {
    SlidingBoard::onEnter();
    if (!isFirstEntry()) return;
    MSound::playSound("npc.mp3");
    m_pNodeGreeting->setScale(0);
    m_pNodeGreeting->run(act::sequence(
        {act::wait(0.4), act::scaleTo(0.1, 1), act::scaleTo(0.05, 1.05f), act::scaleTo(0.05, 1)}));
    startGuide();
}

void VWHouse::startGuide() {
    if (Lesson::teach("house", this, m_guide))
        m_pNodeGreeting->setVisible(false);  // She has something else to say.
}

void VWHouse::go(const Feature& feature) {
    if (isSlidingAway()) return;
    m_guide.stop();
    feature.enter();
}

void VWHouse::onMenuHeros() { go(Features::Heroes); }
void VWHouse::onMenuFormation() { go(Features::Lineups); }
void VWHouse::onMenuCollection() { go(Features::Handbook); }
void VWHouse::onMenuCombination() { go(Features::Combinations); }

void VWHouse::exit() {
    m_pNodeGreeting->setVisible(false);
    SlidingBoard::exit();
}
