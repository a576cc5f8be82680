/*
 * Dresses the top of a stage or a boss fight by the battle's kind, then follows the fight. The
 * first wave brings the stage's name and the road of waves. Each collected gift sends a copy to
 * one of four icons, and its amount joins the total when the copy lands; counterOf serves both the
 * flight and the count. Switching on auto fight goes on to the scene's flow, and the pause button
 * opens the dialog.
 */
#include "Classes/Battle/Panels/BattteTopPannle.h"

#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Field/GiftItem.h"
#include "Classes/Battle/Panels/BattlePauseDialog.h"
#include "Classes/Battle/Panels/WaveRoad.h"
#include "Classes/Battle/Scene/BattleFlow.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "engine/At.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"

const ViewBindings<BattteTopPannle> BattteTopPannle::bindings = {
    BattleTop::bindings,
    {
        {"m_pNodeStage", &BattteTopPannle::m_pNodeStage},
        {"m_DriftTop", &BattteTopPannle::m_DriftTop},
        {"m_mile_stone", &BattteTopPannle::m_mile_stone},
        {"m_stageLabel", &BattteTopPannle::m_stageLabel},
        {"m_hero_icon", &BattteTopPannle::m_hero_icon},
        {"m_soul_icon", &BattteTopPannle::m_soul_icon},
        {"m_farm_icon", &BattteTopPannle::m_farm_icon},
        {"m_coin_icon", &BattteTopPannle::m_coin_icon},
        {"m_hero_label", &BattteTopPannle::m_hero_label},
        {"m_item_label", &BattteTopPannle::m_item_label},
        {"m_farm_label", &BattteTopPannle::m_farm_label},
        {"m_coin_label", &BattteTopPannle::m_coin_label},
        {"m_pauseMenu", &BattteTopPannle::m_pauseMenu},
        {"m_pNodeFriend", &BattteTopPannle::m_pNodeFriend},
        {"onPause", &BattteTopPannle::onPause},
    }};

BattteTopPannle::BattteTopPannle(BattleScene& scene) : m_scene(scene) {
    m_events.on(BattleEvent::FirstWave, [this](int, int waves, const std::string& stage) {
        // An empty answer sends the search on to the limit stages. If that is empty too,
        // showStageName hides the name's plate.
        const std::string name = MLevel::nameOfStage(stage);
        showStageName(name.empty() ? MLevel::nameOfLimitStage(stage) : name);
        if (!m_mile_stone) return;
        m_mile_stone->setVisible(true);
        m_mile_stone->addChild(make<WaveRoad>(m_mile_stone->size(), waves));
    });
}

void BattteTopPannle::onLoaded() {
    const BattleManager& battle = theBattle();
    const Battle_Pattern kind = battle.getBattlePattern();
    // Kinds whose ultimates are cast automatically get the boss title instead of the stage's node.
    const bool isBoss = rules::rulesOf(kind).ultimates == rules::Ultimates::Automatic;
    at(m_pNodeStage).visible(!isBoss);
    at(m_DriftTop).visible(isBoss);
    if (isBoss) at(m_DriftTop, 1).onlyChild(static_cast<int>(kind));
    at(m_pauseMenu).visible(!battle.isFirstBattle());
    if (kind == Battle_Pattern::Tutorial) at(m_pNodeStage, 1).visible(false);  // It has no auto fight.
    if (kind == Battle_Pattern::TowerBoss) {
        showStageName(MLanguage::getString("无尽塔 第%1%层", {battle.launch().number("floor")}));
        // The floor's name takes the middle of the wave road's place, or the origin where the
        // layout has no such node.
        at(m_stageLabel).parent().place(m_mile_stone ? m_mile_stone->box().middle() : Vec2{});
    }
    // Called last: it adds the auto switch only if that node is visible in the tree, which the
    // lines above decide.
    BattleTop::onLoaded();
}

bool BattteTopPannle::isSpeedOffered() const {
    return !theBattle().isFirstBattle() && BattleTop::isSpeedOffered();
}

void BattteTopPannle::onAutoChosen() { m_scene.flow().autoNextBattle(); }

void BattteTopPannle::showStageName(const std::string& name) {
    // The dashes would remain around an empty name, so its whole parent is hidden.
    at(m_stageLabel).text("-- " + name + " --").parent().visible(!name.empty());
}

// `collectType` must be 0 to 3. The rows stand in the order of the collect types, and m_totals
// uses the same index.
BattteTopPannle::Counter BattteTopPannle::counterOf(int collectType) const {
    const Counter counters[] = {{m_hero_icon, m_hero_label, "wj.plist"},
                                {m_soul_icon, m_item_label, ""},
                                {m_farm_icon, m_farm_label, "fp.plist"},
                                {m_coin_icon, m_coin_label, "coin.plist"}};
    return counters[collectType];
}

void BattteTopPannle::collectDropItem(const GiftItem& gift, double delay) {
    const int type = static_cast<int>(gift.getCollectType());
    const Amount amount = gift.getElement().count;
    const Node* icon = counterOf(type).icon;
    // Without the icon neither the flight nor the count takes place, so count() may use the icon
    // unchecked.
    if (!icon) return;
    const Ref<GiftItem> flying = make<GiftItem>(gift.getElement());
    // The gift lives in the field and the copy in this panel, so the place goes through world
    // coordinates.
    flying->setPosition(fromWorld(gift.worldBox().middle()));
    addChild(flying, 1);
    const act::Timed flight = act::moveTo(0.4, fromWorld(icon->worldBox().middle()));
    flight->ease(ease::in, 2);
    // The total rises only on landing: with a delay of 0.5 that is 0.5 + 0.3 + 0.4 + 0.2 = 1.4
    // after the call. Type and amount are captured by value, since the gift may be gone by then.
    flying->run(act::sequence({act::wait(delay), act::scaleTo(0.3, 1.1f), flight, act::scaleTo(0.2, 0.1f),
                               act::call([=, this] { count(type, amount); }), act::remove()}));
}

void BattteTopPannle::count(int collectType, Amount amount) {
    const Counter counter = counterOf(collectType);
    at(counter.label).text(m_totals[collectType] += amount);
    effects::play(counter.icon->parent(), {"download/particles/", counter.sparks, effects::Light},
                  {.place = counter.icon->position(), .scale = 0.4f, .burst = 0.5f});
}

void BattteTopPannle::showFriend(const std::string& heroId) {
    enum { Name = 1, Head = 3 };
    if (!m_pNodeFriend) return;
    at(m_pNodeFriend, Head).picture(HeroTypes::pathHeadOfId(heroId));
    at(m_pNodeFriend, Name).text(theBattle().getFriendName());
    // disFriend may still be waiting to move and hide the node; left running, it would hide the
    // friend who has just come.
    m_pNodeFriend->stopActions();
    // A node 200 wide slides to x = -200; disFriend takes it back to the origin before it hides
    // it.
    m_pNodeFriend->run(act::sequence({act::show(), act::moveTo(0.2, {-m_pNodeFriend->size().width, 0})}));
}

void BattteTopPannle::disFriend() {
    at(m_pNodeFriend).run(act::sequence({act::wait(0.3), act::moveTo(0.1, {}), act::hide()}));
}

void BattteTopPannle::onPause() {
    // Nothing is paused here: the dialog posts Pause itself when it enters.
    if (const Ref<BattlePauseDialog> dialog = BattlePauseDialog::createDialog()) dialog->show();
}
