/*
 * Keeps one list of hero keys and fills the cells of a choice grid from it. A derived grid
 * supplies the keys through listKeys(); list() stores them and gives their number, and filling,
 * tapping, holding and marking then work by index into that stored list. showHeroGrid() sets up
 * the grid and the caption switch, and must run before the caption can be shown. Which caption the
 * icons bear is kept in MHero and not here, so several grids share the choice, and each has to
 * refresh when it is entered again.
 */
#include "Classes/Widgets/Heroes/HeroGrid.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/Tutorial/Lesson.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/Widgets/Heroes/VWHero.h"
#include "engine/time/Actions.h"

namespace {

// Tags of the nodes within a cell, so the numbers have to agree with the cell's scene file. The
// spirit follows the lock as 19, and the away mark is 20.
enum HeroCellTag { CellIcon, CellInUse, CellShade = 4, CellLock = 18, CellSpirit, CellAway };

constexpr const char* captionNames[VWHero::CaptionCount] = {"显示：星级", "显示：觉醒", "显示：COST",
                                                            "显示：装备"};

// It comes and goes over the hero that is chosen so far.
void showShade(At shade, bool isDimmed, bool isChosen) {
    // Full opacity comes back first, since a blink that was stopped midway may have left the shade
    // half faded. Stopping the old actions below keeps blinks from piling up when a cell is filled
    // again.
    Node* const node = shade.visible(isDimmed || isChosen).opacity(255).node();
    if (!node) return;
    node->stopActions();
    if (isChosen) node->run(act::blink(0.5, 0));
}

}  // namespace

const std::vector<int> HeroGrid::AllOrders = {
    MHero::ByDefault,  MHero::AwakeAsc,   MHero::AwakeDesc,   MHero::GradeAsc,
    MHero::GradeDesc,  MHero::LevelAsc,   MHero::LevelDesc,   MHero::CostAsc,
    MHero::CostDesc,   MHero::HpAsc,      MHero::HpDesc,      MHero::AttackAsc,
    MHero::AttackDesc, MHero::DefenseAsc, MHero::DefenseDesc, MHero::Newest};

// Copies AllOrders, so it must stay below it: statics of one file are initialised in the order of
// their definitions.
const std::vector<int> HeroGrid::OrdersWithoutAwakening = [] {
    std::vector<int> orders = AllOrders;
    std::erase_if(orders, [](int order) { return order == MHero::AwakeAsc || order == MHero::AwakeDesc; });
    return orders;
}();

HeroGrid::Form HeroGrid::formOf(const std::string& title, const std::string& stem,
                                const std::vector<int>& orders, int firstOrder) {
    const auto first = std::ranges::find(orders, firstOrder);
    // The setting holds a row, not the order's own value. GradeDesc among OrdersWithoutAwakening
    // is row 2, after ByDefault and GradeAsc; an order that isn't in the list gives row 0.
    const int firstRow = first == orders.end() ? 0 : static_cast<int>(first - orders.begin());
    return {
        .title = title,
        .ground = "heroes",
        .emptyPicture = "heroes",
        .emptyText = "没有这样的武将，召唤和征战都能得到新的武将",
        .filter = {.key = stem + "_filter", .names = namesOf(MHero::FilterCount, MHero::nameOfFilter)},
        .order = {.key = stem + "_order", .names = namesOf(orders, MHero::nameOfOrder), .initial = firstRow},
        .canHold = true};
}

HeroGrid::Form HeroGrid::formOfFighters(const std::string& title) {
    return formOf(title, "stren_hero", OrdersWithoutAwakening, MHero::GradeDesc);
}

MHero::Keys HeroGrid::listFighters() const {
    // order() is a row too, so this must index the same list that formOfFighters() gave to the
    // form.
    return MHero::myCards({MHero::Ordinary}, filter(), OrdersWithoutAwakening[order()]);
}

void HeroGrid::showHeroGrid(Form form) {
    if (form.cellFile.empty()) form.cellFile = "heroBag_cell";
    showGrid(std::move(form));
    m_captionSwitch = SceneFile::load("hero_caption_switch");
    addChild(m_captionSwitch);
    at(m_captionSwitch, 0).pressed([this] { onMenuSwitchSel(); });
    showCaption();
}

// A grid that lay over this one may have switched the caption.
void HeroGrid::onEnter() {
    ChoiceGrid::onEnter();
    if (!isFirstEntry()) refresh();
}

void HeroGrid::showCaption() {
    at(m_captionSwitch, 0, 0).text(MLanguage::getString(captionNames[MHero::SelPropType()]));
}

void HeroGrid::onMenuSwitchSel() {
    // Goes round: with four captions, 3 is followed by 0.
    MHero::setSelPropType((MHero::SelPropType() + 1) % VWHero::CaptionCount);
    showCaption();
    refresh();
}

void HeroGrid::bringToFront(MHero::Keys& keys, const std::function<bool(Key)>& fits) {
    // A swap, not a shift: if the hero at 3 fits, it trades places with the one at 0 and the
    // others stay. If none fits, the keys stay as they are.
    if (const auto found = std::ranges::find_if(keys, fits); found != keys.end())
        std::iter_swap(keys.begin(), found);
}

void HeroGrid::guideToFirst(const Lesson& lesson, std::string_view place) {
    if (m_keys.empty()) return;
    // The lesson points at the first button, which mustn't scroll away meanwhile. Nothing here
    // turns scrolling on again.
    setScrolling(false);
    lesson.show(place, buttonAt(0), m_guide);
}

int HeroGrid::list() {
    m_keys = listKeys();
    showCount(MLanguage::getString("持有：") + formatText("%1%／%2%", {MHero::curNum(), MHero::maxNum()}));
    return static_cast<int>(m_keys.size());
}

void HeroGrid::showIcon(At place, Key key) {
    auto* icon = place.as<VWHero>();
    if (!icon) return;
    icon->setHero(key);
    icon->setPropType(MHero::SelPropType());
}

void HeroGrid::fillHero(At cell, Key key) {
    showIcon(cell.child(CellIcon), key);
    // Being away wins over being in use, so a cell shows at most one of these two marks.
    const bool isAway = MHero::isOutExploring(key);
    showShade(cell.child(CellShade), isDimmed(key), markOfHero(key) == Framed);
    cell.child(CellInUse).visible(!isAway && MHero::statusOfKey(key) != MHero::Free);
    cell.child(CellAway).visible(isAway);
    takeTurns({cell.child(CellLock).visible(showsLocks() && MHero::lockTypeOfKey(key) == MHero::Locked),
               cell.child(CellSpirit).visible(!MHero::goblinOfKey(key).empty())});
}

// By a copy of the key: the list may change meanwhile.
void HeroGrid::tapped(int index) { onMenuSelect(std::string(m_keys[index])); }

void HeroGrid::held(int index) {
    // While a lesson guides the player, holding a hero opens nothing that could cover the guide.
    if (!m_guide.isRunning()) MHero::instance()->showHeroDetailOfKey(m_keys[index], {.isOnlyShown = true});
}
