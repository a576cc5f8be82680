#pragma once

#include <functional>
#include <string>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The four kinds of summoning scrolls, with how many the player holds. It stays open while they are used.
class SelSummonLayer : public VWidget {
public:
    using Use = std::function<void(const std::string& scrollId)>;

    static Ref<SelSummonLayer> createFromCCB(Use use);
    SelSummonLayer() : VWidget(modalDialog(-130)) {}

    void onEnter() override;

    static const ViewBindings<SelSummonLayer> bindings;

private:
    Ref<Node> m_pNodeScrolls;
    Use m_use;
};
