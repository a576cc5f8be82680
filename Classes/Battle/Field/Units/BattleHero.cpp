#include "Classes/Battle/Field/Units/BattleHero.h"

#include <algorithm>
#include <numbers>

#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/Units/HeroBar.h"
#include "Classes/Battle/Scene/BattleEvent.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Character/MHero.h"
#include "Classes/Modules/Monster/MMonster.h"
#include "engine/Actions.h"
#include "engine/Easing.h"
#include "engine/core/Random.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesAnimate.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

namespace {

// Of actions: a new one takes the place of the last of its kind.
enum HeroAction { Motion, Fade, Flash, Knock, Walk, Swell, Life };

void replace(Node& node, HeroAction kind, act::Step action) {
    node.stopByTag(kind);
    if (!action) return;
    action->setTag(kind);
    node.run(action);
}

act::Step motionOf(const CCHierarchiesSprite& body, const std::string& name, double stretch = 1) {
    if (!body.getAnimation()->getAnimationByName(name)) return nullptr;
    const act::Step motion = CCHierarchiesAnimate::create(name, body.getAnimation());
    motion->setLength(motion->length() * stretch);
    return motion;
}

// There and back, so many times.
act::Step swing(double seconds, Vec2 way, int times) {
    return act::custom(seconds, [=](Node& node, float t) {
        node.setPosition(way * std::abs(std::sin(t * times * std::numbers::pi_v<float>)));
    });
}

// Who stands lower stands in front.
int depthAt(Vec2 feet) { return static_cast<int>(720 - feet.y) / 2; }

}  // namespace

BattleHero::BattleHero(const rules::Unit& unit, Stand home, Node& lightLayer)
    : m_unit(unit),
      m_model(unit.isMonster() ? MMonster::modelOfId(unit.sid) : unit.sid),
      m_backdrop(unit.isMonster() && !isOwn() ? MHero::bgOfId(m_model) : ""),
      m_range(MHero::rangeOfId(m_model)),
      m_home(home),
      m_state(unit.state()),
      m_lightLayer(&lightLayer),
      m_isPresent(isOwn() && m_state.canAct()) {
    addChild(m_figure);
    buildBody(!isOwn());
    if (m_body && !m_isPresent) m_body->setOpacity(0);
    stand(home);
}

BattleHero::~BattleHero() = default;

void BattleHero::buildBody(bool front) {
    const Ref<CCHierarchiesSprite> old = std::exchange(m_body, nullptr);
    m_body = front ? MHero::frontOfId(m_model) : MHero::backOfId(m_model);
    m_isFront = front;
    if (old) old->removeFromParent();
    if (!m_body) return;

    m_body->setPosition({});
    if (const Vec2 shadow = m_body->getShadowPoint(); shadow != Vec2{})
        m_body->setPosition(Vec2{} - m_body->toParent() * shadow);
    m_figure->addChild(m_body);
    m_isPerforming = false;
    playIlde();
    showShade();
    m_height = std::max(100.f, m_body->box().top());
    m_width = m_body->box().width;
}

// ---- Values

const rules::Buffer* BattleHero::findBuff(std::string_view name) const {
    const auto found = std::ranges::find(m_buffs, name, &rules::Buffer::name);
    return found == m_buffs.end() ? nullptr : &*found;
}

bool BattleHero::isCastSkill() const {
    return m_unit.skills.getBiSkill() && m_state.canAct() && m_state.energyMax > 0 &&
           m_state.energy == m_state.energyMax && !findBuff("cold") && !findBuff("seal_skill");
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
    if (std::exchange(m_state, next).isZombie != next.isZombie) showShade();
    if (m_display) m_display->updateStatus();
}

void BattleHero::markOrdered() {
    m_state.skillStatus = rules::SkillStatus::Ordered;
    if (m_display) m_display->updateStatus();
}

void BattleHero::addBuff(const rules::Buffer& buff) {
    std::erase_if(m_buffs, [&](const rules::Buffer& old) { return old.name == buff.name; });
    m_buffs.push_back(buff);
    if (const int tag = buff.getBufTag(); !m_buffLights.contains(tag)) {
        const EffectArt art = MCondition::instance()->bufOfEffect(buff.effectType);
        if (Node* light = effects::loop(m_lightLayer, art, {.stretch = 2, .z = effects::depthOf(art)}))
            m_buffLights[tag] = light;
        placeBarAndLights();
        showBarAndLights();
    }
    if (buff.name == "cold" && !m_isPerforming) playIlde();
    if (m_display) m_display->updateStatus();
}

void BattleHero::removeBuff(const rules::Buffer& buff) {
    const std::string name = buff.name;  // `buff` may be one of those that go.
    const int tag = buff.getBufTag();
    std::erase_if(m_buffs, [&](const rules::Buffer& old) { return old.name == name; });
    if (std::ranges::find(m_buffs, tag, &rules::Buffer::getBufTag) == m_buffs.end())
        if (const auto light = m_buffLights.extract(tag)) light.mapped()->removeFromParent();
    if (name == "cold" && !m_isPerforming) playIlde();
    if (m_display) m_display->updateStatus();
}

JsonValue BattleHero::takeAward() {
    JsonValue award = m_unit.record["award"];
    if (!award.isNull()) m_unit.record.remove("award");
    return award;
}

// ---- Places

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
    stopByTag(Walk);
    stopByTag(Swell);
    // One that brings its own backdrop is drawn to fit it.
    setScale(m_backdrop.empty() ? place.scale : 1);
    setPosition(place.feet);
}

void BattleHero::blinkTo(Stand place) {
    stand(place);
    if (!m_body || !m_isPresent) return;
    m_body->setOpacity(0);
    fade(0.3, 255);
}

void BattleHero::walkTo(Vec2 feet, double seconds) {
    const act::Timed way = act::moveTo(seconds, feet);
    way->ease(ease::sineInOut);
    replace(*this, Walk, act::together({way, act::scaleTo(seconds, m_home.scale)}));
}

// ---- The body

void BattleHero::playIlde() {
    m_isPerforming = false;
    if (!m_body) return;
    const rules::Buffer* cold = findBuff("cold");
    if (cold && cold->effectType == "frozen") return replace(*m_body, Motion, nullptr);
    act::Step motion = cold ? motionOf(*m_body, "weak") : nullptr;
    // Each breathes at a pace of its own, or a row of one kind would move as one.
    if (!motion) motion = motionOf(*m_body, "idle", 0.92 + 0.16 * randomUnit());
    replace(*m_body, Motion, motion ? act::forever(motion) : nullptr);
}

double BattleHero::perform(const std::string& motion, double stretch) {
    const act::Step played = m_body ? motionOf(*m_body, motion, stretch) : nullptr;
    if (!played) return 0;
    m_isPerforming = true;
    replace(*m_body, Motion, act::sequence({played, act::call([this] { playIlde(); })}));
    return played->length();
}

std::string BattleHero::anyAttack() const {
    std::vector<std::string> names;
    if (m_body)
        for (const auto& motion : m_body->getAnimation()->getAnimationList())
            if (motion.name.find("attack") != std::string::npos) names.push_back(motion.name);
    return names.size() < 2 ? "attack" : names[randomInt(0, static_cast<int>(names.size()) - 1)];
}

void BattleHero::recoil(Recoil kind) {
    const float away = isOwn() ? 1 : -1;
    if (kind == Recoil::Dodge) {
        perform("defense");
        return replace(*m_figure, Knock, swing(0.9, {60 * away, 0}, 1));
    }
    const rules::Buffer* cold = findBuff("cold");
    if (!cold || cold->effectType != "frozen") perform("be_atk");
    replace(*m_figure, Knock,
            kind == Recoil::Blow ? swing(0.4, {40 * away, -10 * away}, 1) : swing(1.2, {24, 12}, 3));
    if (!m_body) return;
    // White costs a draw call for each fighter, and a skill may reach them all.
    kind == Recoil::Blow ? m_body->setShade(Shade::White) : m_body->setColor({255, 110, 100});
    replace(*m_body, Flash,
            act::sequence({act::wait(kind == Recoil::Blow ? 0.1 : 0.3), act::call([this] { showShade(); })}));
}

void BattleHero::showShade() {
    if (!m_body) return;
    m_body->setShade(m_state.isZombie ? Shade::Grey : Shade::Normal);
    m_body->setColor(m_isDark ? Color{51, 51, 51} : Color{});
}

void BattleHero::fade(double seconds, int opacity) {
    if (m_body) replace(*m_body, Fade, act::fadeTo(seconds, opacity));
}

void BattleHero::face(bool front) {
    if (front != m_isFront && m_isPresent && !m_unit.isMonster()) buildBody(front);
}

void BattleHero::march(double seconds) {
    if (!m_isPresent) return;
    face(false);
    if (const act::Step motion = m_body ? motionOf(*m_body, "skill") : nullptr;
        motion && motion->length() > 0)
        perform("skill", seconds / motion->length());
}

void BattleHero::playRecBiSkillStatus() {
    const float scale = scaleX();
    replace(*this, Swell,
            act::sequence({act::scaleTo(0.1, scale + 0.2f), act::wait(0.5), act::scaleTo(0.1, scale)}));
}

// ---- Coming and going

void BattleHero::enterAction() {
    if (!m_state.canAct()) return;
    const auto appear = [this] {
        MSound::playSound("mon_fadein.mp3");
        effects::play(this, {effects::FieldFolder, "gw_appear", effects::Light}, {.z = 3});
        if (!m_backdrop.empty()) BattleEvent::BackdropCame.post(m_backdrop);
        fade(0.5, 255);
    };
    const auto arrive = [this] { m_isPresent = true, showBarAndLights(); };
    replace(*this, Life,
            act::sequence({act::wait(0.3), act::call(appear), act::wait(0.45), act::call(arrive)}));
}

void BattleHero::playDead() {
    m_isPresent = false;
    for (const auto& [tag, light] : m_buffLights) light->setVisible(false);
    const auto fall = [this] {
        fade(1, 0);
        effects::play(parent(), {"ui/battle/", "dead.plist", effects::Light},
                      {.place = position(), .scale = 1.5f, .z = z() + 1});
        if (const std::string voice = MHero::voiceOfId(m_model); !voice.empty() && randomInt(0, 1))
            MSound::playSound(voice + ".mp3");
    };
    const auto vanish = [this] {
        showBarAndLights();
        stand(m_home);
        if (!m_backdrop.empty()) BattleEvent::BackdropWent.post();
    };
    // The blow that felled it is seen first.
    replace(*this, Life, act::sequence({act::wait(0.4), act::call(fall), act::wait(1.1), act::call(vanish)}));
}

void BattleHero::playRevive() {
    if (m_isPresent) return;
    stopByTag(Life);
    m_isPresent = true;
    stand(m_home);
    fade(1, 255);
    playIlde();
    showBarAndLights();
}

void BattleHero::showHero(bool shown) {
    setVisible(shown);
    showBarAndLights();
}

void BattleHero::setDark(bool isDark, bool hidesBar) {
    m_isDark = isDark;
    showShade();
    m_isBarHidden = hidesBar;
    showBarAndLights();
}

void BattleHero::showBarAndLights() {
    if (m_bar) m_bar->setVisible(m_isPresent && isVisible() && !m_isBarHidden);
    for (const auto& [tag, light] : m_buffLights) light->setVisible(m_isPresent && isVisible());
}

double BattleHero::queueWord() {
    constexpr double Apart = 0.7;
    const double now = ownTime(), start = std::max(now, m_wordsUntil);
    m_wordsUntil = start + Apart;
    return start - now;
}
