/*
 * Declares the dialog for applying to a guild, which is opened through offer() rather than
 * directly.
 */
#pragma once

#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "Classes/Modules/Guild/Shared/GuildRow.h"
#include "Classes/ViewBase/Guide.h"
#include "engine/text/Label.h"

// A guild's card, with the question whether to join it.
class VWGuildSearchApply : public GuildDialog {
public:
    static Ref<VWGuildSearchApply> createFromCCB() {
        return loadView<VWGuildSearchApply>("guild_search_apply.ccbi");
    }
    static const ViewBindings<VWGuildSearchApply> bindings;

    // False if the player was refused with a message and no dialog was opened.
    static bool offer(const std::string& guild, View& page, bool isGuided = false);

private:
    void build() override;
    void onMenuApply();
    void apply();

    Ref<GuildRow> m_pGuild;
    Ref<Label> m_pLabelPK, m_pLabelSignature, m_pLabelName;
    Ref<MenuItem> m_pMenuItemApply;
    // Set in build() from the dialog's value; apply() sends it.
    std::string m_guild;
    Guide m_guide;
};
