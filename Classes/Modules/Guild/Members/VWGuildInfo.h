#pragma once

#include "Classes/Modules/Guild/Shared/CharterChoices.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "engine/input/EditBox.h"
#include "engine/text/Label.h"

// The own guild's terms and declaration: for an officer to change, for a member to read.
class VWGuildInfo : public GuildDialog {
public:
    static Ref<VWGuildInfo> createFromCCB() { return loadView<VWGuildInfo>("guild_info.ccbi"); }
    static const ViewBindings<VWGuildInfo> bindings;

private:
    void build() override;
    void onMenuOK();

    Ref<Label> m_pLabelTitle, m_pLabelJoin, m_pLabelRequest, m_pLabelSignature;
    Ref<MenuItem> m_pMenuItemJoin, m_pMenuItemRequest, m_pMenuItemOK;
    Ref<EditBox> m_pEditBoxSignature;
    CharterChoices m_choices{CharterChoices::ForGuild};
};
