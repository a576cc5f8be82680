#pragma once

#include <string>

#include "Classes/ViewBase/LoadView.h"

// What both the list of areas and an area's map show.

// What passing an area, its bosses and its steps can bring.
void showAwardsOfArea(Node* page, const std::string& area);

// The player's rank, own super boss and the calls for help, 340 × 250 from its lower left corner. It is
// unseen until the server has told how they stand.
class SuperBossBlock : public Node {
public:
    // `place` is where its pages lead back to: "area" and "subArea", or nothing for the list.
    static void addTo(Node* holder, const JsonValue& place);
    static const ViewBindings<SuperBossBlock> bindings;

private:
    void show();
    void showReport(int tab) const;
    void onMenuSPRank();
    void onMenuSPAward();
    void onMenuSPAppear();
    void onMenuSPRequest();

    Ref<Label> m_pLabelSPRank, m_pLabelAppear;
    Ref<UIMenuItemImage> m_pMenuItemSPAppear, m_pMenuItemSPRequest;
    JsonValue m_place;
};
