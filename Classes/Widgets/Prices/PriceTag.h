#pragma once

#include "Classes/Modules/Items/Item/Element.h"
#include "engine/At.h"
#include "engine/Node.h"

// A price, as its currency's picture and a figure. On a button it shares the middle with the caption, and
// gives the button the look of "not now" while it can't be paid; anywhere else the figure is red then:
//     button on=onMenuBuy style=main text=购买
//       PriceTag m_pPrice
// Elsewhere it stands on its middle. A price of 0 reads "免费".
class PriceTag : public Node {
public:
    PriceTag();

    // Again whenever the balance may have changed.
    void setPrice(const Element& price);

private:
    float roomForFigure(float indent) const;
    void shareButton(bool canBePaid);

    Ref<Sprite> m_icon;
    Ref<Label> m_figure;
};

inline void showPrice(At tag, const Element& price) {
    if (auto* shown = tag.as<PriceTag>()) shown->setPrice(price);
}
