#include "Classes/Modules/Town/City/CityGuide.h"

#include <optional>

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/Model/Smithy.h"
#include "Classes/Modules/Player/PlayerData/FirstScene.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Town/City/CityButtons.h"
#include "Classes/Modules/Town/City/CityTown.h"
#include "Classes/Modules/Town/City/Features.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/Modules/Town/City/VCity.h"
#include "Classes/ViewBase/NotYet.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "libs/UI/UITutorial.h"

struct CityStep {
    enum Side { Left, Right };

    std::optional<Building> building;  // What is lit: this,
    const Feature* button = nullptr;   // or the button that leads there, or nothing.
    Side pointer = Right;
    const char* words = nullptr;
    Side speaker = Left;
    Vec2 text = VWTutorialNPC::POS_TEXT_MIDDLE_UP;
    std::optional<Vec2> ok;  // The player is only to read, and goes on here.
    double delay = 0.3;
};

struct CityGuide::Lesson {
    const char* name;
    bool (*isDue)();
    std::optional<float> scroll;
    std::initializer_list<CityStep> steps;
    void (*instead)(CityGuide&) = nullptr;  // For what is more than steps.
};

namespace {

template <int step>
bool isForcedStep() {
    return MTutorial::isForcing() && MTutorial::step() == step;
}

constexpr CityStep toHouse(const char* words) {
    return {.building = Building::House, .words = words, .speaker = CityStep::Right, .delay = 0.5};
}

}  // namespace

const CityGuide::Lesson CityGuide::Lessons[] = {
    {"summoning",
     isForcedStep<MTutorial::SummonStep>,
     1,
     {{.words = "yd_zh_1", .ok = Vec2{600, 450}}, {.building = Building::Altar, .words = "yd_zh_2"}}},
    {"lineup", isForcedStep<MTutorial::LineupStep>, 0.7f, {toHouse("yd_sz_1")}},
    {"campaign",
     isForcedStep<MTutorial::CombinationStep>,
     0.5f,
     {{.building = Building::Gate, .delay = 0.2}}},
    // These steps are played outside the city; only a request that failed ends here.
    {"back to battle",
     [] { return MTutorial::step() < MTutorial::FreeStep; },
     0.5f,
     {{.building = Building::Gate, .pointer = CityStep::Left, .words = "yd_zc2_1", .text = {340, 572}}}},
    {"forced elsewhere", MTutorial::isForcing},
    {"strengthening",
     MTutorial::isForcingHeroStrenth,
     {},
     {},
     [](CityGuide& guide) { guide.wait(0.2, [&guide] { guide.m_city.enter(Building::House); }); }},
    {"888",
     MTutorial::is888Start,
     {},
     {{.button = &Features::SevenDays, .words = "yd_pl_17", .speaker = CityStep::Right, .delay = 0.5}}},
    {"tasks",
     MTutorial::isForcingTask,
     {},
     {{.button = &Features::Tasks, .pointer = CityStep::Left, .words = "yd_rw2_1", .text = {700, 572}}}},
    {"wearing", MTutorial::isSwearEquipStart, 0.7f, {toHouse("yd_shibai1_2")}},
    {"drift",
     MTutorial::isForcingDrift,
     0.7f,
     {{.words = "yd_pl_01", .ok = Vec2{640, 450}},
      {.building = Building::Ship, .pointer = CityStep::Left, .words = "yd_pl_03"}}},
    {"awakening", MTutorial::isDriftEnding, 0.7f, {toHouse("yd_jx_01")}},
    {"titles",
     MTutorial::isForcingTitle,
     0,
     {{.button = &Features::Titles,
       .words = "yd_title_1",
       .speaker = CityStep::Right,
       .text = VWTutorialNPC::POS_TEXT_LEFT}}},
    {"farm",
     MTutorial::isForcingFarm,
     1,
     {{.building = Building::Farm, .pointer = CityStep::Left, .words = "yd_nc_1"}}},
    {"guild",
     MTutorial::isForcingGuild,
     0,
     {{.building = Building::Guild, .words = "yd_gh_1", .speaker = CityStep::Right, .text = {700, 572}}}},
    {"arena",
     MTutorial::isForcingArena,
     0,
     {{.building = Building::Arena,
       .pointer = CityStep::Left,
       .words = "yd_jjc_1",
       .speaker = CityStep::Right,
       .text = VWTutorialNPC::POS_TEXT_MIDDLE_DOWN}}},
    {"spirits",
     [] { return MTutorial::isForcingGoblin() && MTutorial::isGoblinExchange(); },
     0,
     {{.building = Building::Smithy, .words = "yd_spirit_07"}}},
    {"seven days",
     MTutorial::isForcingArenaNewQiri,
     0,
     {{.button = &Features::SevenDays,
       .words = "yd_lingqu_02",
       .speaker = CityStep::Right,
       .text = VWTutorialNPC::POS_TEXT_LEFT}}},
    {"forging", MTutorial::isForcing_forge_new, 0.2f, {}, [](CityGuide& guide) { guide.teachForging(); }},
    {"merging",
     MTutorial::isForcing_duanzao_hecheng,
     0.2f,
     {},
     [](CityGuide& guide) { guide.teachMerging(); }},
};

const CityGuide::Lesson* CityGuide::findDueLesson() {
    for (const Lesson& lesson : Lessons)
        if (lesson.isDue() && MTutorial::hasTryLeft(lesson.name)) return &lesson;
    return nullptr;
}

std::string_view CityGuide::dueLesson() {
    const Lesson* lesson = findDueLesson();
    return lesson ? lesson->name : "";
}

bool CityGuide::startDueLesson(double delay) {
    const Lesson* lesson = findDueLesson();
    if (!lesson) return false;
    MTutorial::countTry(lesson->name);
    m_delay = delay;
    if (lesson->scroll) holdTownAt(*lesson->scroll);
    lesson->instead ? lesson->instead(*this) : give(lesson->steps);
    return true;
}

void CityGuide::stop() {
    m_guide.stop();
    m_town.setScrollable(true);
}

void CityGuide::holdTownAt(float progress) {
    m_town.setScrollable(true);
    m_town.scrollTo(progress);
    m_town.setScrollable(false);
}

void CityGuide::give(std::initializer_list<CityStep> steps, std::function<void()> then) {
    const auto onward = [this, then = std::move(then)] {
        m_guide.next();
        if (m_guide.isRunning()) return;
        stop();
        if (then) then();
    };
    std::vector<GuideStep> lesson;
    for (const CityStep& step : steps) {
        // A button that a switch has taken away can't be taught.
        if (step.button && !m_buttons.buttonOf(*step.button)) return stop();
        lesson.push_back(stepOf(step, onward));
    }
    m_meant = lesson.empty() ? nullptr : lesson.back().lit;
    m_guide.start(std::move(lesson));
}

GuideStep CityGuide::stepOf(const CityStep& step, std::function<void()> onward) {
    GuideStep shown{.clickable = !step.ok,
                    .light = step.building ? GuideStep::Square : GuideStep::Round,
                    .pointer = step.ok ? GuideStep::None : GuideStep::Right,
                    .seat = step.pointer == CityStep::Left ? 1 : 6,
                    .delay = std::exchange(m_delay, 0) + step.delay};
    if (step.building) shown.lit = m_town.buttonOf(*step.building);
    if (step.button) shown.lit = m_buttons.buttonOf(*step.button);
    if (!step.words) return shown;
    shown.speech = VWTutorialNPC::createFromCCB(
        MLanguage::getStringTutorial(step.words, {MPlayerData::name()}),
        {.npc = step.speaker == CityStep::Left ? VWTutorialNPC::POS_NPC_LEFT_DOWN
                                               : VWTutorialNPC::POS_NPC_RIGHT_DOWN,
         .text = step.text,
         .ok = step.ok.value_or(Vec2{}),
         .then = step.ok ? std::move(onward) : nullptr});
    return shown;
}

// The town is free again before `then` runs: whatever becomes of a request there, the city stays usable.
void CityGuide::wait(double seconds, std::function<void()> then) {
    UITutorial::instance()->destroy(0.2);
    UITutorial::instance()->show(0);
    m_city.once(std::exchange(m_delay, 0) + seconds, "lesson", [this, then = std::move(then)] {
        UITutorial::instance()->destroy(0);
        stop();
        then();
    });
}

void CityGuide::teachForging() {
    if (PlayerSettings::getBoolForKey("EquipMergeOpen")) {
        m_town.revealSmithy(m_delay);
        m_delay = m_city.announce(MLanguage::getString("装备锻造已开放!")) + 2;
    }
    wait(0, [this] {
        const ForView<> point(&m_town, [](CityTown& town) {
            if (MTutorial::isForcing_forge_new())
                EquipPages::equip_tutorial(1, town.buttonOf(Building::Smithy));
        });
        MTutorial::isForcing_forge_award() ? Smithy::goto_get_a_equip(point) : point();
    });
}

void CityGuide::teachMerging() {
    wait(0, [this] {
        const ForView<> point(&m_town, [](CityTown& town) {
            if (MTutorial::isForcing_duanzao_hecheng())
                EquipPages::duanzao_tutorial(1, town.buttonOf(Building::Smithy));
        });
        MTutorial::isForcing_duanzao_hecheng_facailiao() ? Smithy::goto_get_duanzaocailiao(point) : point();
    });
}

void CityGuide::showEquMergeGuide() {
    holdTownAt(0);
    give({{.building = Building::Smithy, .words = "yd_dz_6"}});
}

void CityGuide::showEquStrenGuide() {
    holdTownAt(0);
    give({{.building = Building::Smithy, .words = "yd_zbqh_1"}});
}

void CityGuide::showStrenEndGuide() {
    holdTownAt(0.5f);
    give({{.building = Building::Gate, .words = "yd_zbqh_8", .text = {440, 572}, .ok = Vec2{600, 450}}}, [] {
        MTutorial::cancelStrenEnd();
        if (takeTodaysCheckIn()) goUnasked(MCity::showCheckIn);
    });
}

void CityGuide::showExpGuide() {
    holdTownAt(0.7f);
    give({{.words = "yd_nc_8", .speaker = CityStep::Right, .ok = Vec2{450, 300}, .delay = 0.5}});
}
