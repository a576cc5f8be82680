#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/Modules/Competition/Tower/FloorList.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// Takes the player straight to a floor that they have reached before, for a token each guardian on the way.
class VWTowerDirectChannel : public VWidget {
public:
    // `entered` hears of the floor that the server has let the player onto.
    static Ref<VWTowerDirectChannel> createFromCCB(int currentFloor, ForView<int> entered);
    VWTowerDirectChannel() : VWidget(modalDialog()) {}
    static const ViewBindings<VWTowerDirectChannel> bindings;

    void onEnter() override;

private:
    void showFloors(const FloorList& floors);
    void fill(At cell, int floor);
    void enterFloor(int floor);
    void travel(int floor);
    void onMenuGuize();

    Ref<Node> m_pNodeTable, m_pNodeGuize, m_pSpriteLight, m_pNodeEmpty;
    Ref<UITable> m_table;
    FloorList m_floors;
    ForView<int> m_entered;
    int m_currentFloor = 0;
};
