/*
 * Shows a hero that moves by itself, the glow behind some heroes, and lets heroes speak. setHero()
 * puts up the figure and starts switchModels(), which then calls itself at the end of each motion,
 * rest and action in turn. The aura is laid on a holder that the caller names, and the voice
 * remembers who spoke last.
 */
#include "Classes/Widgets/Heroes/HeroFigure.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "engine/Particles.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesAnimate.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

void HeroFigure::setHero(std::string_view id) {
    removeAllChildren();
    const Ref<CCHierarchiesSprite> figure = id.empty() ? nullptr : HeroTypes::frontOfId(id);
    m_figure = figure;
    // switchModels() turns this round before it reads it, so true leads to an action first.
    m_isResting = true;  // It begins with a blow.
    if (!figure) return;
    addChild(figure);
    switchModels();
}

void HeroFigure::switchModels() {
    using enum HeroTypes::Animation;
    constexpr int RoundsOfRest = 5;
    if (!m_figure) return;
    m_isResting = !m_isResting;
    // Goes from 1 up to Weak and then back to 1. setHero() doesn't reset it, so the next hero
    // carries on in the row.
    if (!m_isResting) m_motion = m_motion % static_cast<int>(Weak) + 1;

    auto motion =
        HeroTypes::animateOf(m_figure, m_isResting ? Idle : static_cast<HeroTypes::Animation>(m_motion));
    // A figure without this motion rests for one round instead, and the row goes on.
    if (!motion) motion = HeroTypes::animateOf(m_figure, Idle);
    m_figure->stopActions();
    if (!motion) return;
    // The action runs on the figure but calls back through a bare this, so the figure must not go
    // on running once this node is gone.
    m_figure->run(act::sequence(
        {act::repeat(m_isResting ? RoundsOfRest : 1, motion), act::call([this] { switchModels(); })}));
}

void showHeroAura(Node* holder, std::string_view id) {
    constexpr int GlowTag = 900, MotesTag = 901;
    constexpr Blend Adding{1, 772};
    if (!holder) return;
    // Cleared before the nature is looked at, so a holder used again for a hero without an aura
    // loses the old one.
    holder->removeChild(GlowTag);
    holder->removeChild(MotesTag);
    const int nature = HeroTypes::natureOfId(id);
    if (nature != HeroTypes::Light && nature != HeroTypes::Dark) return;

    const std::string folder = "download/animates/hero/", name = nature == HeroTypes::Light ? "guang" : "an";
    playEffect(holder, {.folder = folder,
                        .name = name + "_1",
                        .place = {400, 200},
                        .blend = nature == HeroTypes::Light ? Adding : Blend{},
                        .loops = true,
                        .tag = GlowTag});
    // Without the particle file the glow stands alone.
    if (const Ref<Particles> motes = Particles::create(folder + name + ".plist")) {
        motes->setBlend(Adding);
        motes->setPosition(300, 50);
        holder->addChild(motes, 10, MotesTag);
    }
}

bool HeroVoice::canTalk(std::string_view id) {
    // Both recordings must exist, because talk() alternates between them.
    return HeroTypes::gradeOfId(id) >= 5 && HeroTypes::offOfId(id) == HeroTypes::Ordinary &&
           !HeroTypes::soundOfId(id).empty() && !HeroTypes::voiceOfId(id).empty();
}

void HeroVoice::talk(std::string_view id) {
    // The same hero twice in a row gives the sound, then the voice. Forgetting the speaker after
    // that makes a third tap begin with the sound again.
    const bool isSecond = m_lastSpeaker == id;
    m_lastSpeaker = isSecond ? "" : id;
    MSound::stopAllSounds(false);
    // Ask canTalk() first: without a recording the path would be a bare ".mp3".
    MSound::playSound((isSecond ? HeroTypes::voiceOfId(id) : HeroTypes::soundOfId(id)) + ".mp3");
}
