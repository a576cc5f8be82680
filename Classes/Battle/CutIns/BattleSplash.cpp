/*
 * Runs one cut-in at a time on m_stage. play() clears the stage, lets the staging function lay out
 * its whole timetable, and sets a timer for the seconds it returns. That timer and a tap both lead
 * to end(), which calls the caller's function; cancel() drops it uncalled. A set m_done marks a
 * cut-in as running, and touches are stopped only while it is there.
 */
#include "Classes/Battle/CutIns/BattleSplash.h"

#include "Classes/Battle/CutIns/Staging.h"
#include "Classes/Battle/Field/BattleField.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Field/StrokeLabel.h"
#include "Classes/Battle/Field/Units/BattleHero.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "engine/time/Easing.h"

namespace {

struct Staging {
    cutIns::Props (*props)(const CutIn&);
    double (*stage)(Node&, const CutIn&);
};

// Summons falls through to the spirit's staging, where unfoldBanner() tells the two apart.
Staging stagingOf(CutIn::Kind kind) {
    using namespace cutIns;
    if (kind == CutIn::Kind::Ultimate) return {propsOfUltimate, stageUltimate};
    if (kind == CutIn::Kind::TeamSkill) return {propsOfTeamSkill, stageTeamSkill};
    return {propsOfSpirit, stageSpirit};
}

// The team skill is listed whoever stands on the field, ultimates only for own heroes with a bi
// skill, spirits for leaders of either side. The first index without a hero ends the loop.
std::vector<CutIn> cutInsOfWave(const BattleField& field) {
    std::vector<CutIn> all{{.kind = CutIn::Kind::TeamSkill}};
    for (rules::UnitIndex index = 0; const BattleHero* hero = field.heroOf(index); ++index) {
        const rules::Unit& unit = hero->unit();
        if (hero->isOwn() && unit.skills.getBiSkill())
            all.push_back({.hero = hero->getModelId(), .style = unit.style, .career = unit.occupation});
        if (unit.spirit && unit.isLeader)
            all.push_back({.kind = CutIn::Kind::Spirit, .team = unit.team, .spirit = unit.spirit->sid});
    }
    return all;
}

}  // namespace

BattleSplash::BattleSplash() {
    addChild(m_stage, 1);
    setTouchPriority(-128);  // As buttons and dialogs have it: those in front of it come first.
    setSwallowsTouches(true);
    setTouchEnabled(true);
}

void BattleSplash::prepare(const BattleField& field) {
    for (const CutIn& cutIn : cutInsOfWave(field))
        for (const EffectArt& art : stagingOf(cutIn.kind).props(cutIn).effects) effects::read(art);
}

void BattleSplash::play(const CutIn& cutIn, std::function<void()> done) {
    // Has to come before m_done is set, since it clears that too.
    cancel();
    m_done = std::move(done);
    const Staging staging = stagingOf(cutIn.kind);
    once(staging.stage(*m_stage, cutIn), "end", [this] { end(); });
    nextFrame("props", [this, props = staging.props(cutIn)] {
        for (const EffectArt& art : props.effects) m_art.push_back(effects::prepare(art));
        for (const std::string& name : props.sounds) MSound::prepareSound(name);
    });
    const Ref<Label> hint = StrokeLabel::createLabel(MLanguage::getString("单击跳过"), {});
    // Lies above all that the stagings add, whose highest is the ultimate's flash at 220.
    cutIns::put(*m_stage, hint, {1180, 40}, 300);
    // A spirit's sky only slowly hides the panels.
    if (staging.stage == cutIns::stageSpirit) hint->run(cutIns::eased(act::fadeIn(2), ease::in, 3));
}

void BattleSplash::cancel() {
    stopTimer("props");
    stopTimer("end");
    m_stage->stopActions();
    m_stage->removeAllChildren();
    m_art.clear();
    m_done = nullptr;
}

void BattleSplash::end() {
    // Taken out first because cancel() empties m_done, and called last so that it can start the
    // next cut-in through play().
    const std::function<void()> done = std::move(m_done);
    cancel();
    if (done) done();
}

bool BattleSplash::touchBegan(Touch&) {
    if (!m_done || !isActive()) return false;
    end();
    return true;
}

// At 480 points a second, 960 points take 2 seconds. The hero is held weakly, as it may be gone by
// then. The spark hangs on the layer itself, so cancel() leaves it flying.
void BattleSplash::playBiSkillAnimate(const Sprite& from, BattleHero& hero) {
    constexpr float PointsASecond = 480;
    const Ref<Sprite> spark = make<Sprite>(from.picture());
    const Vec2 start = from.worldBox().middle(), goal = hero.heart();
    const auto arrive = [ordered = Weak<BattleHero>(&hero)] {
        if (ordered) ordered->playRecBiSkillStatus();
    };
    spark->setBlend(effects::Light);
    cutIns::put(*this, spark, start, 0);
    spark->run(act::sequence({act::moveTo(start.distance(goal) / PointsASecond, goal), act::call(arrive),
                              act::together({act::scaleTo(0.85, 5), act::fadeOut(0.85)}), act::remove()}));
}
