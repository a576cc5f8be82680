#include "Classes/Modules/Heroes/Character/Detail/VHero.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"

namespace {

constexpr const char* WearingSpirit = "wearing a spirit";
const GuideStep fromSide{.pointer = GuideStep::Right, .seat = 1};
const GuideStep fromAbove{.pointer = GuideStep::Down, .seat = 3};

}  // namespace

void VHero::pointAt(Node* button, Ref<Node> speech, GuideStep step) {
    step.lit = button;
    step.clickable = true;
    step.speech = speech;
    m_guide.start({step});
}

// A lesson that has led the player here is finished first; the others wait for the next visit.
void VHero::startLesson() {
    using Npc = VWTutorialNPC;
    if (MTutorial::isForcingHeroStrenth()) {
        pointAt(m_pMenuItemStren, guideSays("yd_wjqh_10"), fromSide);
    } else if (MTutorial::isDriftEnding()) {
        pointAt(m_pMenuItemAwake, guideSays("yd_jx_04"), fromSide);
    } else if (MTutorial::isSwearEquipStart()) {
        pointAt(m_pMenuItemAuto, guideSays("yd_shibai1_5"), fromAbove);
    } else if (value()["tutorial"].asBool()) {
        if (MTutorial::triggerStep() == 1) pointAt(m_pMenuItemAuto, guideSays("yd_shibai1_1"), fromAbove);
    } else if (MTutorial::isForcingPotential()) {
        if (!m_pNodePotential || !m_pNodePotential->isVisibleInTree()) return;
        // The server's answer leads on, by potentialTutorialContinue().
        const auto begin = [this] {
            m_guide.stop();
            MTutorial::applyPotentialApply();
            MTutorial::finishTutorial("samurai_wash");
        };
        m_guide.start({{.speech = guideSays("yd_qianneng_06", {.ok = {600, 450}, .then = begin})}});
    } else if (MTutorial::isForcingGoblin() && MTutorial::hasTryLeft(WearingSpirit)) {
        if (!m_pNodeGoblin || !m_pNodeGoblin->isVisibleInTree()) return;
        MTutorial::countTry(WearingSpirit);
        pointAt(m_pMenuItemGoblin, guideSays("yd_spirit_04", {.npc = Npc::POS_NPC_RIGHT_DOWN}),
                {.pointer = GuideStep::Down, .seat = 4});
    } else if (MTutorial::isEndingGoblin()) {
        MTutorial::endGoblin();
        m_guide.start({{.speech = guideSays("yd_spirit_06", {.npc = Npc::POS_NPC_RIGHT_DOWN,
                                                             .text = Npc::POS_TEXT_LEFT_UP,
                                                             .ok = {350, 420},
                                                             .then = [this] { m_guide.next(); }})}});
    }
}

void VHero::potentialTutorialContinue() {
    if (MTutorial::isPotentialApply() && !m_viewOnly)
        pointAt(m_pMenuItemPotential, guideSays("yd_qianneng_01"), fromAbove);
}

void VHero::afterEquip() {
    showHero();
    if (MTutorial::isSwearEquipStart() && m_pWMenu)
        m_guide.start({stepBackToCity(
            *m_pWMenu, guideSays("yd_shibai1_6", {.text = VWTutorialNPC::POS_TEXT_RIGHT}), 0.3)});
}
