#pragma once

#include <string>
#include <vector>

#include "Classes/Modules/Items/Bag/Drugs.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class UISelector;

// Uses an item. For a pool that has run short it offers the drugs that refill it, then its purchase for
// diamonds, then the drugs that raise its maximum, on a wheel above the pool's meter.
class VWBagUse : public VWidget {
public:
    // Over the running page: all that helps this pool.
    static void offer(Pool pool, MBagUseDelegate delegate = {});
    static Ref<VWBagUse> createFromCCB(const std::string& id, const JsonValue& parameters,
                                       MBagUseDelegate delegate);
    // For a stack of the bag's list.
    static Ref<VWBagUse> createFromCCB(int index, MBagUseDelegate delegate);

    void onEnter() override;

    VWBagUse() : VWidget(heard(modalDialog(-129))) {}
    static const ViewBindings<VWBagUse> bindings;

private:
    struct Entry {
        enum Kind { Item, Purchase, LimitDrug };
        Kind kind = Item;
        std::string id;
    };

    static Ref<VWBagUse> create(const std::vector<std::string>& ids, MBagUseDelegate delegate);
    void addLimitDrugs();
    int firstLimitDrug() const;  // -1: there is none.

    void makeWheel();
    Ref<Node> makeIcon(int index) const;
    void guideToEye();
    void endEyeGuide();
    void turnTo(int index);
    void select(int index);
    void showItem(const std::string& id);
    void showPurchase();
    void showMeter();

    void onMenuUse();
    void onMenuUseAll();
    void onMenuLimit();
    void onMenuShop();
    void onMenuCancel();
    void buy();
    void use(bool staysOpen);
    void askFirst(const UseVerdict& verdict);

    Ref<Node> m_pNodeSelector, m_pNodeEnergy;
    Ref<Sprite> m_pSpriteUp, m_pSpriteDown;
    Ref<Label> m_pLabelName, m_pLabelDesc, m_pLabelPurchase, m_pLabelRemain, m_pLabelEmpty;
    Ref<UIMenuItemImage> m_pMenuItemLimit, m_pMenuItemUse, m_pMenuItemUseAll, m_pMenuItemShop;

    std::vector<Entry> m_entries;
    JsonValue m_parameters;  // Of the request.
    const DrugPool* m_pool = nullptr;
    int m_selected = 0;
    int m_packs = 0;  // In the stack of the bag's list, to be opened together.
    MBagUseDelegate m_delegate;
    Weak<UISelector> m_wheel;
    Guide m_guide;
};
