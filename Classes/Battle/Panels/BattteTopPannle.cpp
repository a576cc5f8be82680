#include "Classes/Battle/Panels/BattteTopPannle.h"

#include <algorithm>

#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Field/GiftItem.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/Level/MLevel.h"
#include "engine/Actions.h"
#include "engine/Easing.h"
#include "engine/core/Random.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

const ViewBindings<BattteTopPannle> BattteTopPannle::bindings = {
    {"m_mile_stone", &BattteTopPannle::m_mile_stone},
    {"m_stageLabel", &BattteTopPannle::m_stageLabel},
    {"m_pNodeCounters", &BattteTopPannle::m_pNodeCounters},
};

BattteTopPannle::BattteTopPannle() {
    m_events.on(BattleEvent::FirstWave,
                [this](int, int waves, const std::string& stage) { buildFlags(waves, stage); });
    m_events.on(BattleEvent::NextWave, [this](int won, int waves, const std::string&) {
        if (won < waves) runTo(restBefore(won + 1));
    });
    m_events.on(BattleEvent::WaveOver, [this](Battle_Result result) {
        if (result == Battle_Result::Win) onWaveWon();
    });
    m_events.on(BattleEvent::Struck, [this](TeamType hit, bool isHard) {
        if (hit == TeamType::Own) flinch(isHard);
    });
}

BattteTopPannle::~BattteTopPannle() = default;

void BattteTopPannle::onLoaded() {
    const BattleManager& battle = *BattleManager::sharedManager();
    if (battle.getBattlePattern() == Battle_Pattern::TowerBoss)
        at(m_stageLabel)
            .text(MLanguage::getString("-- 第%1%层 --", {battle.getBattleParam()["floor"].asInt()}))
            .place({View::SCREEN_CENTER().x, 666});
}

// ---- What was dropped

void BattteTopPannle::collectDropItem(const GiftItem& gift, double delay) {
    const int counter = static_cast<int>(gift.getCollectType()), amount = gift.getElement().count;
    const Node* icon = m_pNodeCounters->child({counter, 1});
    if (!icon) return;
    const Ref<GiftItem> flying = make<GiftItem>(gift.getElement());
    flying->setPosition(fromWorld(gift.worldBox().middle()));
    addChild(flying, 1);
    const act::Timed flight = act::moveTo(0.4, fromWorld(icon->worldBox().middle()));
    flight->ease(ease::in, 2);
    flying->run(act::sequence({act::wait(delay), act::scaleTo(0.3, 1.1f), flight, act::scaleTo(0.2, 0.1f),
                               act::call([=, this] { count(counter, amount); }), act::remove()}));
}

void BattteTopPannle::count(int counter, int amount) {
    constexpr const char* sparks[] = {"wj.plist", "", "fp.plist", "coin.plist"};
    const At place = at(m_pNodeCounters, counter);
    place.child(2).text(m_totals[counter] += amount);
    effects::play(place.node(), {"download/particles/", sparks[counter], effects::Light}, {.scale = 0.4f});
}

// ---- The way through the waves

void BattteTopPannle::buildFlags(int waves, const std::string& stage) {
    constexpr int MostFlags = 10;
    const std::string name =
        MLevel::nameOfStage(stage).empty() ? MLevel::nameOfLimitStage(stage) : MLevel::nameOfStage(stage);
    at(m_stageLabel).text(name.empty() ? "" : "-- " + name + " --");

    m_mile_stone->setVisible(true);
    const int flags = std::min(waves, MostFlags);
    const Size way = m_mile_stone->size();
    for (int wave = 1; wave <= flags; ++wave) {
        const Ref<Sprite> flag =
            Sprite::create(wave == waves ? "ui/drift/boss_d.png" : "ui/drift/qizi_1.png");
        flag->setScale(40 / std::max(1.f, flag->size().height));
        flag->setPosition(way.width * 5 / 6 * wave / flags, way.height / 2);
        m_mile_stone->addChild(flag, 1, wave);
    }
    m_runnerPlace->setPosition(restBefore(1), 0);
    m_mile_stone->addChild(m_runnerPlace, 2);
    m_runner = CCHierarchiesSprite::create("download/animates/hero/", "xhr");
    if (!m_runner) return;
    m_runner->setScale(0.75f);
    m_runner->play("idle", {.loops = true});
    m_runnerPlace->addChild(m_runner);
}

float BattteTopPannle::restBefore(int wave) const {
    const Node* flag = m_mile_stone->child(wave);
    return flag ? flag->position().x - 36 : m_runnerPlace->position().x;
}

void BattteTopPannle::runTo(float x) {
    constexpr double Seconds = 1.5;
    if (!m_runner) return;
    const auto moves = [this](const char* motion) {
        return act::call([=, this] { m_runner->play(motion, {.loops = true}); });
    };
    const float hops = randomInt(0, 2) ? 12 : 0;
    m_runnerPlace->run(
        act::sequence({act::wait(0.5), moves("run"), act::jumpTo(Seconds, {x, 0}, hops, 5), moves("idle")}));
}

void BattteTopPannle::onWaveWon() {
    const BattleManager& battle = *BattleManager::sharedManager();
    if (Sprite* flag = m_mile_stone->childAs<Sprite>(battle.getNowFightTimes())) {
        const auto takeOver = [flag] { flag->setPicture("ui/battle/gk_n.png"), flag->setScale(1); };
        flag->run(act::sequence({act::fadeOut(0.3), act::call(takeOver), act::wait(0.1), act::fadeIn(0.8)}));
    }
    if (battle.isLastWave()) runTo(m_mile_stone->size().width);
}

void BattteTopPannle::flinch(bool isHard) {
    const float back = isHard ? 10 : 5;
    if (m_runner && !m_runnerPlace->isActing())
        m_runnerPlace->run(
            act::sequence({act::moveBy(0.15, {-back, 0}), act::moveBy(0.2, {back, 0}),
                           act::moveBy(0.1, {-back / 2, 0}), act::moveBy(0.1, {back / 2, 0})}));
}
