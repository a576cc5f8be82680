#pragma once

#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

struct Launch;
class VWButton;

// The last page before every kind of battle: who fights, who helps, and the button that starts it. Its
// parameters are the launch (LaunchTypes.h). The lineup editor and the kitchen get them with the present
// "team" and lead back here with it.
class VLevelConfirm : public VScene {
public:
    static Ref<VLevelConfirm> createFromCCB() { return loadView<VLevelConfirm>("level_confirm.ccbi"); }

    void onEnter() override;
    void onEnterFinished() override;
    std::string music() const override { return Music::Campaign; }

    static const ViewBindings<VLevelConfirm> bindings;

private:
    const Launch& launch() const;
    JsonValue launchWithTeam() const;
    std::string assistant() const;  // The uid, or empty.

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
    int m_team = 0;
    bool m_isSwitching = false;
};
