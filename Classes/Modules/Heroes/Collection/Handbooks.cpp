/*
 * Shows the types of heroes, equipment and spirits in grids. In both pages list() fills m_ids for
 * the chosen filter and order, and fill() and tapped() look their index up in it, so an index is
 * good only for the latest list. Equipment and spirits share one m_ids, and m_showsSpirits tells
 * which kind its ids are.
 */
#include "Classes/Modules/Heroes/Collection/Handbooks.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Collection/MCollection.h"
#include "Classes/Modules/Heroes/Collection/VGoblinBaseInfo.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/Widgets/Heroes/VWHero.h"
#include "Classes/Widgets/Items/EquipCard.h"
#include "Classes/Widgets/Spirits/VWGoblin.h"
#include "libs/UI/UITool.h"

namespace {

// The settings hold a place in these.
const std::vector<int> HandbookHeroOrders = {
    MHero::GradeAsc, MHero::GradeDesc, MHero::CostAsc,    MHero::CostDesc,   MHero::HpAsc,
    MHero::HpDesc,   MHero::AttackAsc, MHero::AttackDesc, MHero::DefenseAsc, MHero::DefenseDesc};
// A saved 2 means the third entry, HpUp, and not the value of the enum. Moving or inserting an
// entry would change what saved choices mean, so a new one belongs at the end.
const std::vector<int> HandbookEquipOrders = {MEquip::GradeUp,   MEquip::GradeDown,  MEquip::HpUp,
                                              MEquip::HpDown,    MEquip::AttackUp,   MEquip::AttackDown,
                                              MEquip::DefenseUp, MEquip::DefenseDown};
const std::vector<int> HandbookSpiritOrders = {MGoblin::QualityUp, MGoblin::QualityDown};

// The numbers by which fill() finds the children of a cell: 0, 1 and 3. They must agree with the
// layout in heroCollection_cell.
enum HandbookHeroTag { HandbookHero, HandbookCover, HandbookNew = 3 };

}  // namespace

const ViewBindings<VHeroCollection> VHeroCollection::bindings = {};

void VHeroCollection::onEnter() {
    ChoiceGrid::onEnter();
    if (!isFirstEntry()) return;
    showGrid(
        {.title = "武将图鉴",
         .ground = "library",
         .cellFile = "heroCollection_cell",
         .filter = {.key = "heroCollection_filter",
                    .names = namesOf(MHero::FilterCount, MHero::nameOfFilter)},
         .order = {.key = "heroCollection_order", .names = namesOf(HandbookHeroOrders, MHero::nameOfOrder)},
         .area = {105, 40, 1070, 575}});
}

void VHeroCollection::onExit() {
    // Marking a hero as seen does not flush the settings, so one flush here covers the whole
    // visit. A visit without new heroes needs none.
    if (!m_new.empty()) MCollection::flushNewHeroCollection();
    ChoiceGrid::onExit();
}

int VHeroCollection::list() {
    // The choice is a place in the list above: 3 gives CostDesc.
    const int heroOrder = HandbookHeroOrders[order()];
    m_ids = isForTrial() ? MHero::trialHeros(filter(), heroOrder) : MHero::allHeros(filter(), heroOrder);
    return static_cast<int>(m_ids.size());
}

void VHeroCollection::fill(At cell, int index) {
    const std::string& id = m_ids[index];
    const bool isCollected = MCollection::isHeroCollected(id);
    // Once it is set as seen, a hero no longer counts as new, so its id goes into m_new in the
    // same step. When the cell is filled again this block is skipped, which also keeps m_new free
    // of duplicates, and the mark below comes from m_new.
    if (isCollected && isForTrial() && MCollection::isNewHeroCollection(id)) {
        MCollection::setNewHeroCollection(id);
        m_new.push_back(id);
    }
    if (auto* icon = cell.child(HandbookHero).as<VWHero>()) {
        icon->setHero(id, 1, 0);
        icon->setLevelVisible(false);
    }
    // Cover and mark are set in either case, because a cell that is filled again may still show
    // the state of another hero.
    cell.child(HandbookCover).visible(!isCollected);
    cell.child(HandbookNew).visible(std::ranges::count(m_new, id) > 0);
}

void VHeroCollection::tapped(int index) {
    if (MCollection::isHeroCollected(m_ids[index]))
        MHero::instance()->showHeroDetailOfId(m_ids[index], JsonValue::object({{"source", "heroBag"}}));
}

void VHeroCollection::onMenuBack() {
    if (isForTrial()) return leaveBy([] { MTrialArena::instance()->showView(); });
    goHome("house");
}

const ViewBindings<VEquipCollection> VEquipCollection::bindings = {
    {"m_pMenuItemGoblin", &VEquipCollection::m_pMenuItemGoblin},
    {"onMenuGoblin", &VEquipCollection::onMenuGoblin, PressSound{"higher.mp3"}},
};

void VEquipCollection::onEnter() {
    ChoiceGrid::onEnter();
    if (isFirstEntry()) showTab();
}

// Serves the first entry and each switch. m_showsSpirits has to be settled before showGrid,
// because list() and fill() choose by it.
void VEquipCollection::showTab() {
    const bool hasSpirits = MGoblin::instance()->isAvailable();
    // While spirits are not available the equipment is shown, even if MCollection remembers the
    // other tab.
    m_showsSpirits = hasSpirits && !MCollection::isShowEquipCollection();
    UITool::setOpacityWith(m_pMenuItemGoblin, hasSpirits ? 255 : 100);
    // The button names the tab that it leads to, not the one on show: among the spirits it offers
    // the equipment.
    at(m_pMenuItemGoblin, 0).text(MLanguage::getString(m_showsSpirits ? "装备图鉴" : "妖器图鉴"));
    // Each tab has its own keys, so their filters and orders are kept apart. The equipment's
    // filters run up to Treasure, and namesOf takes a count, hence the + 1 below.
    if (m_showsSpirits)
        showGrid({.title = "妖器图鉴",
                  .ground = "library",
                  .makeCell = VWGoblin::createFromCCB,
                  .filter = {.key = "goblinCollection_filter",
                             .names = namesOf(MGoblin::FilterCount, MGoblin::nameOfFilter)},
                  .order = {.key = "goblinCollection_order",
                            .names = namesOf(HandbookSpiritOrders, MGoblin::nameOfOrder)}});
    else
        showGrid({.title = "装备图鉴",
                  .ground = "library",
                  .cellFile = EquipCardFile,
                  .filter = {.key = "equipCollection_filter",
                             .names = namesOf(MEquip::Treasure + 1, MEquip::nameOfFilter)},
                  .order = {.key = "equipCollection_order",
                            .names = namesOf(HandbookEquipOrders, MEquip::nameOfOrder)}});
}

int VEquipCollection::list() {
    // The order counts within the list of the tab on show: 1 is QualityDown for spirits but
    // GradeDown for equipment. A 3 from the equipment would lie beyond the two spirit orders, so
    // the tabs must not share an order.
    m_ids = m_showsSpirits ? MGoblin::allGoblins(filter(), HandbookSpiritOrders[order()])
                           : MEquip::allEquips(filter(), HandbookEquipOrders[order()]);
    return static_cast<int>(m_ids.size());
}

void VEquipCollection::fill(At cell, int index) {
    const std::string& id = m_ids[index];
    if (!m_showsSpirits) return fillEquipCardOfId(cell, id, MCollection::isEquipCollected(id));
    if (auto* card = cell.as<VWGoblin>()) card->setGoblin(id, MGoblin::maxLevelOfId(id));
}

void VEquipCollection::tapped(int index) {
    const std::string& id = m_ids[index];
    // Any spirit can be opened, even one the player never had; equipment opens only when it is
    // collected.
    if (m_showsSpirits) {
        if (const auto page = VGoblinBaseInfo::createFromCCB())
            page->pushScene(JsonValue::object({{"id", id}}), true);
    } else if (MCollection::isEquipCollected(id)) {
        EquipPages::showEquipBaseInfo(id);
    }
}

void VEquipCollection::onMenuGoblin() {
    if (!MGoblin::instance()->isAvailable()) return MGoblin::showLevelLimit();
    // The choice lives in MCollection and outlasts this page, so the next visit opens on the same
    // tab. It must change before showTab, which reads it.
    MCollection::switchEquipCollection();
    showTab();
}

void VEquipCollection::onMenuBack() { EquipPages::backToCity(); }
