/*
 * Chooses the lesson that the hero page gives on a visit, and the ones that follow from opening a
 * potential or equipping a piece. All of them run through the page's m_guide. startLesson tries
 * them in a fixed order and stops at the first that applies.
 */
#include "Classes/Modules/Heroes/Character/Detail/VHero.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"

// A lesson that has led the player here is finished first; the others wait for the next visit.
void VHero::startLesson() {
    if (Lesson::teach("hero", this, m_guide)) return;
    if (m_visit.teachesEquipment) return pointAtAutoEquip();
    if (Lesson::teach("hero, unled", this, m_guide) || !Lessons::WearingSpirit.isInPhase(Lessons::Ending))
        return;
    // Reset before the closing part is shown, so that the next visit does not find the lesson
    // still in its ending.
    Lessons::WearingSpirit.setPhase({});
    Lessons::WearingSpirit.show("hero, spirit worn", this, m_guide);
}

// The advice after a first defeat.
void VHero::pointAtAutoEquip() {
    // At another step nothing is pointed at, and startLesson has returned all the same, so the
    // remaining lessons are not tried.
    if (MTutorial::triggerStep() != 1) return;
    m_guide.start({{.lit = m_pMenuItemAuto,
                    .clickable = true,
                    .pointer = GuideStep::Down,
                    .seat = 3,
                    .speech = guideSays("yd_shibai1_1")}});
}

void VHero::potentialTutorialContinue() {
    if (Lessons::Potential.isInPhase(Lessons::Begun) && !m_visit.isOnlyShown)
        Lessons::Potential.show("hero, potential opened", this, m_guide);
}

void VHero::afterEquip() {
    if (Lessons::Wearing.isDue() && m_pWMenu)
        Lessons::Wearing.show("hero, equipped", m_pWMenu->cityButton(), m_guide);
}
