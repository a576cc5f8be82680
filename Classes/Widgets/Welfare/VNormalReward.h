#pragma once

#include <vector>

#include "Classes/ViewBase/LoadView.h"

class ClaimList;
struct Claim;

// Awards that come step by step, under a banner: the growth fund, which is bought here, the packs for levels,
// or those for the first days. A page of 916 × 540 for any holder; it follows the model by itself.
class VNormalReward : public View {
public:
    enum Kind { Fund, LevelGifts, LoginDays };

    static Ref<VNormalReward> createFromCCB(Kind kind);
    static const ViewBindings<VNormalReward> bindings;

private:
    void showBanner();
    void showRows();
    void onMenuBuy();
    void onMenuZuheji();

    Ref<Node> m_pNodeTable, m_pNodeGifts, m_pNodeBought, m_pNodeEmpty;
    Ref<Sprite> m_pSpriteBanner;
    Ref<Label> m_pLabelTitle, m_pLableSpend, m_pLableGetCoins;
    Ref<UIMenuItemImage> m_pMenuItemBuy, m_pMenuItemHero;
    ClaimList* m_list = nullptr;  // Belongs to its holder.
    Kind m_kind = Fund;
};
