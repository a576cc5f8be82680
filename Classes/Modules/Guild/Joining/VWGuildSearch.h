#pragma once

#include "Classes/Modules/Guild/Shared/CharterChoices.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "engine/input/EditBox.h"

// Asks for a guild's name and terms. The page of results takes the place of the one it lies on.
class VWGuildSearch : public GuildDialog {
public:
    static Ref<VWGuildSearch> createFromCCB() { return loadView<VWGuildSearch>("guild_search.ccbi"); }
    static const ViewBindings<VWGuildSearch> bindings;

private:
    void build() override;
    void onMenuSearch();

    Ref<EditBox> m_pEditBoxName;
    Ref<MenuItem> m_pMenuItemJoin, m_pMenuItemRequest, m_pMenuItemSearch;
    CharterChoices m_choices{CharterChoices::ForSearch};
};
