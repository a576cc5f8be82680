#pragma once

#include "Classes/Battle/BattleKind.h"
#include "Classes/Battle/CutIns/CutIn.h"
#include "Classes/Battle/Scene/BattleEvent.h"
#include "Classes/ModuleBase/ForView.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class BattleField;
class BattleFlow;
class BattleHero;
class BattleSplash;
class BattleTop;
class HeroExchange;
class HeroPanels;
class UnitDisplay;
class VWidget;

// The page on which every battle is played: background, field, panels and cut-ins, one over the other.
// BattleFlow says what comes when, and each wave is a BattleField of its own.
class BattleScene : public VScene {
public:
    // Its battle begins when it first enters the stage, and all pages below it go.
    static Ref<BattleScene> createBattle(const BattleLaunch& launch, const JsonValue& reply);
    static const ViewBindings<BattleScene> bindings;

    BattleScene(const BattleLaunch& launch, const JsonValue& reply);
    ~BattleScene() override;
    void onLoaded();

    // --- For the flow
    void showTopPannel();
    void buildField();  // Of the wave that BattleManager holds.
    void beginFight();
    void enableSkip(bool enabled);
    void showChangeHeroPannel(bool shown);
    void march();
    void removeField();
    void cleanBattle();  // All panels go too.
    void pauseBattle(bool isPaused);
    // A story or a defeat: the panels would peep out beside it, and are away until it has left.
    void coverWith(VWidget& screen, const JsonValue& parameters = {});

    // --- For the field
    // The panel that shows this hero, or a guard's boss; else null.
    UnitDisplay* displayOf(const BattleHero& hero) const;
    void playCutIn(const CutIn& cutIn, ForView<> done);
    void showGuide(const JsonValue& talk);
    // The night sky of a team skill, in place of the panels.
    void showCombineBattle(bool shown);
    // The ground gives way under the side that is hit.
    void shake(TeamType hit, int power);

    // --- For the panels
    BattleField* getBattleField() const { return m_field; }  // Null between waves.
    BattleTop& getTopPannel() const { return *m_top; }
    BattleSplash& getBattleSplash() const { return *m_splash; }
    HeroPanels& heroPanels() const { return *m_heroPanels; }
    HeroExchange& exchange() const { return *m_exchange; }
    BattleFlow& flow() const { return *m_flow; }

    void onEnter() override;
    void onExit() override;
    void onGone(Node* parent) override;
    void onChildExit(View* child, const JsonValue&) override;
    bool hasRoomForNotices() const override { return false; }

private:
    void showBackground(const std::string& picture);
    void showBackdrop(const std::string& animation);
    void showPanels(bool shown);
    bool isPresentBattle() const;

    Ref<Node> m_pNodeBattleScenes;
    Ref<Node> m_BackgroudNode;
    Ref<Sprite> mBattleBg;
    Ref<Node> m_EnviroNode;
    Ref<Sprite> m_Starbg;
    Ref<Node> mBattleLayer;
    Ref<Node> mControlPannel;
    Ref<Node> m_change_hero_node;
    Ref<Node> m_TopPannleNode;
    Ref<Node> mSplashLayer;

    BattleLaunch m_launch;
    int m_battleNumber = -1;
    Ref<BattleFlow> m_flow;
    Ref<BattleField> m_field;
    Ref<BattleTop> m_top;
    Ref<HeroPanels> m_heroPanels;
    Ref<HeroExchange> m_exchange;
    Ref<BattleSplash> m_splash;
    Weak<View> m_cover;
    double m_speedWhenCovered = 1;  // Of the stage, when another page was pushed over this.
    BattleListener m_events{*this};
};
