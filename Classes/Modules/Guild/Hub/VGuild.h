/*
 * Declares the page of the guild's hall, which serves the player's own guild and visited ones
 * alike. One field, m_visited, decides between them, and the private helpers ask it through
 * myGuild() and guild() instead of reading it directly. The menu handlers are reached by name
 * through bindings, so they have no callers in plain sight.
 */
#pragma once

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "Classes/ViewBase/Guide.h"
#include "engine/Sprite.h"
#include "engine/text/Label.h"

// The guild's hall, in three forms: for a member, for a player without a guild, and for one who visits
// another.
class VGuild : public GuildPage {
public:
    // Both arguments are passed on by loadView() to the constructor. Without them the player's own
    // hall opens and leads nowhere further.
    static Ref<VGuild> createFromCCB(GuildHall::Door opens = {}, const std::string& visited = {}) {
        return loadView<VGuild>("guild.ccbi", opens, visited);
    }
    explicit VGuild(GuildHall::Door opens = {}, std::string visited = {})
        : m_opens(opens), m_visited(std::move(visited)) {}
    static const ViewBindings<VGuild> bindings;

private:
    void build() override;
    // The hall also has forms for visitors and for players without a guild, so it cannot be kept
    // for members.
    bool isForMembers() const override { return false; }
    bool myGuild() const { return m_visited.empty(); }
    // The id for those readers of MGuild that take one, so that showing a fact needs no case for
    // the visit.
    std::string guild() const { return myGuild() ? MGuild::guildId() : m_visited; }
    void load();
    void showFacts();
    void showSignature(const std::string& signature);
    void showEvent();
    void updateMisson();
    void startGuide();
    void onMenuRule();
    void onMenuApply();
    void onMenuSearch();
    void onMenuRecruit();
    void onMenuJoin();
    void onMenuManager();
    void onMenuMember();
    void onMenuForum();
    void onMenuStore();
    void onMenuRank();
    void onMenuGuard();
    void onMenuGuardDetail();
    void onMenuVersus();
    void onMenuBadge();
    void onMenuShowAward();
    void onMenuChangeManager();
    void onMenuMission();

    // Still needed after build(): onMenuMission() reads it and then resets it to None.
    GuildHall::Door m_opens;
    std::string m_visited;
    Ref<Sprite> m_pSpriteManager, m_pSpriteBadge, m_pSpriteMissionLight;
    Ref<MenuItem> m_pMenuItemBack, m_pMenuItemChangeManagaer, m_pMenuItemBadge, m_pMenuItemShowAward,
        m_pMenuItemGuard, m_pMenuItemGuardDetail, m_pMenuItemVersus, m_pMenuItemMission, m_pMenuItemApply,
        m_pMenuItemRecruit, m_pMenuItemJoin, m_pMenuItemManager, m_pMenuItemMember, m_pMenuItemForum,
        m_pMenuItemStore, m_pMenuItemRank, m_pMenuItemSearch, m_pMenuItemRule;
    Ref<Node> m_pNodeHead, m_pPlateSignature, m_pNodeSignature, m_pNodeInfo, m_pNodeLevel, m_pNodeMember,
        m_pNodeGuard, m_pNodeVersusBuff, m_pNodeChairman, m_pNodeApply, m_pNodeVisit;
    Ref<Label> m_pLabelLevel, m_pLabelName, m_pLabelChairman, m_pLabelRank, m_pLabelMember, m_pLabelGP,
        m_pLabelGuildGP, m_pLabelExp, m_pLabelGuardTitle, m_pLabelGuardDay, m_pLabelGuardTime,
        m_pLabelVersusPhase, m_pLabelVersusTime, m_pLabelMissions, m_pLabelJoin;
    Ref<Bar> m_pSpriteLevel;
    // Runs only during the lesson; onMenuRule() asks it what a press means.
    Guide m_guide;
    std::string m_signature = "\n";  // The one that is passing by; no text is like this.
};
