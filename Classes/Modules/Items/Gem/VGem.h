#pragma once

#include "Classes/Modules/Items/Gem/Charge.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The contract of the gem that MGem has in hand, and the charging of the energy that pays for it.
class VGem : public VScene {
public:
    static Ref<VGem> createFromCCB() { return loadView<VGem>("equipment_10g"); }

    void onEnter() override;
    void onExit() override;

    static const ViewBindings<VGem> bindings;

private:
    void setUp();
    void reload();  // As the server has it.
    void showGem();
    void showBless();
    void showCharge(double seconds);
    Node* materialSlot(int slot) const;

    void beginCharge();
    void burnOne();
    void stopBurning();
    void endCharge();
    void contract();
    void afterContract();

    void onMenuBack();
    void onMenuBless();
    void onMenuContract();
    void onMenuMaterial();
    void onMenuOneKeySelect();

    Ref<Node> m_pNodeBelong, m_pNodeGemPic, m_pNodeBless, m_pNodeTip, m_pSpPercent;
    Ref<Label> m_pLabelGemName, m_pLabelStat, m_pLabelValueOld, m_pLabelValueNew, m_pLabelValueAdd;
    Ref<Label> m_pLabelCurEnergy, m_pLabelCurEnergyAdd, m_pLabelCostEnergy;
    Ref<Label> m_pLabelItemNum, m_pLabelProbabilityBestAdd, m_pLabelBelong;
    Ref<Sprite> m_pSpJT;
    Ref<UIMenuItemImage> m_pMenuContract, m_pMenuCharge, m_pMenuBless;
    Ref<UIMenuItemImage> m_pNodeMaterial1, m_pNodeMaterial2, m_pNodeMaterial3;
    Weak<Node> m_level;  // The light on the energy's surface.
    std::vector<Weak<Node>> m_flames;
    Charge m_charge;
    int m_oldValue = 0;
    int m_newValue = 0;  // 0 until a contract was made here.
    bool m_isBlessed = false;
};

// The piece that a gem is inlaid in, and who wears that, on `holder`; nothing for a gem of the bag.
void showWhereInlaid(Node* holder, const Gem& gem);
