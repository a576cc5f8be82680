/*
 * Offers items, equipment and spirits as food for the spirit m_key and keeps the player's picks in
 * m_chosen. Filter and order decide m_candidates, through which the cells are filled, marked and
 * tapped by index. Each change of the picks goes through showSelection(), which works out the
 * experience and level they would bring and slides the panel in or out. The picks are the page's
 * own until onMenuOK() hands them to the callback.
 */
#include "Classes/Modules/Heroes/Goblin/Lists/VGoblinFeedSelection.h"

#include "Classes/ModuleBase/Texts/Figures.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Heroes/Goblin/Model/GoblinRules.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Cards/GradeCard.h"
#include "Classes/Widgets/Items/EquipCard.h"
#include "Classes/Widgets/Spirits/VWGoblin.h"
#include "engine/time/Actions.h"

namespace {

enum MorselTag { ItemMorsel, EquipMorsel, SpiritMorsel, MorselShade };

// The equipment card comes from a file of its own and is added under the tag by which fill() looks
// for it. The order of -1 puts it beneath the shade.
Ref<Node> makeMorselCell() {
    const Ref<Node> cell = SceneFile::load("goblin_feed_selection_cell");
    if (cell) cell->addChild(SceneFile::load(EquipCardFile), -1, EquipMorsel);
    return cell;
}

void fillItemMorsel(At card, const GoblinMaterial& material) {
    enum { Face, Count };
    const Element item = material.element();
    showFace(card.child(Face), {item.name(), material.picture(), material.quality()});
    card.child(Count).text(shortCount(item.owned()));
}

// One that can rise no further has use for its own kind alone.
ListChoice::Form morselFilterOf(const std::string& key) {
    // A single name with its value leaves nothing else to choose. No settings key is given, so
    // this forced filter doesn't replace the one the player has stored.
    if (MGoblin::hasHighestLevel(key))
        return {.names = {MGoblin::nameOfMaterialFilter(MGoblin::SameSpirits)},
                .values = {MGoblin::SameSpirits}};
    return {.key = "goblin_feed_selection_filer",
            .names = namesOf(MGoblin::MaterialFilterCount, MGoblin::nameOfMaterialFilter)};
}

}  // namespace

const ViewBindings<VGoblinFeedSelection> VGoblinFeedSelection::bindings = {
    {"m_pNodeSelection", &VGoblinFeedSelection::m_pNodeSelection},
    {"m_pNodeSwitch", &VGoblinFeedSelection::m_pNodeSwitch},
    {"m_pLabelCount", &VGoblinFeedSelection::m_pLabelCount},
    {"m_pLabelExp", &VGoblinFeedSelection::m_pLabelExp},
    {"m_pLabelFrom", &VGoblinFeedSelection::m_pLabelFrom},
    {"m_pLabelTo", &VGoblinFeedSelection::m_pLabelTo},
    {"onMenuSwitch", &VGoblinFeedSelection::onMenuSwitch},
    {"onMenuReset", &VGoblinFeedSelection::onMenuReset},
    {"onMenuOK", &VGoblinFeedSelection::onMenuOK},
};

// Everything is set before the page is entered, since onEnter() reads the key and the picks. Null
// when the layout can't be loaded, and then the callback isn't called.
Ref<VGoblinFeedSelection> VGoblinFeedSelection::createFromCCB(const std::string& key, GoblinMaterials chosen,
                                                              ForView<GoblinMaterials> didSelectMaterials) {
    const Ref<VGoblinFeedSelection> page = loadView<VGoblinFeedSelection>("goblin_feed_selection");
    if (!page) return nullptr;
    page->m_key = key;
    page->m_chosen = std::move(chosen);
    page->m_didSelectMaterials = std::move(didSelectMaterials);
    return page;
}

void VGoblinFeedSelection::onEnter() {
    ChoiceGrid::onEnter();
    if (!isFirstEntry()) return;
    // Made before the grid, because list() and fill() read the caption.
    m_caption = ListChoice({.key = "goblin_feed_selection_switch",
                            .names = {"属性", "等级", "宝石"},
                            .initial = MEquip::ShowsLevel});
    showGrid({.title = "选择喂养材料",
              .ground = "spirits",
              .emptyText = "材料、装备和别的妖器都可以用来喂养",
              .makeCell = makeMorselCell,
              .filter = morselFilterOf(m_key),
              .order = {.key = "goblin_feed_selection_order",
                        .names = namesOf(MGoblin::MaterialOrderCount, MGoblin::nameOfMaterialOrder)},
              .music = Music::Spirits});
    // The page has no purpose once the spirit it feeds is gone, so it then pops itself without
    // handing anything over.
    leaveWithout([this] { return MGoblin::isGoblinExist(m_key); }, [this] { popScene(); });
    showSelection();
}

void VGoblinFeedSelection::onModelChanged() {
    // Picks that the player has lost or put to use must go first: they would still take up places,
    // and both calls below read m_chosen.
    std::erase_if(m_chosen, [](const GoblinMaterial& each) { return !each.isHeld() || each.isUsing(); });
    relist();
    showSelection();
}

int VGoblinFeedSelection::list() {
    m_candidates = MGoblin::materials(order(), filter(), MGoblin::idOfKey(m_key));
    // The caption concerns equipment cards alone, so the switch shows only under that filter. Its
    // text is written here, so whoever changes the caption has to list again.
    at(m_pNodeSwitch)
        .visible(filter() == MGoblin::Equipment)
        .child(0)
        .text(MLanguage::getString(m_caption.name()));
    return static_cast<int>(m_candidates.size());
}

void VGoblinFeedSelection::fill(At cell, int index) {
    const GoblinMaterial& material = m_candidates[index];
    if (material.type == Element::Item) {
        fillItemMorsel(cell.onlyChild(ItemMorsel).child(ItemMorsel), material);
    } else if (material.type == Element::Equip) {
        fillEquipCard(cell.onlyChild(EquipMorsel).child(EquipMorsel), material.key);
        showEquipCaption(cell.child(EquipMorsel), material.key, m_caption.value());
    } else if (auto* card = cell.onlyChild(SpiritMorsel).child(SpiritMorsel).as<VWGoblin>()) {
        card->setGoblin(material.key);
    }
    // Shades what a tap can't add: things in use, the fed spirit itself and, once the places are
    // full, whatever isn't picked. Picked ones stay clear then, as a tap still takes them out.
    cell.child(MorselShade)
        .visible(material.isUsing() || isFed(material) || (isFull() && !isChosen(material)));
}

bool VGoblinFeedSelection::isChosen(const GoblinMaterial& material) const {
    return std::ranges::any_of(m_chosen, [&](const GoblinMaterial& each) { return each.isSameAs(material); });
}

// materials() is told only the kind of the spirit and not which one eats, so that one has to be
// recognized here.
bool VGoblinFeedSelection::isFed(const GoblinMaterial& material) const {
    return material.isSameAs({Element::Spirit, m_key});
}

// A list that was handed in too long counts as full as well.
bool VGoblinFeedSelection::isFull() const { return m_chosen.size() >= goblinRules::MaterialSlots; }

// The fed spirit is passed over silently, and one in use says why. Otherwise a tap takes a pick
// out or, while there is room, puts it in; with all places taken, a tap on a new one changes
// nothing.
void VGoblinFeedSelection::tapped(int index) {
    const GoblinMaterial& material = m_candidates[index];
    if (isFed(material)) return;
    if (material.isUsing())
        return toast(material.type == Element::Equip ? "该装备正在使用中" : "该妖器正在使用中");
    if (isChosen(material))
        std::erase_if(m_chosen, [&](const GoblinMaterial& each) { return each.isSameAs(material); });
    else if (!isFull())
        m_chosen.push_back(material);
    // The picks don't affect which candidates are listed, so repainting the cells is enough.
    refresh();
    showSelection();
}

void VGoblinFeedSelection::showSelection() {
    const MGoblin::Feeding feeding = MGoblin::feedingOf(m_key, m_chosen);
    at(m_pLabelCount).text(std::ssize(m_chosen));
    at(m_pLabelExp).text(feeding.exp);
    at(m_pLabelFrom).text(MGoblin::levelOfKey(m_key));
    at(m_pLabelTo).text(feeding.level);
    if (!m_pNodeSelection) return;
    // Without this, a pick made within 0.2 seconds of emptying the choice would be hidden by the
    // older sequence, which ends in hide().
    m_pNodeSelection->stopActions();
    m_pNodeSelection->run(m_chosen.empty() ? act::sequence({act::moveTo(0.2, {}), act::hide()})
                                           : act::sequence({act::show(), act::moveTo(0.2, {0, 110})}));
}

void VGoblinFeedSelection::onMenuSwitch() {
    // Goes round: with three captions, row 2 is followed by row 0.
    m_caption.choose((m_caption.row() + 1) % MEquip::CaptionCount);
    relist();
}

void VGoblinFeedSelection::onMenuReset() {
    m_chosen.clear();
    refresh();
    showSelection();
}

void VGoblinFeedSelection::onMenuOK() {
    // Sorted by type and then by key, so the same picks give the same list in whatever order they
    // were tapped.
    std::ranges::sort(m_chosen, {}, [](const GoblinMaterial& each) { return std::tie(each.type, each.key); });
    m_didSelectMaterials(m_chosen);
    popScene();
}
