/*
 * Lists the bouts handed over at creation, one row with a sentence and a mark of win or loss for
 * each. build sizes the list to the bouts, and sentenceOf words them by the kind of log.
 */
#include "Classes/Modules/Guild/Versus/VWGuildVersusLog.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Age.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "libs/richtext/AsWritten.h"
#include "libs/richtext/RichText.h"

const ViewBindings<VWGuildVersusLog> VWGuildVersusLog::bindings = {
    {"m_pNodeList", &VWGuildVersusLog::m_pNodeList},
    {"onMenuClose", &VWGuildVersusLog::exit},
};

void VWGuildVersusLog::build() {
    constexpr float RowHeight = 88;
    // The node is fitted before the list is added to it, with the same row height for both.
    fitRows(m_pNodeList, static_cast<int>(m_bouts.size()), RowHeight);
    addGuildList(m_pNodeList, {"guild_versus_log_cell", RowHeight, [this] { return std::ssize(m_bouts); },
                               [this](At row, int i) {
                                   enum { Words, MarkOfWin, MarkOfLoss };
                                   RichText::inPlaceOf(row.child(Words).as<Label>(), sentenceOf(m_bouts[i]));
                                   row.child(MarkOfWin).visible(m_bouts[i].isWon);
                                   row.child(MarkOfLoss).visible(!m_bouts[i].isWon);
                               }});
}

// isWon is seen from the member whose log this is: a won bout reads as a victory among attacks and
// as a successful defence among defences. The attacker is named first in both.
std::string VWGuildVersusLog::sentenceOf(const MGuild::Bout& bout) const {
    const char* const ofAttack =
        bout.isWon ? "%1%，%2%对%3%进行挑战，获得</Gre胜利>" : "%1%，%2%对%3%进行挑战，战斗</Red失败>";
    const char* const ofDefence =
        bout.isWon ? "%1%，%2%对%3%进行挑战，防守</Gre成功>" : "%1%，%2%对%3%进行挑战，防守</Red失败>";
    return MLanguage::getString(m_log == MGuild::Attacks ? ofAttack : ofDefence,
                                {textOfAge(bout.time), asWritten(OtherPlayers::nameOfUID(bout.attacker)),
                                 asWritten(OtherPlayers::nameOfUID(bout.defender))});
}
