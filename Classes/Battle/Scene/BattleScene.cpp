/*
 * Builds the page from its layout and keeps one battle on it from first entry to removal. The
 * constructor makes the flow and listens for battle events, onLoaded hangs flow, panels and
 * cut-ins on the nodes of the layout, and the first onEnter hands the launch to BattleManager and
 * starts the flow. The flow then needs showTopPannel before the first buildField; each wave
 * replaces m_field, which is null in between. Speed and counters belong to the whole game, so they
 * are reset on leaving only while this battle is still the present one.
 */
#include "Classes/Battle/Scene/BattleScene.h"

#include "Classes/Battle/CutIns/BattleSplash.h"
#include "Classes/Battle/Field/BattleField.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Panels/BattteTopPannle.h"
#include "Classes/Battle/Panels/Heroes/BattleHeroPannel.h"
#include "Classes/Battle/Panels/Heroes/HeroExchange.h"
#include "Classes/Battle/Panels/Heroes/HeroPanels.h"
#include "Classes/Battle/Scene/BattleFlow.h"
#include "Classes/Battle/Scene/BattleSigns.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ViewBase/VWidget.h"
#include "engine/Director.h"
#include "engine/time/Actions.h"

const ViewBindings<BattleScene> BattleScene::bindings = {
    {"m_pNodeBattleScenes", &BattleScene::m_pNodeBattleScenes},
    {"m_BackgroudNode", &BattleScene::m_BackgroudNode},
    {"mBattleBg", &BattleScene::mBattleBg},
    {"m_EnviroNode", &BattleScene::m_EnviroNode},
    {"m_Starbg", &BattleScene::m_Starbg},
    {"mBattleLayer", &BattleScene::mBattleLayer},
    {"mControlPannel", &BattleScene::mControlPannel},
    {"m_change_hero_node", &BattleScene::m_change_hero_node},
    {"m_TopPannleNode", &BattleScene::m_TopPannleNode},
    {"mSplashLayer", &BattleScene::mSplashLayer},
};

namespace {

// Both numbers serve as tag and as depth, so changing one also moves its node among its siblings.
constexpr int FieldTag = 303, BackdropTag = 987;

}  // namespace

// The flow gets a reference to a scene that is still being built: m_field, m_top and the other
// members declared after m_flow do not exist yet, so its constructor may keep the reference but
// not use them.
BattleScene::BattleScene(const BattleLaunch& launch, const JsonValue& reply)
    : VScene({}, false), m_launch(launch), m_flow(make<BattleFlow>(*this, reply)) {
    // onLoaded reads the background's name back out of this value.
    setValue(launch.parameters);
    m_events.on(BattleEvent::Pause, [this] { pauseBattle(true); });
    m_events.on(BattleEvent::Resume, [this] { pauseBattle(false); });
    m_events.on(BattleEvent::BackdropCame, [this](const std::string& name) { showBackdrop(name); });
    m_events.on(BattleEvent::BackdropWent, [this] { showBackdrop({}); });
    m_events.on(BattleEvent::Struck, [this](TeamType hit, bool isHard) { shake(hit, isHard ? 2 : 1); });
    m_events.on(BattleEvent::Tip, [this](const std::string& text, float x, float y) {
        battleSigns::showTip(*this, text, {x, y});
    });
}

BattleScene::~BattleScene() = default;

Ref<BattleScene> BattleScene::createBattle(const BattleLaunch& launch, const JsonValue& reply) {
    return loadView<BattleScene>("battle.ccbi", launch, reply);
}

// The nodes used here come from the layout, so none of this could stand in the constructor. The
// flow hangs under m_pNodeBattleScenes because pauseBattle pauses that node, and the flow's waits
// with it.
void BattleScene::onLoaded() {
    showBackground(value()["background"].asText());
    m_pNodeBattleScenes->addChild(m_flow);
    mControlPannel->addChild(m_heroPanels = make<HeroPanels>(*this));
    m_change_hero_node->addChild(m_exchange = loadView<HeroExchange>("battle_change_hero.ccbi", *this));
    mSplashLayer->addChild(m_splash = make<BattleSplash>());
}

void BattleScene::onEnter() {
    VScene::onEnter();
    // Coming back from a page that had covered this one restores the speed that onExit saved and
    // nothing else; going on from here would start the battle anew.
    if (!isFirstEntry()) return Director::instance().scheduler().setSpeed(m_speedWhenCovered);
    // No way leads back to them, and one may be a lost battle that a page of advice had covered.
    Director::instance().removeScenesBelow();
    // The number is read after the launch has been handed over, because isPresentBattle compares
    // it with BattleManager's from then on. The flow starts last, when both are in place.
    theBattle().initBattleParam(m_launch);
    m_battleNumber = theBattle().getBattleNumber();
    MSound::stopBackgroundMusic();
    m_flow->start();
}

// One battle may fade straight into the next, whose speed and counters are not this one's to reset.
bool BattleScene::isPresentBattle() const { return m_battleNumber == theBattle().getBattleNumber(); }

void BattleScene::onExit() {
    // Read before cleanBattleSpeed, or the speed to return to would be lost.
    m_speedWhenCovered = Director::instance().scheduler().speed();
    if (isPresentBattle()) BattleManager::cleanBattleSpeed();
    VScene::onExit();
}

void BattleScene::onGone(Node* parent) {
    // If this page holds number 7 and the next battle has already made it 8, the clean-up is left
    // out, since it would wipe the new battle's state.
    if (isPresentBattle()) theBattle().cleanAllOfBattleEnd();
    VScene::onGone(parent);
}

void BattleScene::coverWith(VWidget& screen, const JsonValue& parameters) {
    // Noted so that onChildExit can tell this screen from other children that leave. A later
    // screen takes the place of an earlier one here, and then the earlier one's leaving no longer
    // brings the panels back. The reference is weak: the cover's life does not hang on it.
    m_cover = &screen;
    screen.keepRealTime();
    showPanels(false);
    screen.addTo(this, parameters);
}

void BattleScene::onChildExit(View* child, const JsonValue&) {
    if (child == m_cover.get()) showPanels(true);
}

// Flow and cut-ins lie under these two nodes. A tip is added to the scene itself, so it is not
// reached from here.
void BattleScene::pauseBattle(bool isPaused) {
    m_pNodeBattleScenes->setPaused(isPaused);
    mSplashLayer->setPaused(isPaused);
    if (isPaused) m_heroPanels->letGo();
}

void BattleScene::showBackground(const std::string& picture) {
    if (picture.empty()) return;
    mBattleBg->setPicture(picture);
    // The effects go by the bare name: "ui/bg_wood.png" gives "bg_wood". Without ".png" the count
    // becomes huge and substr stops at the end of the text, so the rest of the name is taken. A
    // picture without "bg_" leaves the effects as they are.
    if (const std::size_t start = picture.find("bg_"); start != std::string::npos)
        MCondition::instance()->envEffectOfList(picture.substr(start, picture.find(".png", start) - start),
                                                m_EnviroNode);
}

void BattleScene::showBackdrop(const std::string& animation) {
    constexpr double Fading = 0.4;
    if (Node* old = mBattleBg->child(BackdropTag)) {
        // The old backdrop stays a child while it fades. Without its tag, the next call finds the
        // new backdrop and not the one that is already going.
        old->setTag(Node::NoTag);
        old->run(act::sequence({act::fadeOut(Fading), act::remove()}));
    }
    at(effects::loop(mBattleBg, {effects::SceneFolder, animation},
                     {.place = mBattleBg->size().middle(), .z = BackdropTag, .tag = BackdropTag}))
        .run(act::fadeIn(Fading));
}

void BattleScene::shake(TeamType hit, int power) {
    // A blow during a shake is dropped, as a second run of moves would pull the ground against the
    // first.
    if (m_BackgroudNode->isActing()) return;
    // Own side hit with power 2: way is 36 and time 0.2, so the ground goes to 36, -27, 18 and
    // back to 0 in 0.6 seconds. An enemy hit starts to the other side. The moves are to fixed
    // places, so the node has to rest at the origin.
    const float way = 18.f * static_cast<float>(hit == TeamType::Own ? power : -power);
    const double time = 0.1 * power;
    m_BackgroudNode->run(act::sequence({act::moveTo(time, {way, 0}), act::moveTo(time, {-0.75f * way, 0}),
                                        act::moveTo(time / 2, {0.5f * way, 0}), act::moveTo(time / 2, {})}));
}

// The land seems to rush towards the heroes: a copy of it grows and fades.
void BattleScene::march() {
    const Ref<Sprite> passing = make<Sprite>(mBattleBg->picture());
    passing->setPosition(mBattleBg->position());
    passing->setScale(mBattleBg->scaleX());
    mBattleBg->parent()->addChild(passing, mBattleBg->z());
    passing->run(act::sequence(
        {act::together({act::scaleTo(BattleManager::DurTime, 1.5f), act::fadeTo(BattleManager::DurTime, 10)}),
         act::remove()}));
    // The real background starts almost unseen and comes back in 1.5 seconds, so that the growing
    // copy is what the eye follows.
    mBattleBg->setOpacity(10);
    mBattleBg->run(act::fadeTo(1.5, 255));
    // With no field there is no loot to gather and nobody to run; the land moves all the same.
    if (!m_field) return;
    m_field->collectAllDropItem();
    m_field->runToNextBattleAnimate();
}

void BattleScene::showCombineBattle(bool shown) {
    m_Starbg->setVisible(shown);
    m_BackgroudNode->setVisible(!shown);
    showPanels(!shown);
}

void BattleScene::showPanels(bool shown) {
    mControlPannel->setVisible(shown);
    m_TopPannleNode->setVisible(shown);
}

// Has to come before buildField, enableSkip and cleanBattle, which use m_top without asking
// whether it is there. A kind without a top of its own gets the common one.
void BattleScene::showTopPannel() {
    const auto makeTop = theBattle().kind().top;
    m_top = makeTop ? makeTop(*this) : BattteTopPannle::createPannel(*this);
    m_TopPannleNode->addChild(m_top);
}

// The old field goes first, so two waves never share the layer. The top is shown again because
// cleanBattle may have hidden it.
void BattleScene::buildField() {
    removeField();
    m_top->setVisible(true);
    m_top->onWaveCame();
    m_heroPanels->reset();
    m_field = make<BattleField>(*this, *mBattleLayer);
    mBattleLayer->addChild(m_field, FieldTag, FieldTag);
    m_splash->prepare(*m_field);
}

void BattleScene::beginFight() {
    // The field may have gone, or the battle left the Fighting status, by the time this is called;
    // then skipping is not enabled either.
    if (!m_field || theBattle().getStatus() != FightStatus::Fighting) return;
    enableSkip(true);
    m_field->fightBegin();
}

void BattleScene::enableSkip(bool enabled) { m_top->setSkipEnable(enabled); }

void BattleScene::showChangeHeroPannel(bool shown) { shown ? m_exchange->open() : m_exchange->close(); }

void BattleScene::removeField() {
    if (!m_field) return;
    // m_field is null before the node leaves, so whatever runs during the removal finds no field,
    // while the value handed out by exchange keeps the object alive until the statement ends. A
    // second call returns above and does nothing.
    std::exchange(m_field, nullptr)->removeFromParent();
    m_splash->cancel();
    showBackdrop({});
    showCombineBattle(false);
}

// The panels are hidden, not destroyed, so references handed out by the getters stay good.
void BattleScene::cleanBattle() {
    removeField();
    m_heroPanels->setVisible(false);
    m_top->setVisible(false);
}

UnitDisplay* BattleScene::displayOf(const BattleHero& hero) const {
    // Own heroes are found by their place in the team. For an enemy the top's boss display is
    // returned, whichever enemy it is.
    return hero.isOwn() ? m_heroPanels->ofPos(hero.getTeamPos()) : m_top->bossDisplay();
}

void BattleScene::playCutIn(const CutIn& cutIn, ForView<> done) { m_splash->play(cutIn, done); }

void BattleScene::showGuide(const JsonValue& talk) { battleScreens::showGuide(*this, talk); }
