/*
 * Asks for the guilds of a guard, lists them and tells the opener where the own guild stands. The
 * answer drives showGuilds, which fills the table before it reports the rank. fill needs no
 * dialog, so VGuildGuardGuild uses it for its rows too.
 */
#include "Classes/Modules/Guild/Guard/VWGuildGuardGuild.h"

#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/Modules/Guild/Shared/GuildRow.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/Widgets/Players/RankMedal.h"

const ViewBindings<VWGuildGuardGuild> VWGuildGuardGuild::bindings = {
    {"m_pNodeTable", &VWGuildGuardGuild::m_pNodeTable},
    {"m_pNodeEmpty", &VWGuildGuardGuild::m_pNodeEmpty},
    {"onMenuClose", &VWGuildGuardGuild::exit},
};

void VWGuildGuardGuild::fill(At row, const std::string& guild) {
    enum { Guild, Medal, Points };
    showGuildRow(row.child(Guild), guild);
    // Ranks count from 0 in MGuild and from 1 on screen, so 0 becomes 1.
    showRank(row.child(Medal), MGuild::rankOfGuardGuild(guild) + 1);
    row.child(Points).text(MGuild::GPOfGuardGuild(guild));
}

void VWGuildGuardGuild::build() {
    awaitList(m_pNodeEmpty);
    askUntilAnswered(*this, [this] {
        MGuild::getGuardGuild(m_guard, {this, [](VWGuildGuardGuild& dialog) { dialog.showGuilds(); }});
    });
}

void VWGuildGuardGuild::showGuilds() {
    m_guilds = MGuild::guildsOfGuard();
    showEmpty(m_pNodeEmpty, m_guilds.empty());
    addGuildList(m_pNodeTable, {"guild_guard_guild_small_cell", 128, [this] { return std::ssize(m_guilds); },
                                [this](At row, int i) { fill(row, m_guilds[i]); }});
    // Reported only once the answer is in, and counted from 1 like the medals.
    m_ranked(MGuild::rankOfGuardGuild(MGuild::guildId()) + 1);
}
