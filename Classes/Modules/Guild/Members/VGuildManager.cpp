/*
 * Runs the menu page of the guild, from which the dialogs and pages for badge, terms, members,
 * requests, log and awards open. load() sets captions, visibility and readiness from the player's
 * role and membership, at the start and again through followModel(). Leaving and dissolving pass
 * through warn(), which asks before MGuild is called. The handlers for badge, terms, members and
 * log test checkGuild() themselves, besides the readiness that load() sets.
 */
#include "Classes/Modules/Guild/Members/VGuildManager.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/Joining/VWGuildRecruit.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Members/VGuildBadges.h"
#include "Classes/Modules/Guild/Members/VWGuildInfo.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/ViewBase/Dialogs/VWConfirmWarning.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "engine/scene/Bindings.h"

const ViewBindings<VGuildManager> VGuildManager::bindings = {
    {"m_pSpriteManager", &VGuildManager::m_pSpriteManager},
    {"m_pDriftHead", &VGuildManager::m_pDriftHead},
    {"m_pMenuItemBadge", &VGuildManager::m_pMenuItemBadge},
    {"m_pSpriteBadge", &VGuildManager::m_pSpriteBadge},
    {"m_pMenuItemInfo", &VGuildManager::m_pMenuItemInfo},
    {"m_pMenuItemMember", &VGuildManager::m_pMenuItemMember},
    {"m_pLabelMembers", &VGuildManager::m_pLabelMembers},
    {"m_pMenuItemApply", &VGuildManager::m_pMenuItemApply},
    {"m_pMenuItemLog", &VGuildManager::m_pMenuItemLog},
    {"m_pMenuItemAward", &VGuildManager::m_pMenuItemAward},
    {"m_pMenuItemLeave", &VGuildManager::m_pMenuItemLeave},
    {"m_pMenuItemDissolve", &VGuildManager::m_pMenuItemDissolve},
    {"m_pMenuItemRecruit", &VGuildManager::m_pMenuItemRecruit},
    {"onMenuBack", &VGuildManager::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuBadge", &VGuildManager::onMenuBadge},
    {"onMenuInfo", &VGuildManager::onMenuInfo},
    {"onMenuMember", &VGuildManager::onMenuMember},
    {"onMenuApply", &VGuildManager::onMenuApply},
    {"onMenuLog", &VGuildManager::onMenuLog},
    {"onMenuAward", &VGuildManager::onMenuAward},
    {"onMenuRule", &VGuildManager::onMenuRule},
    {"onMenuLeave", &VGuildManager::onMenuLeave},
    {"onMenuDissolve", &VGuildManager::onMenuDissolve},
    {"onMenuRecruit", &VGuildManager::onMenuRecruit},
};

void VGuildManager::build() {
    // This head is used directly and not through at(), hence its own test for null.
    if (m_pDriftHead) m_pDriftHead->setCityVisible(false);
    load();
    followModel([this] { load(); });
}

void VGuildManager::load() {
    // A vice chairman is neither of the two, and so gets the editing captions but no button to
    // dissolve.
    const bool looksOnly = MGuild::role() == MGuild::Member, isChairman = MGuild::role() == MGuild::Chairman;
    at(m_pSpriteManager).picture(MGuild::imageOfManager());
    showGuildBadge(at(m_pSpriteBadge), MGuild::badge());
    at(m_pMenuItemBadge, 0).text(MLanguage::getString(looksOnly ? "查看徽章" : "设置徽章"));
    at(m_pMenuItemInfo, 0).text(MLanguage::getString(looksOnly ? "查看信息" : "修改信息"));
    at(m_pMenuItemMember, 0).text(MLanguage::getString(looksOnly ? "查看成员" : "成员管理"));
    at(m_pLabelMembers).text(MLanguage::getString("现有成员 %1%/%2%", {MGuild::num(), MGuild::maxNum()}));
    showDotCount(at(m_pMenuItemApply).visible(MGuild::isOfficer()), MGuild::countOfApply());
    // With a guild, exactly one of the next two buttons shows: the chairman can dissolve but not
    // leave, and anyone else can leave but not dissolve. Recruiting shows only without a guild.
    at(m_pMenuItemDissolve).visible(isChairman);
    at(m_pMenuItemLeave).visible(MGuild::hasGuild() && !isChairman);
    at(m_pMenuItemRecruit).visible(!MGuild::hasGuild());
    // Without a guild these doors are not hidden here, only made not ready. The button for
    // requests is left out, since its visibility hangs on the officer's role.
    for (Node* door :
         {m_pMenuItemBadge, m_pMenuItemInfo, m_pMenuItemMember, m_pMenuItemLog, m_pMenuItemAward})
        at(door).ready(MGuild::hasGuild());
}

// Asks before a step that can't be undone, and calls agreed only on a yes. The guild's name fills
// %1% in question, while title and warning are looked up without values. agreed is a plain
// function pointer, so it takes a static function without parameters and can't carry any state of
// the page.
void VGuildManager::warn(const char* title, const char* question, const char* warning, void (*agreed)()) {
    const auto answer = [agreed](bool yes) {
        if (yes) agreed();
    };
    const auto dialog =
        VWConfirmWarning::createFromCCB(answer, {.title = MLanguage::getString(title),
                                                 .body = MLanguage::getString(question, {MGuild::name()}),
                                                 .warning = MLanguage::getString(warning)});
    // Without a dialog nothing is asked, and so nothing is carried out.
    if (dialog) dialog->addTo(this);
}

void VGuildManager::onMenuDissolve() {
    warn("解散公会", "你是否要解散【%1%】",
         "如果解散公会，则会变回个人未登录公会状态，该操作无法撤销。\n\n此外你所有的公会点都会变为0",
         MGuild::dissolve);
}

void VGuildManager::onMenuLeave() {
    warn("离开公会", "你是否要退出【%1%】",
         "如果离开公会，则会变回个人未登录公会状态，该操作无法撤销，如需加入该公会需要再次申请。\n\n此外你所"
         "有的公会点都会变为0",
         MGuild::leave);
}

void VGuildManager::onMenuBadge() {
    if (MGuild::checkGuild()) addDialog<VGuildBadges>(*this);
}

void VGuildManager::onMenuInfo() {
    if (MGuild::checkGuild()) addDialog<VWGuildInfo>(*this);
}

void VGuildManager::onMenuMember() {
    if (MGuild::checkGuild()) MGuild::showMember("", MGuild::showManager);
}

void VGuildManager::onMenuLog() {
    if (MGuild::checkGuild()) MGuild::showLog();
}

void VGuildManager::onMenuApply() { MGuild::showApply(); }

void VGuildManager::onMenuAward() { MGuild::showAward(); }

void VGuildManager::onMenuRule() { MGuild::showRule(); }

// No checkGuild() here, because load() shows this button just to players without a guild.
void VGuildManager::onMenuRecruit() { addDialog<VWGuildRecruit>(*this); }
