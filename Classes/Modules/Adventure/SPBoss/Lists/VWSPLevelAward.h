/*
 * Declares a dialog with two modes, switched by showMode(): the rank brackets in m_pRankAwards,
 * and the level awards in m_levels, which m_table draws.
 */
#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class AwardTabs;

// What the ranking pays, bracket by bracket, and what the player's own bosses bring at each of their levels.
class VWSPLevelAward : public VWidget {
public:
    static Ref<VWSPLevelAward> createFromCCB() { return loadView<VWSPLevelAward>("spboss_level_award.ccbi"); }
    static const ViewBindings<VWSPLevelAward> bindings;
    // Defined in the .cpp, as is the destructor, where AwardTabs is a complete type for its Ref.
    VWSPLevelAward();
    ~VWSPLevelAward() override;

    void onEnter() override;

private:
    struct LevelAward {
        Element award;
        int level = 0;
        bool isPassed = false;
    };

    void showRanks();
    void showLevels();
    void selectType(const std::string& type);
    void showMode(bool ranks);
    void onMenuRank() { showMode(true); }
    void onMenuBoss() { showMode(false); }

    Ref<AwardTabs> m_pRankAwards;
    Ref<Node> m_pNodeLevels, m_pNodeBoss, m_pNodeTable;
    Ref<Label> m_pLabelTitle, m_pLabelLevel;
    Ref<UIMenuItemImage> m_pMenuItemRank, m_pMenuItemBoss;
    Ref<UITable> m_table;
    std::vector<LevelAward> m_levels;
    // Set by the first showRanks(), which opens the player's own bracket; later calls keep the one
    // last chosen.
    bool m_hasRanks = false;
};
