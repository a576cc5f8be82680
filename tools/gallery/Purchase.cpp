/*
 * Shows a purchase dialog with invented goods, to try a view that is loaded from a file and bound
 * to a class. loadView() comes first, because offer() writes through the Refs that the bindings
 * name. offer() then fills in the fixed texts and ties the count, the price and the remaining time
 * to callbacks that keep them current. Buying shows a toast and changes nothing else.
 */
#include "Classes/ModuleBase/MTool.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "libs/UI/UIBar.h"
#include "libs/UI/UIHold.h"
#include "tools/gallery/Gallery.h"

namespace {

// The example of docs/views.md, which shows it from here on.
class VWBuy : public VWidget {
public:
    static const ViewBindings<VWBuy> bindings;
    VWBuy() : VWidget(modalDialog()) {}

    void offer(const Element& goods, int price, int stock, int seconds) {
        m_pGoods->setElement(goods);
        at(m_pLabelName).text(goods.name());
        at(m_pLabelDesc).text(goods.desc());
        fillBar(makeBar(m_pSpriteStock), stock, 100, 1);
        // Count and total are written together so that they agree: at a price of 250, a count of 3
        // shows 750.
        const auto show = [=, this](int n) { at(m_pLabelCount).text(n), at(m_pLabelPrice).text(n * price); };
        const auto count = UIStepper::create(m_pMenuItemLess, m_pMenuItemMore, {.highest = stock}, show);
        // Jumps to the same bound that the stepper was given as its highest.
        at(m_pMenuItemMost).pressed([=] { count->setCount(stock); });
        // The lambda counts down its own copy of `seconds`, hence `mutable`. It shows the value
        // before taking one off, so 3725 comes first and 3724 next.
        everySecond(*this, [=, this]() mutable { at(m_pLabelTime).text(MTool::toStringTime(seconds--)); });
    }

private:
    void onMenuBuy() { toast("购买成功"); }

    Ref<VWElement> m_pGoods;
    Ref<Label> m_pLabelName, m_pLabelDesc, m_pLabelCount, m_pLabelPrice, m_pLabelTime;
    Ref<Sprite> m_pSpriteStock;
    Ref<UIMenuItemImage> m_pMenuItemLess, m_pMenuItemMore, m_pMenuItemMost;
};

// onMenuClose is bound straight to the inherited exit, so the class has no handler of its own for
// it.
const ViewBindings<VWBuy> VWBuy::bindings = {
    {"m_pGoods", &VWBuy::m_pGoods},
    {"m_pLabelName", &VWBuy::m_pLabelName},
    {"m_pLabelDesc", &VWBuy::m_pLabelDesc},
    {"m_pLabelCount", &VWBuy::m_pLabelCount},
    {"m_pLabelPrice", &VWBuy::m_pLabelPrice},
    {"m_pLabelTime", &VWBuy::m_pLabelTime},
    {"m_pSpriteStock", &VWBuy::m_pSpriteStock},
    {"m_pMenuItemLess", &VWBuy::m_pMenuItemLess},
    {"m_pMenuItemMore", &VWBuy::m_pMenuItemMore},
    {"m_pMenuItemMost", &VWBuy::m_pMenuItemMost},
    {"onMenuBuy", &VWBuy::onMenuBuy},
    {"onMenuClose", &VWBuy::exit},
};

const GalleryPage purchase("purchase", []() -> Ref<Node> {
    Ref<Node> page = make<Node>();
    const Ref<VWBuy> dialog = loadView<VWBuy>("gallery/purchase");
    // 250 for one piece, 80 in stock, and 3725 seconds left, which is 1 hour, 2 minutes and 5
    // seconds.
    dialog->offer({.type = Element::FarmPoint, .count = 10}, 250, 80, 3725);
    dialog->addTo(page);
    return page;
});

}  // namespace
