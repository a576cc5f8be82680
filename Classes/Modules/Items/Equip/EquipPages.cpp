/*
 * Opens the pages for equipment: the bag, details, strengthening, inlaying and forging. Most ways
 * in test the gate first, and some also test that there is something to show; a failed test tells
 * the player and leaves the running page. What a page needs travels as parameters, or through
 * state set just before it opens: the key for strengthening, the current inlay and the recipe
 * choice. A page is either run in place of the current one or pushed over it, and a way back is
 * handed along where the caller has one.
 */
#include "Classes/Modules/Items/Equip/EquipPages.h"

#include <algorithm>

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Items/Equip/Forge/Recipes.h"
#include "Classes/Modules/Items/Equip/Forge/VEquipMerge.h"
#include "Classes/Modules/Items/Equip/Forge/VEquipMergeList.h"
#include "Classes/Modules/Items/Equip/Lists/EquipChoosers.h"
#include "Classes/Modules/Items/Equip/Lists/VEquipBag.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Equip/Model/Inlay.h"
#include "Classes/Modules/Items/Equip/Model/Smithy.h"
#include "Classes/Modules/Items/Equip/Piece/EquipStand.h"
#include "Classes/Modules/Items/Equip/Piece/VAnvil.h"
#include "Classes/Modules/Items/Equip/Piece/VEquip.h"
#include "Classes/Modules/Items/Equip/Piece/VEquipMosaic.h"
#include "Classes/Modules/Items/Equip/Piece/VEquipStren.h"
#include "Classes/Modules/Items/Equip/Sources/VWRaidsItems.h"
#include "Classes/Modules/Items/Equip/VEquipMain.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

// A null value is left out rather than stored, so the page finds no such parameter. The parameters
// are taken by value, which leaves the caller's untouched.
JsonValue with(JsonValue parameters, std::string_view name, const JsonValue& value) {
    if (!value.isNull()) parameters.set(name, value);
    return parameters;
}

// The gate comes first, so a closed gate gives its own prompt and not a second toast about
// recipes.
bool areRecipesOpen() {
    if (!EquipPages::isEquipOpened()) return false;
    if (!Smithy::isHaveEquipMerge()) toast("没有可合成装备");
    return Smithy::isHaveEquipMerge();
}

bool hasEquipment() {
    if (MEquip::curNum() <= 0) toast("没有装备");
    return MEquip::curNum() > 0;
}

}  // namespace

EquipPages* EquipPages::instance() { return Session::manager<EquipPages>(); }

// Asking also tells the player when the gate is closed, so callers just return.
bool EquipPages::isEquipOpened() {
    if (!Gates::EquipMerge.isOpen()) toast(Gates::EquipMerge.prompt());
    return Gates::EquipMerge.isOpen();
}

void EquipPages::backToCity() { goHome("equip"); }

void EquipPages::showEquipBag(const JsonValue& parameters) {
    if (!isEquipOpened() || !hasEquipment()) return;
    // Coming from an element, the bag is pushed over the page in view; otherwise it replaces it.
    parameters["from"].textView() == "element" ? pushPage<VEquipBag>(parameters, true)
                                               : runPage<VEquipBag>(parameters);
}

void EquipPages::quickEquipDetail(Key key, const JsonValue& parameters) {
    pushPage<VEquip>(with(parameters, "equip", key), true);
}

void EquipPages::enterEquipDetail(Key key, const Keys& keys) {
    runPage<VEquip>(withEquips(JsonValue::object({{"equip", key}, {"showLast", true}}), keys));
}

void EquipPages::showEquipBaseInfo(Id id) { pushPage<VEquipBaseInfo>(with({}, "equip", id), true); }

// Goes on with the equipment chosen last, if the player still has it, and otherwise asks for a
// choice.
void EquipPages::enterStren() {
    if (!isEquipOpened() || !hasEquipment()) return;
    const std::string key = instance()->m_strenKey;
    MEquip::isExist(key) ? didSelectEquip(key) : showSelectEquip();
}

void EquipPages::chooseForStren() {
    if (!isEquipOpened() || !hasEquipment()) return;
    // Forgetting the key makes a later enterStren() ask again instead of reopening the old choice.
    // The method hands itself on as the way back.
    instance()->m_strenKey.clear();
    showSelectEquip(chooseForStren);
}

void EquipPages::showSelectEquip(const WayBack& back) {
    if (isEquipOpened()) runPage<VStrenEquipSelection>({}, back);
}

void EquipPages::didSelectEquip(Key key, const WayBack& back) {
    // Selected before the gate is tested, so the choice is made even when no page opens.
    selectEquip(key);
    if (isEquipOpened()) runPage<VEquipStren>(with({}, "equip", key), back);
}

void EquipPages::showAnvil() {
    if (const auto dialog = VAnvil::createFromCCB()) dialog->show({}, {.zOrder = 10});
}

void EquipPages::enterMosaic() {
    if (!isEquipOpened() || !hasEquipment()) return;
    // Begins again with the same equipment but an empty way back, so that one left by an earlier
    // inlay isn't followed.
    Inlay::begin(Inlay::inlayKey(), {});
    MEquip::isExist(Inlay::inlayKey()) ? didSelectMosaicEquip(Inlay::inlayKey()) : showSelMosaicEquip();
}

void EquipPages::chooseForMosaic() {
    if (!isEquipOpened() || !hasEquipment()) return;
    Inlay::begin(Inlay::inlayKey(), {});
    showSelMosaicEquip(chooseForMosaic);
}

void EquipPages::showSelMosaicEquip(const WayBack& back) {
    if (isEquipOpened()) runPage<VMosaicEquipSelection>({}, back);
}

void EquipPages::quickEquipMosaic(Key key, const WayBack& back) {
    // The way back is stored first because showEquipMosaic() takes none and reads it from Inlay.
    Inlay::begin(key, back);
    showEquipMosaic();
}

void EquipPages::didSelectMosaicEquip(Key key, const WayBack& back) {
    // Whoever comes without a way back isn't sent back by an earlier inlay's.
    Inlay::begin(key, back ? Inlay::back() : WayBack());
    if (isEquipOpened()) runPage<VEquipMosaic>({}, back);
}

void EquipPages::showEquipMosaic() {
    if (isEquipOpened()) runPage<VEquipMosaic>({}, Inlay::back());
}

void EquipPages::showSelGems(int hole) {
    // Tested before leaving, so the player isn't taken to an empty selection.
    if (Inlay::gemsForHole(hole).empty()) return toast("没有合适的宝石");
    runPage<VGemSelection>(with({}, "hole", hole));
}

void EquipPages::showEquipMergeList(const ForgeVisit& visit) {
    if (!areRecipesOpen()) return;
    // A reference to the shared choice, which the list page is opened without parameters for; it
    // must be filled in before the page opens.
    RecipeChoice& choice = recipeChoice();
    // A tab outside the range goes to the nearer end: below Weapon becomes Weapon, above GemTab
    // becomes GemTab.
    choice.tab = std::clamp<int>(visit.tab, MEquip::Weapon, GemTab);
    choice.kind = visit.kind;
    choice.heroPage = visit.back;
    // The guide's materials are for the first of all weapons.
    if (Lessons::Merging.isDue()) choice = {.heroPage = choice.heroPage};
    visit.liesOver ? pushPage<VEquipMergeList>({}, true) : runPage<VEquipMergeList>();
}

void EquipPages::backToRecipes(bool ofGem) {
    // Coming from a gem the hero page is forgotten; coming from equipment it is kept, along with
    // the tab and kind.
    if (ofGem) recipeChoice().heroPage = {};
    runPage<VEquipMergeList>();
}

void EquipPages::showGemMergeList() {
    // With the gate closed only its prompt shows; with it open, either the list or the toast.
    if (isEquipOpened()) Smithy::isHaveGemMerge() ? runPage<VGemMergeList>() : toast("没有可合成宝石");
}

void EquipPages::showEquipMergeDetail(Id recipe) {
    if (isEquipOpened()) runPage<VEquipMerge>(with({}, "id", recipe));
}

void EquipPages::showSourcesOf(Id item, const WayBack& back) { VWRaidsItems::showFor(item, back); }

Ref<VWidget> EquipPages::makeMainBoard() { return VEquipMain::createFromCCB(); }
