#pragma once

#include "Classes/Modules/Guild/Shared/GuildPage.h"

// What has happened in the own guild.
class VWGuildLog : public GuildDialog {
public:
    static Ref<VWGuildLog> createFromCCB() { return loadView<VWGuildLog>("guild_log.ccbi"); }
    static const ViewBindings<VWGuildLog> bindings;

private:
    void build() override;

    Ref<Node> m_pNodeTable;
};
