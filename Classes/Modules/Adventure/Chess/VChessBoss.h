#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Adventure/Music.h"

class BossHealth;
class BossPortrait;
class QuickBonus;

// The boss at the end of the board "chess_id", and how long its bonus can still be had.
class VChessBoss : public VScene {
public:
    static Ref<VChessBoss> createFromCCB() { return loadView<VChessBoss>("chess_boss.ccbi"); }
    static const ViewBindings<VChessBoss> bindings;
    VChessBoss();
    ~VChessBoss() override;

    void onEnter() override;

private:
    std::string music() const override { return Music::Drift; }
    std::string board() const { return value()["chess_id"].asText(); }
    void onMenuStart();
    void onMenuAward();
    void onMenuBack();

    Ref<BossPortrait> m_pBoss;
    Ref<BossHealth> m_pWChessBossHP;
    Ref<QuickBonus> m_pNodeExtraAward;
    Ref<Label> m_pLabelTitle, m_pLabelCost;
    Ref<UIMenuItemImage> m_pMenuItemStart;
};
