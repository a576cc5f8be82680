#pragma once

#include <array>
#include <optional>

#include <functional>
#include <string>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"

// One slot of a lineup: who stands there, with values and bonuses, or the invitation to fill it.
// 208 × 440 points from its lower left corner.
class SlotCard : public Node {
public:
    static Ref<SlotCard> createFromCCB() { return loadView<SlotCard>("formation_card.ccbi"); }
    static const ViewBindings<SlotCard> bindings;

    struct Facts {
        int slot = 0;
        std::string id;  // Of the hero's type; empty: nobody stands there.
        int level = 0;
        std::array<int, 3> values{};                // Hit points, attack and defense,
        std::optional<std::array<int, 3>> bonuses;  // and what the front row gains on them.
        bool isLeader = false;
        bool invites = true;  // An empty slot blinks.
    };

    // The portrait is that of the slot's hero; null for an empty slot.
    void show(const Facts& hero, Ref<Node> portrait);
    void show(int team, int slot, Ref<Node> portrait);
    void setDimmed(bool dimmed);
    void setSelected(bool selected) { at(m_pSpriteSelection).visible(selected); }

    At slotButton() const { return m_pMenuItemSelect.get(); }
    At detailButton() const { return m_pButtonDetail.get(); }
    Node* bonuses() const { return m_pNodeBonuses; }  // A label for each value.

private:
    void showPortrait(Ref<Node> portrait);
    void showHero(const Facts& hero);

    Ref<Node> m_pNodeHero, m_pNodePortrait, m_pNodeValues, m_pNodeBonuses, m_pSpriteSelection;
    Ref<Sprite> m_pSpritePlate, m_pSpriteShade, m_pSpriteAdd, m_pSpriteLeader, m_pSpriteNature,
        m_pSpriteCareer;
    Ref<Label> m_pLabelLevel, m_pLabelCost;
    Ref<HeroStars> m_pStars;
    Ref<Node> m_pFrame;
    Ref<Label> m_pLabelName, m_pLabelPlace;
    Ref<MenuItem> m_pMenuItemSelect, m_pButtonDetail;
};
