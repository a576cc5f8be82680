#pragma once

#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/Pieces/SlidingBoard.h"
#include "Classes/Widgets/Heroes/VWHeroTitle.h"

// The door of the summoning hall, over the city: the featured heroes pass one by one, above the ways to the
// summons, the exchange and a closer look at them.
class VEggPreview : public SlidingBoard {
public:
    static Ref<VEggPreview> createFromCCB() { return loadView<VEggPreview>("zhaohuan_1"); }

    void onEnter() override;

    static const ViewBindings<VEggPreview> bindings;

private:
    void onSlidIn() override;
    void refreshShow();
    void changeShow();
    Node* addPicture();
    void onMenuSummon();
    void onMenuChange();
    void onMenuPreview();

    Ref<VWHeroTitle> m_pTitle;
    Ref<Label> m_Hero_HP, m_Hero_attack, m_Hero_defense;
    Ref<Node> m_Hero_pic, m_pNodeSkills;
    Ref<Sprite> m_pSpriteSeal;
    Ref<UIMenuItemImage> m_pMenuItemSummon;

    MEgg::Ids m_heroes;
    int m_index = 0;
    Weak<Node> m_picture;
    Guide m_guide;
};
