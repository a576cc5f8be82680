/*
 * Lists the player's seeds in a table of four columns and reports the one picked. onEnter builds
 * the table once, fill dresses each cell, and a press closes the dialog first and hands the seed
 * to m_picked afterwards. Closing it by its own button reports nothing.
 */
#include "Classes/Modules/Social/Farm/Land/VWFarmSeed.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/MTool.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/Tutorial/Lesson.h"
#include "Classes/Modules/Social/Farm/Land/FarmField.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "engine/core/Text.h"

namespace {

enum SeedCellTag { SeedButton, SeedElement, SeedName, SeedYield, SeedTime };

}  // namespace

const ViewBindings<VWFarmSeed> VWFarmSeed::bindings = {
    {"m_pNodeTable", &VWFarmSeed::m_pNodeTable},
    {"onMenuClose", &VWFarmSeed::exit},
};

Ref<VWFarmSeed> VWFarmSeed::createFromCCB(ForView<std::string> picked) {
    const Ref<VWFarmSeed> dialog = loadView<VWFarmSeed>("farm_seed.ccbi");
    dialog->m_picked = std::move(picked);
    return dialog;
}

void VWFarmSeed::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    MSound::playSound("dialogue.mp3");
    // Both callbacks below keep their own copy, so count and index always refer to the same list,
    // even if the model's seeds change while the dialog is open.
    const std::vector<std::string> seeds = MFarm::seeds();
    const Ref<UITable> table =
        listFitting(m_pNodeTable, {.cell = {180, 256},
                                   .columns = 4,
                                   .count = [seeds] { return std::ssize(seeds); },
                                   .file = "farm_seed_cell",
                                   .fill = [this, seeds](At cell, int index) { fill(cell, seeds[index]); }});
    // With no seeds there is no first cell, and so no lesson.
    if (const At first = table->contentAt(0)) Lesson::teach("seeds", first.child(SeedButton).node(), m_guide);
}

void VWFarmSeed::fill(At cell, const std::string& seed) {
    if (auto* element = cell.child(SeedElement).as<VWElement>()) {
        // A press on the cell should pick the seed, so the element's own tips are turned off.
        element->setShowTips(false);
        element->setElement({.type = Element::Item, .id = seed, .count = MBag::countOfId(seed)});
        element->setOneShow();
    }
    cell.child(SeedName).text(MItem::nameOfId(seed));
    cell.child(SeedYield, 0).text(formatText("×%1%", {MItem::outputOfSeed(seed).count}));
    showYield(cell.child(SeedYield, 1).as<Sprite>(), seed, 30);
    cell.child(SeedTime).text(MTool::toStringHourMinuteSecond(MItem::cycleOfSeed(seed)));
    cell.child(SeedButton).pressed([this, seed] {
        // Further presses while the dialog is on its way out are ignored, or a second seed could
        // be reported.
        if (isLeaving()) return;
        m_guide.stop();
        // Must be registered before exit(). The callback and the seed are copied because the call
        // comes when this dialog has left, which also lets the next one open on a free page.
        tellWhenLeft([picked = m_picked, seed] { picked(seed); });
        exit();
    });
}
