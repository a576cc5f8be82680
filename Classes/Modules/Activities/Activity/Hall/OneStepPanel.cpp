/*
 * Shows an activity on one page, with its award and claim button, with a button that leads on to
 * the summons or a level, or with words alone. refresh runs whenever the activity is shown: the
 * buttons and the seal follow its status each time, while picture, award and text are laid out
 * once.
 */
#include "Classes/Modules/Activities/Activity/Hall/OneStepPanel.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/ViewBase/Pieces/LongText.h"

namespace {

// Several hours of a day stand below the description, a line for each.
std::string wordsOfActivity(const Activity& activity) {
    std::string words = activity.description();
    // Kinds without an entry in the table of forms come to this panel with any number of steps. A
    // single step adds no line, and steps without hours are passed over.
    for (int step = 0; activity.steps() > 1 && step < activity.steps(); ++step)
        if (const std::string hours = activity.hoursOf(step); !hours.empty()) words += "</Chr>" + hours;
    return words;
}

}  // namespace

const ViewBindings<OneStepPanel> OneStepPanel::bindings = {
    {"m_pSpriteEmblem", &OneStepPanel::m_pSpriteEmblem},
    {"m_pNodeText", &OneStepPanel::m_pNodeText},
    {"m_pNodeTextAbove", &OneStepPanel::m_pNodeTextAbove},
    {"m_pNodeAwards", &OneStepPanel::m_pNodeAwards},
    {"m_pSeal", &OneStepPanel::m_pSeal},
    {"m_pMenuItemClaim", &OneStepPanel::m_pMenuItemClaim},
    {"m_pMenuItemGoto", &OneStepPanel::m_pMenuItemGoto},
    {"onMenuCompleteActivity", &OneStepPanel::onMenuCompleteActivity},
    {"onMenuGoto", &OneStepPanel::onMenuGoto},
};

void OneStepPanel::refresh() {
    const Activity::Kind kind = activity().kind();
    const bool leadsOn =
        kind == Activity::SummonScore || kind == Activity::RaisedRates || kind == Activity::LimitedScene;
    // DoubleDrops neither gives nor leads on, so it shows neither button.
    const bool gives = !leadsOn && kind != Activity::DoubleDrops;
    const Activity::Status status = activity().statusOf(0);
    at(m_pMenuItemGoto).visible(leadsOn);
    at(m_pSeal).visible(gives && activity().isClaimed(0));
    // The seal takes the button's place once the award is claimed; before that the button can be
    // pressed just while the activity is open.
    at(m_pMenuItemClaim).visible(gives && !activity().isClaimed(0)).enabled(status == Activity::Open);
    at(m_pMenuItemClaim, 0)
        .text(MLanguage::getString(status == Activity::Open    ? "领取"
                                   : status == Activity::Later ? "未开启"
                                                               : "已过期"));
    // exchange returns the old value: false lets the first call through, true ends every later
    // one. The hall makes a new panel when another entry is picked or the steps or season change.
    if (std::exchange(m_isDescribed, true)) return;

    at(m_pSpriteEmblem).picture(emblemOf(activity(), true));
    if (gives) showAward(m_pNodeAwards);
    showLongText(gives ? m_pNodeTextAbove : m_pNodeText, wordsOfActivity(activity()),
                 {.size = 26, .color = {255, 244, 224}});
}

void OneStepPanel::onMenuGoto() {
    // Of the three kinds that lead on, LimitedScene opens its level and the other two go to the
    // summons.
    if (activity().kind() != Activity::LimitedScene) return MEgg::showSummon();
    MLevel::openLimit(activity().scene());
}
