/*
 * Chooses the panel that suits an activity and holds what the panels share. formOf finds the form
 * by kind and number of steps, and create makes the view for it. show then stores the activity and
 * has the subclass draw it; claim and showAward work on that stored activity.
 */
#include "Classes/Modules/Activities/Activity/Hall/ActivityPanel.h"

#include "Classes/Modules/Activities/Activity/Exchange/VWActivity_personal.h"
#include "Classes/Modules/Activities/Activity/Hall/ActivityRows.h"
#include "Classes/Modules/Activities/Activity/Hall/OneStepPanel.h"
#include "Classes/Modules/Activities/Activity/Hall/VWActivity_qiwuge.h"
#include "Classes/Modules/Activities/Activity/Hall/VWActivity_ten.h"
#include "Classes/Modules/Activities/Activity/Ranking/VCostRank.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/Overflow.h"
#include "Classes/Widgets/Awards/VWElement.h"

namespace {

// A kind that names one form gets Rows for several steps: a Gift of one step is Single, a Gift of
// three is Rows.
struct FormsOfKind {
    Activity::Kind kind;
    ActivityPanel::Form ofOneStep, ofSeveral = ActivityPanel::Rows;
};
constexpr FormsOfKind PanelForms[] = {
    {Activity::DailyGift, ActivityPanel::Rows},
    {Activity::Gift, ActivityPanel::Single},
    {Activity::TotalCost, ActivityPanel::Rows},
    {Activity::TotalPay, ActivityPanel::Rows},
    {Activity::SinglePay, ActivityPanel::Rows},
    {Activity::SingleRecharge, ActivityPanel::Rows},
    {Activity::TotalRecharge, ActivityPanel::RechargeDays, ActivityPanel::RechargeDays},
    {Activity::Exchange, ActivityPanel::Single, ActivityPanel::Offers},
    {Activity::CostRank, ActivityPanel::Ranking},
    {Activity::SummonCount, ActivityPanel::Summons},
    {Activity::ArenaRank, ActivityPanel::Bands},
};

}  // namespace

ActivityPanel::Form ActivityPanel::formOf(const Activity& activity) {
    const auto found = std::ranges::find(PanelForms, activity.kind(), &FormsOfKind::kind);
    if (found == std::end(PanelForms)) return Single;  // The rest only tell: there is nothing to claim.
    // An activity without steps is treated like one of a single step.
    return activity.steps() > 1 ? found->ofSeveral : found->ofOneStep;
}

// Rows and Bands share a class and differ in the scene file; ActivityRows finds out by formOf
// which of them it is. Single falls to the default.
Ref<ActivityPanel> ActivityPanel::create(Form form) {
    switch (form) {
        case Rows:
            return loadView<ActivityRows>("city_hd_right");
        case Bands:
            return loadView<ActivityRows>("city_hd_right_jjc");
        case RechargeDays:
            return VWActivity_qiwuge::createFromCCB();
        case Summons:
            return VWActivity_ten::createFromCCB();
        case Offers:
            return VWActivity_personal::createFromCCB();
        case Ranking:
            return VCostRank::createFromCCB();
        default:
            return loadView<OneStepPanel>("city_hd_lj_clip");
    }
}

std::string ActivityPanel::emblemOf(const Activity& activity, bool isLarge) {
    // Unknown kinds borrow the emblem of Gift.
    const Activity::Kind kind = activity.kind() == Activity::Unknown ? Activity::Gift : activity.kind();
    return (isLarge ? "ui/activity/large/" : "ui/activity/") + std::string(Activity::tidOf(kind)) + ".png";
}

void ActivityPanel::show(const Activity& activity) {
    // Stored first, because refresh reads it through activity().
    m_activity = activity;
    refresh();
}

void ActivityPanel::claim(int step) {
    // NoStep is looked up as the first step for the award, while the request below still carries
    // the step as it was given.
    const JsonValue award = m_activity.awardOf(std::max(step, 0));
    // Takes its own copy of the activity, as the panel may be shown another state before the
    // player has answered.
    const auto send = [=, activity = m_activity](ActivityPanel&) {
        // The window may have closed while the player was asked.
        if (const Activity::Status status = activity.statusOf(0);
            step == MActivity::NoStep && status != Activity::Open)
            return toast(status == Activity::Later ? "活动尚未未开启" : "活动已过期");
        MActivity::complete_activity(gainOf(award), activity, step);
    };
    claimUnlessWasted(Element::elementsOfData(award), {this, send});
}

void ActivityPanel::showAward(Node* row) const {
    constexpr float FullSizeCells = 4;  // More of them are smaller, so that all are seen.
    if (!row) return;
    // Emptied first, so that a second call replaces the cells and does not add to them.
    row->removeAllChildren();
    const std::vector<Element> awards = Element::elementsOfData(m_activity.awardOf(0));
    for (const Element& award : awards) {
        const Ref<VWElement> cell = VWElement::createFromCCB(award);
        if (!cell) return;
        // Up to four cells keep full size; five are scaled to 0.8, eight to 0.5.
        cell->setScale(std::min(1.f, FullSizeCells / static_cast<float>(awards.size())));
        row->addChild(cell);
    }
}
