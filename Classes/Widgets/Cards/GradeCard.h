#pragma once

#include <string>

#include "Classes/ViewBase/LoadView.h"

class HeroStars;

// The card of a hero, a piece of equipment, a gem, a spirit or an item in a grid, 214 × 160 from its lower
// left corner: plate, name, framed picture and stars. The column around x = 162 is its owner's: signs at y =
// 102, a level or a figure at 62, and below that a "ribbon". Nothing lies on the picture.
class GradeCard : public Node {
public:
    struct Face {
        std::string name;
        std::string picture;
        int grade = 0;
    };

    static Ref<GradeCard> create() { return loadView<GradeCard>("grade_card"); }
    static const ViewBindings<GradeCard> bindings;
    GradeCard();
    ~GradeCard() override;

    void show(const Face& face);
    void setStarsVisible(bool visible);  // Something else may stand there, around 62,18.

private:
    Ref<Sprite> m_pSpritePlate, m_pSpriteHead;
    Ref<Label> m_pLabelName;
    Ref<HeroStars> m_pStars;
};

inline void showFace(At card, const GradeCard::Face& face) {
    if (auto* shown = card.as<GradeCard>()) shown->show(face);
}
