/*
 * Lists the guild levels that carry an award, each marked as reached or not. build() first
 * collects those levels in m_levels, then the table draws one row for each, comparing it with the
 * guild's present level.
 */
#include "Classes/Modules/Guild/Hub/VWGuildAward.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/Widgets/Awards/VWElement.h"

const ViewBindings<VWGuildAward> VWGuildAward::bindings = {
    {"m_pLabelDesc", &VWGuildAward::m_pLabelDesc},
    {"m_pNodeTable", &VWGuildAward::m_pNodeTable},
    {"onMenuClose", &VWGuildAward::exit},
};

void VWGuildAward::build() {
    at(m_pLabelDesc).text(MLanguage::remarks1_Of_StringServer("clan_exp"));
    // Levels count from 1 but awards from 0, so the award of level 5 is asked for with 4. Levels
    // without one are left out, so a row's index is not its level.
    for (int level = 1; level <= MGuild::countOfLevel(); ++level)
        if (MGuild::awardOfLevel(level - 1).type != Element::None) m_levels.push_back(level);
    addGuildList(m_pNodeTable, {"guild_award_cell", 130, [this] { return std::ssize(m_levels); },
                                [this](At row, int i) {
                                    enum { Level = 4, State };
                                    // The level itself counts as reached: at guild level 5, the
                                    // rows up to 5 are marked.
                                    const bool isReached = MGuild::level() >= m_levels[i];
                                    showAward(row, MGuild::awardOfLevel(m_levels[i] - 1));
                                    row.child(Level).text(MTool::toStringLevel(m_levels[i]));
                                    row.child(State)
                                        .text(MLanguage::getString(isReached ? "已达成" : "未达成"))
                                        .style(isReached ? "good" : "muted");
                                }});
}
