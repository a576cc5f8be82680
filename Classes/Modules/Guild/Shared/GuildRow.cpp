/*
 * Fills one row of a guild list from what MGuild knows of the guild with the given id. The parts
 * come from the loaded layout through the bindings, and show() writes every text and picture anew,
 * so a row can be reused for another guild.
 */
#include "Classes/Modules/Guild/Shared/GuildRow.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"

const ViewBindings<GuildRow> GuildRow::bindings = {
    {"m_pNodeHead", &GuildRow::m_pNodeHead},         {"m_pSpriteBadge", &GuildRow::m_pSpriteBadge},
    {"m_pSpriteHead", &GuildRow::m_pSpriteHead},     {"m_pLabelName", &GuildRow::m_pLabelName},
    {"m_pLabelLevel", &GuildRow::m_pLabelLevel},     {"m_pLabelChairman", &GuildRow::m_pLabelChairman},
    {"m_pLabelMembers", &GuildRow::m_pLabelMembers},
};

// The portrait is looked up from the guild's manager and the caption from its chairman's name, two
// separate questions to MGuild. Members are written as present and most, such as "23/30人".
void GuildRow::show(const std::string& guild) {
    showGuildBadge(m_pSpriteBadge.get(), MGuild::badgeOfGuild(guild));
    at(m_pSpriteHead).picture(HeroTypes::headOfId(MGuild::managerOfGuild(guild)));
    at(m_pLabelName).text(MGuild::nameOfGuild(guild));
    at(m_pLabelLevel).text(MTool::toStringLevel(MGuild::levelOfGuild(guild)));
    at(m_pLabelChairman).text(MGuild::chairmanNameOfGuild(guild));
    at(m_pLabelMembers)
        .text(MLanguage::getString("%1%/%2%人", {MGuild::numOfGuild(guild), MGuild::maxNumOfGuild(guild)}));
}
