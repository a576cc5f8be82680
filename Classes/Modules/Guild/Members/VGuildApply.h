/*
 * Declares the page of join requests, which keeps its own copy of the applicants' ids for the
 * table to draw from and has MGuild fetch them anew in renew().
 */
#pragma once

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"

// Who asks to join the own guild.
class VGuildApply : public GuildPage {
public:
    static Ref<VGuildApply> createFromCCB() { return loadView<VGuildApply>("guild_apply.ccbi"); }
    static const ViewBindings<VGuildApply> bindings;

private:
    void build() override;
    void relist();
    void renew() override { MGuild::renewApplicants(); }
    void onMenuBack() override;

    Ref<Node> m_pNodeTable, m_pNodeEmpty;
    MGuild::Ids m_applicants;
    Ref<UITable> m_table;
};
