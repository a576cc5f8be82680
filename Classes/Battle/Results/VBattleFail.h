#pragma once

#include <array>

#include "Classes/Battle/Results/Outcome.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// Lies over a battle that was lost: a hint for the stage, three ways to become stronger, and on a campaign's
// stage the offer to rise again. The battle closes it once that was granted. Its parameters are an Outcome.
class VBattleFail : public VWidget {
public:
    static Ref<VBattleFail> createFromCCB() { return loadView<VBattleFail>("battle_fail2.ccbi"); }

    // The key of the line below the three ratings, which names the lowest; null: none stands out.
    static const char* summaryOf(std::array<int, 3> ratings);

    void onEnter() override;

    VBattleFail() : VWidget({.swallow = true}) {}
    static const ViewBindings<VBattleFail> bindings;

private:
    Outcome outcome() const { return Outcome(value()); }
    void showTipLabel();
    void showGuideTip();
    void showAdvice();
    void showFixedAdvice();
    void follow(int advice);
    bool mayRevive() const { return outcome().kind() == Battle_Pattern::Campaign; }
    void showRevive();
    void onCostRevive();
    void onMenuLeave() { outcome().leave(); }

    Ref<Node> m_titleSpNormal, m_titleSpPvp, m_pNodeAdvice, m_pReviveNode, m_pNodeLeave;
    Ref<Label> m_TipLabel2, m_pLabelX, m_pReviveLabel, m_pMoneyLabel;
    Guide m_guide;
};
