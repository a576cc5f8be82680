#pragma once

#include <string_view>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/Widgets/Cards/GradeCard.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"

// The card of a spirit in a grid, 214 × 160 from its lower left corner: picture, name, stars, nature and
// level, and of an owned one its temper and whether it is worn. It takes no touches.
class VWGoblin : public Node {
public:
    static Ref<VWGoblin> createFromCCB() { return loadView<VWGoblin>("goblin_head"); }

    void setGoblin(std::string_view id, int level);
    void setGoblin(std::string_view key);

    static const ViewBindings<VWGoblin> bindings;

private:
    Ref<GradeCard> m_pCard;
    Ref<Sprite> m_pSpriteNature, m_pSpriteTemper, m_pSpriteWorn;
    Ref<Label> m_pLabelLevel;
};

// A badge with the temper's name as its child 0.
void showTemper(At badge, int temper, Color color);
