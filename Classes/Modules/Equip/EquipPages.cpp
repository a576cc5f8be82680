// The ways between the pages of equipment, and the guides that lead along them.

#include <algorithm>
#include <span>

#include "Classes/Modules/City/MCity.h"
#include "Classes/Modules/Equip/Forge/Recipes.h"
#include "Classes/Modules/Equip/Forge/VEquipMerge.h"
#include "Classes/Modules/Equip/Forge/VEquipMergeList.h"
#include "Classes/Modules/Equip/Lists/EquipChoosers.h"
#include "Classes/Modules/Equip/Lists/VEquipBag.h"
#include "Classes/Modules/Equip/MEquip.h"
#include "Classes/Modules/Equip/Piece/EquipStand.h"
#include "Classes/Modules/Equip/Piece/VAnvil.h"
#include "Classes/Modules/Equip/Piece/VEquip.h"
#include "Classes/Modules/Equip/Piece/VEquipMosaic.h"
#include "Classes/Modules/Equip/Piece/VEquipStren.h"
#include "Classes/Modules/Equip/Sources/VWRaidsItems.h"
#include "Classes/Modules/Equip/VEquipMain.h"
#include "Classes/Modules/PlayerData/Gates.h"
#include "Classes/Modules/Tutorial/MTutorial.h"
#include "Classes/Modules/Tutorial/VWTutorialNPC.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

// InPlace gives the page to runScene() and so takes the place of the running one; Pushed lays it
// on top, so that the page below is there to return to.
enum PageWay { InPlace, Pushed };

// When the page cannot be created nothing opens and the running page stays; the caller is not
// told.
template <class Page>
void openEquipPage(const JsonValue& parameters = {}, PageWay way = InPlace) {
    const Ref<Page> page = Page::createFromCCB();
    if (page) way == Pushed ? page->pushScene(parameters, true) : page->runScene(parameters);
}

// Works on its own copy, so the caller's parameters stay as they were. A null value adds nothing,
// and a member already there under that name is kept.
JsonValue with(JsonValue parameters, std::string_view name, const JsonValue& value) {
    if (!value.isNull()) parameters.set(name, value);
    return parameters;
}

// Tells the player itself when the store is empty, so callers just return on false.
bool hasEquipment() {
    if (MEquip::curNum() <= 0) toast("没有装备");
    return MEquip::curNum() > 0;
}

// One step of a guide: how the target node is lit and pointed at, which text is spoken, and where
// the speaker and the text box stand.
struct EquipLesson {
    GuideStep::Light light;
    GuideStep::Pointer pointer;
    int seat;
    const char* text;
    Vec2 npc, box;
};
using Npc = VWTutorialNPC;
// The position in the table is the step number that equip_tutorial() takes: step 3 reads the third
// row, "yd_zbqh_9". A row put in between would shift all later steps.
constexpr EquipLesson StrengtheningLessons[] = {
    {GuideStep::Square, GuideStep::Right, 6, "yd_zbqh_1", Npc::POS_NPC_LEFT_DOWN, Npc::POS_TEXT_MIDDLE_UP},
    {GuideStep::Square, GuideStep::Right, 1, "yd_zbqh_2", Npc::POS_NPC_RIGHT_DOWN, Npc::POS_TEXT_MIDDLE_UP},
    {GuideStep::Square, GuideStep::Right, 6, "yd_zbqh_9", Npc::POS_NPC_RIGHT_DOWN, Npc::POS_TEXT_MIDDLE_DOWN},
    {GuideStep::Square, GuideStep::Right, 1, "yd_zbqh_10", Npc::POS_NPC_LEFT_DOWN, {920, 200}},
    {GuideStep::Square, GuideStep::None, 0, "yd_zbqh_6", Npc::POS_NPC_LEFT_DOWN, Npc::POS_TEXT_RIGHT},
    {GuideStep::Square, GuideStep::Up, 9, "yd_zbqh_7", Npc::POS_NPC_LEFT_DOWN, Npc::POS_TEXT_RIGHT},
};
constexpr EquipLesson ForgingLessons[] = {
    {GuideStep::Square, GuideStep::Right, 6, "yd_dz_6", Npc::POS_NPC_LEFT_DOWN, Npc::POS_TEXT_MIDDLE_UP},
    {GuideStep::Square, GuideStep::Right, 1, "yd_dz_1", Npc::POS_NPC_RIGHT_DOWN, Npc::POS_TEXT_MIDDLE_UP},
    {GuideStep::Square, GuideStep::Up, 9, "yd_dz_2", Npc::POS_NPC_RIGHT_DOWN, Npc::POS_TEXT_MIDDLE_DOWN},
    {GuideStep::Square, GuideStep::Right, 1, "yd_dz_3", Npc::POS_NPC_LEFT_DOWN, Npc::POS_TEXT_MIDDLE_UP},
};

// Steps count from 1, the table from 0. A step outside the table is ignored and leaves a running
// guide alone: step 5 of the four forging lessons starts nothing.
void teach(Guide& guide, std::span<const EquipLesson> lessons, int step, Node* target) {
    if (step < 1 || step > std::ssize(lessons)) return;
    const EquipLesson& lesson = lessons[step - 1];
    guide.start({{.lit = target,
                  .clickable = true,
                  .light = lesson.light,
                  .pointer = lesson.pointer,
                  .seat = lesson.seat,
                  .speech = guideSays(lesson.text, {.npc = lesson.npc, .text = lesson.box})}});
}

}  // namespace

// A closed gate is announced here, so callers add no message of their own.
bool MEquip::isEquipOpened() {
    if (!Gates::EquipMerge.isOpen()) toast(Gates::EquipMerge.prompt());
    return Gates::EquipMerge.isOpen();
}

void MEquip::backToCity() { MCity::show("equip"); }

void MEquip::showEquipBag(const JsonValue& parameters) {
    // The gate is asked first, so a player below the level sees only its prompt and not the one
    // about having no equipment. A chooser is pushed, which keeps the page that asked for it
    // underneath.
    if (isEquipOpened() && hasEquipment())
        openEquipPage<VEquipBag>(parameters, parameters["from"].textView() == "element" ? Pushed : InPlace);
}

void MEquip::quickEquipDetail(Key key, const JsonValue& parameters) {
    openEquipPage<VEquip>(with(parameters, "equip", key), Pushed);
}

void MEquip::enterEquipDetail(Key key, const Keys& keys) {
    openEquipPage<VEquip>(withEquips(JsonValue::object({{"equip", key}, {"showLast", true}}), keys));
}

void MEquip::showEquipBaseInfo(Id id) { openEquipPage<VEquipBaseInfo>(with({}, "equip", id), Pushed); }

void MEquip::enterStren(const JsonValue& parameters) {
    if (!isEquipOpened() || !hasEquipment()) return;
    // A reference into the player's data: clearing it below also forgets the piece strengthened
    // last.
    std::string& key = player().strenKey;
    const bool isFromMenu = parameters["from"].textView() == "VWMenuPage";
    // The remembered piece may have left the store since, so it is taken up again only while its
    // key still exists. Coming from the menu, the player always gets the chooser.
    if (!isFromMenu && isExist(key)) return didSelectEquip(key, {});
    key.clear();
    showSelectEquip(isFromMenu ? parameters : JsonValue());
}

void MEquip::showSelectEquip(const JsonValue& parameters) {
    if (isEquipOpened()) openEquipPage<VStrenEquipSelection>(parameters);
}

void MEquip::didSelectEquip(Key key, const JsonValue& parameters) {
    // Remembered before the gate is asked, so that enterStren() can come back to this piece later.
    selectEquip(key);
    if (isEquipOpened()) openEquipPage<VEquipStren>(with(parameters, "equip", key));
}

void MEquip::quickEquipStren(const JsonValue& parameters) {
    // All parameters travel on, not just the key, because the page needs "sceneType" and "hero"
    // for its way back.
    didSelectEquip(parameters["equip"].asText(), parameters);
}

void MEquip::showAnvil(ForView<> raised) {
    if (const auto dialog = VAnvil::createFromCCB(raised)) dialog->show({}, {.zOrder = 10});
}

void MEquip::enterMosaic(const JsonValue& parameters) {
    if (!isEquipOpened() || !hasEquipment()) return;
    if (parameters["from"].textView() == "vwmenupage") return showSelMosaicEquip(parameters);
    // Takes up the inlay in hand if its piece is still owned; otherwise the chooser opens, without
    // the parameters given here.
    isExist(inlayKey()) ? didSelectMosaicEquip(inlayKey(), parameters) : showSelMosaicEquip();
}

void MEquip::showSelMosaicEquip(const JsonValue& parameters) {
    if (isEquipOpened()) openEquipPage<VMosaicEquipSelection>(parameters);
}

void MEquip::didSelectMosaicEquip(Key key, const JsonValue& parameters) {
    // The new inlay is complete before it replaces the old one, so key may refer to the old
    // inlay's own key, as it does from enterMosaic(). Leaving out the picked gems empties them, so
    // none carries over to another piece.
    player().inlay = {.key = key, .origin = parameters};
    // Has to come before "from" is reset: this first opening still gets it, while later calls of
    // showEquipMosaic() find it null.
    showEquipMosaic();
    player().inlay.origin.set("from", nullptr);  // After the choice of a gem the way back is to the details.
}

void MEquip::showEquipMosaic() {
    if (isEquipOpened()) openEquipPage<VEquipMosaic>(player().inlay.origin);
}

void MEquip::quickEquipMosaic(const JsonValue& parameters) {
    didSelectMosaicEquip(parameters["equip"].asText(), parameters);
}

void MEquip::showSelGems(int hole) {
    // gemsForHole() reads the inlay in hand, so a piece must have been selected before this is
    // called.
    if (gemsForHole(hole).empty()) return toast("没有合适的宝石");
    openEquipPage<VGemSelection>(with({}, "hole", hole));
}

void MEquip::showEquipMergeList(const JsonValue& parameters, bool firstTab, bool quickMerge) {
    if (!isEquipOpened()) return;
    if (!isHaveEquipMerge()) return toast("没有可合成装备");
    const std::string from = parameters["from"].asText();
    // The choice is a reference to what the player's data keeps, and it is settled in layers:
    // parameters first, then the guide or firstTab, then the page the player came from. Each later
    // layer overrides the earlier ones.
    RecipeChoice& choice = recipeChoice();
    choice.isQuick = quickMerge;
    // Without parameters the hero, tab and kind of the last visit remain.
    if (!parameters.isNull()) {
        choice.quickHero = parameters["quickHero"].asText();
        // Keeps the tab within the existing ones: a missing index reads as 0 and becomes Weapon, a
        // 9 becomes GemTab.
        choice.tab = std::clamp<int>(parameters["equipIndx"].asInt(), Weapon, GemTab);
        choice.kind = parameters["filter"].asInt();
    }
    // The guide's materials are for the first of all weapons.
    const bool isGuided = MTutorial::isForcing_duanzao_hecheng();
    // Only the guide resets the stars; firstTab alone leaves them as last chosen.
    if (isGuided) choice.stars = 0;
    if (isGuided || firstTab) {
        choice.tab = Weapon;
        choice.kind = 0;
    }
    // Comes last so that it wins over firstTab: "task_bshc" opens on the gems even when the first
    // tab was asked for.
    if (from == "task_bshc" || (from == "VBeStrong" && parameters["to"].textView() == "gem"))
        choice.tab = GemTab;
    openEquipPage<VEquipMergeList>(parameters, from == "VBeStrong" ? Pushed : InPlace);
}

void MEquip::showGemMergeList() {
    if (isEquipOpened()) isHaveGemMerge() ? openEquipPage<VGemMergeList>() : toast("没有可合成宝石");
}

void MEquip::showEquipMergeDetail(Id recipe) {
    if (isEquipOpened()) openEquipPage<VEquipMerge>(with({}, "id", recipe));
}

void MEquip::equip_tutorial(int step, Node* target) {
    // Both courses share the one guide of MEquip, so endGuideStep() stops whichever is running.
    teach(instance()->m_guide, StrengtheningLessons, step, target);
}

void MEquip::duanzao_tutorial(int step, Node* target) {
    teach(instance()->m_guide, ForgingLessons, step, target);
}

void MEquip::showSourcesOf(Id item, const std::string& from) { VWRaidsItems::showFor(item, from); }

Ref<VWidget> MEquip::makeMainBoard() { return VEquipMain::createFromCCB(); }
