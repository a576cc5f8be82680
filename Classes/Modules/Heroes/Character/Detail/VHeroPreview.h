#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"

class LeaderEquipment;

// One piece that another player's leader wears, with its gems; only to look at.
class VHeroPreview : public VWidget {
public:
    static Ref<VHeroPreview> createFromCCB(const LeaderEquipment& worn, int slot);

    VHeroPreview() : VWidget(modalDialog()) {}
    static const ViewBindings<VHeroPreview> bindings;

private:
    void showPiece(const LeaderEquipment& worn, int slot);
    void loadGemData(const LeaderEquipment& worn, int slot);

    Ref<Sprite> m_Name_Back, m_pSpriteIcon;
    Ref<Label> m_Equip_Name, m_Equip_Prop, m_Equip_PropValue, m_Equip_Lv, m_Equip_Type;
    Ref<HeroStars> m_Star_Back;
    Ref<Node> m_career_Back;
    Ref<Node> m_gem_Back;  // By hole: 0 the gem, 1 what it does.
};
