#pragma once

#include <string>

#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Bars/VWMenu.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"

struct Product;

// The forge, for {"id": recipe}: what it makes above the wheel of its materials. Equipment and gems differ in
// their words and in what a touch on a material does: it leads to where that is found, or tells what it is.
class VEquipMerge : public VScene {
public:
    static Ref<VEquipMerge> createFromCCB() { return loadView<VEquipMerge>("equipment_3"); }

    void onEnter() override;
    std::string music() const override { return Music::City; }
    // A sweep has brought materials.
    void updateData(const JsonValue& data) override;

    static const ViewBindings<VEquipMerge> bindings;

private:
    void wireMaterials();
    void loadEquipInfo();
    void showProduct(const Product& product);
    void loadMaterialData();
    bool hasRoom();
    void afterMerge();
    void strike();
    void showMergeMsg();
    void showMergeResultGuide();

    void onMenuBack();
    void onMenuHero();
    void onMenuMerge();

    Ref<Label> m_pLabelTitle, m_Equip_name, m_Equip_Type, m_Equip_Prop, m_Cur_FarmPoint, m_Con_FarmPoint;
    Ref<Sprite> m_Equip_Pic, m_BoardBack, m_turntable_Fire_Back;
    Ref<Node> m_Material_Back, m_career_Back, m_PropBack;
    Ref<HeroStars> m_Star_Back;
    Ref<UIMenuItemImage> m_pMenuItemHero, m_pMenuItemMerge;
    Ref<VWMenu> m_pWMenu;
    std::string m_recipe;
    bool m_isGem = false;
    bool m_isStriking = false;  // From the answer until the show is over.
    bool m_isGuided = false;
    Guide m_guide;
};
