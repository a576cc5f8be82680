#pragma once

#include <functional>
#include <vector>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "Classes/Widgets/Awards/PrizeBoard.h"

struct Prize;
class UIMenuItemImage;

// Tells what the player has just received. Its parameters are the award, as Element::elementsOfData() reads
// it, with what the way on needs: "area" and "subArea" of a quick drift, "chess_id" of the dice board.
class VWGain : public VWidget {
public:
    // Where the award comes from: decides on title, button and what follows.
    enum Type {
        Award,
        Chest,
        DriftEncounter,
        DriftFever,
        DriftChest,
        DriftArea,
        DriftMap,
        QuickDrift,
        ArenaWon,
        ArenaLost,
        DiceBoard,
        MoneyTree
    };

    static Ref<VWGain> createFromCCB(int type);
    // Shows an award, and goes on when it has been read; at once when there is nothing in it.
    static void tell(const JsonValue& award, std::function<void()> then);

    // Before it is shown, after a drift:
    void showSPDouble(bool shown) { m_spDouble = shown; }
    void showSPRequest(bool shown) { m_spRequest = shown; }

    // For lessons that point at it.
    Node* continueButton() const { return m_pMenuItemContinue; }

    void onEnter() override;
    void touchEnded(Touch& touch) override;
    void touchCancelled(Touch&) override {}
    void setTimelines(Ref<Timelines> timelines) { m_timelines = timelines; }

    VWGain();
    static const ViewBindings<VWGain> bindings;

private:
    void appear();
    void showBossButtons();
    std::vector<Prize> prizes() const;
    void onMenuContinue();
    void onMenuSPAppear();
    void onMenuSPRequest();

    Ref<PrizeBoard> m_pBoard;
    Ref<UIMenuItemImage> m_pMenuItemContinue;
    Ref<Sprite> m_pSpriteTitle;
    Ref<Node> m_pNodeOK;
    Ref<Node> m_pNodeSPAppear;
    Ref<Node> m_pNodeSPRequest;
    Ref<UIMenuItemImage> m_pMenuItemSPAppear;
    Ref<UIMenuItemImage> m_pMenuItemSPRequest;
    Ref<Timelines> m_timelines;
    int m_type = Award;
    bool m_isRead = false;  // It has stood long enough for a tap to be meant for it.
    bool m_spDouble = false;
    bool m_spRequest = false;
};
