#pragma once

#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "Classes/Widgets/Prices/PriceTag.h"
#include "engine/text/Label.h"

// A stage of the dungeon before the fight. Its parameters are the launch.
class VWGuildStage : public GuildDialog {
public:
    static Ref<VWGuildStage> createFromCCB() { return loadView<VWGuildStage>("guild_stage.ccbi"); }
    static const ViewBindings<VWGuildStage> bindings;

private:
    void build() override;
    void onMenuStart();

    Ref<Label> m_pLabelName, m_pLabelDes, m_pLabelTjCombat, m_pLabelExp, m_pLabelWjExp;
    Ref<Node> m_pNodeDrops;
    Ref<MenuItem> m_pMenuItemStart;
    Ref<PriceTag> m_pPrice;
};
