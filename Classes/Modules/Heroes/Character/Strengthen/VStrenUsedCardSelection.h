#pragma once

#include "Classes/Widgets/Heroes/HeroGrid.h"

// The player picks materials for the main card, for one place or for all five, and the page leaves them with
// MHero. The same page picks the heroes of an expedition, no two of one type.
class VStrenUsedCardSelection : public HeroGrid {
public:
    static Ref<VStrenUsedCardSelection> createWithSingleSel(int place) { return create(OnePlace, place); }
    static Ref<VStrenUsedCardSelection> createWithAllSel() { return create(AllPlaces); }
    static Ref<VStrenUsedCardSelection> createForExpedition() { return create(Expedition); }

    void onEnter() override;
    static const ViewBindings<VStrenUsedCardSelection> bindings;

private:
    enum Purpose { OnePlace, AllPlaces, Expedition };

    static Ref<VStrenUsedCardSelection> create(Purpose purpose, int place = 0);
    bool isGuided() const;
    std::string cardOfLesson(const MHero::Keys& cards) const;
    bool canAdd(Key key) const;
    void onModelChanged() override;
    void showSummary();

    MHero::Keys listKeys() override;
    void onMenuSelect(Key key) override;
    bool isDimmed(Key key) const override;
    bool showsLocks() const override { return m_purpose != Expedition; }
    Mark markOfHero(Key key) const override { return m_picks.has(key) ? Ticked : Unmarked; }
    void onMenuBack() override;
    void onMenuFinish();
    void onMenuReset();

    Ref<Node> m_pHideBar, m_pNodeStren, m_pNodeTansuo;
    Ref<Label> m_selNumLabel, m_Hero_Old_lv, m_Hero_New_lv, m_Exp_add, m_Gold_consume, m_pLabelStrength;
    Ref<UIMenuItemImage> m_pMenuItemEnsure;
    Purpose m_purpose = AllPlaces;
    int m_place = 0;
    Picks m_picks{MHero::MaterialCount};
};
