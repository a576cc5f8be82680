/*
 * Shows a repeating count towards an award, with how many awards were earned and how many wait to
 * be claimed. Everything shown comes from the activity's tally, read anew on each refresh, and one
 * place on the panel switches between claiming and going to the summons.
 */
#include "Classes/Modules/Activities/Activity/Hall/VWActivity_ten.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Text.h"

const ViewBindings<VWActivity_ten> VWActivity_ten::bindings = {
    {"m_pNodeAwards", &VWActivity_ten::m_pNodeAwards},
    {"m_pBar", &VWActivity_ten::m_pBar},
    {"m_pLabelProgress", &VWActivity_ten::m_pLabelProgress},
    {"m_pLabelEarned", &VWActivity_ten::m_pLabelEarned},
    {"m_pLabelLeft", &VWActivity_ten::m_pLabelLeft},
    {"m_pMenuItemGet", &VWActivity_ten::m_pMenuItemGet},
    {"m_pMenuItemGoto", &VWActivity_ten::m_pMenuItemGoto},
    {"onMenuGet", &VWActivity_ten::onMenuGet},
    {"onMenuGoto", &VWActivity_ten::onMenuGoto},
};

void VWActivity_ten::refresh() {
    const Activity::Tally tally = activity().tally();
    // With awards left the claim button is ready. With none left below the ceiling the way to the
    // summons replaces it; at the ceiling the claim button returns, not ready and captioned as
    // claimed.
    const bool wantsMore = tally.left == 0 && !tally.isAtCeiling;
    showAward(m_pNodeAwards);
    at(m_pBar).percent(tally.toNext, tally.each);
    at(m_pLabelProgress).text(formatText("%1%/%2%", {tally.toNext, tally.each}));
    at(m_pLabelEarned).text(tally.earned);
    at(m_pLabelLeft).text(tally.left);
    at(m_pMenuItemGoto).visible(wantsMore);
    at(m_pMenuItemGet).visible(!wantsMore).ready(tally.left > 0);
    at(m_pMenuItemGet, 0).text(MLanguage::getString(tally.left > 0 ? "领 取" : "已领取"));
}

void VWActivity_ten::onMenuGet() {
    // The claim button is shown with nothing left only at the ceiling, hence a message about the
    // limit.
    if (activity().tally().left == 0) return toast("您当前活动兑换次数已满");
    MActivity::complete_activity(gainOf(activity().awardOf(0)), activity());
}

void VWActivity_ten::onMenuGoto() { MEgg::showSummon(); }
