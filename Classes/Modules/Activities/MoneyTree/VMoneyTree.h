#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The money tree before a game: its nature, the heroes who will strike it, the three prizes, the plays left.
class VMoneyTree : public VScene {
public:
    static Ref<VMoneyTree> createFromCCB() { return loadView<VMoneyTree>("tree.ccbi"); }
    static const ViewBindings<VMoneyTree> bindings;

    void onEnter() override;

private:
    std::string music() const override { return "explore.mp3"; }
    void showHeroes();
    void showTree();
    void showPlays();
    void updateAward();
    void askToPay(const char* question, Amount price, void (*paid)());
    void onMenuStart();
    void onMenuRefresh();
    void onMenuGZ();
    void onButtonBack();

    Ref<UIMenuItemImage> m_pMenuItemBack, m_pMenuRefresh, m_pMenuGo, m_pMenuGZ;
    Ref<Node> m_pNodeVWHero, m_pNodeAward, m_pRefreshPrice, m_pPlayPrice;
    Ref<Label> m_pLabelZhandouli, m_pLabelDaojishi, m_pLabelWeak, m_pLabelDiamond;
    Ref<Label> m_pLabelLeftCount, m_pLabelLeftTxt, m_pLabelFreeTxt;
    Ref<Sprite> m_pSpriteWeak, m_pSpriteTree;
};
