/*
 * Lets the player put materials into the slots, forecasts the gain and feeds them to the spirit.
 * The choice lives in the slot cells alone: materials() reads it back for the forecast, for the
 * picker and for the feeding. A new choice, whether from the picker, the automatic pick or a loss
 * from the bag, goes through choose(), which rebuilds the slots and then the forecast. After a
 * feeding, showMeal() plays the effects and empties the slots.
 */
#include "Classes/Modules/Heroes/Goblin/Raise/VWGoblinFeed.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Goblin/Lists/VGoblinFeedSelection.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Heroes/Goblin/Model/GoblinRules.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/At.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

namespace {

constexpr float FeedSlotHeight = 145;

// The type is tested first, as the key names a piece of equipment only then.
bool holdsGems(const GoblinMaterial& material) {
    return material.type == Element::Equip && MEquip::ishasGemInEquip(material.key);
}

void playFeedingEffect(Node& image, const char* name, std::function<void()> then = nullptr) {
    playEffect(
        image.parent(),
        {.folder = "download/animates/spirit/", .name = name, .place = image.position(), .then = then});
}

}  // namespace

const ViewBindings<VWGoblinFeed> VWGoblinFeed::bindings = {
    {"m_pNodeGoblin", &VWGoblinFeed::m_pNodeGoblin},
    {"m_pLabelLevelFrom", &VWGoblinFeed::m_pLabelLevelFrom},
    {"m_pLabelLevelTo", &VWGoblinFeed::m_pLabelLevelTo},
    {"m_pLabelExpAdd", &VWGoblinFeed::m_pLabelExpAdd},
    {"m_pLabelSkillAdd", &VWGoblinFeed::m_pLabelSkillAdd},
    {"m_pLabelSkillMax", &VWGoblinFeed::m_pLabelSkillMax},
    {"m_pNodeTable", &VWGoblinFeed::m_pNodeTable},
    {"m_pMenuItemAuto", &VWGoblinFeed::m_pMenuItemAuto},
    {"onMenuClose", &VWGoblinFeed::exit},
    {"onMenuAuto", &VWGoblinFeed::onMenuAuto},
    {"onMenuFeed", &VWGoblinFeed::onMenuFeed},
};

Ref<VWGoblinFeed> VWGoblinFeed::createFromCCB(const std::string& key) {
    const Ref<VWGoblinFeed> dialog = loadView<VWGoblinFeed>("goblin_feed");
    if (dialog) dialog->m_key = key;
    return dialog;
}

void VWGoblinFeed::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry() || m_key.empty()) return;
    at(m_pNodeGoblin).picture(MGoblin::pathImageOfId(MGoblin::idOfKey(m_key)));
    // Lays out the empty slots and fills in the forecast for no materials.
    choose({});
    followModel([this] { followBag(); });
}

void VWGoblinFeed::followBag() {
    GoblinMaterials left = materials();
    // Materials may leave the bag while they lie here. The slots are rebuilt only if one is gone;
    // otherwise the cells, with the counts set in them, stay as they are.
    const bool hasLost = std::erase_if(left, [](const GoblinMaterial& each) { return !each.isHeld(); }) > 0;
    hasLost ? choose(left) : updateAdd();
}

GoblinMaterials VWGoblinFeed::materials() const {
    GoblinMaterials chosen;
    // A count changed by the player is stored in the cell's own material, so this includes it.
    for (const Ref<VWGoblinFeedCell>& slot : m_slots)
        if (!slot->material().isEmpty()) chosen.push_back(slot->material());
    return chosen;
}

void VWGoblinFeed::fillSlots(GoblinMaterials materials) {
    if (!m_pNodeTable) return;
    m_slots.clear();
    m_pNodeTable->removeAllChildren();
    // Pads the list with empty materials, so that an unused slot still gets a cell to tap, and
    // cuts off what exceeds the slots. One material for two slots gives one filled cell and one
    // empty.
    materials.resize(goblinRules::MaterialSlots);
    for (const GoblinMaterial& material : materials) {
        const Ref<VWGoblinFeedCell> slot = VWGoblinFeedCell::createFromCCB(
            material, {.tapped = [this] { selectMaterials(); }, .counted = [this] { updateAdd(); }});
        if (!slot) return;
        m_slots.push_back(slot);
        // The cell is already counted in m_slots, so the first one lies one height below the top:
        // in a table 290 high, at y = 145, and the second at 0.
        slot->setPosition(0,
                          m_pNodeTable->size().height - FeedSlotHeight * static_cast<float>(m_slots.size()));
        m_pNodeTable->addChild(slot);
    }
}

void VWGoblinFeed::choose(const GoblinMaterials& materials) {
    fillSlots(materials);
    updateAdd();
}

void VWGoblinFeed::selectMaterials() {
    if (isLeaving()) return;
    if (MGoblin::isSated(m_key)) return toast("妖器等级和技能等级已满");
    const ForView<GoblinMaterials> chosen{this, std::mem_fn(&VWGoblinFeed::choose)};
    if (const auto picker = VGoblinFeedSelection::createFromCCB(m_key, materials(), chosen))
        picker->pushScene({}, true);
}

void VWGoblinFeed::updateAdd() {
    const MGoblin::Feeding feeding = MGoblin::feedingOf(m_key, materials());
    at(m_pLabelLevelFrom).text(MLanguage::getString("%1%级", {MGoblin::levelOfKey(m_key)}));
    at(m_pLabelLevelTo).text(MLanguage::getString("%1%级", {feeding.level}));
    at(m_pLabelExpAdd).text(feeding.exp);
    // The row with the gain in skill levels and the label for full skills take turns: one is
    // visible whenever the other is hidden.
    at(m_pLabelSkillAdd).text(feeding.skillLevels).parent().visible(!MGoblin::hasHighestSkills(m_key));
    at(m_pLabelSkillMax).visible(MGoblin::hasHighestSkills(m_key));
    // At the highest level the automatic pick is closed, but the slots can still be filled by hand
    // as long as isSated() does not refuse.
    at(m_pMenuItemAuto).enabled(!MGoblin::hasHighestLevel(m_key));
}

void VWGoblinFeed::onMenuAuto() { choose(MGoblin::materialsAuto(goblinRules::MaterialSlots)); }

void VWGoblinFeed::onMenuFeed() {
    if (isLeaving()) return;
    if (materials().empty()) return toast("请选择喂养材料");
    // One piece of equipment with gems is enough to ask first. feed() reads the slots again, so
    // what is sent is what lies there when the player agrees.
    if (std::ranges::none_of(materials(), holdsGems)) return feed();
    confirm("装备上镶嵌有宝石是否继续?", {this, std::mem_fn(&VWGoblinFeed::feed)});
}

void VWGoblinFeed::feed() { MGoblin::feed(m_key, materials(), {this, std::mem_fn(&VWGoblinFeed::showMeal)}); }

void VWGoblinFeed::showMeal() {
    constexpr double eating = 1, digesting = 1;
    MSound::playSound("strengthen.mp3");
    setShowingResult(true);
    // Covers both halves: the materials are eaten in the first second, the spirit reacts in the
    // next.
    blockTouchesFor(*this, eating + digesting);
    for (const Ref<VWGoblinFeedCell>& slot : m_slots) slot->playAnimate();
    // The slots are emptied only after the cells have played their effect; their icons take 0.9 of
    // this second to shrink.
    once(eating, "eaten", [this] {
        fillSlots({});
        if (!m_pNodeGoblin) return;
        playFeedingEffect(*m_pNodeGoblin, "feeding_2", [this] {
            playFeedingEffect(*m_pNodeGoblin, "feeding_3");
            m_pNodeGoblin->run(act::jumpBy(0.4, {}, 24, 1));
        });
    });
    once(eating + digesting, "digested", [this] { setShowingResult(false); });
}
