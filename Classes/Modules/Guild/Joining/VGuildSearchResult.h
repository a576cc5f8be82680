/*
 * Declares the page of search results, which holds the found ids, their table and the guide of the
 * lesson.
 */
#pragma once

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "Classes/ViewBase/Guide.h"

// The guilds that the last search has found: to visit, or to join.
class VGuildSearchResult : public GuildPage {
public:
    static Ref<VGuildSearchResult> createFromCCB() {
        return loadView<VGuildSearchResult>("guild_search_result.ccbi");
    }
    static const ViewBindings<VGuildSearchResult> bindings;

private:
    // The positions of a row's children, so the order must match the cell's layout.
    enum RowTag { GuildTag, VisitTag, TermsTag, SignatureTag, JoinTag };

    void build() override;
    bool isForMembers() const override { return false; }
    void fill(At row, int index);
    void join(const std::string& guild);
    void onMenuSearch();
    void onMenuBack() override;

    Ref<MenuItem> m_pMenuItemSearch;
    Ref<Node> m_pNodeTable, m_pNodeEmpty;
    MGuild::Ids m_guilds;
    Ref<UITable> m_table;
    // Also tells join() whether the player is still being guided.
    Guide m_guide;
};
