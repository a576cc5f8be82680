/*
 * Lists the offers of an exchange activity, one row for each step, and opens the dialog for the
 * one that is tapped. The choice is kept in m_step, from which openDuihuan takes it, so that the
 * dialog can be opened again without another tap.
 */
#include "Classes/Modules/Activities/Activity/Exchange/VWActivity_personal.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Activities/Activity/Exchange/ExchangeFormula.h"
#include "Classes/Modules/Activities/Activity/Exchange/VWActivity_personal_kuang.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/ViewBase/Toolbox.h"

const ViewBindings<VWActivity_personal> VWActivity_personal::bindings = {
    {"m_pNodeList", &VWActivity_personal::m_pNodeList},
};

void VWActivity_personal::refresh() {
    constexpr float RowHeight = 130;
    // The table is built once; later calls only have it fill its rows anew, and these read the
    // activity as it is then.
    if (m_table) return m_table->refresh();
    if (!m_pNodeList) return;
    m_table = listRows(m_pNodeList, {.cell = {0, RowHeight},
                                     .count = [this] { return activity().steps(); },
                                     .file = "city_hd_personal_cell",
                                     .fill = [this](At cell, int step) { fill(cell, step); }});
}

void VWActivity_personal::fill(At cell, int step) {
    enum { Formula, Words, Button };
    enum { Name, Left };  // Of the words.
    const int left = activity().exchangesLeft(step);
    showFormula(cell.child(Formula), activity(), step);
    cell.child(Words, Name).text(activity().nameOf(step));
    cell.child(Words, Left)
        .text(MLanguage::getString("剩余") + std::to_string(left))
        .style(activity().canClaim(step) ? "good" : "bad");
    // Depends on the exchanges left alone, whereas the colour above also depends on the costs: an
    // offer the player can't afford yet still opens its dialog.
    cell.child(Button).ready(left > 0).pressed([=, this] {
        m_step = step;
        openDuihuan();
    });
}

void VWActivity_personal::openDuihuan() {
    // One dialog at a time: while the last is still up, a further call is dropped.
    if (m_dialog && !m_dialog->isGone()) return;
    if (activity().exchangesLeft(m_step) < 1) return toast("已兑换完毕！");
    const Ref<VWActivity_personal_kuang> dialog = VWActivity_personal_kuang::createFromCCB();
    if (!dialog) return;
    m_dialog = dialog.get();
    dialog->show(JsonValue::object({{"key", activity().key()}, {"step", m_step}}),
                 {.zOrder = 2, .tag = VWActivity_personal_kuang::Tag});
}
