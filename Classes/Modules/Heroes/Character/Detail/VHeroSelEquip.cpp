/*
 * Lists the pieces for one slot of a hero and puts on, swaps or takes off the one tapped.
 * EquipGrid asks for the keys through listKeys and for each cell through fill; a tap ends in wear,
 * which hands the request to MHero together with the callback that leaves the page. An empty key
 * runs through all these steps as the wish to take off.
 */
#include "Classes/Modules/Heroes/Character/Detail/VHeroSelEquip.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Heroes/TakeFromWearer.h"
#include "Classes/Widgets/Items/EquipCard.h"

namespace {

// The numbers of a cell's children. SlotCard is added by makeSlotCell; fill reaches the others by
// the same numbers.
enum SlotCellTag { SlotCard, SlotShade, SlotWarning, SlotTakeOff };

Ref<Node> makeSlotCell() {
    const Ref<Node> cell = SceneFile::load("heroUseEquipSelection_cell");
    // Order -1 puts the card beneath the cell's own shade and warning.
    if (cell) cell->addChild(SceneFile::load(EquipCardFile), -1, SlotCard);
    return cell;
}

// Compares only while the list shows the property, and never a piece with itself. The comparison
// is strict: 120 against a worn 100 is GoodColor, but 100 against 100 is already ShortageColor.
Color colorAgainstWorn(const std::string& piece, const std::string& worn) {
    if (MEquip::SelPropType() != MEquip::ShowsProp || piece == worn) return {};
    return MEquip::propValueOfKey(piece) > MEquip::propValueOfKey(worn) ? GoodColor : ShortageColor;
}

}  // namespace

const ViewBindings<VHeroSelEquip> VHeroSelEquip::bindings = {
    {"onMenuGoMerge", &VHeroSelEquip::onMenuGoMerge}};

std::string VHeroSelEquip::worn() const { return MHero::usedEquipOfKey(hero(), slot()); }

void VHeroSelEquip::onEnter() {
    EquipGrid::onEnter();
    if (!isFirstEntry()) return;
    showEquipGrid({.title = MLanguage::getString("选择") + MEquip::nameOfFilter(slot()),
                   .makeCell = makeSlotCell,
                   .order = {.names = namesOf(MEquip::OrderCount, MEquip::nameOfOrder),
                             .initial = MEquip::getHeroSelEquipOrder(slot())},
                   .canHold = true,
                   .backSound = "back.mp3"});
}

std::vector<std::string> VHeroSelEquip::listKeys() {
    std::vector<std::string> pieces = MEquip::myEquips(slot(), order());
    // Put in front after sorting, so that taking off stays first in every order.
    if (!worn().empty()) pieces.insert(pieces.begin(), "");
    return pieces;
}

void VHeroSelEquip::onChoiceChanged() {
    // Remembered by slot, and read again as the initial order when the page is next opened for
    // that slot.
    MEquip::setHeroSelEquipOrder(slot(), order());
    relistFromTop();
}

void VHeroSelEquip::fill(At cell, int index) {
    const std::string& piece = keys()[index];
    // Must come first: it leaves one child showing, and the shade and warning are switched on
    // after it.
    cell.onlyChild(piece.empty() ? SlotTakeOff : SlotCard);
    if (piece.empty()) return;
    const bool fits = MEquip::checkCareerLimit(piece, hero());
    fillEquipCard(cell.child(SlotCard), piece, colorAgainstWorn(piece, worn()));
    // The worn piece is shaded as well, but without the warning, which is kept for the wrong
    // career.
    cell.child(SlotShade).visible(!fits || piece == worn());
    cell.child(SlotWarning).visible(!fits);
}

void VHeroSelEquip::held(int index) {
    if (!keys()[index].empty()) EquipGrid::held(index);
}

void VHeroSelEquip::tapped(int index) {
    const std::string piece = keys()[index], wearer = MEquip::statusOfKey(piece);
    if (!piece.empty() && !MEquip::checkCareerLimit(piece, hero())) return toast("职业不符");
    if (wearer.empty()) return wear(piece);
    // Tapping what the hero already wears changes nothing and keeps the page open.
    if (wearer == hero()) return;
    // The callback holds its own copy of the key, since the answer comes after this method has
    // returned.
    askToTakeFrom(wearer, "该装备已经穿着在%1%星武将%2%身上，是否卸下穿着至当前武将？",
                  {this, [piece](VHeroSelEquip& page) { page.wear(piece); }});
}

void VHeroSelEquip::wear(const std::string& piece) {
    const ForView<> leave{this, [](VHeroSelEquip& page) { page.fadeAndPop(); }};
    piece.empty() ? MHero::instance()->quickUnload(hero(), worn(), leave)
                  : MHero::instance()->startEquip(hero(), piece, leave);
}

void VHeroSelEquip::onMenuGoMerge() {
    // Indexed by career: 1 gives filter 1, 2 and 3 share filter 2, and 4 gives 3. Entry 0 serves
    // treasures and any career out of range.
    constexpr int recipesOfCareer[MHero::CAREER_COUNT + 1] = {0, 1, 2, 2, 3};
    // The recipes of family treasures are told apart by what they raise.
    const int career = slot() == MEquip::Treasure ? 0 : MHero::careerOfKey(hero());
    const int recipes = recipesOfCareer[career > 0 && career <= MHero::CAREER_COUNT ? career : 0];
    EquipPages::showEquipMergeList(
        JsonValue::object({{"equipIndx", slot()}, {"filter", recipes}, {"quickHero", hero()}}), false, true);
}

void VHeroSelEquip::onMenuBack() { fadeAndPop(); }
