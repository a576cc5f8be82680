/*
 * Shows the guild's season rank above a table of the prizes for each place. The prizes are read
 * once into m_prizes, which must be filled before the table whose callbacks read it.
 */
#include "Classes/Modules/Guild/Guard/VWGuildGuardSeasonAward.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"

const ViewBindings<VWGuildGuardSeasonAward> VWGuildGuardSeasonAward::bindings = {
    {"m_pLabelRank", &VWGuildGuardSeasonAward::m_pLabelRank},
    {"m_pLabelDesc", &VWGuildGuardSeasonAward::m_pLabelDesc},
    {"m_pNodeTable", &VWGuildGuardSeasonAward::m_pNodeTable},
    {"onMenuClose", &VWGuildGuardSeasonAward::exit},
};

void VWGuildGuardSeasonAward::build() {
    // The rank counts from 0, so 0 is shown as 1; the L makes the sum a long.
    at(m_pLabelRank).text(MGuild::rank(MGuild::Season) + 1L);
    at(m_pLabelDesc).text(MGuild::descOfGuardSeason());
    m_prizes = MGuild::awardsOfGuardSeason();
    addGuildList(m_pNodeTable,
                 {"guild_guard_season_award_cell", 116, [this] { return std::ssize(m_prizes); },
                  [this](At row, int i) {
                      row.child(0).text(MLanguage::getString("第%1%名", {m_prizes[i].earnedBy}));
                      showAwardStrip(row.child(1), m_prizes[i].awards, StripBegins::Left);
                  }});
}
