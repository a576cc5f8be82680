/*
 * Shows where an item can be had, and then what one of those stages drops. ItemSources turns the
 * item's list of origins into stages or a text, and the first dialog lays the stages out as rows.
 * Pressing an open row puts the second dialog in its place and hands it the stage and the way
 * back. The way back is used up only at the end of that chain, by closing either dialog or by a
 * sweep.
 */
#include "Classes/Modules/Items/Equip/Sources/VWRaidsItems.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Campaign/Level/Raids/MRaids.h"
#include "Classes/Modules/Items/Bag/BagRoom.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Cards/Frames.h"

namespace {

// These are the tags of the nodes in a row of equipment_hq_cell, so their order has to match that
// layout. The caption's tag is counted apart, as it sits inside the button.
enum SourceRowTag { SourceScene, SourceStage, SourceCost, SourceStars, SourceMenu };
enum SourceButtonTag { SourceCaption = 1 };
constexpr float DropStep = 141;

}  // namespace

// Open stages keep their order, and the first locked one goes to the end. With A and C open and B
// and D locked, the list A, B, C, D becomes A, C, B.
ItemSources ItemSources::of(const std::string& itemId) {
    const std::vector<std::string> all = MItem::obtainOfId(itemId);
    ItemSources sources;
    std::ranges::copy_if(all, std::back_inserter(sources.stages), MLevel::isStageAvailable);
    // Validity is asked as well, because an entry that names no stage would otherwise count as a
    // locked one.
    const auto locked = std::ranges::find_if(all, [](const std::string& stage) {
        return MLevel::isStageValid(stage) && !MLevel::isStageAvailable(stage);
    });
    if (locked != all.end()) sources.stages.push_back(*locked);
    // Only the last entry is looked at for a text, and only when no stage was found. An item
    // without origins ends up with neither rows nor text.
    if (sources.stages.empty() && !all.empty() && all.back().starts_with("obtain"))
        sources.text = MLanguage::getStringServer(all.back());
    return sources;
}

const ViewBindings<VWRaidsItems> VWRaidsItems::bindings = {
    {"m_pNodeSprite", &VWRaidsItems::m_pNodeSprite}, {"m_pLableName", &VWRaidsItems::m_pLableName},
    {"m_pLabelNums", &VWRaidsItems::m_pLabelNums},   {"m_pLabelDesc", &VWRaidsItems::m_pLabelDesc},
    {"m_pNodeTable", &VWRaidsItems::m_pNodeTable},   {"onMenuClose", &VWRaidsItems::onMenuClose},
};

void VWRaidsItems::showFor(const std::string& itemId, const WayBack& back, Node* page) {
    const Ref<VWRaidsItems> dialog = loadView<VWRaidsItems>("equipment_hq_tc1", back);
    const JsonValue parameters = JsonValue::object({{"itemId", itemId}});
    if (dialog) page ? dialog->addTo(page, parameters) : dialog->show(parameters);
}

void VWRaidsItems::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    const std::string id = value()["itemId"].asText();
    const ItemSources sources = ItemSources::of(id);
    showFramed(at(m_pNodeSprite), MItem::pictureOfId(id), MItem::qualityOfId(id));
    at(m_pLableName).text(MItem::nameOfId(id)).color(MItem::fontColorOfId(id));
    at(m_pLabelNums).text(MBag::countOfId(id));
    at(m_pLabelDesc).text(sources.text);
    // Both callbacks hold their own copies, as the table goes on asking them after the local
    // sources are gone.
    UITable::create({.size = {580, 330},
                     .cell = {580, 130},
                     .count = [count = sources.stages.size()] { return static_cast<int>(count); },
                     .file = "equipment_hq_cell",
                     .fill = [this, sources](At row, int index) { fill(row, sources.stages[index]); },
                     .style = 1,
                     .bar = "ui/common/gundongtiao.png"})
        ->addTo(m_pNodeTable);
}

void VWRaidsItems::fill(At row, const std::string& stage) {
    const bool isOpen = MLevel::isStageAvailable(stage);
    row.child(SourceScene).text(MLevel::nameOfScene(MLevel::sceneOfStage(stage)));
    row.child(SourceStage).text(MLevel::nameOfStage(stage));
    row.child(SourceCost).text(MLevel::costOfStage(stage));
    row.child(SourceStars).firstChildren(MLevel::starOfStage(stage));
    // The press is attached to locked rows too, where gotoDrop answers that the stage is not open
    // yet.
    const At button = row.child(SourceMenu, 0).pressed([this, stage] { gotoDrop(stage); });
    button.ready(isOpen).child(SourceCaption).text(MLanguage::getString(isOpen ? "前往" : "未开启"));
}

void VWRaidsItems::gotoDrop(const std::string& stage) {
    if (!MLevel::isStageAvailable(stage)) return toast("尚未开启!");
    // A second press while the dialog is on its way out would otherwise open a second drop dialog.
    if (isLeaving()) return;
    // Opened on the same parent before this dialog exits. It takes m_back along, so this one
    // leaves by a plain exit and not through MRaids::leave as onMenuClose does.
    addDialog<VWRaidsItemsDrop>(*parent(), JsonValue::object({{"stageId", stage}}), m_back);
    exit();
}

void VWRaidsItems::onMenuClose() { MRaids::leave(*this, m_back); }

const ViewBindings<VWRaidsItemsDrop> VWRaidsItemsDrop::bindings = {
    {"m_pLabelName", &VWRaidsItemsDrop::m_pLabelName},
    {"m_pNodeTable", &VWRaidsItemsDrop::m_pNodeTable},
    {"m_pMenuItemSDOne", &VWRaidsItemsDrop::m_pMenuItemSDOne},
    {"m_pMenuItemSDTen", &VWRaidsItemsDrop::m_pMenuItemSDTen},
    {"onMenuGoto", &VWRaidsItemsDrop::onMenuGoto},
    {"onMenuSDOne", &VWRaidsItemsDrop::onMenuSDOne},
    {"onMenuSDTen", &VWRaidsItemsDrop::onMenuSDTen},
    {"onMenuClose", &VWRaidsItemsDrop::onMenuClose},
};

void VWRaidsItemsDrop::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    at(m_pLabelName).text(MLevel::nameOfStage(stage()));
    showDrops();
    // No reason against a sweep means the buttons stay as the layout has them.
    if (!MRaids::whyNoSweep(stage())) return;
    // They stay alive, to say why.
    for (Node* button : {m_pMenuItemSDOne.get(), m_pMenuItemSDTen.get()}) at(button).ready(false);
}

// The drops are grouped by kind, with the ids as member names. A group "k" holding {"12": 3, "15":
// 1} gives two elements of the type read from "k", with ids 12 and 15; the values beside the ids
// are not used.
void VWRaidsItemsDrop::showDrops() {
    std::vector<Element> drops;
    for (const auto& [kind, ids] : MLevel::getStageDrop(stage()).members())
        for (const JsonValue::Member drop : ids.members())
            drops.push_back({.type = Element::typeOfString(kind), .id = std::string(drop.name)});
    addCells(m_pNodeTable, drops, {.step = DropStep, .isCentred = true});
}

void VWRaidsItemsDrop::sweep(int times) {
    // Room is asked for first, so without it maySweep is not reached. The way back goes along with
    // the sweep, for use once that is over.
    if (hasRoomFor(Venture::Sweep) && MRaids::maySweep(stage()))
        MRaids::sweepFrom(*this, stage(), times, m_back);
}

// Leads to the scene that holds the stage, not to the stage itself; the world is derived from the
// scene.
void VWRaidsItemsDrop::onMenuGoto() {
    const std::string scene = MLevel::sceneOfStage(stage());
    MLevel::showSceneStage({.world = MLevel::worldOfScene(scene), .scene = scene});
}

void VWRaidsItemsDrop::onMenuClose() { MRaids::leave(*this, m_back); }
