#pragma once

#include "Classes/Modules/Competition/Tower/FloorList.h"
#include "Classes/Modules/Competition/Tower/TowerTables.h"
#include "Classes/ViewBase/LoadView.h"

// The badges beside a floor's lord, each with a tip while it is held: a guild mate's bonus, and fatigue.
// They stand to the right of this node's place.
class FloorBadges : public Node {
public:
    static Ref<FloorBadges> createOn(Node* holder, bool isInList = false);
    static const ViewBindings<FloorBadges> bindings;

    void show(int floor, const FloorLord& lord);

private:
    Ref<Sprite> m_pSpriteGuild, m_pSpriteFatigue;
    Ref<Label> m_pLabelGuildTip, m_pLabelFatigueTip;
};

// "16 F"
std::string nameOfFloor(int floor);
// Into the labels with the tags 1 and 2: "20威望", "1钻石".
void showTowerAward(At line, Amount prestige, Amount gold);
inline void showTowerAward(At line, TowerTables::Award award) {
    showTowerAward(line, award.prestige, award.gold);
}
