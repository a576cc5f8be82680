#pragma once

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The players by their points from super bosses: the best, those around the player, and the guild's.
class VSPBossRank : public VScene {
public:
    static Ref<VSPBossRank> createFromCCB() { return loadView<VSPBossRank>("spboss_rank.ccbi"); }
    static const ViewBindings<VSPBossRank> bindings;

    void onEnter() override;

private:
    std::string music() const override { return Music::City; }
    void select(int tab);
    void list(bool isKnown);
    void onMenuAward() { MSPBoss::showLevelAward(); }
    void onMenuBack();

    Ref<Node> m_pNodeTabs, m_pNodeTable, m_pLabelNull;
    Ref<Label> m_pLabelAwardTime;
    Ref<UITable> m_table;
    std::vector<MSPBoss::Ranked> m_rows;
    int m_tab = MSPBoss::TopRanks;
};
