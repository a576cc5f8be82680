#include "Classes/Modules/Tasks/ExtraTask/FirstWeek/VWTomorrowAwards.h"

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Tasks/CheckIn/MCheckIn.h"
#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "Classes/Widgets/Welfare/NamedAwards.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

namespace {

constexpr const char* HeroOfLastDay = "card_5019";

}  // namespace

const ViewBindings<VWTomorrowAwards> VWTomorrowAwards::bindings = {
    {"m_pNodeLight", &VWTomorrowAwards::m_pNodeLight},
    {"m_pNodeAwards", &VWTomorrowAwards::m_pNodeAwards},
    {"m_pSpriteHero", &VWTomorrowAwards::m_pSpriteHero},
    {"m_pLabelRemain", &VWTomorrowAwards::m_pLabelRemain},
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
    HeroPoses::show(m_pSpriteHero, HeroOfLastDay);
    const JsonValue tomorrows = MCheckIn::awardOfLoginDay(MTask::dayOfFirstWeek() + 1);
    showNamedAwards(m_pNodeAwards, Element::elementsOfData(tomorrows), Cells);
    at(m_pLabelRemain).text(std::max(0, MTask::remained_7rrw_Day() - 1));
}

void VWTomorrowAwards::onMenuClick() {
    if (isLeaving()) return;
    tellWhenLeft(ForView<>(parent(), [](Node&) { MExtraTask::directShowView(); }));
    exit();
}

void VWTomorrowAwards::onMenuDetail() { MHero::instance()->showHeroDetailOfId(HeroOfLastDay); }
