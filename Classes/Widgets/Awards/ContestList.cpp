/*
 * Fills a holder node with one of three tables about a contest: its score steps, its ranking, or
 * the awards for ranges of ranks. The tab picks the number of rows, how a cell is made and how it
 * is filled. Steps and rank awards are both turned into a Claim and share the ClaimRow cells,
 * while ranking rows come from a scene file. The filling lambdas hold copies of the contest and
 * the list, so the table doesn't lean on the caller's objects.
 */
#include "Classes/Widgets/Awards/ContestList.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/Widgets/Awards/ClaimRow.h"
#include "Classes/Widgets/Players/PlayerRow.h"
#include "Classes/Widgets/Players/RankMedal.h"
#include "libs/UI/scrolling/UITable.h"

namespace {

Claim claimOfStep(const Contest::Step& step, const ContestList& list) {
    // step.state is the index here: 0 is not yet, 1 due, 2 claimed. It must stay within 0 to 2,
    // and the order must follow it.
    constexpr Claim::State States[] = {Claim::NotYet, Claim::Due, Claim::Claimed};
    return {.caption = MLanguage::getString(list.unit + " %1%", {step.score}),
            .award = step.award,
            .state = States[step.state],
            .claim = [index = step.index, claim = list.claim](ForView<>) { claim(index); }};
}

Claim claimOfRanks(const Contest::RankAward& ranks) {
    const auto& [first, last, award] = ranks;
    // Ranks 4 to 10 read "4～10"; a range of one rank, as 1 to 1, is just "1".
    return {.caption = first == last ? first : MLanguage::getString("%1%～%2%", {first, last}),
            .note = "名次",
            .award = award,
            .state = Claim::None};
}

void showRanked(At cell, const Contest::Ranked& ranked, const std::string& unit) {
    // The tags of the parts in the cell's scene file, so their order matters.
    enum { Player, Medal, Score, Unit };
    showRank(cell.child(Medal), ranked.rank);
    showPlayer(cell.child(Player), PlayerLine::of(ranked.uid));
    cell.child(Score).text(ranked.score);
    cell.child(Unit).text(MLanguage::getString(unit));
}

}  // namespace

void showContestList(Node& holder, const Contest& contest, const ContestList& list) {
    const float width = holder.size().width;
    UITable::Grid grid{.size = holder.size(),
                       .cell = {width, ClaimRow::Height},
                       .make = [width] { return ClaimRow::create(width); },
                       .style = 1,
                       .bar = "ui/common/gundongtiao.png"};
    std::size_t rows = 0;
    if (list.tab == ContestList::Steps) {
        rows = contest.steps.size();
        grid.fill = [=](At cell, int row) { showClaim(cell, claimOfStep(contest.steps[row], list)); };
    } else if (list.tab == ContestList::Ranking) {
        rows = contest.ranking.size();
        grid.file = "niudan_award_rank_cell";
        grid.make = nullptr;
        grid.fill = [=](At cell, int row) { showRanked(cell, contest.ranking[row], list.unit); };
    } else {
        rows = contest.rankAwards.size();
        grid.fill = [=](At cell, int row) { showClaim(cell, claimOfRanks(contest.rankAwards[row])); };
    }
    grid.count = [rows] { return static_cast<int>(rows); };
    // The same list again, as after a claimed step, stays where the reader was.
    const auto* const last = dynamic_cast<UITable*>(holder.child(list.tab));
    // Read before the holder is emptied, as the old table goes with its children.
    const int firstRow = last ? last->shownRows().first : 0;
    if (last) grid.style = 0;
    holder.removeAllChildren();
    const Ref<UITable> table = UITable::create(grid);
    // The tag is what the next call looks for: another tab's table isn't found, and the new list
    // then starts at row 0.
    table->setTag(list.tab);
    table->addTo(&holder);
    table->forceScroll(firstRow, 0, false);
    // Only a ranking without entries gets the notice; the other two tabs may stay blank.
    if (rows > 0 || list.tab != ContestList::Ranking) return;
    const Ref<Node> empty = SceneFile::load("contest_empty");
    empty->setPosition(holder.size().middle());
    holder.addChild(empty);
}
