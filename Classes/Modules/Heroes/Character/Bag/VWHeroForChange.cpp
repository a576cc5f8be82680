/*
 * Looks a hero up in the normal, arena, guild and tower teams and enables a button for each place
 * where it stands. The factory fills the dialog once from the hero's key; after that the buttons
 * need just the team number. Lineups opened from here lead back to the hero bag.
 */
#include "Classes/Modules/Heroes/Character/Bag/VWHeroForChange.h"

#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"

const ViewBindings<VWHeroForChange> VWHeroForChange::bindings = {
    {"m_pMenuItemNormal", &VWHeroForChange::m_pMenuItemNormal},
    {"m_pMenuItemArena", &VWHeroForChange::m_pMenuItemArena},
    {"m_pMenuItemGuild", &VWHeroForChange::m_pMenuItemGuild},
    {"m_pMenuItemTower", &VWHeroForChange::m_pMenuItemTower},
    {"m_pLabelFighting", &VWHeroForChange::m_pLabelFighting},
    {"m_pLabelNormalNum", &VWHeroForChange::m_pLabelNormalNum},
    {"onMenuNormal", &VWHeroForChange::onMenuNormal},
    {"onMenuArena", &VWHeroForChange::onMenuArena},
    {"onMenuGuild", &VWHeroForChange::onMenuGuild},
    {"onMenuTower", &VWHeroForChange::onMenuTower},
    {"onMenuClose", &VWHeroForChange::exit},
};

Ref<VWHeroForChange> VWHeroForChange::createFromCCB(const std::string& key) {
    const auto dialog = loadView<VWHeroForChange>("bag_cswj.ccbi");
    if (dialog) dialog->showTeams(key);
    return dialog;
}

void VWHeroForChange::showTeams(const std::string& key) {
    // Team numbers count from 0 in the code and from 1 on the screen: a hero in teams 0 and 2
    // gives "1、3", shown in brackets.
    std::string numbers;
    for (int team = 0; team < MFormation::NormalTeamCount; ++team) {
        if (!MFormation::isInTeamOfKey(team, key)) continue;
        // The test for an empty text has to come before the number is added, since it tells the
        // first team found. That team is the one the normal button opens. With no team found it
        // stays -1 and the button is disabled.
        if (numbers.empty()) m_firstNormalTeam = team;
        numbers += (numbers.empty() ? "" : "、") + std::to_string(team + 1);
    }
    at(m_pLabelNormalNum).text(numbers.empty() ? "" : "(  " + numbers + "  )");
    at(m_pMenuItemNormal).enabled(!numbers.empty());
    at(m_pMenuItemArena).enabled(MFormation::isInTeamOfKey(MFormation::ArenaTeam, key));
    at(m_pMenuItemTower).enabled(MFormation::isInTeamOfKey(MFormation::TowerTeam, key));

    // A guild lineup that can't be changed now keeps its button disabled, and the label says why.
    // A hero outside the guild team gets neither.
    const bool isInGuildTeam = MFormation::isInTeamOfKey(MFormation::GuildTeam, key);
    const bool isFighting = isInGuildTeam && !MGuild::canChangeFormation();
    at(m_pMenuItemGuild).enabled(isInGuildTeam && !isFighting);
    at(m_pLabelFighting).visible(isFighting);
}

void VWHeroForChange::openLineup(int team) {
    // The second argument is the way back, which reopens the hero bag. "show_all" is true for the
    // guild's team alone.
    MFormation::show(JsonValue::object({{"team", team}, {"show_all", team == MFormation::GuildTeam}}),
                     [] { MHero::instance()->showHeroBag(); });
}

void VWHeroForChange::onMenuArena() { openLineup(MFormation::ArenaTeam); }
void VWHeroForChange::onMenuGuild() { openLineup(MFormation::GuildTeam); }
// The tower's lineup is reached through the tower's own rule page and not through openLineup().
void VWHeroForChange::onMenuTower() { MTower::showTowerRuleView(); }
