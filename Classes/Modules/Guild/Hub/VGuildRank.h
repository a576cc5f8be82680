#pragma once

#include <set>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "Classes/ViewBase/Pieces/ListChoice.h"

// Guilds by their points of the day, the week or the season: the best, or those around the own. Each of the
// six lists is asked for once.
class VGuildRank : public GuildPage {
public:
    static Ref<VGuildRank> createFromCCB() { return loadView<VGuildRank>("guild_rank.ccbi"); }
    static const ViewBindings<VGuildRank> bindings;

private:
    void build() override;
    bool isForMembers() const override { return false; }
    std::pair<int, int> listShown() const { return {m_period, m_stretch.value()}; }
    bool isLoaded() const { return m_loaded.contains(listShown()); }
    void revalidate(bool keepsPlace = false);
    void ask();
    void fill(At row, int index);
    void onMenuOrder();

    Ref<MenuItem> m_pMenuItemOrder;
    Ref<Node> m_pNodeTabs, m_pNodeTable, m_pNodeEmpty;
    MGuild::Rank m_period = MGuild::Day;
    ListChoice m_stretch{{.names = {MLanguage::getString("高位排名"), MLanguage::getString("自己排名")}}};
    std::set<std::pair<int, int>> m_loaded;  // By period and stretch.
    MGuild::Ranking m_ranking;
    Ref<UITable> m_table;
};
