#pragma once

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/Pieces/ChoiceGrid.h"

struct Lesson;

// A grid of the player's heroes. Beside what every grid has, it marks those that are in use, locked or away,
// says how full the hero bag is, opens a hero that is held, and brings the button that switches the icons'
// caption, at the left of the strip below.
class HeroGrid : public ChoiceGrid {
public:
    void onEnter() override;

protected:
    using Key = const std::string&;

    static const std::vector<int> AllOrders, OrdersWithoutAwakening;

    // The settings `stem`_filter and `stem`_order remember the filter, and the order's row among `orders`.
    // Until one is stored it is that of `firstOrder`, or the first.
    static Form formOf(const std::string& title, const std::string& stem, const std::vector<int>& orders,
                       int firstOrder);
    // The heroes that fight, as the choosers of strengthening and of potential list them.
    static Form formOfFighters(const std::string& title);
    MHero::Keys listFighters() const;

    void showHeroGrid(Form form);
    const MHero::Keys& keys() const { return m_keys; }
    static void showIcon(At place, Key key);
    // For lessons: the first hero that fits goes to the front, and is pointed at.
    static void bringToFront(MHero::Keys& keys, const std::function<bool(Key)>& fits);
    void guideToFirst(const Lesson& lesson, std::string_view place);

    virtual MHero::Keys listKeys() = 0;
    virtual void onMenuSelect(Key key) = 0;
    virtual void fillHero(At cell, Key key);  // For a grid with cells of its own.
    virtual bool isDimmed(Key) const { return false; }
    virtual bool showsLocks() const { return true; }
    virtual Mark markOfHero(Key) const { return Unmarked; }
    void held(int index) override;

    Guide m_guide;

private:
    int list() final;
    void fill(At cell, int index) final { fillHero(cell, m_keys[index]); }
    void tapped(int index) final;
    Mark markOf(int index) const final { return markOfHero(m_keys[index]); }
    void showCaption();
    void onMenuSwitchSel();

    MHero::Keys m_keys;
    Ref<Node> m_captionSwitch;
};
