/*
 * Declares the schedule page and the state it keeps between presses. A press on a day tab passes
 * through turnTo, lookUp and load, and load calls fill once for each of the two sides.
 */
#pragma once

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "engine/text/Label.h"

// The two guilds of the last, today's or the next war, by the sign of "day".
class VGuildVersusSchedule : public GuildPage {
public:
    static Ref<VGuildVersusSchedule> createFromCCB() {
        return loadView<VGuildVersusSchedule>("guild_versus_schedule.ccbi");
    }
    static const ViewBindings<VGuildVersusSchedule> bindings;

private:
    void build() override;
    void turnTo(int side);
    void lookUp(const MGuild::War& war);
    void load(const MGuild::War& war);
    void fill(At panel, MGuild::Winner side);
    void showStrategyOf(const std::string& guild);
    void onMenuStrategy();
    void onMenuFormation();
    void onMenuAward();
    void onMenuRule();
    void onMenuBack() override;

    Ref<Node> m_pNodeTabs, m_pNodeSides;
    Ref<Label> m_pLabelDate, m_pLabelTime;
    Ref<MenuItem> m_pMenuItemStrategy;
    Ref<Tabs> m_tabs;
    // The war on show, set in load. The strategy button, the repeated request and the score
    // captions depend on its id and day.
    MGuild::War m_war;
};
