/*
 * Shows the guild's badges in a table, marks the one in use and lets an officer pick another. The
 * list is taken once in build(), but role, level and badge in use are read again in fill(), so a
 * refresh of the table is enough to follow the model.
 */
#include "Classes/Modules/Guild/Members/VGuildBadges.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/ViewBase/Toolbox.h"

const ViewBindings<VGuildBadges> VGuildBadges::bindings = {
    {"m_pNodeTable", &VGuildBadges::m_pNodeTable},
    {"onMenuClose", &VGuildBadges::exit},
};

void VGuildBadges::build() {
    m_badges = MGuild::getBadge();
    const auto table =
        addGuildList(m_pNodeTable, {"guild_sz_hz_cell", 134, [this] { return std::ssize(m_badges); },
                                    [this](At row, int i) { fill(row, m_badges[i]); }});
    followModel([table = table.get()] { table->refresh(); });
}

void VGuildBadges::fill(At row, const MGuild::Badge& badge) {
    enum { Picture, Heading, Desc, InUse, Use };
    const bool isInUse = badge.id == MGuild::badge(), isReached = MGuild::level() >= badge.level;
    showGuildBadge(row.child(Picture), badge.id);
    row.child(Heading, 0).text(badge.name);
    row.child(Heading, 1)
        .text(MLanguage::getString("公会%1%级", {badge.level}))
        .style(isReached ? "plain" : "bad");
    row.child(Desc).text(badge.desc);
    row.child(InUse).visible(isInUse);
    row.child(Use).visible(!isInUse && MGuild::isOfficer()).ready(isReached).pressed([=] {
        // The press works on copies of badge and isReached from when the row was filled. In a
        // guild of level 3, a badge of level 5 gives the toast and no setBadge().
        isReached ? MGuild::setBadge(badge.id) : toast("公会等级不足!");
    });
}
