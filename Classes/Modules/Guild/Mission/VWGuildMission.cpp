/*
 * Runs a dialog with two tabs, the missions and the dungeon. build() makes the tabs, the dungeon's
 * widget and the table of missions, in that order, before anything is filled. loadTab() just
 * switches which half is visible, while revalidate() brings the model's figures and mission ids
 * into the view and runs again when the model changes. The rows read m_missions, which
 * revalidate() replaces.
 */
#include "Classes/Modules/Guild/Mission/VWGuildMission.h"

#include <utility>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/MGuildMission.h"
#include "Classes/Modules/Guild/Mission/VWGuildLevel.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "engine/core/Text.h"
#include "engine/time/Actions.h"

const ViewBindings<VWGuildMission> VWGuildMission::bindings = {
    {"m_pLabelTitle", &VWGuildMission::m_pLabelTitle},
    {"m_pNodeTabs", &VWGuildMission::m_pNodeTabs},
    {"m_pSpriteManager", &VWGuildMission::m_pSpriteManager},
    {"m_pNodeMission", &VWGuildMission::m_pNodeMission},
    {"m_pLabelCount", &VWGuildMission::m_pLabelCount},
    {"m_pMenuItemRefresh", &VWGuildMission::m_pMenuItemRefresh},
    {"m_pPrice", &VWGuildMission::m_pPrice},
    {"m_pNodeTable", &VWGuildMission::m_pNodeTable},
    {"m_pLabelPrompt", &VWGuildMission::m_pLabelPrompt},
    {"m_pNodeComplete", &VWGuildMission::m_pNodeComplete},
    {"m_pStamp", &VWGuildMission::m_pStamp},
    {"m_pMenuItemAward", &VWGuildMission::m_pMenuItemAward},
    {"m_pNodeLevel", &VWGuildMission::m_pNodeLevel},
    {"onMenuClose", &VWGuildMission::exit},
    {"onMenuRefresh", &VWGuildMission::onMenuRefresh},
    {"onMenuAward", &VWGuildMission::onMenuAward},
};

void VWGuildMission::build() {
    // The mission tab passes without asking the gate. For the dungeon, a closed gate shows its
    // prompt and the answer is false.
    const auto allows = [](int tab) {
        const bool isOpen = tab == MissionTab || Gates::GuildActivities.isOpen();
        if (!isOpen) toast(Gates::GuildActivities.prompt());
        return isOpen;
    };
    // A true "level" in the dialog's value starts it on the dungeon; otherwise the missions come
    // first.
    m_tabs = Tabs::create({.names = {"公会任务", "公会副本"},
                           .step = {0, -76},
                           .current = value()["level"].toBool() ? DungeonTab : MissionTab,
                           .allows = allows,
                           .chosen = [this](int) { loadTab(); }});
    m_pNodeTabs->addChild(m_tabs);
    at(m_tabs->buttonAt(DungeonTab)).ready(Gates::GuildActivities.isOpen());
    at(m_pSpriteManager).picture(MGuild::imageOfManager());
    if (const auto dungeon = VWGuildLevel::createFromCCB()) dungeon->addTo(m_pNodeLevel);
    at(m_pMenuItemAward).run(act::wiggle());
    // Both callbacks read m_missions through `this` when they are called, so the table can be made
    // while the list is still empty.
    m_table =
        addGuildList(m_pNodeTable, {"guild_mission_cell", 128, [this] { return std::ssize(m_missions); },
                                    [this](At row, int i) { fill(row, m_missions[i]); }});
    // This needs m_tabs and m_table: it sets dots on the tab buttons and ends by updating the
    // table.
    revalidate();
    loadTab();
    followModel([this] { revalidate(); });
}

void VWGuildMission::loadTab() {
    const bool showsMissions = m_tabs->current() == MissionTab;
    at(m_pLabelTitle).text(MLanguage::getString(showsMissions ? "公会任务" : "公会副本"));
    at(m_pNodeMission).visible(showsMissions);
    at(m_pNodeLevel).visible(!showsMissions);
}

void VWGuildMission::revalidate() {
    const int done = MGuildMission::timesOfComplete(), needed = MGuildMission::timesOfCompleteMax();
    // Reaching the number is enough, and going past it counts too: with 5 needed, 5 and 6 both
    // swap the list, the prompt and the refresh button for the completed view, while 4 keeps them.
    const bool isReached = done >= needed;
    at(m_pLabelCount).text(formatText("%1%/%2%", {done, needed}));
    for (Node* part : std::initializer_list<Node*>{m_pLabelPrompt, m_pNodeTable, m_pMenuItemRefresh})
        at(part).visible(!isReached);
    at(m_pMenuItemAward).visible(MGuildMission::canTakeFinalAward());
    at(m_pNodeComplete).visible(isReached);
    // exchange() stores the new state and returns the old one, so the stamp falls just on the step
    // from false to true. Later calls with the goal still reached leave it alone, and a return to
    // false arms it again. It is hidden at first, so that its fourfold size isn't seen during the
    // wait of 0.3.
    if (!std::exchange(m_isStamped, isReached) && isReached)  // It falls when the dialog has grown.
        at(m_pStamp).visible(false).scale(4).run(
            act::sequence({act::wait(0.3), act::show(), act::scaleTo(0.25, 1.2)}));
    showPrice(at(m_pPrice), MGuildMission::costOfReresh());
    // The dot stays while missions are still to be done, and after that until the final award is
    // taken.
    showDot(at(m_tabs->buttonAt(MissionTab)), !isReached || MGuildMission::canTakeFinalAward());
    showDot(at(m_tabs->buttonAt(DungeonTab)), MGuildMission::isDungeonWaiting());
    // The new ids move in and the size of the old list comes out. An equal count takes refresh(),
    // even if the ids differ; a changed one, say 5 to 4, takes revalidate(true). The list must be
    // replaced before either call, as the rows are filled from it.
    const std::size_t before = std::exchange(m_missions, MGuildMission::missions()).size();
    before == m_missions.size() ? m_table->refresh() : m_table->revalidate(true);
}

void VWGuildMission::fill(At row, const std::string& mission) {
    enum { Heading, Desc, Awards, Status };
    // True for a mission that asks for something to be handed in, once that can be done. It
    // changes the button's caption; the press calls go() in both cases.
    const bool isAtHand = MGuildMission::isSubmitMission(mission) && MGuildMission::canSubmitMission(mission);
    row.child(Heading, 0).text(MGuildMission::nameOfMission(mission));
    row.child(Heading, 1).text(MGuildMission::progressOfMisssion(mission));
    row.child(Desc).text(MGuildMission::descOfMission(mission));
    showAwardStrip(row.child(Awards), MGuildMission::awardsOfMission(mission));
    // The mission's status serves as the index of the child to show, so the cell's children must
    // stand in the order of the model's status values.
    const At status = row.child(Status).onlyChild(MGuildMission::statusOfMission(mission));
    status.child(MGuildMission::Running, 0).text(MLanguage::getString(isAtHand ? "交付" : "前往"));
    status.child(MGuildMission::Running).pressed([=, this] {
        // go() may lead elsewhere and release this dialog. The reference keeps it alive until
        // exit() has run.
        const Ref<VWGuildMission> keep(this);
        if (MGuildMission::go(mission)) exit();
    });
    status.child(MGuildMission::Finished).pressed([=, this] {
        MGuildMission::completeMission(mission, {this, [](VWGuildMission&) { toast("奖励已发放"); }});
    });
}

void VWGuildMission::onMenuRefresh() {
    // Owning exactly the fee is enough: with a fee of 50, 50 passes and 49 ends in a toast. The
    // question names the fee read here, while refresh() is called without it.
    const Element fee = MGuildMission::costOfReresh();
    // Until a reply names a fee, it's taken for coins.
    if (fee.owned() < fee.count) return toast(fee.type == Element::None ? "金币不足" : fee.shortage());
    confirm(MLanguage::getString("是否花费 %1% 进行刷新?", {fee.countByRichText()}),
            [] { MGuildMission::refresh(); });
}

void VWGuildMission::onMenuAward() {
    // The dialog closes when the award arrives, not at the press, and the award is then shown in a
    // widget of its own.
    MGuildMission::takeAward({this, [](VWGuildMission& dialog, const JsonValue& award) {
                                  dialog.exit();
                                  if (const auto gain = VWGain::createFromCCB(VWGain::Award))
                                      gain->show(award, {.delay = 0.2});
                              }});
}
