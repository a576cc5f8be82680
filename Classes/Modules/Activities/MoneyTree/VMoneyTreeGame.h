#pragma once

#include <vector>

#include "Classes/Modules/Activities/MoneyTree/MMoneyTree.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class BitmapLabel;
class CCHierarchiesSprite;
class VWMenu;

// One game at the money tree. After "3, 2, 1" a hero strikes each second, and one more for each tap; when the
// time is up the strikes go to the server. Who leaves before that has neither paid nor won.
class VMoneyTreeGame : public VScene {
public:
    static Ref<VMoneyTreeGame> createFromCCB() { return loadView<VMoneyTreeGame>("tree_1.ccbi"); }
    static const ViewBindings<VMoneyTreeGame> bindings;
    void setTimelines(Ref<Timelines> timelines) { m_timelines = timelines; }

    void onEnter() override;
    bool touchBegan(Touch&) override { return m_isRunning; }
    void touchEnded(Touch& touch) override;
    void touchCancelled(Touch&) override {}

private:
    struct Striker {
        Weak<CCHierarchiesSprite> figure;
        Vec2 home;
    };

    void addHeroes();
    void showBalances();
    void countDown();
    void showCount(int number);
    void hitTree();
    void dash(const Striker& hero);
    void showDamage();
    void showTree();
    void noticeMilestone();
    void stop();
    void finish();
    void showAward(const JsonValue& award);
    void onButtonBack();

    Ref<Node> m_pNodeTreeFull, m_pNodeTreeHalf, m_pNodeTreeblight, m_pNodeField, m_pNodeNotice;
    Ref<UIMenuItemImage> m_pMenuItemBack;
    Ref<Label> m_pLabelCoin, m_pLabelDiamond, m_pLabelDaojishi;
    Ref<BitmapLabel> m_ComboLabel;
    Ref<VWMenu> m_pWMenu;
    Ref<Timelines> m_timelines;
    MTActivity m_tree;
    std::vector<Striker> m_heroes;
    int m_damage = 0;  // Of one strike.
    int m_tick = 0, m_strikes = 0, m_taps = 0;
    bool m_isRunning = false;
};
