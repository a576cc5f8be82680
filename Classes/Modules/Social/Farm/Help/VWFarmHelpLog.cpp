/*
 * Fills a dialog with the water log, one sentence per entry, in the order in which
 * FarmWater::waterLog delivers it.
 */
#include "Classes/Modules/Social/Farm/Help/VWFarmHelpLog.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Age.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "libs/richtext/AsWritten.h"
#include "libs/richtext/RichText.h"

namespace {

// Both sentences take the age first and the friend's name second, so one argument list serves
// either direction. The name passes through asWritten before it joins a sentence that may carry
// markup of its own.
void showWatering(At row, const FarmWater::Entry& entry) {
    const char* words = entry.isGiven ? "%1%，您施舍了一滴营养水给%2%" : "%1%，%2%</Gre赠送>给您一滴营养水";
    RichText::inPlaceOf(
        row.child(0).as<Label>(),
        MLanguage::getString(words, {textOfAge(entry.time), asWritten(OtherPlayers::nameOfUID(entry.uid))}));
}

}  // namespace

const ViewBindings<VWFarmHelpLog> VWFarmHelpLog::bindings = {
    {"m_pNodeList", &VWFarmHelpLog::m_pNodeList},
    {"onMenuClose", &VWFarmHelpLog::exit},
};

Ref<VWFarmHelpLog> VWFarmHelpLog::createFromCCB(const std::vector<FarmWater::Entry>& log) {
    const Ref<VWFarmHelpLog> dialog = loadView<VWFarmHelpLog>("farm_help_log.ccbi");
    // Count and fill each keep a copy of the log, since the list asks them after the caller's
    // vector may be gone.
    listFitting(dialog->m_pNodeList, {.cell = {700, 55},
                                      .count = [log] { return std::ssize(log); },
                                      .file = "farm_help_log_cell",
                                      .fill = [log](At row, int index) { showWatering(row, log[index]); }});
    return dialog;
}
