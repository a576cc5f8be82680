/*
 * Shows one fighter and keeps the values that the playing has reached so far. New states and buffs
 * come in through follow, addBuff and removeBuff, which pass them on to the body, the lights and
 * the display. The bar and the lights lie in other layers and inherit nothing from the fighter, so
 * placeBarAndLights and showBarAndLights carry its place and visibility over to them. m_isPresent
 * decides whether they may be seen, and a death that begins ends a coming in that still runs.
 */
#include "Classes/Battle/Field/Units/BattleHero.h"

#include <algorithm>

#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/Units/HeroBar.h"
#include "Classes/Battle/Scene/BattleEvent.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "engine/core/Random.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"

namespace {

// Tags for runInstead: a new action ends the running one with the same tag, while a walk and a
// death may go on side by side.
enum HeroAction { Walk, Swell, Life };

}  // namespace

BattleHero::BattleHero(const rules::Unit& unit, Stand home, Node& lightLayer)
    : m_unit(unit),
      m_model(unit.isMonster() ? MMonster::modelOfId(unit.sid) : unit.sid),
      m_backdrop(unit.isMonster() && !isOwn() ? HeroTypes::bgOfId(m_model) : ""),
      m_range(HeroTypes::rangeOfId(m_model)),
      m_home(home),
      m_state(unit.state()),
      m_body(make<HeroBody>(m_model, !isOwn())),
      m_lightLayer(&lightLayer),
      m_isPresent(isOwn() && m_state.canAct()) {
    addChild(m_body);
    // Must come before stand, which reads the scale: without a backdrop, a monster with home scale
    // 0.8 and size 1.5 stands at 1.2.
    if (unit.isMonster()) m_home.scale *= HeroTypes::sizeOfId(m_model);
    if (!m_isPresent) m_body->fadeTo(0, 0);
    stand(m_home);
}

BattleHero::~BattleHero() = default;

// Two units of height make one step of depth: feet at 100 give 310, feet at 300 give 210.
int BattleHero::depthAt(Vec2 feet) { return static_cast<int>(720 - feet.y) / 2; }

const rules::Buffer* BattleHero::findBuff(std::string_view name) const {
    const auto found = std::ranges::find(m_buffs, name, &rules::Buffer::name);
    return found == m_buffs.end() ? nullptr : &*found;
}

bool BattleHero::isCastSkill() const {
    // Without the test of energyMax, a fighter with 0 of 0 energy would count as full.
    return m_unit.skills.getBiSkill() && m_state.canAct() && m_state.energyMax > 0 &&
           m_state.energy == m_state.energyMax && !m_state.isSilenced &&
           m_state.skillStatus != rules::SkillStatus::Ordered;
}

void BattleHero::setDisplay(UnitDisplay* display) {
    m_display = display;
    if (display) display->updateNewHero(*this);
}

void BattleHero::addBar(Node& layer) {
    m_bar = HeroBar::create();
    if (!m_bar) return;
    layer.addChild(m_bar, z());
    setDisplay(m_bar);
    placeBarAndLights();
    showBarAndLights();
}

void BattleHero::follow(const rules::UnitState& state) {
    rules::UnitState next = state;
    // The step that is being played was worked out before the player's order came.
    if (m_state.skillStatus == rules::SkillStatus::Ordered && next.skillStatus == rules::SkillStatus::Ready)
        next.skillStatus = rules::SkillStatus::Ordered;
    if (next == m_state) return;
    m_state = next;
    m_body->setGrey(m_state.isZombie);
    if (m_display) m_display->updateStatus();
}

void BattleHero::markOrdered() {
    m_state.skillStatus = rules::SkillStatus::Ordered;
    if (m_display) m_display->updateStatus();
}

void BattleHero::addBuff(const rules::Buffer& buff) {
    // Fire takes the place of poison: its icon and light come with it.
    if (const rules::Buffer* old = findBuff(buff.name); old && old->effectType != buff.effectType)
        removeBuff(*old);
    std::erase_if(m_buffs, [&](const rules::Buffer& old) { return old.name == buff.name; });
    m_buffs.push_back(buff);
    // Buffs with one tag share one light, so a second adds none. When loop gives no light, nothing
    // is noted, and the next buff with this tag tries again.
    if (const int tag = buff.getBufTag(); !m_buffLights.contains(tag)) {
        const EffectArt art = MCondition::instance()->bufOfEffect(buff.effectType);
        if (Node* light = effects::loop(m_lightLayer, art, {.stretch = 2, .z = effects::depthOf(art)})) {
            m_buffLights[tag] = light;
            m_bringers[tag] = buff.name;
        }
        placeBarAndLights();
        showBarAndLights();
    }
    showCold();
    if (m_display) m_display->updateStatus();
}

void BattleHero::removeBuff(const rules::Buffer& buff) {
    const std::string name = buff.name;  // `buff` may be one of those that go.
    // A light goes with the buff that brought it, not with another of the same tag. If the light
    // is already gone, extract comes back empty and nothing happens.
    if (const int tag = buff.getBufTag(); m_bringers[tag] == name)
        if (const auto light = m_buffLights.extract(tag)) light.mapped()->removeFromParent();
    std::erase_if(m_buffs, [&](const rules::Buffer& old) { return old.name == name; });
    showCold();
    if (m_display) m_display->updateStatus();
}

void BattleHero::showCold() {
    using enum HeroBody::Rest;
    const rules::Buffer* cold = findBuff("cold");
    m_body->setRest(!cold ? Idle : cold->effectType == "frozen" ? Frozen : Numb);
}

JsonValue BattleHero::takeAward() {
    JsonValue award = m_unit.record["award"];
    if (!award.isNull()) m_unit.record.remove("award");
    return award;
}

void BattleHero::setPosition(Vec2 feet) {
    Node::setPosition(feet);
    if (z() != depthAt(feet)) setZ(depthAt(feet));
    placeBarAndLights();
}

void BattleHero::placeBarAndLights() {
    if (m_bar) m_bar->standOver(top());
    for (const auto& [tag, light] : m_buffLights) {
        light->setPosition(position());
        light->setScale(scaleX());
    }
}

void BattleHero::stand(Stand place) {
    // A walk or swell left running would pull the fighter away from its new place and scale. The
    // scale is set before the position, since setPosition puts the bar over top(), which depends
    // on it.
    stopByTag(Walk);
    stopByTag(Swell);
    // One that brings its own backdrop is drawn to fit it.
    setScale(m_backdrop.empty() ? place.scale : 1);
    setPosition(place.feet);
}

void BattleHero::blinkTo(Stand place) {
    stand(place);
    if (!m_isPresent) return;
    m_body->fadeTo(0, 0);
    m_body->fadeTo(255, 0.3);
}

// Feet at 0 give the depth 360, in front of those who stand higher. The next setPosition works out
// the depth from the feet again.
void BattleHero::stepForward() { setZ(depthAt({})); }

void BattleHero::walkTo(Vec2 feet, double seconds) {
    const act::Timed way = act::moveTo(seconds, feet);
    way->ease(ease::sineInOut);
    runInstead(*this, Walk, act::together({way, act::scaleTo(seconds, m_home.scale)}));
}

void BattleHero::face(bool front) {
    if (m_isPresent && !m_unit.isMonster()) m_body->face(front);
}

void BattleHero::march(double seconds) {
    if (!m_isPresent) return;
    face(false);
    m_body->performFor("skill", seconds);
}

void BattleHero::playRecBiSkillStatus() {
    const float scale = scaleX();
    runInstead(*this, Swell,
               act::sequence({act::scaleTo(0.1, scale + 0.2f), act::wait(0.5), act::scaleTo(0.1, scale)}));
}

void BattleHero::enterAction() {
    if (!m_state.canAct()) return;
    const auto appear = [this] {
        MSound::playSound("mon_fadein.mp3");
        effects::play(this, {effects::FieldFolder, "gw_appear", effects::Light}, {.z = 3});
        if (!m_backdrop.empty()) BattleEvent::BackdropCame.post(m_backdrop);
        m_body->fadeTo(255, 0.5);
    };
    const auto arrive = [this] { m_isPresent = true, showBarAndLights(); };
    // The fading in begins after 0.3 seconds, and the fighter counts as present after 0.75. Until
    // then its bar stays hidden, and blinkTo, face and march leave the body alone.
    runInstead(*this, Life,
               act::sequence({act::wait(0.3), act::call(appear), act::wait(0.45), act::call(arrive)}));
}

void BattleHero::playDead() {
    // Set at once, so that blinkTo, face and march no longer touch the body. The fall begins after
    // 0.4 seconds and its fade takes 1; at 1.5 the fighter, now invisible, goes back to its home
    // place.
    m_isPresent = false;
    for (const auto& [tag, light] : m_buffLights) light->setVisible(false);
    const auto fall = [this] {
        m_body->fadeTo(0, 1);
        effects::play(parent(), {"ui/battle/", "dead.plist", effects::Light},
                      {.place = position(), .scale = 1.5f, .z = z() + 1});
        if (const std::string voice = HeroTypes::voiceOfId(m_model); !voice.empty() && randomInt(0, 1))
            MSound::playSound(voice + ".mp3");
    };
    const auto vanish = [this] {
        showBarAndLights();
        stand(m_home);
        if (!m_backdrop.empty()) BattleEvent::BackdropWent.post();
    };
    runInstead(*this, Life,
               act::sequence({act::wait(SecondsToFall), act::call(fall), act::wait(1.1), act::call(vanish)}));
}

void BattleHero::playRevive() {
    if (m_isPresent) return;
    // A death still under way would otherwise fade the body out again after it has come back.
    stopByTag(Life);
    m_isPresent = true;
    stand(m_home);
    m_body->fadeTo(255, 1);
    showBarAndLights();
}

void BattleHero::showHero(bool shown) {
    setVisible(shown);
    showBarAndLights();
}

void BattleHero::setDark(bool isDark, bool hidesBar) {
    m_body->setDark(isDark);
    m_isBarHidden = hidesBar;
    showBarAndLights();
}

void BattleHero::showBarAndLights() {
    if (m_bar) m_bar->setVisible(m_isPresent && isVisible() && !m_isBarHidden);
    for (const auto& [tag, light] : m_buffLights) light->setVisible(m_isPresent && isVisible());
}

double BattleHero::queueWord() {
    // Words asked for at one moment come 0.7 seconds apart: three at time 10 get waits of 0, 0.7
    // and 1.4. Once the queue has run out, the wait is 0 again.
    constexpr double Apart = 0.7;
    const double now = ownTime(), start = std::max(now, m_wordsUntil);
    m_wordsUntil = start + Apart;
    return start - now;
}
