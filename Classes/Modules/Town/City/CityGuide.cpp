/*
 * Takes a city lesson from the search for the first one due to the release of the town at its end.
 * startDueLesson chooses, begin brings the town into place, and give turns the lesson's steps into
 * GuideSteps for m_guide; wait puts off what must first enter a building or prepare. They share
 * m_delay, the seconds still to pass: wait or the first step takes it and leaves zero, so it is
 * spent once. The town stays held from holdTownAt until stop.
 */
#include "Classes/Modules/Town/City/CityGuide.h"

#include <algorithm>

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Town/City/CityButtons.h"
#include "Classes/Modules/Town/City/CityTown.h"
#include "Classes/Modules/Town/City/Features.h"
#include "Classes/Modules/Town/City/VCity.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "libs/UI/UITutorial.h"
#include "libs/richtext/AsWritten.h"

bool CityGuide::canGive(const Lesson& lesson) const {
    // A button that a switch has taken away can't be taught.
    return lesson.city && std::ranges::all_of(lesson.city->steps, [this](const CityStep& step) {
               return !step.button || m_buttons.buttonOf(*step.button);
           });
}

bool CityGuide::startDueLesson(double delay) {
    for (const Lesson* lesson : Lesson::all()) {
        // canGive comes first, so that takeTry isn't asked for a lesson whose button isn't shown.
        if (!canGive(*lesson) || !lesson->takeTry(InCity::Place)) continue;
        m_delay = delay;
        begin(*lesson);
        return true;
    }
    return false;
}

void CityGuide::begin(const Lesson& lesson) {
    const InCity& part = *lesson.city;
    if (part.scroll) holdTownAt(*part.scroll);
    // Must come before wait and give: it lengthens m_delay, which they use up.
    if (&lesson == &Lessons::Forging) revealSmithy();
    if (part.enters) return wait(0.2, [this, &part] { m_city.enter(*part.enters); });
    if (!part.prepare) return give(part.steps);
    // Time may pass before this is called, so it asks again whether the lesson is due. It keeps
    // only a reference to the lesson, which must outlive the wait.
    const auto ready = [this, &lesson](CityTown&) {
        if (!lesson.isDue()) return;
        // The town was free meanwhile. Dragged through the light, it would take the house out of reach.
        if (lesson.city->scroll) holdTownAt(*lesson.city->scroll);
        give(lesson.city->steps);
    };
    wait(0, [=, this, &part] { part.prepare({&m_town, ready}); });
}

void CityGuide::stop() {
    m_guide.stop();
    m_town.setScrollable(true);
}

void CityGuide::holdTownAt(float progress) {
    // An earlier call may still hold the town, so it is let go for the move.
    m_town.setScrollable(true);
    m_town.scrollTo(progress);
    m_town.setScrollable(false);
}

void CityGuide::give(const std::vector<CityStep>& steps) {
    const auto onward = [this] {
        m_guide.next();
        if (!m_guide.isRunning()) stop();
    };
    std::vector<GuideStep> lesson;
    for (const CityStep& step : steps) lesson.push_back(stepOf(step, onward));
    // Read before the vector is moved away. While the guide runs, lets accepts this node alone.
    m_meant = lesson.empty() ? nullptr : lesson.back().lit;
    m_guide.start(std::move(lesson));
}

GuideStep CityGuide::stepOf(const CityStep& step, std::function<void()> onward) {
    // A step with an ok button is left through onward, any other by touching what is lit. Only the
    // first step gets m_delay: with 2 seconds left, steps of 0.5 and 0.3 wait 2.5 and 0.3.
    GuideStep shown{.clickable = !step.ok,
                    .light = step.building ? GuideStep::Square : GuideStep::Round,
                    .pointer = step.ok ? GuideStep::None : GuideStep::Right,
                    .seat = step.pointer == CityStep::Left ? 1 : 6,
                    .delay = std::exchange(m_delay, 0) + step.delay};
    if (step.building) shown.lit = m_town.buttonOf(*step.building);
    if (step.button) shown.lit = m_buttons.buttonOf(*step.button);
    if (!step.words) return shown;
    shown.speech = VWTutorialNPC::createFromCCB(
        MLanguage::getStringTutorial(step.words, {asWritten(MPlayerData::name())}),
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

void CityGuide::revealSmithy() {
    if (CityTown::isSmithyAwake() || !PlayerSettings::getBoolForKey("EquipMergeOpen")) return;
    // The door uses the old m_delay before the notice sets the new one. With no other news waiting
    // announce returns 2, so the lesson's next part waits 4 seconds.
    m_town.revealSmithy(m_delay);
    m_delay = m_city.announce(MLanguage::getString("装备锻造已开放!")) + 2;
}

void CityGuide::showEquMergeGuide() {
    holdTownAt(0);
    give(Lessons::Merging.city->steps);
}
