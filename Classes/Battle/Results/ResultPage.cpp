/*
 * Builds the shared part of a victory page: battlefield, music, light and the row of cheering
 * heroes. All of it happens on the first entry, after which showResult lets the derived page add
 * its own. The page takes touches everywhere, and the end of one calls nextScene.
 */
#include "Classes/Battle/Results/ResultPage.h"

#include <algorithm>
#include <vector>

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "engine/Particles.h"
#include "engine/core/Files.h"
#include "engine/core/Random.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesAnimate.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

namespace {

constexpr int markerCount = 5, frontPlaces = 3;

// Those of the front row show their skill now and then, each at a pace of its own.
void cheer(CCHierarchiesSprite& figure, int place) {
    const auto idle = HeroTypes::animateOf(&figure, HeroTypes::Animation::Idle);
    const auto skill = HeroTypes::animateOf(&figure, HeroTypes::Animation::Skill);
    if (!idle) return;
    if (place > frontPlaces) return void(figure.run(act::forever(idle)));
    // The number of idle rounds is drawn once for each figure, so it keeps that pace while the
    // page stands.
    figure.run(act::forever(act::sequence({act::repeat(randomInt(1, 3), idle), skill})));
}

}  // namespace

ResultPage::ResultPage() {
    setTouchPriority(1);
    setTouchEnabled(true);
}

void ResultPage::showBattlefield(Sprite* ground, const Outcome& outcome) {
    constexpr Color Dimmed{104, 100, 124};
    // Static, so that pages which don't derive from this one can use it too.
    if (const std::string field = outcome.battlefield(); !field.empty() && Files::exists(field))
        at(ground).picture(field).color(Dimmed);
}

void ResultPage::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    showBattlefield(m_pSpriteGround, outcome());
    MSound::playBackgroundMusic("win_s.mp3", false);
    MSound::playCalmMusicAfterwards();
    playEffect(m_pNodeLight, {.folder = "download/animates/other/", .name = "wdsl_3", .loops = true});
    if (const Ref<Particles> light = Particles::create("download/particles/light.plist"))
        m_pNodeLight->addChild(light);
    m_pLabelTap->run(act::blink(0.8));
    // Has to come before showResult, which may move the row from where showHeros put it.
    showHeros();
    showResult();
}

void ResultPage::showHeros() {
    std::vector<float> places;
    for (const Outcome::Hero& hero : outcome().heroes()) {
        // Places beyond the fifth share the last marker.
        Node* marker = m_pNodeHeroes->child(std::min(hero.place, markerCount));
        const Ref<CCHierarchiesSprite> figure = HeroTypes::frontOfId(hero.id);
        // A hero without marker or figure is skipped and doesn't count for the centring either.
        if (!marker || !figure) continue;
        marker->addChild(figure);
        cheer(*figure, hero.place);
        decorate(*marker, hero);
        places.push_back(marker->position().x);
    }
    // minmax needs at least one value; without heroes the row stays where it was loaded.
    if (places.empty()) return;
    // However many they are, they stand in the middle.
    const auto [left, right] = std::ranges::minmax(places);
    // Only the outermost occupied markers matter: at 200 and 400, with the screen's centre at 320,
    // the row moves to 320 - 300 = 20.
    m_pNodeHeroes->setPosition(SCREEN_CENTER().x - (left + right) / 2, 0);
}
