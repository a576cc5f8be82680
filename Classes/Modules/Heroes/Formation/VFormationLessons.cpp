// The three lessons that pass through the lineup page: the forced first one, filling a support slot, and the
// arena's.
#include "Classes/Modules/Heroes/Formation/VFormation.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/time/Actions.h"
#include "libs/UI/UITool.h"

namespace {

using Npc = VWTutorialNPC;

// The labels pulse above the shade, where they stand on the page.
void raiseAboveShade(Node& labels, Node& speech) {
    // The labels themselves stay in the page's tree; what goes above the shade is a copy, which
    // hangs on the speech and so leaves together with it.
    const Ref<Node> copies = UITool::copyNode(&labels);
    // A position counts from the parent, so the world position fits here as long as the speech's
    // own origin is the world's.
    copies->setPosition(labels.toWorld({}));
    speech.addChild(copies, 1);
    for (const Ref<Node>& copy : copies->children()) copy->run(act::blink());
    // The originals vanish after 1.3 seconds, leaving the blinking copies. Whoever ends the speech
    // has to bring them back, as explainSupportSlots does.
    labels.run(act::sequence({act::wait(1.3), act::hide()}));
}

}  // namespace

// At most one lesson starts per call, and the order decides which. The forced one shuts out the
// rest, and the support lesson's ending is tested before its beginning.
void VFormation::teach() {
    if (MTutorial::isForcing()) return teachForcedStep();
    if (fillsArenaTeam()) return pointAtAutoLineup();
    if (Lessons::Support.isInPhase(Lessons::Ending)) return endSupportLesson();
    if (Lessons::Support.isDue() && MFormation::canJoinMore(team())) pointAtFreeSupportSlot();
}

void VFormation::teachForcedStep() {
    // Who comes back at the same step has left the picker without a hero.
    if (MTutorial::step() == MTutorial::LineupStep)
        return isFirstEntry() ? explainMainSlots() : pointAtThirdSlot();
    if (MTutorial::step() != MTutorial::CombinationStep || isFirstEntry()) return;
    // The flag lives as long as this page. The first return at this step finds it false and points
    // at the combinations; the next finds it true and points at the way back.
    if (std::exchange(m_hasPointedAtCombinations, true))
        return pointBack("yd_sz_7", GuideStep::Square, GuideStep::Up, 8);
    m_guide.start({{.lit = m_pMenuItemCombination,
                    .clickable = true,
                    .light = GuideStep::Round,
                    .pointer = GuideStep::Right,
                    .seat = 1,
                    .speech = guideSays("yd_sz_8", {.text = Npc::POS_TEXT_RIGHT})}});
}

// Confirming this speech opens the next one, and confirming that leads to the third slot: the
// three guides form a chain.
void VFormation::explainMainSlots() {
    m_guide.start({{.lit = m_pNodeStance,
                    .speech = guideSays("yd_sz_3", {.npc = Npc::POS_NPC_RIGHT_DOWN,
                                                    .text = {976, 654},
                                                    .ok = {830, 506},
                                                    .then = [this] { explainSupportSlots(); }})}});
}

void VFormation::explainSupportSlots() {
    // The callback runs after this method has returned, so it takes the array of pointers by
    // value.
    const std::array bonuses{m_cards[0]->bonuses(), m_cards[1]->bonuses()};
    const auto understood = [this, bonuses] {
        // The stop matters when the player is quick: confirmed after one second, the hiding set
        // for 1.3 seconds would still come and take the labels away again.
        for (Node* labels : bonuses) at(labels).visible(true).stop();
        pointAtThirdSlot();
    };
    Npc::Staging staging{.npc = {572, 170}, .text = {345, 620}, .ok = {345, 506}, .then = understood};
    // Smaller than elsewhere, she fits between the bonuses and the slots that she speaks of.
    staging.portrait->setScale(0.64f * staging.portrait->scaleX());
    // The speech is made ahead of the guide because the label copies are hung on it first. Labels
    // out of sight are not copied.
    const Ref<Node> speech = guideSays("yd_sz_4", staging);
    for (Node* labels : bonuses)
        if (speech && labels->isVisibleInTree()) raiseAboveShade(*labels, *speech);
    m_guide.start({{.lit = m_pNodeVice, .speech = speech}});
}

// Reached both from the end of the explanations and on coming back from the picker at the same
// step.
void VFormation::pointAtThirdSlot() {
    m_guide.start({{.lit = m_cards[2]->slotButton().node(),
                    .clickable = true,
                    .pointer = GuideStep::Down,
                    .seat = 3,
                    .speech = guideSays("yd_sz_5", {.npc = Npc::POS_NPC_RIGHT_DOWN, .text = {976, 572}})}});
}

// The other teams are as the player wants them.
bool VFormation::fillsArenaTeam() const { return team() == MFormation::ArenaTeam && Lessons::Arena.isDue(); }

void VFormation::pointAtAutoLineup() {
    // Stopping first keeps a second call from stacking new loops upon those still running.
    at(m_pSpriteBackGlow).visible(true).stop();
    // This loop and the fading one below both last 0.6 + 0.3 + 0.3 = 1.2 seconds, so they stay in
    // step: the glow is largest at full opacity and dims to 128 as it shrinks to 1.06.
    m_pSpriteBackGlow->run(act::forever(
        act::sequence({act::scaleTo(0.6, 1.12f), act::scaleTo(0.3, 1.06f), act::scaleTo(0.3, 1)})));
    m_pSpriteBackGlow->run(
        act::forever(act::sequence({act::fadeTo(0.6, 255), act::fadeTo(0.3, 128), act::fadeTo(0.3, 255)})));
    m_guide.start({{.lit = m_pMenuItemAuto,
                    .clickable = true,
                    .pointer = GuideStep::Right,
                    .seat = 1,
                    .speech = guideSays("yd_jjc_6", {.text = Npc::POS_TEXT_RIGHT_DOWN})}});
}

// Tests again what teach tested, so a lineup filled outside the lesson or for another team brings
// up no pointer.
void VFormation::afterAutoLineup() {
    if (!MTutorial::isForcing() && fillsArenaTeam())
        pointBack("yd_jjc_7", GuideStep::Square, GuideStep::Right, 6);
}

void VFormation::pointAtFreeSupportSlot() {
    // The search begins behind the main slots and ends at the first empty one. If all are taken,
    // no guide starts.
    for (int slot = MFormation::MainSlotCount; slot < MFormation::SlotCount; ++slot) {
        if (!MFormation::heroInFormation(team(), slot).empty()) continue;
        Lesson::teach("free support slot", m_cards[slot]->slotButton().node(), m_guide);
        return;
    }
}

void VFormation::endSupportLesson() {
    // Cleared before the request goes out, so that another entry doesn't start the ending a second
    // time.
    Lessons::Support.setPhase({});
    // The way out is shown once the server knows; without an answer the player finds it alone.
    const auto leadOut = [](VFormation& page) {
        // The city button is passed over when the lineup was opened for a battle, since the way
        // then leads back there, and when the button is hidden.
        Node* const city = page.m_pWMenu->cityButton();
        if (page.isForBattle() || !city->isVisible())
            return page.pointBack("yd_hzwj_4", GuideStep::Round, GuideStep::Up, 8);
        page.m_guide.start({{.lit = city,
                             .clickable = true,
                             .light = GuideStep::Round,
                             .pointer = GuideStep::Up,
                             .seat = 9,
                             .speech = guideSays("yd_hzwj_4", {.text = Npc::POS_TEXT_RIGHT})}});
    };
    MTutorial::finishTutorial("formation_back", {this, leadOut});
}

// The forced, the arena's and the support lesson all end here; they differ in text, light, pointer
// and seat, while the speaker and her words keep their places.
void VFormation::pointBack(const char* text, GuideStep::Light light, GuideStep::Pointer pointer, int seat) {
    m_guide.start(
        {{.lit = m_pMenuItemBack,
          .clickable = true,
          .light = light,
          .pointer = pointer,
          .seat = seat,
          .speech = guideSays(text, {.npc = Npc::POS_NPC_RIGHT_DOWN, .text = Npc::POS_TEXT_LEFT})}});
}
