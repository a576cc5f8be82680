/*
 * Fills and shows three dialogs: a rival's lineup with the challenge, the figures of the last
 * duel, and the recommended lineups of a trial. Each is opened by its static function, which loads
 * the layout, gives up quietly if that fails, fills in the nodes and calls show last. The numbers
 * in the enums are child positions in the layout files, so they must change together with those
 * files.
 */
#include "Classes/Modules/Competition/TrialArena/TrialDialogs.h"

#include "Classes/Battle/BattleKind.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Competition/Duels/RivalCards.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "engine/scene/SceneFile.h"

namespace {

// Bars are measured against the best of both sides.
void showDuelSide(At panel, const TrialDuel::Side& side, const TrialDuel::Hero& best, bool isOwn) {
    enum { Name, Rows, Winner = 4 };
    enum { HeroName = 1, HurtBar, TreatBar, Hurt, Treat };
    panel.child(Name).text(side.name);
    panel.child(Winner).visible(side.hasWon);
    for (const TrialDuel::Hero& hero : side.heroes) {
        // A place where nobody stood gets no row, so a side with two heroes shows two rows and no
        // gap.
        const Ref<Node> row = hero.id.empty() ? nullptr : SceneFile::load("trial_arena_data_cell");
        if (!row || !panel.child(Rows)) continue;
        panel.child(Rows).node()->addChild(row);
        showHeads(at(row), {hero.id}, 1);
        at(row, HeroName).text(isOwn ? HeroTypes::nameOfId(hero.id) : HeroTypes::orignalNameOfId(hero.id));
        // Both sides share one scale: if the best damage in the duel is 2000, a hero with 500
        // fills a quarter of the bar, whichever side he is on.
        at(row, HurtBar).percent(hero.hurt, best.hurt);
        at(row, TreatBar).percent(hero.treat, best.treat);
        at(row, Hurt).text(hero.hurt);
        at(row, Treat).text(hero.treat);
    }
}

}  // namespace

const ViewBindings<VWTrialArenaFighter> VWTrialArenaFighter::bindings = {
    {"m_pNodeFormation", &VWTrialArenaFighter::m_pNodeFormation},
    {"m_pLabelName", &VWTrialArenaFighter::m_pLabelName},
    {"onMenuChallenge", &VWTrialArenaFighter::onMenuChallenge},
    {"onMenuClose", &VWTrialArenaFighter::exit},
};

void VWTrialArenaFighter::showFighter(int rank, const std::string& name, const RivalTeam& team) {
    const auto dialog = loadView<VWTrialArenaFighter>("trial_arena_fighter");
    if (!dialog) return;
    // Kept for onMenuChallenge, which runs later and has no other source for the rank.
    dialog->m_rank = rank;
    at(dialog->m_pLabelName).text(name);
    showRivalTeam(dialog->m_pNodeFormation, team);
    dialog->show();
}

void VWTrialArenaFighter::onMenuChallenge() {
    // The launch carries only the rank; callRival reads it under this key when the duel opens.
    MLevel::showAttack({&MTrialArena::Duel, JsonValue::object({{"rank", m_rank}})});
}

const ViewBindings<VWTrialArenaData> VWTrialArenaData::bindings = {
    {"m_pNodeData", &VWTrialArenaData::m_pNodeData},   {"m_pNodeEmpty", &VWTrialArenaData::m_pNodeEmpty},
    {"m_pLabelHurt", &VWTrialArenaData::m_pLabelHurt}, {"m_pLabelTreat", &VWTrialArenaData::m_pLabelTreat},
    {"onMenuClose", &VWTrialArenaData::exit},
};

void VWTrialArenaData::showDuel(const TrialDuel& duel) {
    const auto dialog = loadView<VWTrialArenaData>("trial_arena_data");
    if (!dialog) return;
    // Collects three separate maxima, not one hero: ("A", 500, 0) and ("B", 300, 80) give ("B",
    // 500, 80). The id only tells whether anybody fought, as any id is greater than the empty
    // text; it must not be used to name the best hero.
    TrialDuel::Hero best;
    for (const TrialDuel::Side& side : duel.sides)
        for (const TrialDuel::Hero& hero : side.heroes)
            best = {std::max(best.id, hero.id), std::max(best.hurt, hero.hurt),
                    std::max(best.treat, hero.treat)};
    // Exactly one of the two nodes is visible: the figures if at least one hero was reported,
    // otherwise the notice.
    at(dialog->m_pNodeData).visible(!best.id.empty());
    at(dialog->m_pNodeEmpty).visible(best.id.empty());

    long long hurt = 0, treat = 0;
    // The totals cover the player's own side only, which getFightData puts first.
    for (const TrialDuel::Hero& hero : duel.sides[0].heroes) hurt += hero.hurt, treat += hero.treat;
    at(dialog->m_pLabelHurt).text(hurt);
    at(dialog->m_pLabelTreat).text(treat);
    // The panels are children 1 and 2 of the node, one above the index of the side.
    for (int side = 0; side < 2; ++side)
        showDuelSide(at(dialog->m_pNodeData, side + 1), duel.sides[side], best, side == 0);
    dialog->show();
}

const ViewBindings<VWTrialArenaRecommend> VWTrialArenaRecommend::bindings = {
    {"m_pNodeCommon", &VWTrialArenaRecommend::m_pNodeCommon},
    {"m_pNodeAdvanced", &VWTrialArenaRecommend::m_pNodeAdvanced},
    {"onMenuClose", &VWTrialArenaRecommend::exit},
};

void VWTrialArenaRecommend::showRecommend(const std::string& trial) {
    // Three heads take child positions 0 to 2, which puts the text at position 3. Changing the
    // number of heads moves the text too.
    constexpr int Heads = 3, Reason = 3;
    const auto dialog = loadView<VWTrialArenaRecommend>("trial_arena_recommend");
    if (!dialog) return;
    showHeads(at(dialog->m_pNodeCommon), MTrialArena::commonRecommond(trial), Heads);
    showHeads(at(dialog->m_pNodeAdvanced), MTrialArena::advancedRecommond(trial), Heads);
    at(dialog->m_pNodeCommon, Reason).text(MTrialArena::descOfCommonRecommond(trial));
    at(dialog->m_pNodeAdvanced, Reason).text(MTrialArena::descOfAdvancedRecommond(trial));
    dialog->show();
}
