/*
 * Lists the steps of an activity as rows to claim, or the arena's rank bands as rows that just
 * inform. refresh puts the step numbers in order in m_steps and makes the table once; later calls
 * only refresh it. A row finds its step through m_steps when it is filled, and claimOf gathers
 * what it shows and what a press does.
 */
#include "Classes/Modules/Activities/Activity/Hall/ActivityRows.h"

#include <algorithm>
#include <numeric>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "engine/core/Text.h"

namespace {

// For these kinds a step is reached by a running sum, not by its date.
bool isAboutSums(const Activity& activity) {
    return activity.kind() == Activity::TotalCost || activity.kind() == Activity::TotalPay;
}

// Kinds that are about an amount put the step's sum into the text, so 500 gives "消费500钻石" for
// TotalCost; the others use the step's own name.
std::string captionOfStep(const Activity& activity, int step) {
    const auto withSum = [&](const char* text) {
        return formatPrintf(MLanguage::getString(text), {std::to_string(activity.sumOf(step))});
    };
    switch (activity.kind()) {
        case Activity::TotalCost:
            return withSum("消费%s钻石");
        case Activity::TotalPay:
        case Activity::SinglePay:
            return withSum("充值%s钻石");
        case Activity::SingleRecharge:
            return withSum("充值%s钻石获得");
        default:
            return activity.nameOf(step);
    }
}

}  // namespace

const ViewBindings<ActivityRows> ActivityRows::bindings = {
    {"m_pNodeList", &ActivityRows::m_pNodeList},
    {"m_pMenuItemArena", &ActivityRows::m_pMenuItemArena, optional},
};

Claim::State ActivityRows::stateOf(const Activity& activity, int step) {
    if (activity.kind() == Activity::SinglePay) return Claim::None;  // Its awards come by mail.
    // Has to come before the test of the sum, or a claimed step whose sum is reached would be due
    // again.
    if (activity.isClaimed(step)) return Claim::Claimed;
    if (activity.kind() == Activity::SingleRecharge)
        return activity.canClaim(step) ? Claim::Due : Claim::NotYet;
    // A sum that is reached may be pressed whatever the dates: the server knows how long it still gives.
    if (isAboutSums(activity) && activity.progress() >= activity.sumOf(step)) return Claim::Due;
    // Here remain the sums not reached yet and the kinds that go by date. A sum not reached is
    // NotYet until its time is over.
    const Activity::Status status = activity.statusOf(step);
    if (status == Activity::Over) return Claim::Over;
    return status == Activity::Open && !isAboutSums(activity) ? Claim::Due : Claim::NotYet;
}

void ActivityRows::refresh() {
    m_steps.resize(showsBands() ? activity().bands() : activity().steps());
    std::iota(m_steps.begin(), m_steps.end(), 0);
    // Stable, so both groups keep their order: of steps 0 to 3 with just 2 claimable, the rows
    // become 2, 0, 1, 3.
    std::ranges::stable_partition(m_steps, [this](int step) { return activity().canClaim(step); });
    // m_steps must be complete by now, since the table's count and fill read it.
    if (m_table) return m_table->refresh();
    if (m_pMenuItemArena) at(m_pMenuItemArena).pressed([] { MArena::showArenaMain({}); });
    if (!m_pNodeList) return;
    const float width = m_pNodeList->size().width;
    m_table =
        listRows(m_pNodeList, {.cell = {width, ClaimRow::Height},
                               .count = [this] { return static_cast<int>(m_steps.size()); },
                               .make = [width] { return ClaimRow::create(width); },
                               .fill = [this](At cell, int row) { showClaim(cell, claimOf(m_steps[row])); }});
}

Claim ActivityRows::claimOf(int step) {
    const Activity& shown = activity();
    if (showsBands())
        return {.caption = formatPrintf(MLanguage::getString("第%s名"), {shown.ranksOf(step)}),
                .award = shown.awardOf(step),
                .state = Claim::None};
    // SingleRecharge passes the row's own callback straight to the request; the others go through
    // claim, which asks about waste and makes its own callback. The activity is read at the press,
    // not when the row was filled.
    const auto claimStep = [=, this](ForView<> claimed) {
        if (activity().kind() != Activity::SingleRecharge) return claim(step);
        MActivity::complete_activity(claimed, activity(), step);
    };
    // The progress shown stops at the sum: 700 of 500 reads "500/500".
    return {.caption = captionOfStep(shown, step),
            .note = isAboutSums(shown) ? formatText("%1%/%2%", {std::min(shown.progress(), shown.sumOf(step)),
                                                                shown.sumOf(step)})
                                       : shown.hoursOf(step),
            .award = shown.awardOf(step),
            .state = stateOf(shown, step),
            .claim = claimStep,
            .notYet = shown.statusOf(step) == Activity::Later ? "未开启" : "未达成"};
}
