#pragma once

#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The last page of a victory, a page despite its name: the items that were won, beside the player's leader.
// A stranger who assisted is offered as a friend. Its parameters are an Outcome.
class MCombatSettlement : public VScene {
public:
    static Ref<MCombatSettlement> createFromCCB() { return loadView<MCombatSettlement>("count_back.ccbi"); }

    void onEnter() override;
    void onEnterFinished() override;

    static const ViewBindings<MCombatSettlement> bindings;

private:
    void showTotalItems();
    void listItems();
    void onNext();
    void enterMail();

    Ref<Sprite> m_pSpriteGround, m_Luoli;
    Ref<Node> m_Star, m_Item_Table, m_pNodeEmpty;
    Ref<MenuItem> m_MailMenu;
    std::vector<Element> m_items;
};
