/*
 * Gives the scene files a function for each class name they may use, so that reading a file can
 * build the game's widgets without the engine knowing their types. Nothing is built here: the
 * functions are kept and called later, which is why this has to run before the first file that
 * names such a class is read. The same call sets how labels outline the two highest grades and
 * shorten figures, and which sound a press makes. These settings belong to the classes and not to
 * single objects, so they hold for all labels and bindings.
 */
#include "Classes/Wiring/Widgets.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/Figures.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Adventure/Chess/Board/LightAwards.h"
#include "Classes/Modules/Guild/Shared/GuildRow.h"
#include "Classes/Modules/Guild/Shared/VWGuildHead.h"
#include "Classes/Modules/Town/City/CityButtons.h"
#include "Classes/Modules/Town/City/CityTown.h"
#include "Classes/Modules/Town/City/VWCityHead.h"
#include "Classes/ViewBase/Pieces/DialogShade.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "Classes/Widgets/Adventure/BossMeters.h"
#include "Classes/Widgets/Adventure/Tallies.h"
#include "Classes/Widgets/Awards/AwardTabs.h"
#include "Classes/Widgets/Awards/PrizeBoard.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Awards/VWElementSmall.h"
#include "Classes/Widgets/Bars/VWDriftHead.h"
#include "Classes/Widgets/Bars/VWGold.h"
#include "Classes/Widgets/Bars/VWHead.h"
#include "Classes/Widgets/Bars/VWHeadBP.h"
#include "Classes/Widgets/Cards/CountTab.h"
#include "Classes/Widgets/Cards/GradeCard.h"
#include "Classes/Widgets/Heroes/HeroFigure.h"
#include "Classes/Widgets/Heroes/VWCharacter.h"
#include "Classes/Widgets/Heroes/VWHero.h"
#include "Classes/Widgets/Heroes/VWHeroTitle.h"
#include "Classes/Widgets/Monsters/BossPortrait.h"
#include "Classes/Widgets/Players/PlayerRow.h"
#include "Classes/Widgets/Players/RankMedal.h"
#include "Classes/Widgets/Prices/PriceTag.h"
#include "Classes/Widgets/Spirits/VWGoblin.h"
#include "Classes/Widgets/Spirits/VWGoblinFacts.h"
#include "engine/scene/Bindings.h"
#include "engine/text/Label.h"
#include "libs/UI/UIMenu.h"
#include "libs/UI/UITouchableItem.h"

// Both the game and the short-lived message about the data folder call this, after wireFeatures
// and before their first view. A widget that is to be named in a scene file needs a line here. The
// text must match the file's spelling exactly: the compiler doesn't compare it with the type
// beside it, so renaming a class in the code alone leaves the files working.
void registerWidgets() {
    // Two names lead to one class, so files that say plainly "menu" and files that name the class
    // get the same widget.
    for (const char* name : {"menu", "UIMenu"})
        SceneFile::registerClass(name, [] { return UIMenu::create(); });
    // Likewise for the items: whichever of the two names a file uses, it gets a UIMenuItemImage.
    for (const char* name : {"item", "UIMenuItemImage"})
        SceneFile::registerClass(name, [] { return UIMenuItemImage::create(); });
    SceneFile::registerClass("UITouchableItem", [] { return UITouchableItem::create(); });
    // A create function that takes parameters can't be handed over by itself, even if all of them
    // have defaults, since its type still lists them. A lambda calls it with none and lets the
    // defaults apply.
    SceneFile::registerClass("VWElement", [] { return VWElement::createFromCCB(); });
    SceneFile::registerClass("VWElementSmall", [] { return VWElementSmall::createFromCCB(); });
    // Built by make without arguments, so such a class must be constructible from nothing;
    // whatever it shows has to be set after it is built.
    SceneFile::registerClass("CityButtons", [] { return make<CityButtons>(); });
    SceneFile::registerClass("CityTown", [] { return CityTown::createFromCCB(); });
    SceneFile::registerClass("VWCityHead", [] { return VWCityHead::createFromCCB(); });
    SceneFile::registerClass("VWGold", [] { return VWGold::createFromCCB(); });
    SceneFile::registerClass("VWHeadAP", [] { return VWHeadAP::createFromCCB(); });
    SceneFile::registerClass("VWHeadBP", [] { return VWHeadBP::createFromCCB(); });
    SceneFile::registerClass("VWHeadDP", [] { return VWHeadDP::createFromCCB(); });
    SceneFile::registerClass("VWMenu", [] { return VWMenu::createFromCCB(); });
    SceneFile::registerClass("VWHead", [] { return VWHead::createFromCCB(); });
    // Handed over directly, which works as long as the function can be called without arguments.
    // Giving it a parameter, even one with a default, would call for a lambda here as above.
    SceneFile::registerClass("VWDriftHead", VWDriftHead::createFromCCB);
    SceneFile::registerClass("VWGuildHead", VWGuildHead::createFromCCB);
    SceneFile::registerClass("GuildRow", GuildRow::createFromCCB);
    SceneFile::registerClass("DialogShade", [] { return make<DialogShade>(); });
    SceneFile::registerClass("RedDot", [] { return make<RedDot>(); });
    SceneFile::registerClass("PriceTag", [] { return make<PriceTag>(); });
    SceneFile::registerClass("AwardTabs", [] { return make<AwardTabs>(); });
    SceneFile::registerClass("PrizeBoard", PrizeBoard::create);
    SceneFile::registerClass("PlayerRow", PlayerRow::create);
    SceneFile::registerClass("RankMedal", RankMedal::create);
    SceneFile::registerClass("Tallies", Tallies::create);
    SceneFile::registerClass("LightAwards", LightAwards::create);
    // The name belongs to one class and not to its header: BossMeters.h is the header for bosses'
    // meters, yet each widget used from a file needs its own registration.
    SceneFile::registerClass("BossHealth", BossHealth::create);
    SceneFile::registerClass("QuickBonus", QuickBonus::create);
    SceneFile::registerClass("VWSPBossSP", VWSPBossSP::createFromCCB);
    SceneFile::registerClass("BossPortrait", BossPortrait::create);
    SceneFile::registerClass("GradeCard", GradeCard::create);
    SceneFile::registerClass("CountTab", [] { return make<CountTab>(); });
    SceneFile::registerClass("VWHero", [] { return VWHero::createFromCCB(); });
    SceneFile::registerClass("VWCharacter", VWCharacter::createFromCCB);
    SceneFile::registerClass("VWHeroTitle", VWHeroTitle::createFromCCB);
    SceneFile::registerClass("VWHeroValues", VWHeroValues::createFromCCB);
    SceneFile::registerClass("HeroStars", [] { return make<HeroStars>(); });
    SceneFile::registerClass("AwakeMarks", [] { return make<AwakeMarks>(); });
    SceneFile::registerClass("HeroFigure", [] { return make<HeroFigure>(); });
    SceneFile::registerClass("VWGoblin", VWGoblin::createFromCCB);
    SceneFile::registerClass("VWGoblinSkill", VWGoblinSkill::createFromCCB);
    SceneFile::registerClass("VWGoblinExp", VWGoblinExp::createFromCCB);
    SceneFile::registerClass("VWGoblinFacts", VWGoblinFacts::createFromCCB);
    // The colours of the highest grades are too dark for our panels by themselves.
    for (const int grade : {5, 6})
        Label::setOutlineOfColor(colorOfQuality(grade), {.color = {16, 2, 4}, .width = 2});
    // The engine's labels know nothing of the game's way of shortening numbers, so the function is
    // handed down to them.
    Label::setShortFigures(shortCount);
    // A binding that names no sound gets the usual click: "" plays click.mp3, while a name that is
    // given is played as it stands. The lambda captures nothing, so it can stay in use long after
    // this function has returned.
    Binding::onPress = [](const std::string& sound) {
        MSound::playSound(sound.empty() ? "click.mp3" : sound);
    };
}
