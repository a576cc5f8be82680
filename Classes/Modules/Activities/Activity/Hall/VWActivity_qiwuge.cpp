/*
 * Shows how far the player has come through a row of days, and offers one award once all of them
 * are reached. The first refresh builds the award and the strip of days; later ones only redraw
 * the strip, whose cells read the activity's progress anew.
 */
#include "Classes/Modules/Activities/Activity/Hall/VWActivity_qiwuge.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "engine/core/Text.h"

const ViewBindings<VWActivity_qiwuge> VWActivity_qiwuge::bindings = {
    {"m_pLableMoney", &VWActivity_qiwuge::m_pLableMoney},
    {"m_pNodeAwards", &VWActivity_qiwuge::m_pNodeAwards},
    {"m_pNodeDays", &VWActivity_qiwuge::m_pNodeDays},
    {"m_pSeal", &VWActivity_qiwuge::m_pSeal},
    {"m_pMenuItem_qiwuge", &VWActivity_qiwuge::m_pMenuItem_qiwuge},
    {"onMenuGet_qiwuge", &VWActivity_qiwuge::onMenuGet_qiwuge},
    {"onMenuBuy", &VWActivity_qiwuge::onMenuBuy},
};

void VWActivity_qiwuge::refresh() {
    // With 3 of 7 days the button shows disabled; with 7 it is enabled; once step 0 is claimed the
    // seal takes its place. The claim counts only while the days are met.
    const bool isMet = activity().progress() >= activity().days(),
               isClaimed = isMet && activity().isClaimed(0);
    at(m_pLableMoney).text(activity().sumOf(0));
    at(m_pMenuItem_qiwuge).visible(!isClaimed).enabled(isMet);
    at(m_pSeal).visible(isClaimed);
    if (m_days) return m_days->refresh();
    showAward(m_pNodeAwards);
    showDays();
}

// Builds the strip once. The number of days is captured here, so a later refresh changes the marks
// but not the count.
void VWActivity_qiwuge::showDays() {
    constexpr Size Cell{140, 120};
    constexpr int InSight = 6, MostDays = 366;
    enum { Caption, Mark };
    if (!m_pNodeDays) return;
    const int days = std::clamp(activity().days(), 0, MostDays);
    // Days count from zero here: a progress of 3 marks cells 0 to 2, captioned 1 to 3.
    const auto fill = [this](At cell, int day) {
        cell.child(Caption).text(formatPrintf(MLanguage::getString("第%d天"), {day + 1}));
        cell.child(Mark).visible(activity().progress() > day);
    };
    // The strip is no wider than six cells: 3 days take 420, 10 days take 840 and scroll.
    const Size size{Cell.width * static_cast<float>(std::min(days, InSight)), Cell.height};
    m_pNodeDays->setSize(size);
    m_days = UITable::create({.size = size,
                              .cell = Cell,
                              .columns = UITable::OneRow,
                              .count = [days] { return days; },
                              .file = "city_hd_lj_qiwuge_cell",
                              .fill = fill});
    m_days->addTo(m_pNodeDays);
    // From a progress of 6 the first unmarked day lies beyond the six cells in sight, so the strip
    // is scrolled only then.
    if (activity().progress() >= InSight) m_days->forceScroll(0, -days, true);
}

void VWActivity_qiwuge::onMenuGet_qiwuge() {
    MActivity::complete_activity(gainOf(activity().awardOf(0)), activity());
}

void VWActivity_qiwuge::onMenuBuy() { MPayMentVip::instance()->showView(); }
