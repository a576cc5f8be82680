#pragma once

#include "Classes/Modules/Adventure/Chess/ChessEvent.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class PriceTag;
class VWElement;

// A dialog about the "cell" of the board "chess_id". The board hears of its end.
class CellDialog : public VWidget {
public:
    void onEnter() override;

protected:
    using VWidget::VWidget;
    virtual void fill() = 0;
    std::string board() const { return value()["chess_id"].asText(); }
    ChessEvent event() const;
};

// Names an event and its effect, and goes by itself.
class VWChessEvent : public CellDialog {
public:
    static const ViewBindings<VWChessEvent> bindings;
    VWChessEvent() : CellDialog({.swallow = true, .show = Animation::Fade, .hide = Animation::Fade}) {}

private:
    void fill() override;

    Ref<Label> m_pLabelName, m_pLabelDesc, m_pLabelLight;
    Ref<Sprite> m_pSpriteIcon, m_pSpriteTimes;
};

// Fight, pay, or leave the board. "light" is what the board's counter shows.
class VWChessRobber : public CellDialog {
public:
    static const ViewBindings<VWChessRobber> bindings;
    VWChessRobber() : CellDialog(modalDialog(-129)) {}

private:
    void fill() override;
    void onMenuFight();
    void onMenuSurrender();
    void onMenuClose();

    Ref<Sprite> m_pSpriteLeader;
    Ref<Label> m_pLabelName, m_pLabelLevel, m_pLabelLight, m_pLabelStrength, m_pLabelDesc;
    Ref<Label> m_pLabelVictory, m_pLabelFailing, m_pLabelSurrender;
    Ref<Node> m_pNodeFormation;
};

// A box that opens once for nothing, and then for diamonds, with a growing chance of its special prize.
class VWChessShop : public CellDialog {
public:
    static const ViewBindings<VWChessShop> bindings;
    VWChessShop();
    ~VWChessShop() override;

private:
    void fill() override;
    Amount price() const { return event().isFreeShopping() ? 0 : event().costOfShop(); }
    void showBox();
    void showPrize(const JsonValue& prize);
    void onMenuSearch();
    void onMenuRule() { at(m_pNodeRule).visible(!m_pNodeRule->isVisible()); }
    void onMenuClose();

    Ref<VWElement> m_pWElementSpecial;
    Ref<PriceTag> m_pPrice;
    Ref<Sprite> m_pSpriteBox;
    Ref<Label> m_pLabelName, m_pLabelProbability, m_pLabelGold;
    Ref<Node> m_pNodeRule;
};

// The remote die: its result has the chosen "point".
class VWChessRemote : public VWidget {
public:
    static const ViewBindings<VWChessRemote> bindings;
    VWChessRemote() : VWidget(modalDialog()) {}

    void onLoaded();

private:
    void onMenuSelect(Node& face);

    Ref<Sprite> m_pSpriteRemote;
    Ref<Label> m_pLabelRemain;
};
