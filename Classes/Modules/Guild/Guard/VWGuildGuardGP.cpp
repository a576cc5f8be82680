/*
 * Shows what the members of a guild earned in a guard. build puts up a waiting sign and asks for
 * the details; the answer calls showMembers, which takes the ids from MGuild and fills the table.
 * An empty m_guild stands for the player's own guild and also switches off the mark for members
 * who have left.
 */
#include "Classes/Modules/Guild/Guard/VWGuildGuardGP.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/Widgets/Players/PlayerRow.h"
#include "Classes/Widgets/Players/RankMedal.h"
#include "engine/core/Text.h"

const ViewBindings<VWGuildGuardGP> VWGuildGuardGP::bindings = {
    {"m_pNodeTable", &VWGuildGuardGP::m_pNodeTable},
    {"m_pNodeEmpty", &VWGuildGuardGP::m_pNodeEmpty},
    {"onMenuClose", &VWGuildGuardGP::exit},
};

void VWGuildGuardGP::build() {
    awaitList(m_pNodeEmpty);
    askUntilAnswered(*this, [this] {
        // The own guild is put in for the request only; m_guild stays empty, as showMembers still
        // tests for that.
        MGuild::getGuardDetail(m_guard, m_guild.empty() ? MGuild::guildId() : m_guild,
                               {this, [](VWGuildGuardGP& dialog) { dialog.showMembers(); }});
    });
}

void VWGuildGuardGP::showMembers() {
    m_members = MGuild::membersOfGuard();
    showEmpty(m_pNodeEmpty, m_members.empty());
    addGuildList(m_pNodeTable,
                 {"guild_guard_gp_cell", 124, [this] { return std::ssize(m_members); },
                  [this](At row, int i) {
                      enum { Player, Medal, BattlePoints, Points };
                      const std::string& uid = m_members[i];
                      // Roles are looked up only if the own guild was named explicitly. Members of
                      // another guild are never marked as gone.
                      const bool isOwn = uid == MPlayerData::UID(),
                                 hasLeft = !m_guild.empty() && m_guild == MGuild::guildId() &&
                                           MGuild::roleOfMemberOfGuild(m_guild, uid) == MGuild::NoRole;
                      PlayerLine line = PlayerLine::of(uid, hasLeft ? MLanguage::getString("已退会") : "");
                      line.pressed = [] {};  // A card could lead out of the battle.
                      showPlayer(row.child(Player), line);
                      // Row 0 gets rank 1, so the order of m_members is taken as the ranking.
                      showRank(row.child(Medal), i + 1);
                      // The player's own battle points come from PlayerPoints, those of others
                      // from OtherPlayers.
                      row.child(BattlePoints)
                          .text(formatText("%1%/%2%",
                                           {isOwn ? PlayerPoints::BP() : OtherPlayers::BPOfUID(uid),
                                            isOwn ? PlayerPoints::BPMax() : OtherPlayers::BPMaxOfUID(uid)}));
                      row.child(Points).text(MGuild::GPOfGuardMemeber(uid));
                  }});
}
