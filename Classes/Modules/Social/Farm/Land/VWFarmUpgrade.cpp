/*
 * Lets the player leaf through the farm's areas and upgrade them with farm points. A vertical
 * selector shows the areas' logos, and its choice sets m_area, from which showArea fills in
 * everything else. The model's changes also lead to showArea, so levels and points follow an
 * upgrade without the reply's callback touching the labels.
 */
#include "Classes/Modules/Social/Farm/Land/VWFarmUpgrade.h"

#include <algorithm>

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Items/SmithyShow.h"
#include "libs/UI/scrolling/UISelector.h"

namespace {

// In the order of MFarm::Areas: a row of the selector is both the index here and the value cast to
// MFarm::Area.
constexpr const char* AreaLogos[] = {"text/lgo_famc.png", "text/lgo_caikc.png", "text/lgo_yuchang.png"};

Ref<Node> logoOfArea(int row) {
    const Ref<Node> cell = make<Node>();
    cell->addChild(Sprite::create(AreaLogos[row]), 0, 0);
    at(cell, 0).place({112.5f, 78});
    return cell;
}

// The nearer a logo is to the middle, the brighter and larger. At nearness 1 it has full colour
// and size; at 0.5 the grey is (0.3 + 0.4) * 255 = 178 and the scale 0.85; at 0 they are 102 and
// 0.7.
void dimLogo(At cell, int, float nearness, bool) {
    const auto grey = static_cast<std::uint8_t>((nearness * 0.6f + 0.4f) * 255);
    cell.child(0).color({grey, grey, grey}).scale(0.7f + 0.3f * nearness);
}

}  // namespace

const ViewBindings<VWFarmUpgrade> VWFarmUpgrade::bindings = {
    {"m_pNodeSelector", &VWFarmUpgrade::m_pNodeSelector},
    {"m_pSpriteUp", &VWFarmUpgrade::m_pSpriteUp},
    {"m_pSpriteDown", &VWFarmUpgrade::m_pSpriteDown},
    {"m_pMenuItemUpgrade", &VWFarmUpgrade::m_pMenuItemUpgrade},
    {"m_pLabelTopLevel", &VWFarmUpgrade::m_pLabelTopLevel},
    {"m_pLabelDesc", &VWFarmUpgrade::m_pLabelDesc},
    {"m_pLabelYield", &VWFarmUpgrade::m_pLabelYield},
    {"m_pLabelLevel", &VWFarmUpgrade::m_pLabelLevel},
    {"m_pLabelRequest", &VWFarmUpgrade::m_pLabelRequest},
    {"m_pLabelFarmPoint", &VWFarmUpgrade::m_pLabelFarmPoint},
    {"m_pLabelLimit", &VWFarmUpgrade::m_pLabelLimit},
    {"onMenuUp", &VWFarmUpgrade::onMenuUp},
    {"onMenuDown", &VWFarmUpgrade::onMenuDown},
    {"onMenuUpgrade", &VWFarmUpgrade::onMenuUpgrade},
    {"onMenuClose", &VWFarmUpgrade::exit},
};

VWFarmUpgrade::VWFarmUpgrade() : VWidget(modalDialog()) {}
VWFarmUpgrade::~VWFarmUpgrade() = default;

void VWFarmUpgrade::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    // Opens on the first area that can be upgraded now, and on the Mountain if there is none.
    const auto ready = std::ranges::find_if(MFarm::Areas, MFarm::canUpgrade);
    const MFarm::Area first = ready == std::end(MFarm::Areas) ? MFarm::Mountain : *ready;
    m_selector = UISelector::create({.size = m_pNodeSelector->size(),
                                     .cell = 156,
                                     .direction = UISelectorEnum::Vertical,
                                     .count = [] { return std::ssize(MFarm::Areas); },
                                     .make = logoOfArea,
                                     .moved = dimLogo,
                                     .chosen = [this](int row) { m_area = MFarm::Area(row), showArea(); }});
    m_selector->addTo(m_pNodeSelector);
    // m_area is set here as well, so that showArea on the next line has the right area whether or
    // not the selector has reported its choice.
    m_selector->select(m_area = first);
    showArea();
    followModel([this] { showArea(); });
}

void VWFarmUpgrade::showArea() {
    const MFarm::Upgrade next = MFarm::nextUpgradeOf(m_area);
    // A next upgrade that costs less than one farm point means there is none: the button gives way
    // to the top-level label and both conditions read "---".
    const bool isTop = next.farmPoints < 1;
    at(m_pLabelDesc).text(MLanguage::getStringServer(MFarm::keyOf(m_area)));
    at(m_pLabelYield).text(MLanguage::remarks1_Of_StringServer(MFarm::keyOf(m_area)));
    at(m_pLabelLevel).text(MTool::toStringLevel(MFarm::levelOf(m_area)));
    at(m_pLabelFarmPoint).text(MPlayerData::farmPoint());
    // Points and player level are marked separately, so the player sees which of the two is
    // lacking.
    showShortage(at(m_pLabelRequest).text(isTop ? "---" : std::to_string(next.farmPoints)),
                 MPlayerData::farmPoint() < next.farmPoints);
    showShortage(at(m_pLabelLimit).text(isTop ? "---" : std::to_string(next.playerLevel)),
                 MPlayerData::level() < next.playerLevel);
    at(m_pMenuItemUpgrade).visible(!isTop).ready(MFarm::canUpgrade(m_area));
    at(m_pLabelTopLevel).visible(isTop);
    // The arrows vanish at the first and last area, which keeps onMenuUp and onMenuDown from
    // asking for a row beyond the ends.
    at(m_pSpriteUp).visible(m_area != MFarm::Forest);
    at(m_pSpriteDown).visible(m_area != MFarm::River);
}

void VWFarmUpgrade::onMenuUp() { m_selector->scrollToCell(m_area - 1); }
void VWFarmUpgrade::onMenuDown() { m_selector->scrollToCell(m_area + 1); }

void VWFarmUpgrade::onMenuUpgrade() {
    // The button can still be pressed when the conditions are not met, and then gives the reason
    // instead of sending a request.
    if (!MFarm::canUpgrade(m_area)) return toast("条件不足，无法升级!");
    // Locked for one second, so a quick double tap does not send two upgrades.
    at(m_pMenuItemUpgrade).enabled(false);
    once(1, "unlock", [this] { at(m_pMenuItemUpgrade).enabled(true); });
    MFarm::upgrade(m_area, {this, [](VWFarmUpgrade& dialog) {
                                // Sound and flash come only with the reply, that is, once the
                                // upgrade has gone through.
                                MSound::playSound("farmlvp.mp3");
                                flash(dialog.m_pNodeSelector, "animates/farm/forging_4", {112, 200});
                            }});
}
