/*
 * Lists the guilds of one guard and opens the members' points of a chosen guild in a dialog. The
 * common part of a row is drawn by VWGuildGuardGuild::fill, to which this page adds a details
 * button. That button and the one for the own guild both end in showMembersOf.
 */
#include "Classes/Modules/Guild/Guard/VGuildGuardGuild.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/Guard/VWGuildGuardGP.h"
#include "Classes/Modules/Guild/Guard/VWGuildGuardGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "engine/scene/Bindings.h"

const ViewBindings<VGuildGuardGuild> VGuildGuardGuild::bindings = {
    {"m_pNodeTable", &VGuildGuardGuild::m_pNodeTable},
    {"m_pNodeEmpty", &VGuildGuardGuild::m_pNodeEmpty},
    {"m_pLabelGP", &VGuildGuardGuild::m_pLabelGP},
    {"m_pMenuItemGP", &VGuildGuardGuild::m_pMenuItemGP},
    {"onMenuBack", &VGuildGuardGuild::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuGP", &VGuildGuardGuild::onMenuGP},
};

void VGuildGuardGuild::build() {
    m_guilds = MGuild::guildsOfGuard();
    at(m_pNodeEmpty).visible(m_guilds.empty());
    at(m_pLabelGP).text(MLanguage::getString("公会总战点 %1%", {MGuild::GP()}));
    // Follows the same rule as the rows: without points there are no members' points to open.
    at(m_pMenuItemGP).visible(MGuild::GPOfGuardGuild(MGuild::guildId()) > 0);
    addGuildList(m_pNodeTable,
                 {"guild_guard_guild_cell", 128, [this] { return std::ssize(m_guilds); },
                  [this](At row, int i) {
                      // fill uses the children 0 to 2, so 3 is the first tag free for this page.
                      constexpr int Details = 3;
                      // A copy, because the press handler captures it by value and runs long after
                      // the row was filled.
                      const std::string guild = m_guilds[i];
                      VWGuildGuardGuild::fill(row, guild);
                      row.child(Details).visible(MGuild::GPOfGuardGuild(guild) > 0).pressed([=, this] {
                          showMembersOf(guild);
                      });
                  }});
}

void VGuildGuardGuild::showMembersOf(const std::string& guild) {
    addDialog<VWGuildGuardGP>(*this, {}, value()["guard"].asText(), guild);
}

void VGuildGuardGuild::onMenuGP() { showMembersOf(MGuild::guildId()); }

// Hands back the day the page was opened with, so the schedule opens on the same tab.
void VGuildGuardGuild::onMenuBack() { MGuild::showGuardSchedule(value()["day"].asInt()); }
