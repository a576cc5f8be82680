#pragma once

#include <functional>

#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/ViewBase/LoadView.h"

// One kind of summon in the hall or the tower: its best hero in a circle of light, the player's balance, the
// prices and the buttons. That of diamonds also counts down to the free pull and to the certain one.
class SummonCard : public Node {
public:
    struct Handlers {
        std::function<void(MEgg::EggType kind, int count)> pull;
        std::function<void(MEgg::EggType kind)> showRates;
    };

    static Ref<SummonCard> createFromCCB(Handlers handlers);

    void show(MEgg::EggType kind);
    Node* onePullButton() const { return m_pMenuItemOne; }

    static const ViewBindings<SummonCard> bindings;

private:
    void dress();
    void showWhatChanges();
    void showFree(bool isFree);
    std::string priceOf(int count) const;
    void onMenuOne();
    void onMenuTen();
    void onMenuRates();

    Ref<Sprite> m_pSpriteGround, m_pSpriteSeal, m_pSpriteHero, m_pSpriteCurrency, m_pSpritePity;
    Ref<Sprite> m_pSpriteGlow, m_pSpriteMark;
    Ref<Label> m_pLabelTitle, m_pLabelBalance, m_pLabelOne, m_pLabelTen, m_pLabelFreeIn;
    Ref<Node> m_pNodeOne, m_pNodeTen;
    Ref<UIMenuItemImage> m_pMenuItemOne;

    Handlers m_handlers;
    MEgg::EggType m_kind = MEgg::NoEgg;
    bool m_isFree = false;
};
