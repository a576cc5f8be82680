#pragma once

#include <array>

#include "Classes/Modules/Heroes/Goblin/Raise/RerollDialog.h"

// Draws a spirit's growth anew, and with it hit points, attack and defense. The figures swing through their
// ranges before they settle; what the server drew holds from its answer on.
class VWGoblinBaptize : public RerollDialog {
public:
    void onExit() override;

    static const ViewBindings<VWGoblinBaptize> bindings;

private:
    using Values = std::array<int, 4>;  // Hit points, attack, defense, growth.
    using Labels = std::array<Label*, 4>;

    Element cost() const override;
    void setUp() override;
    void reroll() override;
    Values values() const;
    Labels labelsBefore() const;
    Labels labelsAfter() const;
    void updateGrowth();
    void showMarker(double growth);
    void showRoll();
    void rest();

    Ref<Sprite> m_pSpriteGoblin, m_pSpritePos;
    Ref<Label> m_pLabelHpFrom, m_pLabelAttackFrom, m_pLabelDefenseFrom, m_pLabelGrowthFrom;
    Ref<Label> m_pLabelHpTo, m_pLabelAttackTo, m_pLabelDefenseTo, m_pLabelGrowthTo;
    Ref<Bar> m_pSpriteProgress;
    Ref<UIMenuItemImage> m_pMenuItemSkip;
    Values m_before{};
};
