/*
 * Opens the smithy's board and sends the player on to merging, the bag, the collection and the
 * goblin's pages. Entering greets the player and dims what is not available yet, while the guide
 * waits until the board has slid in. Dimming is only a look: the handlers ask for availability
 * again and answer with the reason when it is lacking.
 */
#include "Classes/Modules/Items/Equip/VEquipMain.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Collection/MCollection.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Player/Config/MConfig.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lesson.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Story/Greeting.h"
#include "libs/UI/UITool.h"

const ViewBindings<VEquipMain> VEquipMain::bindings = {
    {"m_pNodeGreeting", &VEquipMain::m_pNodeGreeting},
    {"m_pMenuItemEquMerge", &VEquipMain::m_pMenuItemEquMerge},
    {"m_pMenuItemBag", &VEquipMain::m_pMenuItemBag},
    {"m_pMenuItemGoblinExchange", &VEquipMain::m_pMenuItemGoblinExchange},
    {"m_pMenuItemGoblinBag", &VEquipMain::m_pMenuItemGoblinBag},
    {"onMenuEquMerge", &VEquipMain::onMenuEquMerge},
    {"onMenuBag", &VEquipMain::onMenuBag},
    {"onMenuCollection", &VEquipMain::onMenuCollection},
    {"onMenuGoblinBag", &VEquipMain::onMenuGoblinBag},
    {"onMenuGoblinExchange", &VEquipMain::onMenuGoblinExchange},
    {"onMenuClose", &VEquipMain::exit},
};

void VEquipMain::onEnter() {
    SlidingBoard::onEnter();
    // Without the greeting node the sound and the dimming are skipped as well.
    if (!isFirstEntry() || !m_pNodeGreeting) return;
    MSound::playSound("npc.mp3");
    // Half opacity marks a closed way but leaves the button able to take the press that explains
    // it.
    UITool::setOpacityWith(m_pMenuItemEquMerge, Gates::SmithyMerge.isOpen() ? 255 : 128);
    for (Node* button : {m_pMenuItemGoblinBag.get(), m_pMenuItemGoblinExchange.get()})
        UITool::setOpacityWith(button, MGoblin::instance()->isAvailable() ? 255 : 128);
    greet(m_pNodeGreeting, MConfig::greetingOfEquip());
}

// Taught only now, when the buttons a guide may point at have come to rest.
void VEquipMain::onSlidIn() { Lesson::teach("smithy", this, m_guide); }

void VEquipMain::onMenuEquMerge() {
    // Stopped before the gate is checked, so the guide ends even when the press is refused.
    m_guide.stop();
    if (!Gates::SmithyMerge.isOpen()) return toast(Gates::SmithyMerge.prompt());
    EquipPages::showEquipMergeList();
}

void VEquipMain::onMenuBag() {
    m_guide.stop();
    EquipPages::showEquipBag();
}

void VEquipMain::onMenuCollection() { MCollection::showEquipCollection(); }

void VEquipMain::onMenuGoblinBag() {
    MGoblin::instance()->isAvailable() ? MGoblin::showGoblinBag() : MGoblin::showLevelLimit();
}

void VEquipMain::onMenuGoblinExchange() {
    m_guide.stop();
    MGoblin::instance()->isAvailable() ? MGoblin::showGoblinExchange() : MGoblin::showLevelLimit();
}
