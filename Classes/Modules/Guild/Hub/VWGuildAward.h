#pragma once

#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "engine/text/Label.h"

// What each level of the guild brings, and which of them it has reached.
class VWGuildAward : public GuildDialog {
public:
    static Ref<VWGuildAward> createFromCCB() { return loadView<VWGuildAward>("guild_award.ccbi"); }
    static const ViewBindings<VWGuildAward> bindings;

private:
    void build() override;
    bool isForMembers() const override { return true; }

    Ref<Label> m_pLabelDesc;
    Ref<Node> m_pNodeTable;
    std::vector<int> m_levels;  // Those with an award.
};
