#pragma once

#include "Classes/Modules/Adventure/Drift/DriftWalk.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Adventure/Music.h"

class BoxGame;
class DriftChest;
class Tallies;
class UISlidableItem;
class VWDriftHead;
class Walker;

// The walk through a sub-area. Each encounter is shown, and go() ends it: with a request, whose reply is the
// next one, or with what follows by itself. The figure lags behind the server: it takes the steps of a reply
// when that reply's encounter is over. Encounters.cpp has the table of kinds and what each shows.
class VDriftScene : public VScene {
public:
    static Ref<VDriftScene> createFromCCB(const std::string& area, const std::string& subArea,
                                          const Encounter& first);
    static const ViewBindings<VDriftScene> bindings;
    VDriftScene();
    ~VDriftScene() override;

    void meet(const Encounter& encounter);

    void onEnter() override;
    void onEnterFinished() override;
    void onChildExit(View* child, const JsonValue& result) override;

private:
    struct Kind {
        void (VDriftScene::*show)();
        void (VDriftScene::*end)();
    };
    static const Kind Kinds[];

    std::string music() const override { return Music::Drift; }
    void build();
    Vec2 placeOfStep(int step) const;
    Ref<Node> makeBackground() const;
    void catchUp();
    void goOn();
    void hurry(int steps);
    void skipWith(std::function<void()> skip);  // A tap does this, until the next call.
    void updateCounters(double seconds);
    void updateFever();
    void updateSeal();
    void dim(bool dimmed, double delay);
    void tellStory(int progress, ForView<> ended = {});
    bool isHeld() const;
    void setRefused(bool refused);
    void setLeavable(bool leavable);
    void onMenuBack();
    void showMap();

    void go();
    DriftWalk walk();
    void onFailed();
    void chooseNext();
    void playGame() { walk().playGame(); }
    void endGame() { walk().playGameEnd(m_met.award); }
    void takeFeverAward() { walk().takeFeverAward(); }
    void attack();
    void finish();

    void showObject();
    UISlidableItem& setOut(const char* picture, std::function<void()> slid);
    void removeObject();
    void showSlideHint();
    void showFinds();
    void showRisingLines();
    void showGain(int type);
    void showAreaAward();
    void showChest();
    void showChestOpened();
    void showBoxGame();
    void showBoxResult();
    void showFever();
    void showFeverTime();
    void showCommission();
    void showBoss();
    void showGoingOn();
    void showComplete();

    Ref<VWDriftHead> m_pWDriftHead;
    Ref<Tallies> m_pTallies;
    Ref<Node> m_pNodeBg, m_pNodePath, m_pNodeCao, m_pNodeSeal, m_pNodeShadow, m_pNodeStage, m_pNodeDouble;
    Ref<Node> m_pNodeTouch, m_pNodeTips;
    Ref<Bar> m_pSpriteProgress;
    Ref<UIMenuItemImage> m_pMenuItemBack;
    Weak<Walker> m_walker;
    Weak<UISlidableItem> m_object;
    Weak<DriftChest> m_chest;
    Weak<BoxGame> m_game;
    Weak<Node> m_skipper, m_feverFull, m_hint;
    std::string m_area, m_subArea;
    Encounter m_met;
    int m_step = 1;       // Where the figure stands,
    int m_stepsOwed = 0;  // and how far it is behind.
    bool m_hasBegun = false, m_isRefused = false;
    Guide m_guide;
};
