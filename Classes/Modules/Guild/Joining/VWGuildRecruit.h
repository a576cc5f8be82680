#pragma once

#include "Classes/Modules/Guild/Shared/CharterChoices.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "Classes/Widgets/Prices/PriceTag.h"
#include "engine/input/EditBox.h"

// The form for founding a guild. It stays, with all that was typed, until the guild stands or the player
// declines to pay.
class VWGuildRecruit : public GuildDialog {
public:
    static Ref<VWGuildRecruit> createFromCCB() { return loadView<VWGuildRecruit>("guild_recruit.ccbi"); }
    static const ViewBindings<VWGuildRecruit> bindings;

private:
    void build() override;
    void onMenuRecruit();
    void offerTopUp();
    void found();

    Ref<EditBox> m_pEditBoxName, m_pEditBoxSignature;
    Ref<MenuItem> m_pMenuItemJoin, m_pMenuItemRequest, m_pMenuItemRecruit;
    Ref<PriceTag> m_pPrice;
    CharterChoices m_choices{CharterChoices::ForGuild};
};
