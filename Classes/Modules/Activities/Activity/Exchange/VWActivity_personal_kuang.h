#pragma once

#include "Classes/Modules/Activities/Activity/Exchange/ExchangeOrder.h"
#include "Classes/Modules/Activities/Activity/MActivity.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "Classes/Widgets/Awards/VWElement.h"

// One exchange, {"key": the activity's, "step": the offer}: what it gives, and the goods that the player
// names for it. A hero or a piece is picked in its bag; an item that is short leads to where it drops.
class VWActivity_personal_kuang : public VWidget {
public:
    static constexpr int Tag = 3031312;

    static Ref<VWActivity_personal_kuang> createFromCCB() {
        return loadView<VWActivity_personal_kuang>("city_hd_personal_kuang");
    }
    VWActivity_personal_kuang() : VWidget(modalDialog()) {}
    static const ViewBindings<VWActivity_personal_kuang> bindings;

    void onEnter() override;

private:
    Activity exchange() const { return MActivity::activityOf(value()["key"].asText()); }
    int step() const { return value()["step"].asInt(); }
    ExchangeOrder order() const { return ExchangeOrder(exchange().priceOf(step())); }

    void updateUI();
    void standCloser(std::size_t count);
    void showMaterial(At slot, Element cost);
    void onMenuDh();
    void gotoDH();

    Ref<VWElement> m_pAward;
    Ref<Node> m_pNodeMaterials;
    Ref<Label> m_pLabelAward, m_pLabelLeft;
    Ref<UIMenuItemImage> m_pMenuItemDh;
};
