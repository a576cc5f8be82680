#pragma once

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "engine/text/Label.h"

// Both windows of the last, today's or the next guard day, by the sign of "day": boss, points and outcome.
class VGuildGuardSchedule : public GuildPage {
public:
    static Ref<VGuildGuardSchedule> createFromCCB() {
        return loadView<VGuildGuardSchedule>("guild_guard_schedule.ccbi");
    }
    static const ViewBindings<VGuildGuardSchedule> bindings;

private:
    void build() override;
    void load(int side);
    void fill(At panel, MGuild::Window window);
    void onMenuBack() override;

    Ref<Node> m_pNodeTabs, m_pNodeWindows;
    Ref<Label> m_pLabelDate;
    Ref<Tabs> m_tabs;
    int m_side = 0;
};
