/*
 * Draws one field of the farm and passes its taps on to whoever made it. create() fixes the field
 * number and the handlers once; show() then reads the state from MFarm and can be called again
 * whenever that changes. The field keeps no copy of the state, so it looks out of date until
 * show() runs.
 */
#include "Classes/Modules/Social/Farm/Land/FarmField.h"

#include <algorithm>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "engine/scene/SceneFile.h"
#include "engine/time/Actions.h"

// Scales by the icon's width: one of 112 shown at 56 gets 0.5. The minimum of 1 keeps an icon
// without width from dividing by zero, and a null place is passed over.
void showYield(Sprite* place, const std::string& seed, float width) {
    if (!place) return;
    const Ref<Sprite> icon = MItem::outputOfSeed(seed).icon();
    place->setPictureOf(*icon);
    place->setScale(width / std::max(1.f, icon->size().width));
}

namespace {

// What was sown has grown up: 摇钱草种子 is 摇钱草 now.
std::string nameOfPlant(const std::string& seed) {
    std::string name = MItem::nameOfId(seed);
    // A name that is nothing but the ending is left whole, or the label would be empty. Both sizes
    // count bytes, so the cut falls exactly where the ending begins.
    if (const std::string ending = MLanguage::getString("种子"); name.ends_with(ending) && name != ending)
        name.resize(name.size() - ending.size());
    return name;
}

}  // namespace

const ViewBindings<FarmField> FarmField::bindings = {
    {"m_pNodeSoil", &FarmField::m_pNodeSoil},           {"m_pMenuItemField", &FarmField::m_pMenuItemField},
    {"m_pMenuItemRipen", &FarmField::m_pMenuItemRipen}, {"m_pMenuItemRipe", &FarmField::m_pMenuItemRipe},
    {"m_pNodeRipe", &FarmField::m_pNodeRipe},           {"m_pSpriteGround", &FarmField::m_pSpriteGround},
    {"m_pSpritePlant", &FarmField::m_pSpritePlant},     {"m_pSpriteYield", &FarmField::m_pSpriteYield},
    {"m_pLabelName", &FarmField::m_pLabelName},         {"m_pLabelTime", &FarmField::m_pLabelTime},
};

Ref<FarmField> FarmField::create(int field, Events events) {
    const Ref<FarmField> made = loadView<FarmField>("farm_field");
    made->m_field = field;
    // The field and its ripe sign share one handler, which is therefore copied to each; the ripen
    // handler has a single taker and can be moved.
    for (const auto& button : {made->m_pMenuItemField, made->m_pMenuItemRipe})
        at(button).pressed(events.tapped);
    at(made->m_pMenuItemRipen).pressed(std::move(events.ripen)).run(act::bob(0.2, {0, 5}));
    at(made->m_pNodeRipe).run(act::bob(0.5, {0, 10}));
    return made;
}

void FarmField::show() {
    const bool isOpen = MFarm::isAssarted(m_field), isPlanted = MFarm::isTherePlant(m_field);
    const std::string seed = MFarm::seedOfField(m_field);
    const long left = MFarm::secondsToRipe(m_field), cycle = MItem::cycleOfSeed(seed);

    at(m_pSpriteGround).picture(isOpen ? "ui/farm/soil.png" : "ui/farm/fallow.png");
    at(m_pLabelName)
        .style(isOpen ? "plain" : "bad")
        .text(isPlanted ? nameOfPlant(seed)
              : isOpen  ? MLanguage::getString("可种植")
                        : MLanguage::getString("%1%级开启", {MFarm::levelAssarted(m_field)}));
    // Time and ripen button appear together while there is still time to wait, and go at 0.
    at(m_pLabelTime).visible(left > 0).text(MTool::toStringHourMinuteSecond(left));
    at(m_pMenuItemRipen).visible(left > 0);
    at(m_pNodeRipe).visible(MFarm::isRipe(m_field));
    at(m_pSpritePlant).visible(isPlanted);
    if (!isPlanted) return;
    // There are pictures for kinds 1 to 4, so a quality of 6 uses crop_4 and one of 0 uses crop_1.
    const int kind = std::clamp(MItem::qualityOfId(seed), 1, 4);
    at(m_pSpritePlant)
        .picture(cycle - left < cycle / 2 ? "ui/farm/seedling.png"
                                          : formatText("ui/farm/crop_%1%.png", {kind}));
    showYield(m_pSpriteYield, seed, 56);
}

// Raises the seconds saved over the field. The figure waits a second, rises for half a second,
// fades for one more and then removes itself, so repeated watering leaves no nodes behind.
void FarmField::showWatered(int seconds) {
    const Ref<Node> figure = SceneFile::load("farm_watered");
    at(figure)
        .text(formatText("-%1%s", {seconds}))
        .run(act::sequence(
            {act::wait(1), act::show(), act::moveBy(0.5, {0, 50}), act::fadeOut(1), act::remove()}));
    addChild(figure);
}
