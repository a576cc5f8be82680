#pragma once

#include <optional>
#include <vector>

#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "Classes/ViewBase/VScene.h"

// The hall of summons, or the tower's: a card for each kind, the luck of other players, and the ways to
// scrolls, event and exchange. It asks whether a pull can be paid, and pushes the reveal of what came.
class VSummon : public VScene {
public:
    static Ref<VSummon> createFromCCB(MEgg::Place place = MEgg::Place::Hall);

    void onEnter() override;
    std::string music() const override { return Music::City; }

    static const ViewBindings<VSummon> bindings;

private:
    std::vector<MEgg::EggType> offeredKinds() const;
    void askServer();
    void askForNews();
    void refresh();
    void showCards();
    void showNotices();
    void showScrolls();
    void teach();

    void onMenuUse(MEgg::EggType kind, int count);
    void onMenuUseQuan(const std::string& id);
    bool checkCanUse(MEgg::EggType kind, int count) const;
    bool takeTurn();
    ForView<JsonValue> revealOf(MEgg::EggType kind);
    void showSummonResult(MEgg::EggType kind, const JsonValue& heroes);
    void gotoGl(MEgg::EggType kind);

    void onMenuBack();
    void onMenuSelQuan();
    void onMenuEvent();
    void onMenuExchange() { MEgg::showTowerExchange(); }
    void onMenuTowerZH();

    Ref<Node> m_pEggList, m_pNodeEmpty, m_pNoticeList, m_pEffBack, m_pNodeHall, m_pNodeTower;
    Ref<Label> m_pLabelTitle;
    Ref<RedDot> m_pNumBack, m_pEventBack;
    Ref<UIMenuItemImage> m_pMenuItemEvent;

    MEgg::Place m_place = MEgg::Place::Hall;
    Ref<UITable> m_table;
    std::vector<MEgg::EggType> m_kinds;  // Of the cards, from the left.
    std::vector<MEgg::Notice> m_notices;
    std::optional<double> m_lastPullAt;  // By its own clock, since it last entered.
    Guide m_guide;
};
