/*
 * Shows one rival's lineup on a sliding board and, when the rival is on offer, starts the fight
 * against them. The board is filled from the rival at hand and shown at once; the heroes follow
 * when the request made on first entry is answered. A press on the challenge button checks the
 * conditions again before MLevel takes over.
 */
#include "Classes/Modules/Competition/Arena/VArenaFighter.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/Launch/LaunchTypes.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Competition/Duels/RivalCards.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Toolbox.h"

const ViewBindings<VArenaFighter> VArenaFighter::bindings = {
    {"m_pPlayerName", &VArenaFighter::m_pPlayerName},
    {"m_pLabelStanding", &VArenaFighter::m_pLabelStanding},
    {"m_pNodeTeam", &VArenaFighter::m_pNodeTeam},
    {"m_pMenuItemChallenge", &VArenaFighter::m_pMenuItemChallenge},
    {"onMenuChallenge", &VArenaFighter::onMenuChallenge},
    {"onMenuClose", &VArenaFighter::exit},
};

void VArenaFighter::showFighterDetail(const Rival& rival, SourceType source) {
    const auto board = loadView<VArenaFighter>("bettle_arena_wjwj");
    if (!board) return;
    board->m_rival = rival;
    at(board->m_pPlayerName).text(rival.name);
    at(board->m_pLabelStanding)
        .text(MLanguage::getString("第%1%名    战斗力 %2%", {rival.rank, rival.strength}));
    at(board->m_pMenuItemChallenge).visible(source == Offer && !rival.isOwn());
    // An empty team draws places without heroes, which stand there until the answer in onEnter
    // replaces them.
    showRivalTeam(board->m_pNodeTeam, {});
    board->show();
}

void VArenaFighter::onEnter() {
    SlidingBoard::onEnter();
    if (!isFirstEntry()) return;
    // A null reason means that a challenge is possible, so the button changes by itself when, say,
    // a cooldown runs out while the board is open.
    everySecond(*this, [this] { at(m_pMenuItemChallenge).ready(!MArena::whyNotChallenge()); });
    MArena::requestArenaTeam(m_rival.rank, {this, [](VArenaFighter& board, const RivalTeam& team) {
                                                showRivalTeam(board.m_pNodeTeam, team, board.m_rival.uid);
                                            }});
}

void VArenaFighter::onSlidIn() { Lesson::teach("arena_duel", this, m_guide); }

void VArenaFighter::onMenuChallenge() {
    m_guide.stop();
    // A forced tutorial ends with the press itself, even if one of the checks below then refuses
    // the challenge.
    if (MTutorial::isForcingArena()) MTutorial::finishTutorial("arena");
    if (const char* reason = MArena::whyNotChallenge()) return toast(reason);
    // The offers may have changed while the board was open, so a rival who is no longer among them
    // closes it instead of being fought.
    if (!MArena::isOffered(m_rival)) return toast("对手的排名已经变化"), exit();
    MLevel::showAttack(JsonValue::object(
        {{"type", Launch::Arena}, {"fighterId", m_rival.id}, {"fighterRank", m_rival.rank}}));
}
