/*
 * Fills two catalogue grids, one of heroes and one of equipment, where things not yet collected
 * are listed too but do not open. On first entry each page gives ChoiceGrid a title, a cell file
 * and the names of its filters and orders. list() rebuilds m_ids from the present choice and
 * returns its size; fill() and tapped() index that same m_ids, so nothing else may change it. The
 * hero page also gathers in m_new the heroes whose new mark it has shown, and flushes them on the
 * way out.
 */
#include "Classes/Modules/Collection/Handbooks.h"

#include <algorithm>

#include "Classes/HeroWidgets/VWHero.h"
#include "Classes/Modules/Character/MHero.h"
#include "Classes/Modules/City/MCity.h"
#include "Classes/Modules/Collection/MCollection.h"
#include "Classes/Modules/Equip/Lists/EquipCard.h"
#include "Classes/Modules/Equip/MEquip.h"
#include "Classes/Modules/Equip/Piece/VEquip.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/PlayerData/Gates.h"
#include "Classes/Modules/TrialArena/MTrialArena.h"
#include "Classes/ViewBase/NotYet.h"
#include "Classes/ViewBase/Toolbox.h"
#include "libs/UI/UITool.h"

namespace {

// The settings hold a place in these.
const std::vector<int> HandbookHeroOrders = {
    MHero::GradeAsc, MHero::GradeDesc, MHero::CostAsc,    MHero::CostDesc,   MHero::HpAsc,
    MHero::HpDesc,   MHero::AttackAsc, MHero::AttackDesc, MHero::DefenseAsc, MHero::DefenseDesc};
const std::vector<int> HandbookEquipOrders = {MEquip::GradeUp,   MEquip::GradeDown,  MEquip::HpUp,
                                              MEquip::HpDown,    MEquip::AttackUp,   MEquip::AttackDown,
                                              MEquip::DefenseUp, MEquip::DefenseDown};

// Positions for cell.child(). Position 2 is left alone here, so HandbookNew is pinned to 3.
enum HandbookHeroTag { HandbookHero, HandbookCover, HandbookNew = 3 };

}  // namespace

const ViewBindings<VHeroCollection> VHeroCollection::bindings = {};

void VHeroCollection::onEnter() {
    ChoiceGrid::onEnter();
    // A later entry keeps the grid that the first one set up.
    if (!isFirstEntry()) return;
    showGrid(
        {.title = "武将图鉴",
         .cellFile = "heroCollection_cell",
         .filter = {.key = "heroCollection_filter",
                    .names = namesOf(MHero::FilterCount, MHero::nameOfFilter)},
         .order = {.key = "heroCollection_order", .names = namesOf(HandbookHeroOrders, MHero::nameOfOrder)},
         .area = {105, 40, 1070, 575}});
}

void VHeroCollection::onExit() {
    // Flushed once for the whole visit rather than for each cell, and not at all if no new hero
    // came into view.
    if (!m_new.empty()) MCollection::flushNewHeroCollection();
    ChoiceGrid::onExit();
}

int VHeroCollection::list() {
    // order() is a place in the table, not an MHero value: 2 gives CostAsc. Moving entries would
    // change what a kept setting means.
    const int heroOrder = HandbookHeroOrders[order()];
    m_ids = isForTrial() ? MHero::trialHeros(filter(), heroOrder) : MHero::allHeros(filter(), heroOrder);
    return static_cast<int>(m_ids.size());
}

void VHeroCollection::fill(At cell, int index) {
    const std::string& id = m_ids[index];
    const bool isCollected = MCollection::isHeroCollected(id);
    // The mark is cleared in MCollection as soon as the cell is filled, so m_new remembers it for
    // this visit. Without that, a cell filled again could lose its mark. Outside the trial m_new
    // stays empty and no mark shows.
    if (isCollected && isForTrial() && MCollection::isNewHeroCollection(id)) {
        MCollection::setNewHeroCollection(id);
        m_new.push_back(id);
    }
    if (auto* icon = cell.child(HandbookHero).as<VWHero>()) {
        icon->setHero(id, 1, 0);
        icon->setLevelVisible(false);
    }
    cell.child(HandbookCover).visible(!isCollected);
    cell.child(HandbookNew).visible(std::ranges::count(m_new, id) > 0);
}

void VHeroCollection::tapped(int index) {
    if (MCollection::isHeroCollected(m_ids[index]))
        MHero::instance()->showHeroDetailOfId(m_ids[index], JsonValue::object({{"source", "heroBag"}}));
}

void VHeroCollection::onMenuBack() {
    if (isForTrial()) return MTrialArena::instance()->showView({}, nullptr);
    MCity::show("house");
}

const ViewBindings<VEquipCollection> VEquipCollection::bindings = {
    {"m_pMenuItemGoblin", &VEquipCollection::m_pMenuItemGoblin},
    {"onMenuGoblin", &VEquipCollection::onMenuGoblin, PressSound{"higher.mp3"}},
};

void VEquipCollection::onEnter() {
    ChoiceGrid::onEnter();
    if (isFirstEntry()) showTab();
}

void VEquipCollection::showTab() {
    // A shut gate only dims the button. It still takes the press, so that onMenuGoblin can tell
    // what opens it.
    UITool::setOpacityWith(m_pMenuItemGoblin, Gates::Spirits.isOpen() ? 255 : 100);
    // The filters run from 0 up to and including MEquip::Treasure, hence the + 1.
    showGrid({.title = "装备图鉴",
              .cellFile = EquipCardFile,
              .filter = {.key = "equipCollection_filter",
                         .names = namesOf(MEquip::Treasure + 1, MEquip::nameOfFilter)},
              .order = {.key = "equipCollection_order",
                        .names = namesOf(HandbookEquipOrders, MEquip::nameOfOrder)}});
}

int VEquipCollection::list() {
    m_ids = MEquip::allEquips(filter(), HandbookEquipOrders[order()]);
    return static_cast<int>(m_ids.size());
}

void VEquipCollection::fill(At cell, int index) {
    fillEquipCardOfId(cell, m_ids[index], MCollection::isEquipCollected(m_ids[index]));
}

void VEquipCollection::tapped(int index) {
    if (!MCollection::isEquipCollected(m_ids[index])) return;
    // If the page fails to load, the tap does nothing.
    if (const auto page = VEquipBaseInfo::createFromCCB())
        page->pushScene(JsonValue::object({{"equip", m_ids[index]}}), true);
}

void VEquipCollection::onMenuGoblin() {
    Gates::Spirits.isOpen() ? notYet("妖器") : toast(Gates::Spirits.prompt());
}

void VEquipCollection::onMenuBack() { MEquip::backToCity(); }
