/*
 * Shows the award lines in a table and lets the player take one or all. Both buttons send their
 * request through MAward with the callback of closingWithIt, which stores the reply in m_taken and
 * closes the list. The callback given to createFromCCB then gets m_taken as the list leaves.
 */
#include "Classes/Modules/Town/Notification/Award/VWAward.h"

#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/Widgets/Awards/VWElement.h"

const ViewBindings<VWAward> VWAward::bindings = {
    {"m_pNodeList", &VWAward::m_pNodeList},
    {"m_pNodeEmpty", &VWAward::m_pNodeEmpty},
    {"m_pMenuItemClose", &VWAward::m_pMenuItemClose},
    {"m_pMenuItemTakeAll", &VWAward::m_pMenuItemTakeAll},
    {"onMenuClose", &VWAward::exit},
    {"onMenuTakeAll", &VWAward::onMenuTakeAll},
};

Ref<VWAward> VWAward::createFromCCB(ForView<JsonValue> closed) {
    const Ref<VWAward> list = loadView<VWAward>("notification_award.ccbi");
    // Runs however the list is closed. m_taken is still null if the player just closed it, and
    // that is how the caller tells the two cases apart. The bare pointer keeps the list from
    // holding itself.
    if (list) list->tellWhenLeft([list = list.get(), closed] { closed(list->m_taken); });
    return list;
}

void VWAward::onLoaded() {
    // A copy, because setMails clears MAward's lines when mails change, and the table must go on
    // matching its rows while it is open.
    m_lines = MAward::lines();
    at(m_pNodeEmpty).visible(m_lines.empty());
    at(m_pMenuItemTakeAll).ready(!m_lines.empty());
    UITable::create({.size = {970, 450},
                     .cell = {970, 150},
                     .count = [this] { return std::ssize(m_lines); },
                     .file = "notification_award_cell",
                     .fill = [this](At cell, int index) { fill(cell, m_lines[index]); },
                     .style = 1,
                     .bar = "ui/common/gundongtiao.png"})
        ->addTo(m_pNodeList);
}

void VWAward::fill(At cell, const MAward::Line& line) {
    if (auto* icon = cell.child(0).as<VWElement>()) {
        icon->setElement(line.award);
        icon->setShowTips(false);
    }
    cell.child(1).text(line.award.name());
    cell.child(2).text(line.from);
    cell.child(3).text(line.sent);
    // A mail without words of its own shows the award's description in their place, in the plainer
    // style.
    const bool isThing = line.words.empty();
    fitText(cell.child(4).style(isThing ? "ink" : "stress"), isThing ? line.award.desc() : line.words, 22);
    cell.child(5, 0).pressed([this, line] { onMenuTake(line); });
}

ForView<JsonValue> VWAward::closingWithIt() {
    return {this, [](VWAward& list, const JsonValue& taken) {
                // Stored before exit, as the callback on leaving reads it.
                list.m_taken = taken;
                list.exit();
            }};
}

void VWAward::onMenuTake(const MAward::Line& line) {
    // While the list is closing, a further tap must not ask for another award: its result would
    // come too late to be shown.
    if (!isLeaving()) MAward::take(line, closingWithIt());
}

void VWAward::onMenuTakeAll() {
    if (!isLeaving()) MAward::takeAll(closingWithIt());
}
