#pragma once

#include "Classes/Battle/Scene/BattleEvent.h"
#include "engine/Node.h"

class CCHierarchiesSprite;

// A flag for each wave of a stage, the last one the boss's, and a little runner who goes from one to the
// next and flinches when the team is hit.
class WaveRoad : public Node {
public:
    WaveRoad(Size size, int waves);
    ~WaveRoad() override;

private:
    void addFlags(int waves);
    float restBefore(int wave) const;
    void runTo(float x);
    void runToNextFlag(int wave, bool isLast);
    void changeWinFlag();
    void flinch(bool isHard);

    Ref<Node> m_runnerPlace = make<Node>();
    Ref<CCHierarchiesSprite> m_runner;
    BattleListener m_events{*this};
};
