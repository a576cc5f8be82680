/*
 * Shows one player's card: the player's own when the uid is empty, otherwise another's from what
 * OtherPlayers knows. onEnter decides once which parts are visible, fills them by showMyself() or
 * showFriendOrApply(), and lets the panel rise from below. On the own card m_motto is the text
 * last shown or saved, and comparing the edit box with it tells whether something has been typed.
 * The buttons for closing, the guild and the invitation send a changed motto before they lead on.
 */
#include "Classes/Modules/Player/PlayerData/VPlayerDataWidget.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/Modules/Tasks/InviteCode/MInviteCode.h"
#include "engine/core/Text.h"
#include "engine/time/Actions.h"
#include "libs/UI/UIBar.h"

namespace {

constexpr Vec2 BelowStage{0, -720};
constexpr double RiseSeconds = 0.2;

// Friends are made on one server only. Of a player who names none nothing speaks against it.
bool mayBecomeFriend(const std::string& uid) {
    // Only the number at the front of this text is compared with the present server's.
    const std::string server = OtherPlayers::serverIdOfUID(uid);
    return uid != MPlayerData::UID() && !MFriend::isFriend(uid) &&
           (server.empty() || leadingInt(server) == MGameServer::getServerNum());
}

}  // namespace

const ViewBindings<VPlayerDataWidget> VPlayerDataWidget::bindings = {
    {"m_pNodePanel", &VPlayerDataWidget::m_pNodePanel},
    {"m_pNodeOwn", &VPlayerDataWidget::m_pNodeOwn},
    {"m_pNodeCode", &VPlayerDataWidget::m_pNodeCode},
    {"m_pNodeInvite", &VPlayerDataWidget::m_pNodeInvite},
    {"m_pNodeAdd", &VPlayerDataWidget::m_pNodeAdd},
    {"m_pLabelPlayerName", &VPlayerDataWidget::m_pLabelPlayerName},
    {"m_pLabelName", &VPlayerDataWidget::m_pLabelName},
    {"m_pLabelLv", &VPlayerDataWidget::m_pLabelLv},
    {"m_pLabelLvProgress", &VPlayerDataWidget::m_pLabelLvProgress},
    {"m_pLabelGetGP", &VPlayerDataWidget::m_pLabelGetGP},
    {"m_pLabelGuildName", &VPlayerDataWidget::m_pLabelGuildName},
    {"m_pLabelInviteCode", &VPlayerDataWidget::m_pLabelInviteCode},
    {"m_pLabelSign", &VPlayerDataWidget::m_pLabelSign},
    {"m_pSpriteLeader", &VPlayerDataWidget::m_pSpriteLeader},
    {"m_pSpriteNature", &VPlayerDataWidget::m_pSpriteNature},
    {"m_pSpriteCareer", &VPlayerDataWidget::m_pSpriteCareer},
    {"m_pSpriteLvProgress", &VPlayerDataWidget::m_pSpriteLvProgress},
    {"m_pStars", &VPlayerDataWidget::m_pStars},
    {"m_pMenuItemGuild", &VPlayerDataWidget::m_pMenuItemGuild},
    {"m_pEditSign", &VPlayerDataWidget::m_pEditSign},
    {"onMenuCLose", &VPlayerDataWidget::onMenuCLose},
    {"onMenuGuild", &VPlayerDataWidget::onMenuGuild},
    {"onMenuInvite", &VPlayerDataWidget::onMenuInvite},
    {"onMenuAdd", &VPlayerDataWidget::onMenuAdd},
};

void VPlayerDataWidget::showFor(const std::string& uid) {
    if (const auto card = createFromCCB())
        card->show(uid.empty() ? JsonValue() : JsonValue::object({{"uid", uid}}), {.zOrder = 101});
}

void VPlayerDataWidget::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    const bool isOwn = uid().empty(), hasInvitations = !GameTerms::isSwitchedOff(GameTerms::inviteOfStem());
    m_pNodeOwn->setVisible(isOwn);
    m_pNodeCode->setVisible(hasInvitations);
    m_pNodeInvite->setVisible(isOwn && hasInvitations);
    // A card opened with the player's own uid takes the path for others, and mayBecomeFriend()
    // still refuses the button there.
    m_pNodeAdd->setVisible(!isOwn && mayBecomeFriend(uid()));
    isOwn ? showMyself() : showFriendOrApply();

    // The panel waits below for 0.2 seconds and rises for 0.2, so it rests after 0.4; showMyself()
    // times the experience bar by the same sum.
    m_pNodePanel->setPosition(BelowStage);
    m_pNodePanel->run(act::sequence({act::wait(RiseSeconds), act::moveTo(RiseSeconds, {})}));
}

void VPlayerDataWidget::showMyself() {
    // Must come before showLeader(), which compares the hero's name with this label.
    at(m_pLabelPlayerName).text(MPlayerData::name());
    showLeader(MHero::idOfKey(MFormation::leader()), OtherPlayers::protagonistName());
    at(m_pLabelLv).text(formatText("LV:%1%", {MPlayerData::level()}));
    at(m_pLabelGetGP).text(MPlayerData::strength());
    at(m_pLabelGuildName).text(MPlayerData::clan_name()).color({255, 237, 187});
    at(m_pMenuItemGuild).visible(!MPlayerData::clan_name().empty());
    at(m_pLabelInviteCode).text(MPlayerData::getCode());
    showMotto();
    followModel([this] { showMotto(); });  // A new one may still be on its way.

    // At the top level needed is 0, which gives the label its other text and ends the method
    // before a bar is made.
    const Amount exp = MPlayerData::exp(), needed = MPlayerData::expOfUpgrade();
    at(m_pLabelLvProgress)
        .text(needed > 0 ? formatText("%1%/%2%", {exp, needed}) : MLanguage::getString("已满级"));
    if (needed == 0) return;  // At the top level the bar stays full.
    const Ref<Bar> bar = makeBar(m_pSpriteLvProgress);
    // Empty at first, so that the later fill is seen to run from 0 up to exp.
    fillBar(bar, 0, needed);
    // When the card has come to rest.
    once(2 * RiseSeconds, "experience", [=] { fillBar(bar, exp, needed, RiseSeconds); });
}

void VPlayerDataWidget::showMotto() {
    const std::string known = MPlayerData::getPlayerSign();
    // With "A" in m_motto, a known "B" is shown only while the box still says "A".
    if (known == m_motto || m_pEditSign->text() != m_motto) return;  // Nor is a word lost that is half typed.
    m_motto = known;
    m_pEditSign->setText(m_motto);
}

void VPlayerDataWidget::sendMotto() {
    const std::string typed = m_pEditSign->text();
    if (typed == m_motto) return;
    // m_motto changes only when the callback runs, and to the text that was sent, not to what the
    // box holds by then. Until that moment another call sends the motto again.
    MPlayerData::setPlayerSign(typed, {this, [typed](VPlayerDataWidget& card) { card.m_motto = typed; }});
}

void VPlayerDataWidget::showFriendOrApply() {
    const std::string other = uid();
    // Set ahead of showLeader() for the same comparison as on the own card.
    at(m_pLabelPlayerName).text(OtherPlayers::nameOfUID(other));
    showLeader(OtherPlayers::leaderOfUID(other), OtherPlayers::protagonistNameOfUID(other));
    at(m_pLabelLv).text(formatText("LV:%1%", {OtherPlayers::levelOfUID(other)}));
    at(m_pLabelGetGP).text(OtherPlayers::strengthOfUID(other));
    at(m_pLabelGuildName).text(OtherPlayers::guildNameOfUID(other));
    at(m_pLabelInviteCode).text(OtherPlayers::codeOfUID(other));
    at(m_pLabelSign).text(OtherPlayers::signatureOfUID(other));
}

void VPlayerDataWidget::showLeader(const std::string& id, const std::string& name) {
    // A leader who is not known leaves the pictures, name and stars as the layout has them.
    if (id.empty()) return;
    at(m_pSpriteLeader).picture(MHero::pathImgOfId(id));
    at(m_pSpriteCareer).picture(MHero::careerIconOfId(id));
    at(m_pSpriteNature).picture(MHero::natureImgOfId(id));
    // The player's own hero bears the name that stands beside it.
    at(m_pLabelName).text(name).visible(name != m_pLabelPlayerName->text());
    // A grade below 1 still gets one star.
    m_pStars->setGrade(std::max(1, MHero::gradeOfId(id)));
}

void VPlayerDataWidget::onMenuCLose() {
    // A second press while the panel slides away does nothing, so the motto is not sent twice and
    // the slide does not start over.
    if (std::exchange(m_isClosing, true)) return;
    // Typing ends before the text is read, so nothing can be added that would not be sent.
    m_pEditSign->setEnabled(false);
    sendMotto();
    // The card may be closed while it is still rising, and two moves at once would pull the panel
    // both ways.
    m_pNodePanel->stopActions();
    m_pNodePanel->run(act::sequence({act::moveTo(RiseSeconds, BelowStage), act::call([this] { exit(); })}));
}

void VPlayerDataWidget::onMenuGuild() {
    sendMotto();
    MGuild::showGuild();
}

void VPlayerDataWidget::onMenuInvite() {
    sendMotto();
    MInviteCode::instance()->showView();
}

// Sends no motto, since onEnter shows this button only on the cards of others.
void VPlayerDataWidget::onMenuAdd() { MFriend::showApproach(uid()); }
