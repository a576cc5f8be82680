/*
 * Reveals one new spirit: a white cover fades, two lights blink in turn and copies of the picture
 * swell and vanish around it. createFromCCB() stores the key after loading and before the page is
 * entered, because onEnter() needs it to fill in the facts and to start the burst. Separate timers
 * then bring in the words and, last, the back button, which pops the page.
 */
#include "Classes/Modules/Heroes/Goblin/Exchange/VGoblinShow.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Widgets/Spirits/VWGoblin.h"
#include "engine/At.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"

const ViewBindings<VGoblinShow> VGoblinShow::bindings = {
    {"m_pSpriteGoblin", &VGoblinShow::m_pSpriteGoblin},
    {"m_pLightFlash1", &VGoblinShow::m_pLightFlash1},
    {"m_pLightFlash2", &VGoblinShow::m_pLightFlash2},
    {"m_pNodeNature", &VGoblinShow::m_pNodeNature},
    {"m_pNodeTemper", &VGoblinShow::m_pNodeTemper},
    {"m_pLabelName", &VGoblinShow::m_pLabelName},
    {"m_pLabelIntroduction", &VGoblinShow::m_pLabelIntroduction},
    {"m_pStars", &VGoblinShow::m_pStars},
    {"m_pNodeIntroduction", &VGoblinShow::m_pNodeIntroduction},
    {"m_pNodeWhite", &VGoblinShow::m_pNodeWhite},
    {"m_pMenuItemBack", &VGoblinShow::m_pMenuItemBack},
    {"onMenuBack", &VGoblinShow::popScene},
};

// Null when the layout can't be loaded; the caller has to test for it before pushing.
Ref<VGoblinShow> VGoblinShow::createFromCCB(const std::string& key) {
    const Ref<VGoblinShow> page = loadView<VGoblinShow>("goblin_show");
    if (page) page->m_key = key;
    return page;
}

void VGoblinShow::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    // Set before the guard below, so the back button is made visible even when the key or one of
    // the nodes is missing.
    once(1, "introduce", [this] { showIntroduction(); });
    if (m_key.empty() || !m_pSpriteGoblin || !m_pLightFlash1 || !m_pLightFlash2 || !m_pNodeWhite) return;
    MSound::playSound("gacha_cha.mp3");
    showFacts();
    burst();
}

void VGoblinShow::showFacts() {
    at(m_pSpriteGoblin).picture(MGoblin::pathImageOfId(MGoblin::idOfKey(m_key)));
    at(m_pNodeNature).picture(HeroTypes::pathOfNature(MGoblin::natureOfKey(m_key)));
    showTemper(at(m_pNodeTemper), MGoblin::temperOfKey(m_key), MGoblin::colorOfTemperOfKey(m_key));
    at(m_pLabelName).text(MGoblin::nameOfKey(m_key)).color(MGoblin::fontColorOfKey(m_key));
    at(m_pLabelIntroduction).text(MGoblin::introductionOfKey(m_key));
    // onEnter() doesn't test for the stars, so they are tested here.
    if (m_pStars) m_pStars->setGrade(MGoblin::qualityOfKey(m_key));
}

void VGoblinShow::burst() {
    m_pNodeWhite->run(act::sequence({act::fadeTo(0.5, 20), act::hide()}));
    m_pSpriteGoblin->run(act::bob(0.5, {0, 5}));
    m_pLightFlash1->run(act::blink(0.9, 10));
    // Waits out the 0.9 seconds of the first light, so the two blink one after the other and end
    // at 1.8 seconds.
    m_pLightFlash2->run(act::sequence({act::wait(0.9), act::blink(0.9, 10)}));
    // The copies start at 0, 0.1 and 0.2 seconds and last 0.6 each, so the last is gone at 0.8,
    // before the introduction comes at 1.
    for (int echo = 0; echo < 3; ++echo) {
        const Ref<Sprite> image = MGoblin::imageOfKey(m_key);
        if (!image) return;
        at(image).place(m_pSpriteGoblin->position()).scale(m_pSpriteGoblin->scaleX()).opacity(200);
        image->run(
            act::sequence({act::wait(0.1 * echo),
                           act::together({act::fadeTo(0.6, 10), act::scaleTo(0.6, 4)->ease(ease::out, 0.8f)}),
                           act::remove()}));
        // The copy takes over the sprite's position, which counts from the sprite's parent, so it
        // has to hang on that same parent.
        m_pSpriteGoblin->parent()->addChild(image);
    }
}

void VGoblinShow::showIntroduction() {
    constexpr double rising = 0.3;
    at(m_pNodeIntroduction).run(act::sequence({act::show(), act::moveTo(rising, {})}));
    // Waits until the words have arrived, about 1.3 seconds after the page was entered.
    once(rising, "back", [this] { at(m_pMenuItemBack).visible(true); });
}
