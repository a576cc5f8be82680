/*
 * Lists the members of a guild and lets those with the right to it transfer the chair, appoint a
 * vice chairman or expel. An action takes two steps, joined by m_action: a menu button picks it in
 * toggle(), then the button on a member's row asks in askAbout() and acts in carryOut(). relist()
 * refills m_members, updates the table and drops a picked action that the player may no longer do.
 */
#include "Classes/Modules/Guild/Members/VGuildMember.h"

#include <utility>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Age.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Players/PlayerRow.h"
#include "engine/scene/Bindings.h"
#include "libs/UI/UITool.h"
#include "libs/richtext/AsWritten.h"

namespace {

struct ActionWords {
    const char *caption, *question;
};
// Indexed by the value of MGuild::Action, so the entries must keep the order of that enum, and a
// new action needs its entry here. The first is for None, whose caption fill() looks up while
// nothing is picked.
constexpr ActionWords WordsOfActions[] = {{"", ""},
                                          {"转让", "是否确定将会长转让给 %1% ?"},
                                          {"任命", "是否确定任命 %1% 为副会长?"},
                                          {"踢出", "是否确定将 %1% 踢出公会?"}};

}  // namespace

const ViewBindings<VGuildMember> VGuildMember::bindings = {
    {"m_pMenuItemOrder", &VGuildMember::m_pMenuItemOrder},
    {"m_pNodeTable", &VGuildMember::m_pNodeTable},
    {"m_pLabelPrompt", &VGuildMember::m_pLabelPrompt},
    {"m_pMenuItemChairman", &VGuildMember::m_pMenuItemChairman},
    {"m_pMenuItemVice", &VGuildMember::m_pMenuItemVice},
    {"m_pMenuItemExpel", &VGuildMember::m_pMenuItemExpel},
    {"onMenuBack", &VGuildMember::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuOrder", &VGuildMember::onMenuOrder},
    {"onMenuChairman", &VGuildMember::onMenuChairman},
    {"onMenuVice", &VGuildMember::onMenuVice},
    {"onMenuExpel", &VGuildMember::onMenuExpel},
};

void VGuildMember::build() {
    m_table = addGuildList(m_pNodeTable, {"guild_member_cell", 124, [this] { return std::ssize(m_members); },
                                          [this](At row, int i) { fill(row, m_members[i]); }});
    // Nothing is listed yet, so there is no position to keep. Later runs by the model keep it, so
    // that the reader doesn't lose their place.
    relist(false);
    followModel([this] { relist(true); });
}

// The mere presence of "guild_id" decides. A page opened with the own guild's id counts as a
// foreign one too, and hides the actions and the friend buttons.
bool VGuildMember::myGuild() const { return !value().has("guild_id"); }

std::string VGuildMember::guild() const {
    return myGuild() ? MGuild::guildId() : value()["guild_id"].asText();
}

void VGuildMember::relist(bool keepsPosition) {
    using enum MGuild::Action;
    // The player's role may have changed since the action was picked, so this comes before the
    // prompt and the rows are drawn from it.
    if (!MGuild::mayDo(m_action)) m_action = None;
    at(m_pMenuItemChairman).visible(myGuild() && MGuild::mayDo(Transfer));
    at(m_pMenuItemVice).visible(myGuild() && MGuild::mayDo(Appoint));
    at(m_pMenuItemExpel).visible(myGuild() && MGuild::mayDo(Expel));
    at(m_pLabelPrompt).visible(m_action != None);
    at(m_pMenuItemOrder, 0).text(m_order.name());
    const MGuild::Ids before = std::exchange(m_members, MGuild::membersOfGuild(guild(), m_order.value()));
    // Only the sizes are compared. If 30 members are still 30, a refresh will do even when some
    // changed places, as rows are filled by index. With keepsPosition false the table revalidates
    // in any case.
    const bool staysAsItIs = keepsPosition && before.size() == m_members.size();
    staysAsItIs ? m_table->refresh() : m_table->revalidate(keepsPosition);
}

void VGuildMember::fill(At row, const std::string& uid) {
    enum { Player, Role, Strength, Points, Friend, Act, StrengthCaption, PointsCaption };
    const int role = MGuild::roleOfMemberOfGuild(guild(), uid);
    const bool isPicking = m_action != MGuild::Action::None;
    PlayerLine line = PlayerLine::of(uid, textOfAge(MGuild::lastVisitOfMember(uid)));
    // While a member is being picked, the empty function keeps a tap on the player from doing
    // anything.
    if (isPicking) line.pressed = [] {};
    showPlayer(row.child(Player), line);
    row.child(Role).visible(role == MGuild::Chairman || role == MGuild::Vice).text(MGuild::nameOfRole(role));
    row.child(Strength).text(MGuild::strengthOfMember(uid));
    row.child(Points).text(MGuild::GPOfMemberOfGuild(guild(), uid));
    row.child(Friend).visible(myGuild() && !isPicking && uid != MPlayerData::UID()).pressed([uid] {
        MFriend::showApproach(uid);
    });
    row.child(Friend, 0).text(MLanguage::getString(MFriend::isFriend(uid) ? "留言" : "加好友"));
    // mayDo() is asked about this very member and role, so the button appears only on rows that
    // the picked action fits.
    row.child(Act).visible(MGuild::mayDo(m_action, uid, role)).pressed([=, this] { askAbout(uid); });
    row.child(Act, 0).text(MLanguage::getString(WordsOfActions[static_cast<int>(m_action)].caption));
    // Half opacity on the rest of the row lets the action's button stand out. The friend button
    // needs none, being hidden meanwhile.
    for (const int part : {Player, Role, Strength, Points, StrengthCaption, PointsCaption})
        UITool::setOpacityWith(row.child(part).node(), isPicking ? 128 : 255);
}

void VGuildMember::toggle(MGuild::Action action) {
    // A second press on the same button drops the action: Expel after Expel gives None, Expel
    // after Appoint gives Expel.
    m_action = m_action == action ? MGuild::Action::None : action;
    relist(true);
}

void VGuildMember::askAbout(const std::string& uid) {
    const char* question = WordsOfActions[static_cast<int>(m_action)].question;
    // The callback gets its own copy of the action. relist() may reset m_action while the question
    // is open, and what is done must match what was asked.
    confirm(MLanguage::getString(question, {asWritten(OtherPlayers::nameOfUID(uid))}),
            ForView<>(this, [uid, action = m_action](VGuildMember& page) { page.carryOut(action, uid); }));
}

void VGuildMember::carryOut(MGuild::Action action, const std::string& uid) {
    // The action stays picked until the request is done, and is cleared only then.
    const ForView<> done{this, [](VGuildMember& page) { page.m_action = MGuild::Action::None; }};
    if (action == MGuild::Action::Expel) return MGuild::expel(uid, done);
    if (action == MGuild::Action::Appoint) return MGuild::appoint(uid, MGuild::Vice, done);
    // What remains is the transfer, which is an appointment to chairman. It asks a second time
    // because the player gives up their own office by it.
    confirm("转让会长后将失去公会管理资格，是否确定？",
            [=] { MGuild::appoint(uid, MGuild::Chairman, done); });
}

void VGuildMember::onMenuChairman() { toggle(MGuild::Action::Transfer); }

void VGuildMember::onMenuVice() { toggle(MGuild::Action::Appoint); }

void VGuildMember::onMenuExpel() { toggle(MGuild::Action::Expel); }

void VGuildMember::onMenuOrder() {
    // Another order moves the members about, so the old position would mean nothing.
    m_order.ask(*this, [this] { relist(false); });
}

void VGuildMember::onMenuBack() {
    if (!wayBack()) return GuildPage::onMenuBack();
    MGuild::showManager();
    orBackToHub();
}
