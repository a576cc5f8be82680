#pragma once

#include "Classes/Modules/Competition/Tower/FloorBadges.h"

// The picture of one floor: the sky of the hour, lord, guardian and the player's leader, and the walk to
// another floor. It has no buttons; those are the page's.
class TowerStorey : public Node {
public:
    static constexpr double WalkOutSeconds = 2;

    static Ref<TowerStorey> createFromCCB() { return loadView<TowerStorey>("tower_storey"); }
    static const ViewBindings<TowerStorey> bindings;

    void onLoaded();
    // As often as wanted: a figure is made anew only when it is somebody else.
    void show(int floor);
    void updateDayTime();
    void playArrival();  // Of a new lord.
    void walkOut(bool byChannel);
    double walkIn(bool byChannel);  // Gives its seconds.

private:
    void showLord(int floor);

    Ref<Sprite> m_pSpriteSky, m_pSpriteOldSky;
    Ref<Node> m_pNodeHero, m_pNodeGuardian, m_pNodeLeader, m_pNodeGuard, m_pNodeOwn;
    Ref<Node> m_pNodeShield, m_pNodeTreasure, m_pNodeBadges, m_pNodeCurtain;
    Ref<Label> m_pLabelLord, m_pLabelProtection;
    Ref<FloorBadges> m_badges;
    Vec2 m_placeOfLeader;
    int m_dayPart = -1;
};
