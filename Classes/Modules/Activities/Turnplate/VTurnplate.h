#pragma once

#include <deque>

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Activities/Turnplate/MTurnplate.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The lucky wheel. A light runs to each slot that a roll names; the lantern of one that it reaches for the
// first time flies over to light the next prize. The page keeps its own count of what is lit, since the model
// is at the roll's end from the start.
class VTurnplate : public VScene {
public:
    static Ref<VTurnplate> createFromCCB() { return loadView<VTurnplate>("turnplate"); }
    VTurnplate() : VScene("VTurnplate", false) {}
    static const ViewBindings<VTurnplate> bindings;

    void onLoaded();
    void onEnter() override;
    void onChildExit(View* child, const JsonValue& value) override;

private:
    std::string music() const override { return Music::City; }

    void showCycle();  // As the model has it; ends whatever plays.
    void showPrize(int cell, bool isLit);
    void updateCost();
    void reload();

    void onMenuTurn();
    void play(const MTurnplate::Roll& roll);
    void spinToNextStop();
    void land();
    void fly(Node& lantern, int cell);
    void endRoll();

    void onMenuTake(int cell);
    void take(int cell);
    void onMenuRule() { MTurnplate::showRule(); }
    void onMenuBack();

    Ref<Node> m_pNodePrompt, m_pNodeRotary, m_pNodePlate, m_pNodeAward, m_pNodeFree, m_pNodeFlight;
    Ref<Label> m_pLabelFree, m_pLabelCost;
    Ref<Sprite> m_pSpriteLight;
    Ref<UIMenuItemImage> m_pMenuItemTurn;
    Weak<Node> m_blocker, m_rotary;
    Weak<View> m_gain;
    std::deque<int> m_stops;  // Still to come.
    Element m_consolation;
    int m_slot = 0;  // Where the light stands, or is going.
    int m_lit = 0;
};
