#pragma once

#include <array>
#include <map>

#include "Classes/Battle/BattleKind.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Heroes/Formation/PageTurner.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Bars/VWMenu.h"
#include "Classes/Widgets/Heroes/SlotCard.h"

// The lineups, one to a page, and all that changes them. It shows what MFormation holds, anew after each
// answer and at each entry.
// Parameters: "team" and "index", the slot; "show_all" adds the arena's and the guild's pages, which else
// stand alone, as the tower's does with its "rule" and "floor".
class VFormation : public VScene {
public:
    // Changed for a battle, it leads back there with the lineup that is on show.
    static Ref<VFormation> createFromCCB(const BattleLaunch& launch = {}) {
        return loadView<VFormation>("formation.ccbi", launch);
    }
    explicit VFormation(BattleLaunch launch = {}) : m_launch(std::move(launch)) {}
    static const ViewBindings<VFormation> bindings;

    void onLoaded();
    void onEnter() override;
    std::string music() const override;

private:
    int team() const { return m_turner->page(); }
    bool showsAll() const { return value()["show_all"].toBool(); }
    bool isForBattle() const { return m_launch.kind != nullptr; }
    bool standsAlone() const { return !showsAll() && team() >= MFormation::NormalTeamCount; }
    JsonValue parameters() const;  // With the team and the slot as they are now.
    ForView<> reloading();

    void open();
    void showGuildNotice();
    void loadFormations();
    void loadHeading();
    void loadNeighbours();
    Ref<Node> portraitOf(int team, int slot);
    void select(int slot);
    void setLeaderMode(bool choosing);
    bool isLockedByWar() const;  // If so, it says so.

    void onMenuSelect(int slot);
    void chooseLeader(int slot);
    void onButtonDetail(int slot);
    void onButtonLeft();
    void onButtonRight();
    void onMenuDefault();
    void onMenuLeader();
    void onMenuAuto();
    void onMenuEquip();
    void onMenuCombination();
    void onMenuSetRule();
    void onMenuBack();
    void backToOwnerOfTeam();

    // --- VFormationLessons.cpp
    void teach();
    void teachForcedStep();
    void explainMainSlots();
    void explainSupportSlots();
    void pointAtThirdSlot();
    bool fillsArenaTeam() const;
    void pointAtAutoLineup();
    void pointAtFreeSupportSlot();
    void endSupportLesson();
    void pointBack(const char* text, GuideStep::Light light, GuideStep::Pointer pointer, int seat);
    void afterAutoLineup();

    BattleLaunch m_launch;
    Ref<Node> m_pNodeContainer, m_pNodeHeros, m_pNodeStance, m_pNodeVice, m_pNodeHeading, m_pNodeIndicator,
        m_pNodeDefault, m_pNodeRule, m_pNodeCombinationGlow, m_pNodeLeaderHint;
    Ref<Label> m_pLabelTitle, m_pLabelName, m_pLabelCombat, m_pLabelCost;
    Ref<Sprite> m_pSpriteBackGlow;
    Ref<MenuItem> m_pButtonLeft, m_pButtonRight, m_pMenuItemBack, m_pMenuItemAuto, m_pMenuItemCombination;
    Ref<VWMenu> m_pWMenu;
    Ref<PageTurner> m_turner;
    std::array<Ref<SlotCard>, MFormation::SlotCount> m_cards;
    std::map<std::string, Ref<Node>> m_portraits;  // By the hero's key.
    int m_slot = 0;
    bool m_isChoosingLeader = false;
    bool m_hasPointedAtCombinations = false;
    Guide m_guide;
};
