/*
 * Shows the trial arena's main page: the player's standing, the list of rivals and the ways to the
 * other pages. The first entry builds the list and fills the page; after that revalidate brings
 * all values up to date from the model. Choosing a rival or asking for the duel's figures sends a
 * request first and opens the dialog from its answer.
 */
#include "Classes/Modules/Competition/TrialArena/VTrialArena.h"

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Competition/Duels/RivalCards.h"
#include "Classes/Modules/Competition/Duels/VWDuelLog.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Modules/Competition/TrialArena/TrialDialogs.h"
#include "Classes/Modules/Heroes/Collection/MCollection.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/ViewBase/Pieces/RedDot.h"

const ViewBindings<VTrialArena> VTrialArena::bindings = {
    {"m_pLabelRank", &VTrialArena::m_pLabelRank},
    {"m_pLabelStrength", &VTrialArena::m_pLabelStrength},
    {"m_pLabelArenaCoin", &VTrialArena::m_pLabelArenaCoin},
    {"m_pNodeTable", &VTrialArena::m_pNodeTable},
    {"m_pNodeEmpty", &VTrialArena::m_pNodeEmpty},
    {"m_pMenuItemCollection", &VTrialArena::m_pMenuItemCollection},
    {"onMenuBack", &VTrialArena::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuCollectin", &VTrialArena::onMenuCollectin},
    {"onMenuBoss", &VTrialArena::onMenuBoss},
    {"onMenuData", &VTrialArena::onMenuData},
    {"onMenuRecord", &VTrialArena::onMenuRecord},
    {"onMenuRule", &VTrialArena::onMenuRule},
    {"onMenuFormation", &VTrialArena::onMenuFormation},
};

void VTrialArena::onEnter() {
    VScene::onEnter();
    // The list, the model callback and the rule check belong to the first entry only; on a later
    // one they would be set up a second time.
    if (!isFirstEntry()) return;
    // Must come before revalidate, which uses m_fighters without a test. The rivals are passed as
    // a function and not as a vector, so the list can ask for the current ones.
    m_fighters = listRivals(m_pNodeTable, {.rivals = MTrialArena::fighters,
                                           .note = [](const Rival& rival) { return rival.guild; },
                                           .chosen = [this](const Rival& rival) { onMenuSelect(rival.rank); },
                                           .showsLevels = false});
    revalidate();
    followModel([this] { revalidate(); });
    if (PlayerSettings::getBoolForKey("trial_arena_rule")) return;
    // The flag is stored before the rules open, so they come up by themselves only once;
    // afterwards the player reaches them through the menu.
    PlayerSettings::setBoolForKey("trial_arena_rule", true);
    onMenuRule();
}

void VTrialArena::revalidate() {
    at(m_pLabelRank).text(MTrialArena::rank());
    at(m_pLabelStrength).text(MTrialArena::strength());
    at(m_pLabelArenaCoin).text(MArena::arenaScore());
    showDot(at(m_pMenuItemCollection), MCollection::hasNewHeroCollection());
    // The notice depends on the same vector that feeds the list, so the two agree.
    at(m_pNodeEmpty).visible(MTrialArena::fighters().empty());
    m_fighters->revalidate(true);
}

void VTrialArena::onMenuSelect(int rank) {
    // The answer brings a name and a team but no rank, so the rank is captured here and handed on
    // to the dialog, which needs it for the challenge.
    MTrialArena::getFormation(rank,
                              {this, [rank](VTrialArena&, const std::string& name, const RivalTeam& team) {
                                   VWTrialArenaFighter::showFighter(rank, name, team);
                               }});
}

void VTrialArena::onMenuBack() { MArena::showArenaMain({}); }
// Opens on the super bosses; the tab is passed through showBoss to the page.
void VTrialArena::onMenuBoss() { MTrialArena::showBoss(MTrialArena::SPTab); }
void VTrialArena::onMenuFormation() { MTrialArena::showFormation(); }
void VTrialArena::onMenuRule() { VWRule::showRule(9, this); }

void VTrialArena::onMenuCollectin() {
    MCollection::showHeroCollection(JsonValue::object({{"from", "trial_arena"}}));
}

void VTrialArena::onMenuData() {
    // The duel is asked for on each press and not kept by the page, so the dialog shows what the
    // server holds now.
    MTrialArena::getFightData(
        {this, [](VTrialArena&, const TrialDuel& duel) { VWTrialArenaData::showDuel(duel); }});
}

void VTrialArena::onMenuRecord() {
    // The log is part of the data that enter refreshes. It must be read inside the callback; read
    // before the request, it would lack duels fought since the last reply.
    MTrialArena::enter(
        ForView<>{this, [](VTrialArena& page) { VWDuelLog::showOn(&page, MTrialArena::log()); }});
}
