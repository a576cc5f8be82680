/*
 * Declares the page on which the player settles a battle's lineup before starting it. The page
 * works on its own copy of the launch, whose kind says which sort of battle it is. The menu
 * entries lead to private handlers, and the two arrows share switchLineup, differing only in the
 * step of -1 or 1 that they pass.
 */
#pragma once

#include "Classes/Battle/BattleKind.h"
#include "Classes/Modules/Campaign/Level/Launch/LineupCards.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class VWButton;

// The last page before every kind of battle: who fights, who helps, and the button that starts it. The lineup
// editor and the kitchen lead back here.
class VLevelConfirm : public VScene {
public:
    static Ref<VLevelConfirm> createFromCCB(const BattleLaunch& launch = {&MLevel::StageFight}) {
        return loadView<VLevelConfirm>("level_confirm.ccbi", launch);
    }
    explicit VLevelConfirm(BattleLaunch launch = {&MLevel::StageFight}) : m_launch(std::move(launch)) {}

    void onEnter() override;
    void onEnterFinished() override;
    std::string music() const override { return Music::Campaign; }

    static const ViewBindings<VLevelConfirm> bindings;

private:
    // Dereferenced without a check, so a launch must carry a kind, as the default one does. The
    // page holds only the pointer, and the kind has to outlive it.
    const BattleKind& kind() const { return *m_launch.kind; }
    bool hasTrialTeam() const;
    ShownLineup lineup() const;
    // Captures a copy of the launch and not the page, so the way back still works after this page
    // has gone. Later changes to m_launch don't reach a way that was handed out before.
    WayBack wayHere() const {
        return [launch = m_launch] { MLevel::showAttack(launch); };
    }

    void showButtons();
    void showTutorial();
    void showAssistant();
    void showAutoAssistant();
    void showRule();
    void lineupIn(double delay);
    void switchLineup(int step);

    bool keepsNatureLimit() const;
    bool hasFrontHero();
    void attack();
    void showFormation();

    void onMenuAttack();
    void onMenuBack();
    void onMenuFormation();
    void onMenuCombination();
    void onMenuFood();
    void onMenuAutoAssistant();
    void onButtonLeft() { switchLineup(-1); }
    void onButtonRight() { switchLineup(1); }

    Ref<Node> m_pNodeHero, m_pNodeLeader, m_pNodeAssistant, m_pNodeLeftLines, m_pNodeRightLines;
    Ref<Node> m_pNodeAssistantChoice, m_pNodeAutoAssistant, m_pNodeRule, m_pNodeCombinationGlow;
    Ref<Label> m_pLabelLeaderSkill;
    Ref<MenuItem> m_pMenuItemAttack, m_pMenuItemFormation, m_pMenuItemCombination, m_pMenuItemFood;
    Ref<MenuItem> m_pButtonLeft, m_pButtonRight;
    Weak<VWButton> m_fighting;
    Guide m_guide;
    BattleLaunch m_launch;
    bool m_isSwitching = false;
};
