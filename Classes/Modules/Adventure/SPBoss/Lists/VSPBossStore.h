#pragma once

#include "Classes/Widgets/Adventure/ExchangePage.h"

// What the coins of super bosses buy. The higher levels can be looked at, but sell only to who has spent
// enough.
class VSPBossStore : public ExchangePage {
public:
    static Ref<VSPBossStore> createFromCCB() { return loadView<VSPBossStore>("spboss_store.ccbi"); }
    static const ViewBindings<VSPBossStore> bindings;

    void onEnter() override;

private:
    const JsonValue& timeOfStore() const override;
    std::vector<Offer> offers() const override;
    void onMenuAward();
    void onMenuReport();
    void onMenuBack();

    Ref<Node> m_pNodeTabs;
    int m_level = 1;
};
