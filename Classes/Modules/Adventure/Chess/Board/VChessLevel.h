#pragma once

#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Adventure/Music.h"

class BoardView;
class LightAwards;
class Tallies;
class VWDriftHead;

// The board "chess_id". The reply to a roll already holds all that follows from it; the page plays that in
// its order: the die, the walk, the cell's dialog, and only then the counters. Nothing else can be touched
// meanwhile.
class VChessLevel : public VScene {
public:
    static Ref<VChessLevel> createFromCCB() { return loadView<VChessLevel>("chess_level.ccbi"); }
    static const ViewBindings<VChessLevel> bindings;
    VChessLevel();
    ~VChessLevel() override;

    void onEnter() override;
    void onEnterFinished() override;
    void onChildExit(View* child, const JsonValue& result) override;

private:
    std::string music() const override { return Music::Drift; }
    ChessEvent event() const;
    void setBusy(bool busy);
    void showProgress();
    void roll(int point);
    void showDie(int face);
    void goForward(int cells);
    void showEventContent();
    void showBoss();
    void meetRobber(bool hasArrived);
    template <class Dialog>
    void openDialog(const char* file);
    void showAward();
    void revalidate(const MChess::Counts& counts, double seconds);
    void listBuffs();
    void updateBuffs();  // The newest is in sight.
    void onMenuRoll();
    void onMenuControl();
    void onMenuAward();
    void onMenuBack();

    Ref<VWDriftHead> m_pWDriftHead;
    Ref<Tallies> m_pTallies;
    Ref<LightAwards> m_pLightAwards;
    Ref<Sprite> m_pSpriteBg;
    Ref<Node> m_pNodeChess, m_pNodeThumb, m_pNodeBuff, m_pNodeDouble;
    Ref<Label> m_pLabelTitle, m_pLabelCost, m_pLabelProgress;
    Ref<UITable> m_buffs;
    std::vector<int> m_buffCells;
    Weak<BoardView> m_view;
    Weak<Node> m_blocker;
    std::string m_board;
    MChess::Counts m_shown;
    JsonValue m_runReward;
    bool m_hasBegun = false;
};
