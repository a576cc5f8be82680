#pragma once

#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "Classes/Modules/Guild/Shared/VWGuildHead.h"
#include "Classes/Widgets/Monsters/BossPortrait.h"
#include "engine/text/Label.h"

// The boss of the guard that runs or comes next, and the way into the fight.
class VGuildGuard : public GuildPage {
public:
    static Ref<VGuildGuard> createFromCCB() { return loadView<VGuildGuard>("guild_guard.ccbi"); }
    static const ViewBindings<VGuildGuard> bindings;

    void onEnter() override;
    void onExit() override;

private:
    void build() override;
    void revalidate();
    void onMenuStart();
    void onMenuConfig();
    void onMenuSchedule();
    void onMenuKillAward();
    void onMenuAward();
    void onMenuRule();

    Ref<BossPortrait> m_pBoss;
    Ref<VWGuildHead> m_pWGuildHead;
    Ref<Label> m_pLabelWindow, m_pLabelTime, m_pLabelState, m_pLabelCountdown, m_pLabelCount, m_pLabelPrompt,
        m_pLabelCost;
    Ref<MenuItem> m_pMenuItemStart, m_pMenuItemConfig;
    Ref<Node> m_glow;  // On the start button, while the guard runs.
    std::string m_boss;
};
