/*
 * Declares the guild's menu page: the nodes bound from its layout and the handlers that their
 * buttons call.
 */
#pragma once

#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "Classes/Widgets/Bars/VWDriftHead.h"
#include "engine/Sprite.h"
#include "engine/text/Label.h"

// The doors to running the own guild, or to leaving it.
class VGuildManager : public GuildPage {
public:
    static Ref<VGuildManager> createFromCCB() { return loadView<VGuildManager>("guild_manager.ccbi"); }
    static const ViewBindings<VGuildManager> bindings;

private:
    void build() override;
    // The page stores no guild data of its own. Each run reads everything from MGuild and sets the
    // nodes outright, so it can be repeated at any time after the nodes are bound.
    void load();
    void warn(const char* title, const char* question, const char* warning, void (*agreed)());
    void onMenuDissolve();
    void onMenuLeave();
    void onMenuBadge();
    void onMenuInfo();
    void onMenuMember();
    void onMenuLog();
    void onMenuApply();
    void onMenuAward();
    void onMenuRule();
    void onMenuRecruit();

    Ref<Sprite> m_pSpriteManager, m_pSpriteBadge;
    Ref<VWDriftHead> m_pDriftHead;
    Ref<MenuItem> m_pMenuItemBadge, m_pMenuItemInfo, m_pMenuItemMember, m_pMenuItemApply, m_pMenuItemLog,
        m_pMenuItemAward, m_pMenuItemLeave, m_pMenuItemDissolve, m_pMenuItemRecruit;
    Ref<Label> m_pLabelMembers;
};
