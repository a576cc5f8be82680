#include "Classes/ModuleBase/MTool.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VWElement.h"
#include "engine/At.h"
#include "libs/UI/UIBar.h"
#include "libs/UI/UIHold.h"
#include "libs/UI/UIMenu.h"
#include "tools/gallery/Gallery.h"

namespace {

// The example of docs/views.md, which shows it from here on.
class VWPurchase : public VWidget {
public:
    static const ViewBindings<VWPurchase> bindings;
    VWPurchase() : VWidget({.swallow = true, .show = Animation::Scale, .modal = true}) {}

    void offer(const Element& goods, int price, int stock, int seconds) {
        m_pGoods->setElement(goods);
        at(m_pLabelName).text(goods.name());
        at(m_pLabelDesc).text(goods.desc());
        fillBar(makeBar(m_pSpriteStock), stock, 100, 1);
        m_count = UIStepper::create(m_pMenuItemLess, m_pMenuItemMore, {.highest = stock}, [=, this](int n) {
            at(m_pLabelCount).text(n);
            at(m_pLabelPrice).text(n * price);
        });
        everySecond(*this, [=, this]() mutable { at(m_pLabelTime).text(MTool::toStringTime(seconds--)); });
    }

private:
    void onMenuMost() { m_count->setCount(m_count->highest()); }
    void onMenuBuy() { toast("购买成功"); }

    Ref<VWElement> m_pGoods;
    Ref<Label> m_pLabelName, m_pLabelDesc, m_pLabelCount, m_pLabelPrice, m_pLabelTime;
    Ref<Sprite> m_pSpriteStock;
    Ref<UIMenuItemImage> m_pMenuItemLess, m_pMenuItemMore, m_pMenuItemMost;
    Ref<UIStepper> m_count;
};

const ViewBindings<VWPurchase> VWPurchase::bindings = {
    {"m_pGoods", &VWPurchase::m_pGoods},
    {"m_pLabelName", &VWPurchase::m_pLabelName},
    {"m_pLabelDesc", &VWPurchase::m_pLabelDesc},
    {"m_pLabelCount", &VWPurchase::m_pLabelCount},
    {"m_pLabelPrice", &VWPurchase::m_pLabelPrice},
    {"m_pLabelTime", &VWPurchase::m_pLabelTime},
    {"m_pSpriteStock", &VWPurchase::m_pSpriteStock},
    {"m_pMenuItemLess", &VWPurchase::m_pMenuItemLess},
    {"m_pMenuItemMore", &VWPurchase::m_pMenuItemMore},
    {"m_pMenuItemMost", &VWPurchase::m_pMenuItemMost},
    {"onMenuMost", &VWPurchase::onMenuMost},
    {"onMenuBuy", &VWPurchase::onMenuBuy},
    {"onMenuClose", &VWPurchase::exit},
};

const GalleryPage purchase("purchase", []() -> Ref<Node> {
    Ref<Node> page = make<Node>();
    const Ref<VWPurchase> dialog = loadView<VWPurchase>("gallery/purchase");
    dialog->offer({.type = Element::FarmPoint, .count = 10}, 250, 80, 3725);
    dialog->addTo(page);
    return page;
});

}  // namespace
