/*
 * Plays out the answer to a strengthening: effects at set seconds, then the bar climbing level by
 * level to the new total. `afterStren` covers the page and books the stages; `climb` takes one
 * step at a time and calls itself when the bar arrives, until `endShow` clears up. The steps start
 * from `m_climb` as it was before the answer; taken anew in between, it would leave nothing to
 * climb.
 */
#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Character/Strengthen/VHeroStrength.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"

namespace {

// Seconds after the answer.
constexpr double PillarAt = 1.3, FlashAt = 1.8, BurstAt = 2.6, StampAt = 3.0, ClimbAt = 4.15;
constexpr double StepSeconds = 0.5;

void flashWhite(Node& page) {
    const auto white = make<ColorLayer>(Color{}, 0);
    page.addChild(white, 150);
    white->run(act::sequence({act::fadeIn(0.3), act::wait(0.2), act::fadeOut(0.3), act::remove()}));
}

// The exact comparison works because 1, 1.5 and 2 are exact as floats. Another value has no
// picture, and `stampResult` then does nothing.
const char* pictureOfLuck(float luck) {
    return luck == 1      ? "text/qhcg_1.png"
           : luck == 1.5f ? "text/qhcg_2.png"
           : luck == 2    ? "text/qhcg_3.png"
                          : nullptr;
}

}  // namespace

void VHeroStrength::afterStren(float luck) {
    setShowingResult(true);
    m_endsLesson = MTutorial::isForcingEnding();  // The next answer with news of the player may forget it.
    m_cover = blockTouches(*this);
    MSound::playSound("strengthen.mp3");
    // Runs before `showPlaces`, which hides the places that are empty by now; a hidden card gets
    // no effect.
    for (int place = 0; place < MHero::MaterialCount; ++place) {
        const Node* material = at(m_cardBack, place, 1).node();
        if (material && material->isVisible())
            playHeroEffect(this, "stren/role_" + std::to_string(place + 1), fromWorld(material->toWorld({})));
    }
    showPlaces();
    at(m_pBarPreview).percent(0);

    once(PillarAt, "pillar", [this] { playHeroEffect(m_eff_lightCircle, "stren/role_f"); });
    once(FlashAt, "flash", [this] { flashWhite(*this); });
    once(BurstAt, "burst", [this] { playHeroEffect(m_eff_lightCircle, "stren/role_g"); });
    once(StampAt, "stamp", [=, this] { stampResult(luck); });
    once(ClimbAt, "climb", [this] {
        // The first cover only blocks touches. Its successor also ends the show at a touch, so the
        // show can be cut short only once the climb begins.
        m_cover->removeFromParent();
        m_cover = blockTouches(*this, [this] { endShow(); });
        climb(m_climb.stepsTo(MHero::curExpOfkey(MHero::mainCard())));
    });
}

void VHeroStrength::stampResult(float luck) {
    const char* picture = pictureOfLuck(luck);
    if (!picture || !m_eff_success) return;
    stampOn(*m_eff_success, picture);
    once(StampFall, "shake", [this] {
        MSound::playSound("stamp.mp3");
        shakeScreen();
    });
}

void VHeroStrength::climb(std::vector<LevelClimb::Step> steps) {
    if (steps.empty() || !m_pBarExp) return endShow();
    const LevelClimb::Step step = steps.front();
    steps.erase(steps.begin());
    // A full bar starts the next level from empty: after a run from 40 to 100, the next one begins
    // at 0.
    const float from = m_pBarExp->percent() < 100 ? m_pBarExp->percent() : 0;
    const auto arrive = [=, this] {
        // `stepsTo` gives a gained level a share of exactly 1; a shorter run leaves the level as
        // it is.
        if (step.share == 1) {
            showLevels(step.level - 1, step.level);
            if (m_pTitle)
                m_pTitle->setLevel(std::to_string(step.level) + "/" + std::to_string(m_shown.levelCap));
            playHeroEffect(m_Hero_New_lv, "common/skill_up",
                           m_Hero_New_lv ? m_Hero_New_lv->size().middle() : Vec2{});
        }
        at(m_Exp_add).text(step.left);
        climb(steps);
    };
    m_pBarExp->run(act::sequence({act::percent(StepSeconds, from, 100 * step.share), act::call(arrive)}));
}

void VHeroStrength::endShow() {
    if (m_cover) m_cover->removeFromParent();
    m_cover = nullptr;
    // After a touch the bar may still be running; stopped, it doesn't arrive and climb on after
    // the show.
    at(m_pBarExp).stop();
    setShowingResult(false);
    // The flag is cleared as it is read, so the lesson is ended once, however the show comes to
    // its end.
    if (!std::exchange(m_endsLesson, false) || !m_pWMenu) return;
    MTutorial::endForcing();
    m_guide.start({stepBackToCity(*m_pWMenu, guideSays("yd_wjqh_8"), 0.2)});
}
