#pragma once

#include "Classes/Modules/Heroes/Character/Detail/LeaderEquipment.h"
#include "Classes/Modules/Heroes/Character/Detail/VHeroSheet.h"
#include "Classes/Modules/Heroes/Character/MHero.h"

// One of the player's heroes, with the ways to raise and equip it; a swipe turns to the next of the hero bag.
// The same page, with less to press, shows a hero that is only to be looked at, or another player's leader.
class VHero : public VHeroSheet {
public:
    static Ref<VHero> createFromCCB(std::string_view key, const HeroVisit& visit = {});
    static Ref<VHero> createFromCCBOfUID(const std::string& uid);

    void potentialTutorialContinue();

    void onEnter() override;
    void onExit() override;
    static const ViewBindings<VHero> bindings;

private:
    bool isOtherPlayer() const { return !m_uid.empty(); }
    WayBack wayHere() const;  // As the page is now.

    HeroFacts facts() const;
    void showHero();
    void followRoster();
    void showPictures();
    void showButtons();
    void showSlot(int slot);
    void showLock();
    void showSpirit();
    void showLeader(const JsonValue& answer);
    void openSlotMenu(int slot);
    void afterEquip();
    void afterLock(const std::string& key);
    void endLock();

    // The lessons that pass through this page, in VHeroLessons.cpp.
    void startLesson();
    void pointAtAutoEquip();

    void onButtonBack();
    void onMenuShow();
    void onMenuHeroStren();
    void onMenuAwake();
    void onMenuPotential();
    void onMenuSkill();
    void onMenuSkillEnhance();
    void onMenuSelEquip(Node& button);
    void onMenuAutoEquip();
    void onMenuUnload();
    void onMenuLock();
    void onMenuGoblin();

    Ref<Label> m_pLabelTitle;
    Ref<Node> m_Arrow_Back;      // 0 to the left, 1 to the right.
    Ref<Node> m_Hero_EquipBack;  // By slot: 0 the picture, 1 "can be strengthened", 2 the level.
    Ref<Node> m_Equip_Menu;      // The slots' buttons.
    Ref<Node> m_pNodeRaising;    // All that is hidden when the hero is only looked at.
    Ref<Node> m_pNodePotential, m_pNodeLock, m_pNodeGoblin, m_pNodeSkillEnhance;
    Ref<Sprite> m_EquipEff, m_AwakeEff, m_pSpriteLock, m_pSpriteGoblin, m_pSpriteGoblinLight;
    Ref<UIMenuItemImage> m_pMenuItemStren, m_pMenuItemAwake, m_pMenuItemAuto, m_pMenuItemPotential;
    Ref<UIMenuItemImage> m_pMenuItemLock, m_pMenuItemGoblin;
    std::string m_heroKey;
    std::string m_uid;  // Of the other player.
    LeaderEquipment m_leaderEquipment;
    std::vector<std::string> m_heroKeys;  // Those that a swipe turns through.
    Weak<Node> m_pages;
    HeroVisit m_visit;
};
