#pragma once

#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "engine/text/Label.h"

// Tells that a guard or a war has begun, and leads there; a player without a guild, to the guilds.
class VWGuildGuardStart : public GuildDialog {
public:
    static Ref<VWGuildGuardStart> createFromCCB() {
        return loadView<VWGuildGuardStart>("guild_guard_start.ccbi");
    }
    static const ViewBindings<VWGuildGuardStart> bindings;
    VWGuildGuardStart() : GuildDialog(-1129) {}

private:
    void build() override;
    void onMenuGo();

    Ref<Label> m_pLabelMessage;
    Ref<MenuItem> m_pMenuItemGo;
};
