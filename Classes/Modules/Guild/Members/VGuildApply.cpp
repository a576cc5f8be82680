/*
 * Lists the players who ask to join the guild, with buttons on each row to refuse or accept. The
 * table draws from m_applicants through its callbacks, so relist() fills that copy from MGuild
 * first and only then tells the table. The same relist() serves the first drawing and
 * followModel().
 */
#include "Classes/Modules/Guild/Members/VGuildApply.h"

#include <utility>

#include "Classes/ModuleBase/Time/Age.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "engine/scene/Bindings.h"

const ViewBindings<VGuildApply> VGuildApply::bindings = {
    {"m_pNodeTable", &VGuildApply::m_pNodeTable},
    {"m_pNodeEmpty", &VGuildApply::m_pNodeEmpty},
    {"onMenuBack", &VGuildApply::onMenuBack, PressSound{"higher.mp3"}},
};

void VGuildApply::build() {
    m_table =
        addGuildList(m_pNodeTable, {"guild_apply_cell", 124, [this] { return std::ssize(m_applicants); },
                                    [this](At row, int i) {
                                        enum { Player, Age, Refuse, Accept };
                                        const std::string uid = m_applicants[i];
                                        showGuildMember(row.child(Player), uid);
                                        row.child(Age).text(textOfAge(MGuild::timeOfApply(uid)));
                                        row.child(Refuse).pressed([uid] { MGuild::refuse(uid); });
                                        row.child(Accept).pressed([uid] { MGuild::accept(uid); });
                                    }});
    relist();
    followModel([this] { relist(); });
}

void VGuildApply::relist() {
    // std::exchange stores the new ids and hands back the old ones for the comparison below. Equal
    // lists only need their rows refreshed; one id more, fewer or in another place has the table
    // revalidate.
    const MGuild::Ids before = std::exchange(m_applicants, MGuild::applicants());
    at(m_pNodeEmpty).visible(m_applicants.empty());
    before == m_applicants ? m_table->refresh() : m_table->revalidate(false);
}

void VGuildApply::onMenuBack() {
    MGuild::showManager();
    orBackToHub();
}
