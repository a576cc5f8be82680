#pragma once

#include "Classes/Modules/Items/Equip/Piece/EquipBench.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/Widgets/Bars/VWMenu.h"

// Raises a piece by one level: for coins and with a chance to fall back, or surely with luck stones. The
// smithy sets the limit, and is raised from here.
class VEquipStren : public EquipBench {
public:
    static Ref<VEquipStren> createFromCCB() { return loadView<VEquipStren>("equipment_4"); }
    // Why the step can't be taken; null when it can.
    static const char* obstacleOf(const std::string& key, bool isPerfect);

    void onEnter() override;

    static const ViewBindings<VEquipStren> bindings;

private:
    void turnTo(const std::string& key);
    void loadEquipData();
    void showLevel();
    void showCosts();
    void showSmithy();
    void afterStren(bool succeeded);
    void showSuccess();
    std::string lightOfGrade(const char* stem) const;

    void onMenuBack();
    void onMenuStartStren();
    void onMenuSelEquip();
    void onMenuSelMode();
    void onMenuExpan();

    Ref<Node> m_Equip_Pic, m_Equip_HeroBack, m_StoneBack, m_pLabelPerfectHint, m_Sel_Normal, m_Sel_Perfect;
    Ref<Label> m_Equip_Old_lv, m_Equip_New_lv, m_Equip_Old_inten, m_Equip_New_inten;
    Ref<Label> m_CurStrenMode, m_Probability, m_Smithy_lv, m_Equip_Maxlv;
    Ref<Label> m_User_money, m_Equip_consume, m_User_stone, m_Stone_consume;
    Ref<UIMenuItemImage> m_pMenuItemExpansion, m_pMenuItemStren;
    Ref<VWMenu> m_pWMenu;
    Weak<Node> m_idleLight, m_smithyLight;
    std::string m_key;
    bool m_isPerfect = false;
    bool m_isGuided = false;
};
