/*
 * Shows the inbox's rows and reports the one the player picks. reload takes a fresh copy of
 * MNotification's rows each time the view is entered and after a message has been deleted. A tap
 * goes to onMenuSelect, which deletes, fetches or closes according to the row's kind. closeWith
 * stores the row in m_choice, and the callback set in createFromCCB hands it over as the list
 * leaves.
 */
#include "Classes/Modules/Town/Notification/VWNotification.h"

#include "Classes/Modules/Town/Notification/MNSystem.h"
#include "Classes/ViewBase/Pieces/Marks.h"

const ViewBindings<VWNotification> VWNotification::bindings = {
    {"m_pNodeList", &VWNotification::m_pNodeList},
    {"m_pNodeEmpty", &VWNotification::m_pNodeEmpty},
    {"m_pMenuItemClose", &VWNotification::m_pMenuItemClose},
    {"onMenuClose", &VWNotification::exit},
};

Ref<VWNotification> VWNotification::createFromCCB(ForView<Choice> closed) {
    const Ref<VWNotification> list = loadView<VWNotification>("notification.ccbi");
    // m_choice is empty when the list was closed without picking a row. The list is held by a bare
    // pointer, as its own callback must not keep it alive.
    if (list) list->tellWhenLeft([list = list.get(), closed] { closed(list->m_choice); });
    return list;
}

void VWNotification::onLoaded() {
    m_table = UITable::create({.size = {670, 450},
                               .cell = {670, 90},
                               .count = [this] { return static_cast<int>(m_rows.size()); },
                               .file = "notification_cell",
                               .fill = [this](At cell, int index) { fill(cell, m_rows[index]); },
                               .style = 1,
                               .bar = "ui/common/gundongtiao.png"});
    m_table->addTo(m_pNodeList);
}

void VWNotification::onEnter() {
    VWidget::onEnter();
    reload();
}

void VWNotification::reload() {
    m_rows = MNotification::rows();
    at(m_pNodeEmpty).visible(m_rows.empty());
    // The table reads its count and cells from m_rows, so it has to be refreshed after they are
    // replaced.
    m_table->revalidate(true);
    m_table->setStyle(0);  // Rows come in once, not whenever one has been deleted.
}

void VWNotification::fill(At cell, const InboxRow& row) {
    const bool isMessage = row.kind == InboxRow::SystemMessage;
    fitText(cell.child(1).style(isMessage ? "stress" : "ink"), row.text, 24);
    cell.child(2).onlyChild(isMessage ? 1 : 0);
    cell.child(3).picture(row.picture);
    // The row is captured as a copy: reload replaces m_rows, and a reference into it would then
    // point to nothing.
    cell.child(0, 0).pressed([this, row] { onMenuSelect(row); });
    if (auto* button = cell.child(0, 0).as<UIMenuItemImage>()) button->setSelectedScale(0.98f);
}

void VWNotification::onMenuSelect(const InboxRow& row) {
    if (isLeaving()) return;
    // The list stays open and reloads once the message is deleted. A row whose mail hasn't come
    // has an empty key, so a tap on it does nothing.
    if (row.kind == InboxRow::SystemMessage)
        MNSystem::deleteMessage(row.message, {this, [](VWNotification& list) { list.reload(); }});
    else if (row.kind == InboxRow::Awards)
        MNotification::getAward({this, [row](VWNotification& list) {
                                     list.setHide(Animation::Fade);  // The awards come in its place.
                                     list.closeWith(row);
                                 }});
    else
        closeWith(row);
}

void VWNotification::closeWith(const InboxRow& row) {
    // Must be set before exit, since the leaving callback reads it.
    m_choice = row;
    exit();
}
