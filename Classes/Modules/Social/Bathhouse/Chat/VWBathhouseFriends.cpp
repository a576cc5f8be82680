/*
 * Shows the friends in a panel that slides in, and hands the chosen one back to the page. list()
 * fetches the uids in order and has the table draw them again; the page calls it too whenever the
 * room reports its members. A press on a row closes the panel first and passes on the uid after
 * that.
 */
#include "Classes/Modules/Social/Bathhouse/Chat/VWBathhouseFriends.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"
#include "Classes/Widgets/Players/PlayerRow.h"
#include "engine/input/Touch.h"

namespace {
enum SpringFriendTag { SpringFriend, SpringWhisper };
}  // namespace

const ViewBindings<VWBathhouseFriends> VWBathhouseFriends::bindings = {
    {"m_pNodePanel", &VWBathhouseFriends::m_pNodePanel},
    {"m_pNodeTable", &VWBathhouseFriends::m_pNodeTable},
    {"m_pNodeEmpty", &VWBathhouseFriends::m_pNodeEmpty},
    {"onMenuClose", &VWBathhouseFriends::exit},
};

VWBathhouseFriends::VWBathhouseFriends()
    : VWidget({.swallow = true,
               .show = Animation::Slide,
               .hide = Animation::Slide,
               .modal = true,
               .shadeOpacity = 110}) {}

Ref<VWBathhouseFriends> VWBathhouseFriends::createFromCCB(ForView<std::string> chosen) {
    const Ref<VWBathhouseFriends> panel = loadView<VWBathhouseFriends>("bathhouse_friends.ccbi");
    // The table belongs to the panel and its functions refer back to it. A plain pointer avoids a
    // circle of references that would keep both alive.
    VWBathhouseFriends* const self = panel.get();
    panel->m_chosen = std::move(chosen);
    panel->m_table =
        UITable::create({.size = panel->m_pNodeTable->size(),
                         .cell = {580, 120},
                         .count = [self] { return std::ssize(self->m_uids); },
                         .file = "bathhouse_friend",
                         .fill = [self](At row, int index) { self->fill(row, self->m_uids[index]); },
                         .bar = "ui/common/tdt.png",
                         .barOffset = 6});
    panel->m_table->addTo(panel->m_pNodeTable);
    // Comes after the table is made, because list() redraws it.
    panel->list();
    return panel;
}

void VWBathhouseFriends::list() {
    // Replaced before the table is redrawn, since its count and rows are read from here.
    m_uids = MBathhouse::friends();
    at(m_pNodeEmpty).visible(m_uids.empty());
    m_table->revalidate(true);
}

void VWBathhouseFriends::touchEnded(Touch& touch) {
    // The start of the touch decides, so a drag that begins on the panel and ends beside it
    // doesn't close it.
    if (!m_pNodePanel->worldBox().contains(touch.start())) exit();
}

void VWBathhouseFriends::fill(At row, const std::string& uid) {
    const bool isPresent = MBathhouse::room().isPresent(uid);
    showPlayer(row.child(SpringFriend),
               PlayerLine::of(uid, MLanguage::getString(isPresent ? "正在泡温泉" : "不在温泉")));
    row.child(SpringWhisper).ready(isPresent).pressed([this, uid] {
        // The panel can still be pressed while it slides out; a second press would otherwise
        // choose again.
        if (isLeaving()) return;
        // Runs once the panel has left, so the page's input line isn't opened beneath it. The
        // function and the uid are copied, as neither the panel nor its list can be counted on by
        // then.
        tellWhenLeft([chosen = m_chosen, uid] { chosen(uid); });
        exit();
    });
}
