#include "Classes/Modules/Tasks/ExtraTask/FirstWeek/VWTomorrowAwards.h"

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

// The first hero among its awards, or "".
std::string heroOfLastDay() {
    for (const Element& award : Element::elementsOfData(MCheckIn::awardOfLoginDay(MTask::WeekDays)))
        if (award.type == Element::Card && MHero::gradeOfId(award.id) > 0) return award.id;
    return {};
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
    showHero(heroOfLastDay());
}

void VWTomorrowAwards::showHero(const std::string& id) {
    at(m_pNodeHero).visible(!id.empty());
    at(m_pNodePromise).visible(!id.empty());
    if (id.empty()) return;
    HeroPoses::show(m_pSpriteHero, id);
    at(m_pLabelRemain).text(std::max(0, MTask::remained_7rrw_Day() - 1));
    at(m_pLabelHero)
        .text(MLanguage::getString("%1%武将·%2%", {nameOfStars(MHero::gradeOfId(id)), MHero::nameOfId(id)}));
}

void VWTomorrowAwards::onMenuClick() {
    if (isLeaving()) return;
    tellWhenLeft(ForView<>(parent(), [](Node&) { MExtraTask::directShowView(); }));
    exit();
}

void VWTomorrowAwards::onMenuDetail() { MHero::instance()->showHeroDetailOfId(heroOfLastDay()); }
