/*
 * Lists a guild's members for one war and, before the fight, lets the chairman choose who defends.
 * The filter and order choices go through relist, which fetches the ids anew, while picks and
 * model changes go through refresh, which redraws the same rows. A hand-made choice lives in
 * m_picked until the model answers setVersusLineup or the right to choose ends. defenders() hides
 * that difference from the rows, the counter and the buttons.
 */
#include "Classes/Modules/Guild/Versus/VGuildVersusStrategy.h"

#include <algorithm>

#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/scene/Bindings.h"

const ViewBindings<VGuildVersusStrategy> VGuildVersusStrategy::bindings = {
    {"m_pWMenu", &VGuildVersusStrategy::m_pWMenu},
    {"m_pLabelTitle", &VGuildVersusStrategy::m_pLabelTitle},
    {"m_pMenuItemFilter", &VGuildVersusStrategy::m_pMenuItemFilter},
    {"m_pMenuItemOrder", &VGuildVersusStrategy::m_pMenuItemOrder},
    {"m_pNodeTable", &VGuildVersusStrategy::m_pNodeTable},
    {"m_pNodeEmpty", &VGuildVersusStrategy::m_pNodeEmpty},
    {"m_pLabelCount", &VGuildVersusStrategy::m_pLabelCount},
    {"m_pMenuItemAuto", &VGuildVersusStrategy::m_pMenuItemAuto},
    {"m_pMenuItemManual", &VGuildVersusStrategy::m_pMenuItemManual},
    {"m_pMenuItemOK", &VGuildVersusStrategy::m_pMenuItemOK},
    {"onMenuBack", &VGuildVersusStrategy::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuFilter", &VGuildVersusStrategy::onMenuFilter},
    {"onMenuOrder", &VGuildVersusStrategy::onMenuOrder},
    {"onMenuAuto", &VGuildVersusStrategy::onMenuAuto},
    {"onMenuManual", &VGuildVersusStrategy::onMenuManual},
    {"onMenuOK", &VGuildVersusStrategy::onMenuOK},
};

// The order matters: m_guild, m_war and m_hasStarted feed the list, and relist needs both the
// chosen log and the table.
void VGuildVersusStrategy::build() {
    const int day = value()["day"].asInt();
    if (m_pWMenu) m_pWMenu->setCityVisible(false);
    m_guild = value()["guild_id"].asText();
    m_war = MGuild::versusOfDay(day).id;
    // Day -1 has been fought and day 1 has not; day 0 depends on the clock. The answer is kept as
    // it was when the page opened.
    m_hasStarted = day < 0 || (day == 0 && MGuild::isVersusStart());
    if (m_hasStarted) m_log.chooseForNow(MGuild::Defences);
    at(m_pLabelTitle).text(MGuild::nameOfGuild(m_guild));
    at(m_pMenuItemFilter).visible(m_hasStarted);
    m_table = addGuildList(m_pNodeTable,
                           {"guild_versus_strategy_cell", 124, [this] { return std::ssize(m_members); },
                            [this](At row, int i) { fill(row, m_members[i]); }});
    relist();
    followModel([this] { refresh(); });
    // The right to choose can end while the page is open, for instance when the fight starts, so a
    // choice in progress is dropped within about a second.
    everySecond(*this, [this] {
        if (m_picked && !maySetDefence()) endPicking();
    });
}

// The fight has begun.
void VGuildVersusStrategy::endPicking() {
    m_picked.reset();
    refresh();
}

// The choice's value is cast straight to the enum, so the names given to m_log must stand in the
// order of MGuild::Log.
MGuild::Log VGuildVersusStrategy::log() const { return static_cast<MGuild::Log>(m_log.value()); }

// It is set for the war whose fight comes next, whichever the player looks at.
bool VGuildVersusStrategy::maySetDefence() const {
    // All of these must hold: the fight has not begun, neither at opening nor now, this war is the
    // next one to be fought, the guild is the player's own, and the player is its chairman.
    return !m_hasStarted && !MGuild::isVersusStart() && m_war == MGuild::versusOfNextFight().id &&
           m_guild == MGuild::guildId() && MGuild::role() == MGuild::Chairman;
}

// A pick in progress, even an empty one, takes the place of the lineup the model holds.
MGuild::Ids VGuildVersusStrategy::defenders() const {
    return m_picked ? *m_picked : MGuild::lineupOfVersus(m_guild);
}

// In a small guild with all who may defend; where nobody may, the picking says why.
bool VGuildVersusStrategy::isDefenceFull() const {
    // The automatic choice serves as the measure of how many can defend. If it finds 3 members, 3
    // defenders are enough, although the label still counts against DefenderCount.
    const auto most = std::ssize(MGuild::automaticDefence(m_members));
    return most > 0 && std::ssize(defenders()) >= most;
}

// Attacks list the members at war and defences those of the lineup, both in the chosen order. The
// table is told to revalidate because the number of rows may have changed.
void VGuildVersusStrategy::relist() {
    m_members = log() == MGuild::Attacks ? MGuild::membersOfVersus(m_guild, m_order.value())
                                         : MGuild::membersOfVersusLineup(m_guild, m_order.value());
    at(m_pNodeEmpty).visible(m_members.empty());
    at(m_pMenuItemFilter, 0).text(m_log.name());
    at(m_pMenuItemOrder, 0).text(m_order.name());
    m_table->revalidate(false);
    showButtons();
}

void VGuildVersusStrategy::refresh() {
    m_table->refresh();
    showButtons();
}

void VGuildVersusStrategy::showButtons() {
    at(m_pMenuItemAuto).visible(maySetDefence());
    at(m_pMenuItemManual).visible(maySetDefence());
    // The confirm button exists during a pick alone, and becomes ready once the defence is full.
    at(m_pMenuItemOK).visible(m_picked.has_value()).ready(isDefenceFull());
    at(m_pLabelCount)
        .text(MLanguage::getString("迎战成员 %1%/%2%", {std::ssize(defenders()), MGuild::DefenderCount}));
}

void VGuildVersusStrategy::fill(At row, const std::string& uid) {
    enum { Player, Strength, Caption, Marks, Defends, Set, Detail, Defended };
    constexpr const char* PicturesOfMarks[] = {"ui/guild/guild_zj_3.png", "ui/guild/guild_zj_1.png",
                                               "ui/guild/guild_zj_2.png"};
    const bool isAttack = log() == MGuild::Attacks, defends = std::ranges::count(defenders(), uid) > 0;
    // The number of marks differs: attacks are limited by one maximum, defences by the other.
    const int bouts = isAttack ? MGuild::maxTimesOfVersus() : MGuild::maxTimesOfEnemey();
    showGuildMember(row.child(Player), uid);
    row.child(Strength).text(MGuild::strengthOfVersus(m_guild, uid));
    row.child(Caption).text(isAttack
                                ? MLanguage::getString("战点 %1%", {MGuild::GPOfMemberOfGuild(m_guild, uid)})
                                : m_log.name());
    row.child(Marks).firstChildren(bouts);
    // The mark is an index into the three pictures, so it must lie within 0 to 2; a mark of 1
    // shows guild_zj_1.png.
    for (int bout = 0; bout < bouts; ++bout)
        row.child(Marks, bout).picture(PicturesOfMarks[MGuild::markOfMember(log(), m_guild, uid, bout)]);
    // Being a defender is shown by one node before the fight and by another after its start, never
    // by both.
    row.child(Defends).visible(!m_hasStarted && defends);
    row.child(Defended).visible(m_hasStarted && defends);
    // The button goes away for members already chosen and for everyone once the defence is full,
    // so neither a duplicate nor a surplus pick can start here.
    row.child(Set).visible(maySetDefence() && !defends && !isDefenceFull()).pressed([=, this] { pick(uid); });
    row.child(Detail).visible(m_hasStarted).pressed([=, this] {
        MGuild::showVersusLog(log(), m_guild, uid);
    });
}

// Outside the picking by hand it begins that, with this member.
void VGuildVersusStrategy::pick(const std::string& uid) {
    // A null refusal means the member may defend; otherwise its text is shown and nothing changes.
    if (const char* refusal = MGuild::whyNoDefender(uid)) return toast(refusal);
    // The new list starts empty, not from the saved lineup: with two saved defenders, the first
    // pick leaves one on show.
    if (!m_picked) m_picked.emplace();
    m_picked->push_back(uid);
    refresh();
}

void VGuildVersusStrategy::send(const MGuild::Ids& defenders) {
    // The pick is dropped in the callback, not at sending, so the chosen members stay marked while
    // the request is under way.
    MGuild::setVersusLineup(defenders, {this, [](VGuildVersusStrategy& page) { page.m_picked.reset(); }});
}

void VGuildVersusStrategy::onMenuManual() {
    // This empties the list even during a pick, so pressing again starts over.
    m_picked.emplace();
    refresh();
}

// Sends the automatic choice at once, without passing through m_picked or the confirm button.
void VGuildVersusStrategy::onMenuAuto() { send(MGuild::automaticDefence(m_members)); }

void VGuildVersusStrategy::onMenuOK() {
    // Fullness is tested again here, and a short list gets a hint instead of being sent.
    isDefenceFull() ? send(defenders()) : toast(MLanguage::remarks1_Of_StringServer("guild_pk_compo"));
}

void VGuildVersusStrategy::onMenuFilter() {
    m_log.ask(*this, [this] { relist(); });
}

void VGuildVersusStrategy::onMenuOrder() {
    m_order.ask(*this, [this] { relist(); });
}

void VGuildVersusStrategy::onMenuBack() {
    // A page that opened this one may have left a way back, as the schedule does; without one the
    // war's page opens.
    wayBack().orElse(MGuild::showVersus)();
    orBackToHub();
}
