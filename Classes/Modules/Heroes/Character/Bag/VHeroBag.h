#pragma once

#include "Classes/Widgets/Heroes/HeroGrid.h"

// All of the player's heroes: to open, to sell, and more room for them. {"sell": true} opens it for selling.
// With {"from": "element", "eid": id} it is a chooser of a free hero of that type, whose key it leaves in the
// device's setting "VHeroBag_key_" + id.
class VHeroBag : public HeroGrid {
public:
    static Ref<VHeroBag> createFromCCB() { return loadView<VHeroBag>("heroBag.ccbi"); }

    void onEnter() override;
    static const ViewBindings<VHeroBag> bindings;

private:
    enum State { Browsing, Selling, SellingFodder };
    static constexpr int MostSold = 10, MostFodder = 99;

    bool isChooser() const { return value()["from"].textView() == "element"; }
    static bool canNeverBeSold(Key key);  // One in a lineup can, once it is taken out.
    MHero::Keys fodder() const;           // Cards that are only there to be sold.

    MHero::Keys listKeys() override;
    void onMenuSelect(Key key) override;
    bool isDimmed(Key key) const override { return m_state == Selling && canNeverBeSold(key); }
    Mark markOfHero(Key key) const override { return m_picks.has(key) ? Ticked : Unmarked; }
    void onChoiceChanged() override;
    void onModelChanged() override;
    void onMenuBack() override;

    void setState(State state);
    void showSums();
    void toggleForSale(Key key);
    void sell();

    void onMenuSell() { setState(Selling); }
    void onMenuSellPig() { setState(SellingFodder); }
    void onMenuReset() { setState(m_state == Selling ? Selling : Browsing); }
    void onMenuFinish();
    void onMenuExpand();

    Ref<Node> m_pNodeButtons, m_pHideBar;
    Ref<UIMenuItemImage> m_pMenuItemSellPig;
    Ref<Label> m_selNumLabel, m_Gold_add, m_Stone_add, m_Gold_have, m_Stone_have, m_pLabelFinish;
    State m_state = Browsing;
    std::string m_taughtHero;  // The type that a lesson wants in front.
    Picks m_picks{MostSold};
};
