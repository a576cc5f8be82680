/*
 * Draws the progress through a stage and moves the runner along it, driven by battle events alone.
 * Each flag is a child tagged with its wave's number, and this tag is how the later steps find it.
 * The runner's picture sits in a node of its own, which does all the moving, so the road still
 * works if the animation can't be loaded.
 */
#include "Classes/Battle/Panels/WaveRoad.h"

#include <algorithm>

#include "Classes/Battle/Field/BattleManager.h"
#include "engine/Sprite.h"
#include "engine/core/Random.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

namespace {

constexpr double RunnerStartsAfter = 0.5, RunnerRuns = 1.5;

}  // namespace

WaveRoad::WaveRoad(Size size, int waves)
    : m_runner(CCHierarchiesSprite::create("download/animates/hero/", "xhr")) {
    setSize(size);
    // The flags come first: restBefore(1) measures from the first one.
    addFlags(waves);
    m_runnerPlace->setPosition(restBefore(1), 0);
    addChild(m_runnerPlace, 2);
    if (m_runner) {
        m_runner->setScale(0.75f);
        m_runner->play("idle", {.loops = true});
        m_runnerPlace->addChild(m_runner);
    }

    // With one wave of three won, the runner goes to flag 2; with two won, to flag 3, which is the
    // last.
    m_events.on(BattleEvent::NextWave,
                [this](int won, int all, const std::string&) { runToNextFlag(won + 1, won + 1 == all); });
    m_events.on(BattleEvent::WaveOver, [this](Battle_Result result) {
        if (result == Battle_Result::Win) changeWinFlag();
    });
    m_events.on(BattleEvent::Struck, [this](TeamType hit, bool isHard) {
        if (hit == TeamType::Own) flinch(isHard);
    });
}

WaveRoad::~WaveRoad() = default;

void WaveRoad::addFlags(int waves) {
    constexpr int MostFlags = 10;
    constexpr float FlagHeight = 40;
    // Waves beyond the tenth get no flag, so whoever looks one up must be ready for null.
    const int flags = std::min(waves, MostFlags);
    for (int wave = 1; wave <= flags; ++wave) {
        const Ref<Sprite> flag =
            Sprite::create(wave == waves ? "ui/drift/boss_d.png" : "ui/drift/qizi_1.png");
        flag->setScale(FlagHeight / std::max(1.f, flag->size().height));
        // The flags share five sixths of the width: on a road of 600 with five waves they stand at
        // 100, 200 and so on to 500. The rest lies beyond the last flag, for the final run.
        flag->setPosition(size().width * 5 / 6 * wave / flags, size().height / 2);
        addChild(flag, 1, wave);
    }
}

float WaveRoad::restBefore(int wave) const {
    constexpr float Distance = 36;
    const Node* flag = child(wave);
    // Without a flag the runner's present place is the answer, so he stays put.
    return flag ? flag->position().x - Distance : m_runnerPlace->position().x;
}

void WaveRoad::runTo(float x) {
    if (!m_runner) return;
    const auto moves = [this](const char* motion) {
        return act::call([=, this] { m_runner->play(motion, {.loops = true}); });
    };
    // Drawing 0 gives a flat run, any other number five hops.
    const float hopHeight = randomInt(0, 2) ? 12 : 0;
    m_runnerPlace->run(act::sequence({act::wait(RunnerStartsAfter), moves("run"),
                                      act::jumpTo(RunnerRuns, {x, 0}, hopHeight, 5), moves("idle")}));
}

void WaveRoad::runToNextFlag(int wave, bool isLast) {
    Node* flag = child(wave);
    if (!flag) return;
    runTo(restBefore(wave));
    // The last flag hops from 1.7 to 2.3 seconds, around the runner's arrival at 0.5 + 1.5 = 2.
    if (isLast) flag->run(act::sequence({act::wait(RunnerRuns + 0.2), act::jumpBy(0.6, {}, 10, 2)}));
}

void WaveRoad::changeWinFlag() {
    const BattleManager& battle = theBattle();
    if (Sprite* flag = childAs<Sprite>(battle.getNowFightTimes())) {
        // Swapped while faded out, so the change isn't seen. The scale was fitted to the old
        // picture and is reset with it.
        const auto takeOver = [flag] { flag->setPicture("ui/battle/gk_n.png"), flag->setScale(1); };
        flag->run(act::sequence({act::fadeOut(0.3), act::call(takeOver), act::wait(0.1), act::fadeIn(0.8)}));
    }
    if (battle.isLastWave()) runTo(size().width);
}

void WaveRoad::flinch(bool isHard) {
    const float back = isHard ? 10 : 5;
    // A flinch during a run, or during another flinch, is dropped. Its four moves cancel out (-10
    // + 10 - 5 + 5 for a hard hit), so he ends where he stood.
    if (m_runnerPlace->isActing()) return;
    m_runnerPlace->run(act::sequence({act::moveBy(0.15, {-back, 0}), act::moveBy(0.2, {back, 0}),
                                      act::moveBy(0.1, {-back / 2, 0}), act::moveBy(0.1, {back / 2, 0})}));
}
