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

JsonValue with(JsonValue parameters, std::string_view name, const JsonValue& value) {
    if (!value.isNull()) parameters.set(name, value);
    return parameters;
}

bool hasEquipment() {
    if (MEquip::curNum() <= 0) toast("没有装备");
    return MEquip::curNum() > 0;
}

}  // namespace

EquipPages* EquipPages::instance() { return Session::manager<EquipPages>(); }

bool EquipPages::isEquipOpened() {
    if (!Gates::EquipMerge.isOpen()) toast(Gates::EquipMerge.prompt());
    return Gates::EquipMerge.isOpen();
}

void EquipPages::backToCity() { goHome("equip"); }

void EquipPages::showEquipBag(const JsonValue& parameters) {
    if (!isEquipOpened() || !hasEquipment()) return;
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

void EquipPages::enterStren(const JsonValue& parameters) {
    if (!isEquipOpened() || !hasEquipment()) return;
    std::string& key = instance()->m_strenKey;
    const bool isFromMenu = parameters["from"].textView() == "VWMenuPage";
    if (!isFromMenu && MEquip::isExist(key)) return didSelectEquip(key, {});
    key.clear();
    showSelectEquip(isFromMenu ? parameters : JsonValue());
}

void EquipPages::showSelectEquip(const JsonValue& parameters) {
    if (isEquipOpened()) runPage<VStrenEquipSelection>(parameters);
}

void EquipPages::didSelectEquip(Key key, const JsonValue& parameters) {
    selectEquip(key);
    if (isEquipOpened()) runPage<VEquipStren>(with(parameters, "equip", key));
}

void EquipPages::quickEquipStren(const JsonValue& parameters) {
    didSelectEquip(parameters["equip"].asText(), parameters);
}

void EquipPages::showAnvil(ForView<> raised) {
    if (const auto dialog = VAnvil::createFromCCB(raised)) dialog->show({}, {.zOrder = 10});
}

void EquipPages::enterMosaic(const JsonValue& parameters) {
    if (!isEquipOpened() || !hasEquipment()) return;
    if (parameters["from"].textView() == "vwmenupage") return showSelMosaicEquip(parameters);
    MEquip::isExist(Inlay::inlayKey()) ? didSelectMosaicEquip(Inlay::inlayKey(), parameters)
                                       : showSelMosaicEquip();
}

void EquipPages::showSelMosaicEquip(const JsonValue& parameters) {
    if (isEquipOpened()) runPage<VMosaicEquipSelection>(parameters);
}

void EquipPages::didSelectMosaicEquip(Key key, const JsonValue& parameters) {
    Inlay::begin(key, parameters);
    showEquipMosaic();
    Inlay::origin().set("from", nullptr);  // After the choice of a gem the way back is to the details.
}

void EquipPages::showEquipMosaic() {
    if (isEquipOpened()) runPage<VEquipMosaic>(Inlay::origin());
}

void EquipPages::quickEquipMosaic(const JsonValue& parameters) {
    didSelectMosaicEquip(parameters["equip"].asText(), parameters);
}

void EquipPages::showSelGems(int hole) {
    if (Inlay::gemsForHole(hole).empty()) return toast("没有合适的宝石");
    runPage<VGemSelection>(with({}, "hole", hole));
}

void EquipPages::showEquipMergeList(const JsonValue& parameters, bool firstTab, bool quickMerge) {
    if (!isEquipOpened()) return;
    if (!Smithy::isHaveEquipMerge()) return toast("没有可合成装备");
    const std::string from = parameters["from"].asText();
    RecipeChoice& choice = recipeChoice();
    choice.isQuick = quickMerge;
    if (!parameters.isNull()) {
        choice.quickHero = parameters["quickHero"].asText();
        choice.tab = std::clamp<int>(parameters["equipIndx"].asInt(), MEquip::Weapon, GemTab);
        choice.kind = parameters["filter"].asInt();
    }
    // The guide's materials are for the first of all weapons.
    const bool isGuided = Lessons::Merging.isDue();
    if (isGuided) choice.stars = 0;
    if (isGuided || firstTab) {
        choice.tab = MEquip::Weapon;
        choice.kind = 0;
    }
    if (from == "task_bshc" || (from == "VBeStrong" && parameters["to"].textView() == "gem"))
        choice.tab = GemTab;
    from == "VBeStrong" ? pushPage<VEquipMergeList>(parameters, true) : runPage<VEquipMergeList>(parameters);
}

void EquipPages::showGemMergeList() {
    if (isEquipOpened()) Smithy::isHaveGemMerge() ? runPage<VGemMergeList>() : toast("没有可合成宝石");
}

void EquipPages::showEquipMergeDetail(Id recipe) {
    if (isEquipOpened()) runPage<VEquipMerge>(with({}, "id", recipe));
}

void EquipPages::showSourcesOf(Id item, const std::string& from) { VWRaidsItems::showFor(item, from); }

Ref<VWidget> EquipPages::makeMainBoard() { return VEquipMain::createFromCCB(); }
