/*
 * Ties the class names written in scene files to the code that builds each widget, so that loading
 * a scene file can put the game's own classes on a page. registerWidgets() hands SceneFile one
 * factory per name, and sets two things shared by the whole program: the outline that Label gives
 * to certain colours, and the sound that a press makes. It has to run before a scene file that
 * uses one of these names is loaded.
 */
#include "Classes/ViewBase/Widgets.h"

#include "Classes/HeroWidgets/HeroWidgets.h"
#include "Classes/Models/Quality.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/City/CityButtons.h"
#include "Classes/Modules/City/CityTown.h"
#include "Classes/Modules/City/VWCityHead.h"
#include "Classes/Modules/Goblin/Widgets/GoblinWidgets.h"
#include "Classes/Modules/Head/VWHeadBP.h"
#include "Classes/Modules/PlayerData/VWGold.h"
#include "Classes/ViewBase/Elements/VWElement.h"
#include "Classes/ViewBase/Elements/VWElementSmall.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/VWHead.h"
#include "engine/scene/Bindings.h"
#include "engine/text/Label.h"
#include "libs/UI/UIMenu.h"
#include "libs/UI/UITouchableItem.h"

void registerWidgets() {
    // Two spellings lead to the same class here and in the next loop, so scene files may use
    // either.
    for (const char* name : {"menu", "UIMenu"})
        SceneFile::registerClass(name, [] { return UIMenu::create(); });
    for (const char* name : {"item", "UIMenuItemImage"})
        SceneFile::registerClass(name, [] { return UIMenuItemImage::create(); });
    SceneFile::registerClass("UITouchableItem", [] { return UITouchableItem::create(); });
    // Only the factory is stored; the widget itself is built when a scene file asks for it.
    SceneFile::registerClass("VWElement", [] { return VWElement::createFromCCB(); });
    SceneFile::registerClass("VWElementSmall", [] { return VWElementSmall::createFromCCB(); });
    SceneFile::registerClass("CityButtons", [] { return make<CityButtons>(); });
    SceneFile::registerClass("CityTown", [] { return CityTown::createFromCCB(); });
    SceneFile::registerClass("VWCityHead", [] { return VWCityHead::createFromCCB(); });
    SceneFile::registerClass("VWGold", [] { return VWGold::createFromCCB(); });
    SceneFile::registerClass("VWHeadAP", [] { return VWHeadAP::createFromCCB(); });
    SceneFile::registerClass("VWHeadBP", [] { return VWHeadBP::createFromCCB(); });
    SceneFile::registerClass("VWHeadDP", [] { return VWHeadDP::createFromCCB(); });
    SceneFile::registerClass("VWMenu", [] { return VWMenu::createFromCCB(); });
    SceneFile::registerClass("VWHead", [] { return VWHead::createFromCCB(); });
    // The red of warnings and that of five stars are too dark for our panels by themselves.
    for (const Color red : {ShortageColor, colorOfQuality(5)})
        Label::setOutlineOfColor(red, {.color = {255, 240, 228}, .width = 2});
    registerHeroWidgets();
    registerGoblinWidgets();
    // An empty name stands for a press without a sound of its own and plays click.mp3; a named
    // sound is played as it is.
    Binding::onPress = [](const std::string& sound) {
        MSound::playSound(sound.empty() ? "click.mp3" : sound);
    };
}
