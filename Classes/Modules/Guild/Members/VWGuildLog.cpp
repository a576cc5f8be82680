/*
 * Shows the guild's log in a dialog: a ThreadList draws the entries of LogPost and uses fill to
 * set a row's text and age. fill captures nothing, so it can outlive build().
 */
#include "Classes/Modules/Guild/Members/VWGuildLog.h"

#include "Classes/ModuleBase/Time/Age.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/Modules/Guild/Shared/ThreadList.h"

const ViewBindings<VWGuildLog> VWGuildLog::bindings = {
    {"m_pNodeTable", &VWGuildLog::m_pNodeTable},
    {"onMenuClose", &VWGuildLog::exit},
};

void VWGuildLog::build() {
    const auto fill = [](At row, const std::string& entry) {
        row.child(0).text(MGuild::contentOfThread(entry));
        row.child(1).text(textOfAge(MGuild::timeOfThread(entry)));
    };
    ThreadList::addTo(m_pNodeTable, "guild_log_cell", fill)->showPost(MGuild::LogPost);
}
