/*
 * Fills the greeting with tomorrow's login awards and the prize of the last day, then watches for
 * the day to change. The prize is worked out from the check-in data when needed and not stored.
 * The button that leads on to the goals closes this dialog first and opens the next view from its
 * parent.
 */
#include "Classes/Modules/Tasks/ExtraTask/FirstWeek/VWTomorrowAwards.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Tasks/CheckIn/MCheckIn.h"
#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "Classes/Widgets/Welfare/NamedAwards.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

namespace {

// The first hero among its awards, else the first award.
Element prizeOfLastDay() {
    // Stars tell a hero from other awards. With an item first and a hero second, the hero wins;
    // without a hero the item does, and an empty list gives a default Element.
    const std::vector<Element> awards = Element::elementsOfData(MCheckIn::awardOfLoginDay(MTask::WeekDays));
    const auto hero = std::ranges::find_if(awards, [](const Element& award) { return award.starNum() > 0; });
    return hero != awards.end() ? *hero : awards.empty() ? Element{} : awards.front();
}

}  // namespace

const ViewBindings<VWTomorrowAwards> VWTomorrowAwards::bindings = {
    {"m_pNodeHero", &VWTomorrowAwards::m_pNodeHero},
    {"m_pNodeLight", &VWTomorrowAwards::m_pNodeLight},
    {"m_pNodePromise", &VWTomorrowAwards::m_pNodePromise},
    {"m_pNodeAwards", &VWTomorrowAwards::m_pNodeAwards},
    {"m_pSpriteHero", &VWTomorrowAwards::m_pSpriteHero},
    {"m_pLabelRemain", &VWTomorrowAwards::m_pLabelRemain},
    {"m_pLabelHero", &VWTomorrowAwards::m_pLabelHero},
    {"onMenuClose", &VWTomorrowAwards::exit},
    {"onMenuClick", &VWTomorrowAwards::onMenuClick},
    {"onMenuDetail", &VWTomorrowAwards::onMenuDetail},
};

void VWTomorrowAwards::onLoaded() {
    constexpr int Cells = 3;
    playEffect(m_pNodeLight, {.folder = "download/animates/common/",
                              .name = "activity_fmxcl",
                              .blend = LightBlend,
                              .loops = true});
    const JsonValue tomorrows = MCheckIn::awardOfLoginDay(MTask::dayOfFirstWeek() + 1);
    showNamedAwards(m_pNodeAwards, Element::elementsOfData(tomorrows), Cells);
    showPrize(prizeOfLastDay());
    // The day is captured at opening. Once it differs, the awards shown as tomorrow's are out of
    // date, so the dialog leaves.
    followModel([this, today = MTask::dayOfFirstWeek()] {
        if (MTask::dayOfFirstWeek() != today) exit();  // Tomorrow has come.
    });
}

void VWTomorrowAwards::showPrize(const Element& prize) {
    // Zero stars means the prize is no hero: the hero node is hidden and the plain name is used,
    // while the promise can still show.
    const int stars = prize.starNum();
    at(m_pNodeHero).visible(stars > 0);
    at(m_pNodePromise).visible(prize.type != Element::None);
    // Today is not counted: 5 days remaining show as 4. The lower bound keeps a finished week at 0
    // instead of -1.
    at(m_pLabelRemain).text(std::max(0, MTask::remained_7rrw_Day() - 1));
    at(m_pLabelHero)
        .text(stars > 0 ? MLanguage::getString("%1%武将·%2%", {nameOfStars(stars), prize.name()})
                        : prize.name());
    if (stars > 0) HeroPoses::show(m_pSpriteHero, prize.id);
}

void VWTomorrowAwards::onMenuClick() {
    // A second tap while the dialog is closing must not register the next view again.
    if (isLeaving()) return;
    // Bound to the parent, because this dialog is on its way out when the callback runs. It is
    // registered before exit() starts the leaving.
    tellWhenLeft(ForView<>(parent(), [](Node&) { MExtraTask::directShowView(); }));
    exit();
}

void VWTomorrowAwards::onMenuDetail() { MHero::instance()->showHeroDetailOfId(prizeOfLastDay().id); }
