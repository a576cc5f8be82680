/*
 * Declares the dialog for missions and dungeon, with the state that must last between two updates:
 * the mission ids behind the rows and whether the stamp has fallen. The parts bound from the
 * layout are filled from the model.
 */
#pragma once

#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/Widgets/Prices/PriceTag.h"
#include "engine/Sprite.h"
#include "engine/text/Label.h"

// The day's missions, and under a second tab the scenes of the dungeon.
class VWGuildMission : public GuildDialog {
public:
    static Ref<VWGuildMission> createFromCCB() { return loadView<VWGuildMission>("guild_mission.ccbi"); }
    static const ViewBindings<VWGuildMission> bindings;

private:
    // The values are also the places of the tabs' names and buttons, so a new order here needs the
    // same order in build().
    enum Tab { MissionTab, DungeonTab };

    void build() override;
    bool isForMembers() const override { return true; }
    void loadTab();
    void revalidate();
    void fill(At row, const std::string& mission);
    void onMenuRefresh();
    void onMenuAward();

    Ref<Label> m_pLabelTitle, m_pLabelCount, m_pLabelPrompt, m_pStamp;
    Ref<Node> m_pNodeTabs, m_pNodeMission, m_pNodeTable, m_pNodeComplete, m_pNodeLevel;
    Ref<Sprite> m_pSpriteManager;
    Ref<MenuItem> m_pMenuItemRefresh, m_pMenuItemAward;
    Ref<PriceTag> m_pPrice;
    Ref<Tabs> m_tabs;
    Ref<UITable> m_table;
    std::vector<std::string> m_missions;
    // Whether the goal was reached at the last revalidate().
    bool m_isStamped = false;
};
