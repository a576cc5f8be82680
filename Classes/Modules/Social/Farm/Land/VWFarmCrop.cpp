/*
 * Builds the two questions about a crop, whether to plant it and whether to ripen it. Each factory
 * loads its layout, sets the answer's callback and has showCrop fill in the shared part: seed,
 * yield and bonus. The buttons then answer through the yes and no of VWQuestion, while planting
 * and paying are left to the caller.
 */
#include "Classes/Modules/Social/Farm/Land/VWFarmCrop.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/Modules/Player/Tutorial/Lesson.h"
#include "Classes/Modules/Social/Farm/Land/FarmField.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "engine/scene/SceneFile.h"
#include "libs/richtext/RichText.h"

namespace {

enum CropTag { CropElement, CropName, CropYield, CropBonus };

// Free ripenings come first: as long as any are left, the text gives the number used and left
// today, and only then the price for this field.
std::string questionOfRipening(int field) {
    if (const int left = PlayerPoints::remainTimesOfFreeRipen(); left > 0)
        return MLanguage::getString("是否免费加速成熟?今天已免费使用%1%次,还能使用%2%次",
                                    {PlayerPoints::timesOfFreeRipen(), left});
    return MLanguage::getString("是否使用  %1%%2% 加速成熟",
                                {Element::signOfType(Element::Gold), MFarm::costOfRipening(field)});
}

}  // namespace

// Expects m_pNodeCrop to be bound, so it may be called only after loadView. The count is passed on
// to the seed's element.
void VWFarmCrop::showCrop(const std::string& seed, int count) {
    MSound::playSound("dialogue.mp3");
    const Ref<Node> crop = SceneFile::load("farm_crop");
    m_pNodeCrop->addChild(crop);
    if (auto* element = at(crop, CropElement).as<VWElement>())
        element->setElement({.type = Element::Item, .id = seed, .count = count});
    const Element yield = MItem::outputOfSeed(seed), bonus = MFarm::bonusOfSeed(seed);
    at(crop, CropName).text(MItem::nameOfId(seed));
    at(crop, CropYield, 0).text(formatText("%1% ×%2%", {yield.name(), yield.count}));
    showYield(at(crop, CropYield, 1).as<Sprite>(), seed, 36);
    // Child 0 is the bonus's text; the whole mark is hidden when the seed brings none.
    at(crop, CropBonus).visible(bonus.count > 0).child(0).text(formatText("+%1%", {bonus.count}));
}

const ViewBindings<VWFarmPlant> VWFarmPlant::bindings = {
    {"m_pNodeCrop", &VWFarmPlant::m_pNodeCrop},   {"m_pMenuItemPlant", &VWFarmPlant::m_pMenuItemPlant},
    {"m_pLabelTime", &VWFarmPlant::m_pLabelTime}, {"onMenuPlant", &VWFarmPlant::onMenuPlant},
    {"onMenuCancel", &VWFarmPlant::onMenuNo},
};

Ref<VWFarmPlant> VWFarmPlant::createFromCCB(const std::string& seed, Answer answer) {
    const Ref<VWFarmPlant> dialog = loadView<VWFarmPlant>("farm_plant.ccbi");
    dialog->setAnswer(std::move(answer));
    // Shows how many of the seed the bag holds, for the player to weigh before planting one.
    dialog->showCrop(seed, MBag::countOfId(seed));
    at(dialog->m_pLabelTime).text(MTool::toStringHourMinuteSecond(MItem::cycleOfSeed(seed)));
    return dialog;
}

void VWFarmPlant::onEnter() {
    VWFarmCrop::onEnter();
    // The lesson waits for onEnter because it lights up parts of a dialog that must be on the page
    // by then.
    Lesson::teach("planting", this, m_guide);
}

void VWFarmPlant::onMenuPlant() {
    // The guide ends before the answer is given, since the answer closes the question it belongs
    // to.
    m_guide.stop();
    onMenuYes();
}

const ViewBindings<VWFarmRipen> VWFarmRipen::bindings = {
    {"m_pNodeCrop", &VWFarmRipen::m_pNodeCrop},
    {"m_pLabelQuestion", &VWFarmRipen::m_pLabelQuestion},
    {"onMenuRipen", &VWFarmRipen::onMenuYes},
    {"onMenuCancel", &VWFarmRipen::onMenuNo},
};

Ref<VWFarmRipen> VWFarmRipen::createFromCCB(int field, Answer answer) {
    const Ref<VWFarmRipen> dialog = loadView<VWFarmRipen>("farm_ripen.ccbi");
    dialog->setAnswer(std::move(answer));
    // The seed is in the ground already, so no number from the bag is given.
    dialog->showCrop(MFarm::seedOfField(field), 0);
    // The label only marks the place in the layout; the rich text takes it over.
    RichText::inPlaceOf(dialog->m_pLabelQuestion, questionOfRipening(field));
    return dialog;
}
