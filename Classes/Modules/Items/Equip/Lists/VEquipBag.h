#pragma once

#include "Classes/Widgets/Items/EquipGrid.h"

// The player's equipment: a tap opens a piece, or ticks it while some are being sold. With {"from":
// "element", "eid": id} it lists only the free pieces of that kind, and leaves the chosen key in the device's
// settings.
class VEquipBag : public EquipGrid {
public:
    static Ref<VEquipBag> createFromCCB() { return loadView<VEquipBag>("equipment_6"); }
    // What the player is asked before these are sold; empty when nothing of worth is among them.
    static std::string warningBeforeSale(const std::vector<std::string>& keys);

    void onEnter() override;

    static const ViewBindings<VEquipBag> bindings;

private:
    static constexpr int MostSold = 10;

    bool isChooser() const { return value()["from"].textView() == "element"; }
    std::vector<std::string> listKeys() override;
    void onModelChanged() override;
    void tapped(int index) override;
    Mark markOf(int index) const override { return m_sold.has(keys()[index]) ? Ticked : Unmarked; }
    void guideToFirstPiece();
    void choose(const std::string& key);
    void setSelling(bool isSelling);
    void updateSelNum();
    void sell();

    void onMenuBack() override;
    void onMenuSell() { setSelling(!m_isSelling); }
    void onMenuFinish();
    void onMenuReset();
    void onMenuExpand();

    Ref<Node> m_pHideBar;
    Ref<Label> m_selNumLabel, m_Gold_Get;
    Ref<UIMenuItemImage> m_pMenuItemSell, m_pMenuItemExpand;
    Picks m_sold{MostSold};
    bool m_isSelling = false;
};
