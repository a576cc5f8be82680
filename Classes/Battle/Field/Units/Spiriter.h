#pragma once

#include "Classes/Battle/Rules/Step.h"
#include "Classes/ViewBase/LoadView.h"

class BattleHero;

// The leader's spirit beside its master's bar or panel, with the gauge of its power.
class Spiriter : public Node {
public:
    static const ViewBindings<Spiriter> bindings;

    // In place of all that `holder` had. Null for a master who does not lead, or has no spirit.
    static Ref<Spiriter> showIn(Node* holder, const BattleHero& master);
    void updateStatus(const rules::UnitState& master);

private:
    Ref<Sprite> m_pFrame;
    Ref<Sprite> m_pSpiriter;
    Ref<Sprite> m_pFlash;
    Ref<Bar> m_pSpPro;
    int m_power = -1;
};
